// A post as the servers write it, for whoever looks at it.
import type { MountedGoods, Post, WholePost } from '@/api/shared'
import { yuan } from '../../core/amounts'
import { paged, type Call } from '../../core/server'
import { day, timeText } from '../../core/world'
import { priceOf } from '../../trade/products'
import { trade, type Product } from '../../trade/records'
import { hasBlocked } from '../blacklist'
import { commentsOn } from '../comments'
import { isOpen } from '../privacy'
import { countOf, hasReacted } from './reactions'
import { authorOf, statusOf, type StoredPost } from './record'

const short = (count: number) => (count < 10_000 ? count : `${Math.floor(count / 1000) / 10}w`)

export const mounted = (product: Product): MountedGoods => ({
  product_id: product.id,
  store_name: product.name,
  image: product.pictures[0]!,
  price: yuan(priceOf(product)),
  ot_price: yuan(product.skus[0]!.original_price),
  sales: product.sales,
  product_type: 0,
})

/** What the reviewers have sent back was never published, so its author may mend it at any time. */
const isOld = ({ world }: Call, post: StoredPost) => statusOf(world, post) !== 3 && world.now() - post.created > 3 * day

/** For lists, which need no long texts. */
export function card(call: Call, post: StoredPost) {
  const { world, viewer } = call
  const author = authorOf(world, post)
  const { id = 0, avatar = '', nickname = '' } = author ?? {}
  const has = (kind: 'like' | 'favourite') => (hasReacted(world, viewer?.user_code, post, kind) ? 1 : 0)
  return {
    id: post.id,
    type: post.type,
    title: post.title,
    cover_image: post.cover,
    video_url: post.video,
    width: post.width,
    height: post.height,
    status: statusOf(world, post),
    audit_result: post.fault,
    top_order: post.pinned ? 99 : 0,
    pv: post.views,
    is_like: has('like'),
    like_nums: short(countOf(world, post, 'like')),
    is_favorite: has('favourite'),
    favorite_nums: short(countOf(world, post, 'favourite')),
    comment_nums: commentsOn(call, { post: post.id }).length,
    share_nums: post.crowd.share,
    user_id: id,
    avatar,
    nickname,
    user: { id, avatar, nickname },
    created_at: timeText(post.created),
    pub_region: author && isOpen(call, author, 'view_ip_position') ? post.city : '',
    mount_product: post.goods
      .flatMap((goods) => trade(world).products.find((product) => product.id === goods) ?? [])
      .map(mounted),
    is_down: 1,
  } satisfies Post
}

export const whole = (call: Call, post: StoredPost): WholePost => {
  const author = authorOf(call.world, post)
  return {
    ...card(call, post),
    content: post.content,
    attachments: post.pictures,
    more_than_3_days: isOld(call, post),
    is_blacklist: call.viewer && author && hasBlocked(call.world, call.viewer, author) ? 1 : 0,
  }
}

export const page = (call: Call, posts: readonly StoredPost[]) => paged(posts, call.data, (post) => card(call, post))
