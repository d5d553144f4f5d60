// Every post opens by its kind, wherever it is listed.
import type { PageRoute } from '@/app/page-table'
import type { Id, Post } from '@/api/shared'
import { openPage } from '@/platform/pages'

export interface PostContext {
  /** "teaching" for lessons. */
  type?: string
  /** The list shows the user's own posts. */
  isMyEnter?: boolean
  /** The list's tab on a person's page: 0 posts, 1 videos, 2 favourites, 3 liked. */
  typeIndex?: number
  /** After a video come others of its author. */
  ofUser?: boolean
  /** A comment to show first. */
  recover?: Id
}

const names: Partial<Record<number, string>> = { 1: '随记', 2: '文章', 3: '视频' }
/** Servers may have kinds that this version doesn't know. */
export const postName = (type: number | undefined) => names[type ?? 0] ?? '作品'

const home = 'packages/pexi/views/pages/home/'
const routes: Partial<Record<Post['type'], PageRoute>> = {
  1: `${home}essay`,
  2: `${home}article`,
  3: `${home}video-detail`,
}

export function pageOfPost(
  { id, type: kind, user_id }: Pick<Post, 'id' | 'type'> & Partial<Post>,
  context: PostContext = {},
) {
  const { type, isMyEnter, typeIndex = 0, ofUser, recover } = context
  const route = routes[kind]
  // An author comes to a video of their own by its figures.
  if (kind === 3 && isMyEnter && typeIndex < 2) return [routes[1], { id, myVideo: true, isMyEnter }] as const
  return [
    route,
    {
      id,
      type: type || undefined,
      user_id: ofUser && kind === 3 ? user_id : undefined,
      recover,
      isMyEnter: isMyEnter || undefined,
    },
  ] as const
}

/** One of a kind that this version doesn't know opens nothing. */
export async function openPostDetail(...values: Parameters<typeof pageOfPost>) {
  const [route, query] = pageOfPost(...values)
  if (route) await openPage(route, query)
}
