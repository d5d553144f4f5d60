// Lists of posts, page by page. Their rows are the records that all pages share.
import { homeApi } from '@/api/content/home'
import type { Post } from '@/api/shared'
import { usePostsStore } from '@/store/modules/posts'
import { usePagedList, type PageReply, type PageRequest } from '@/views/lists/paged-list'

interface Options {
  pageSize?: number
  /** "teaching" for lessons. */
  type?: string
}

export function usePostList<About = unknown>(
  load: (request: PageRequest<Post, About>) => Promise<PageReply<Post, About>>, { pageSize = 20, type }: Options = {},
) {
  const posts = usePostsStore()
  return usePagedList<Post, About>(async (request) => {
    const reply = await load(request)
    return { ...reply, items: posts.holdAll(reply.items, type) }
  }, { pageSize })
}

/** A feed without pages: the server has another batch each time, and in the end posts that are here already. */
export function useBatches(load: (request: PageRequest<Post>) => Promise<readonly Post[]>, options?: Options) {
  const seen = new Set<number>()
  return usePostList(async (request) => {
    if (!request.last) seen.clear()
    const items = (await load(request)).filter(({ id }) => !seen.has(id) && seen.add(id))
    return { items, more: items.length > 0 }
  }, options)
}

export const useFeed = (menu: 'plaza' | 'city' | 'recommend', region: () => string = () => '') =>
  useBatches(async ({ pageSize }) => (await homeApi.postList({ menu, num: pageSize, pub_region: region() })).data)
