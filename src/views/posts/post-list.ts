// Lists of posts, page by page. Their rows are the records that all pages share.
import { homeApi } from '@/api/content/home'
import type { Post } from '@/api/shared'
import { usePostsStore } from '@/store/modules/posts'
import { usePagedList, type PagedListState, type PageReply, type PageRequest } from '@/views/lists/paged-list'

interface Options {
  pageSize?: number
  /** "teaching" for lessons. */
  type?: string
  random?: boolean
}

export function usePostList<About = unknown>(
  load: (request: PageRequest<Post, About>) => Promise<PageReply<Post, About>>,
  { pageSize = 20, type, random }: Options = {},
) {
  const posts = usePostsStore()
  return usePagedList<Post, About>((request) => posts.holdAll(() => load(request), type), { pageSize, random })
}

/** A feed without pages: the server has another batch each time. Several in a row without anything new are its end. */
export function useBatches(load: (request: PageRequest<Post>) => Promise<readonly Post[]>, options?: Options) {
  const list: PagedListState<Post> = usePostList(
    async (request) => {
      const known = new Set(request.last && list.items.map(({ id }) => id))
      for (let tries = 0; tries < 3; tries++) {
        const batch = await load(request)
        const items = batch.filter(({ id }) => !known.has(id))
        if (items.length) return { items, more: true }
        if (!batch.length) break
      }
      return { items: [], more: false }
    },
    { ...options, random: true },
  )
  return list
}

export const useFeed = (menu: 'plaza' | 'city' | 'recommend', region: () => string = () => '') =>
  useBatches(async ({ pageSize }) => (await homeApi.postList({ menu, num: pageSize, pub_region: region() })).data)
