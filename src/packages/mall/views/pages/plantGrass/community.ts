// What the pages of buyers' posts have in common.
import {
  likePostApi,
  type CommunityPost,
  type LinkedGoods,
  type PickerGoods,
  type PostLinkedGoods,
} from '@/api/mall/community'
import { forMallUsers } from '@/infrastructure/request/mall'

/** The goods of a post or an order, which come in two forms. Those that are gone are left out. */
export const goodsIn = (linked: readonly PostLinkedGoods[] = []) =>
  linked.flatMap((one): LinkedGoods | PickerGoods | [] => one.spu ?? (one.spu_id ? (one as PickerGoods) : []))

/** How far a post has come: on its own page, and on its author's cards. */
export const reviewStates: Partial<Record<CommunityPost['status'], { title: string; note: string }>> = {
  0: { title: '正在审核', note: '通过后将展示在列表' },
  [-1]: { title: '审核未通过', note: '查看未通过原因' },
  [-2]: { title: '已下架', note: '查看未通过原因' },
}

interface Liked {
  relevance_id?: number
  count_start?: number
}

const turning = new WeakSet<Liked>()

/** Turns the viewer's like over, on the server and then here: one tap at a time, while other posts and replies take theirs. */
export async function turnLike<Envelope>(liked: Liked, send: (status: 0 | 1) => Promise<Envelope>) {
  if (!forMallUsers()) return
  if (turning.has(liked)) return
  turning.add(liked)
  try {
    const status = liked.relevance_id ? 0 : 1
    const reply = await send(status)
    liked.relevance_id = status
    liked.count_start = Math.max(0, (liked.count_start ?? 0) + (status ? 1 : -1))
    return reply
  } finally {
    turning.delete(liked)
  }
}
export const likePost = async (post: CommunityPost) => {
  await turnLike(post, (status) => likePostApi(post.community_id, status))
}
