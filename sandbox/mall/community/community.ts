// The mall's community as its pages get it.
import type {
  CommunityPost,
  CommunityReply,
  createPostApi,
  createPostReplyApi,
  deletePostApi,
  followPostAuthorApi,
  getAuthorPostsApi,
  getBrowsedGoodsApi,
  getCollectedGoodsApi,
  getCommunityPostApi,
  getLikedPostsApi,
  getOrderGoodsForPostApi,
  getPostAuthorInfoApi,
  getPostRepliesApi,
  getPurchasedGoodsApi,
  getTopicCategoriesApi,
  likePostApi,
  likePostReplyApi,
  PickerGoods,
  PostLinkedGoods,
  updatePostApi,
} from '@/api/mall/community'
import { follow, followCounts, isFollowing, unfollow } from '../../content/follows'
import { matches } from '../../core/search'
import { answer, mallPaged, operations, saying, type Call, type Fields } from '../../core/server'
import { timeText } from '../../core/world'
import { favourites, visits } from '../../trade/favourites'
import { boughtBy, deny, trade, type Product } from '../../trade/records'
import { ownOrder } from '../../trade/rights'
import { personBy } from '../../world/people'
import { picture } from '../../world/pictures'
import { gradeOf } from '../account/grades'
import { toBrief } from '../shopping/as-sent'
import { userOf } from '../users'
import {
  canSee,
  goodsPosts,
  like,
  ownPost,
  postBy,
  remove,
  repliesTo,
  replyBy,
  say,
  statusOf,
  write,
  type GoodsPost,
  type Reply,
  type Written,
} from './posts'
import { topics } from './sample-posts'

/**
 * The comparison is strict, so just these four forms mean on. A missing status, 0 or any other
 * text means off, which takes a like or a follow back.
 */
const isOn = (status: unknown) => [1, '1', true, 'true'].includes(status as string)

const toRow = (product: Product): PickerGoods => ({ ...toBrief(product), spu_id: product.id })
const toLinked = (product: Product): PostLinkedGoods => ({
  spu: { ...toBrief(product), spu_id: product.id, product_type: 0, activity_id: 0, stop_time: 0 },
})

/** In the order of the ids, each once. Goods that are gone are left out. */
const goodsBy = ({ world }: Pick<Call, 'world'>, ids: number[]) =>
  [...new Set(ids)].flatMap(
    (id) => trade(world).products.find((product) => product.id === id && !product.deleted) ?? [],
  )

/**
 * Gives undefined when nobody has this code, so a post or reply can still be shown without its
 * author.
 */
function authorOf({ world }: Call, user_code: string) {
  const person = personBy(world, 'user_code', user_code)
  return (
    person && {
      nickname: person.nickname,
      avatar: person.avatar,
      member: { brokerage_icon: gradeOf(world, user_code).brokerage_icon },
    }
  )
}

/** The first line or sentence. */
const titleOf = ({ text }: GoodsPost) => /^[^\n。！？：]{1,30}/.exec(text.trim())?.[0] ?? text.slice(0, 30)

/**
 * Works for guests too. Their code becomes the empty text, which is in no set of likes and is no
 * author's code.
 */
function toPost(call: Call, post: GoodsPost): CommunityPost {
  const { world, viewer } = call
  const me = viewer?.user_code ?? ''
  // Topics are numbered from 1 by their place in the list. Topic 0 looks at index -1 and finds
  // nothing, so the post goes out without a topic.
  const topic = topics[post.topic - 1]
  // The title is cut from the text, so 好用！推荐 is titled 好用. The field relevance_id doubles as the
  // like mark: the post's own id when the viewer likes it, otherwise 0. Of a time like 2030-05-06
  // 07:08:09, create_time keeps 2030-05-06 07:08 and time keeps 05-06.
  return {
    community_id: post.id,
    uid: userOf(world, post.author).uid,
    title: titleOf(post),
    content: post.text,
    image: post.pictures,
    video_link: post.video,
    is_type: post.video ? 2 : 1,
    status: statusOf(world, post) as CommunityPost['status'],
    refusal: post.fault,
    topic: topic && { topic_id: post.topic, topic_name: topic[1] },
    relevance: goodsBy(call, post.goods).map(toLinked),
    author: authorOf(call, post.author),
    is_author: post.author === me,
    is_fans: isFollowing(world, viewer, { user_code: post.author }) ? 1 : 0,
    relevance_id: post.likes.has(me) ? post.id : 0,
    count_start: post.likes.size,
    create_time: timeText(post.created).slice(0, 16),
    time: timeText(post.created).slice(5, 10),
  }
}

/**
 * Threads are two levels deep. A reply with thread 0 gathers everything that names it as its
 * thread, and those replies have a thread themselves, so the recursion stops there. The list has
 * to hold the whole thread, not just one page of it.
 */
function toReply(call: Call, reply: Reply, all: Reply[]): CommunityReply {
  // Stays undefined when the answered reply is not in the given list, and then no name is sent.
  // With opener 10, reply 11 to it goes out without a name, while reply 12 that answers 11 names
  // the author of 11.
  const answered = all.find(({ id }) => id === reply.answers)
  return {
    reply_id: reply.id,
    content: reply.text,
    create_time: timeText(reply.at).slice(5, 16),
    author: authorOf(call, reply.author),
    count_start: reply.likes.size,
    relevance_id: reply.likes.has(call.viewer?.user_code ?? '') ? reply.id : 0,
    status: 1,
    // Who answers the thread itself needs no name.
    reply: answered && answered.id !== reply.thread ? userOf(call.world, answered.author) : undefined,
    children: reply.thread ? [] : all.filter(({ thread }) => thread === reply.id).map((one) => toReply(call, one, all)),
  }
}

/**
 * Gives every field a value, so that the checks in write can judge them. Missing pictures become
 * an empty list and are refused there; a goods id that is no number becomes NaN, matches no
 * product and is refused as well.
 */
const read = ({ content, image, topic_id, spu_id, video_link, order_id }: Fields): Written => ({
  text: String(content ?? ''),
  pictures: image ?? [],
  video: video_link ?? '',
  topic: Number(topic_id) || 0,
  goods: (spu_id ?? []).map(Number),
  order: Number(order_id) || 0,
})

/**
 * Denies instead of returning nothing, so the routes below can use the person without a check of
 * their own.
 */
const personOf = ({ world, params }: Call) => {
  const person = personBy(world, 'mall_uid', params.uid)
  if (!person) throw deny('用户不存在')
  return person
}

/**
 * Filters before paging, so the pages hold matches only. The order of the ids is kept, which
 * leaves the sorting to the callers.
 */
const search = (call: Call, ids: number[]) =>
  mallPaged(
    goodsBy(call, ids).filter(({ name }) => matches(name, call.data.keyword)),
    call.data,
    toRow,
  )

/**
 * A post, its replies and an author's posts can be read without signing in, so those routes go by
 * call.viewer, which may be missing. Routes that change something or list one's own things use
 * call.me.
 */
export default operations({
  'GET community/show/:id': answer<typeof getCommunityPostApi>((call) =>
    toPost(call, postBy(call.world, call.viewer?.user_code, call.params.id)),
  ),
  'POST community/start/:id': answer<typeof likePostApi>(({ world, me, params, data }) => {
    // postBy comes first, so a post that the person cannot see cannot be liked either.
    like(postBy(world, me.user_code, params.id), me.user_code, isOn(data.status))
  }),
  'POST community/fans/:uid': answer<typeof followPostAuthorApi>((call) => {
    const { world, me, data } = call
    const author = personOf(call)
    if (isOn(data.status)) follow(world, me, author)
    else unfollow(world, me, author)
    return saying(isOn(data.status) ? '关注成功' : '已取消关注')
  }),
  'POST community/delete/:id': answer<typeof deletePostApi>(({ world, me, params }) => {
    // Authors can see their own posts in any state, so one that is under review or refused can be
    // deleted too.
    remove(world, ownPost(world, me.user_code, params.id))
    return saying('删除成功')
  }),
  'POST community/create': answer<typeof createPostApi>(({ world, me, data }) =>
    saying('发布成功', { community_id: write(world, me.user_code, read(data)).id }),
  ),
  'POST community/update/:id': answer<typeof updatePostApi>(({ world, me, params, data }) =>
    saying('修改成功', {
      community_id: write(world, me.user_code, read(data), ownPost(world, me.user_code, params.id)).id,
    }),
  ),

  'GET community/:id/reply': answer<typeof getPostRepliesApi>((call) => {
    const viewer = call.viewer?.user_code
    // This filtered list is also what toReply searches, so a reply that the viewer cannot see
    // neither appears among the children nor lends its author's name.
    const replies = repliesTo(call.world, viewer, postBy(call.world, viewer, call.params.id))
    // Puts the newest thread first, while the answers within a thread stay oldest first. The
    // filter has made a new array, so reversing it leaves the post's own replies in order.
    const threads = replies.filter(({ thread }) => !thread).reverse()
    // Pages count threads only, but all counts answers as well: 3 threads with 4 answers give 7.
    return {
      list: mallPaged(threads, call.data).list.map((reply) => toReply(call, reply, replies)),
      all: replies.length,
    }
  }),
  'POST community/reply/create/:id': answer<typeof createPostReplyApi>((call) => {
    const { world, me, params, data } = call
    const post = postBy(world, me.user_code, params.id)
    // say has already matched reply_id against what the person can see, so the unfiltered replies
    // will do here for finding the one that is answered.
    return saying(
      '评论成功',
      toReply(call, say(world, me.user_code, post, String(data.content ?? ''), Number(data.reply_id)), post.replies),
    )
  }),
  'POST community/reply/start/:id': answer<typeof likePostReplyApi>(({ world, me, params, data }) => {
    // Finds the reply by its id alone, among the posts and replies that this person can see.
    like(replyBy(world, me.user_code, params.id), me.user_code, isOn(data.status))
    return saying(isOn(data.status) ? '点赞成功' : '已取消点赞')
  }),

  'GET community/user/info/:uid': answer<typeof getPostAuthorInfoApi>((call) => {
    const { world, me } = call
    const author = personOf(call)
    const { user_code, mall_uid: uid, nickname, avatar } = author
    const { following, followers } = followCounts(world, author)
    // The likes are summed over all posts of the author, including those not shown now. Inside the
    // filter, author is the post's user code and hides the person of the same name outside.
    // Whether it is oneself is decided by comparing the person records, not their codes.
    return {
      uid,
      nickname,
      avatar,
      member_icon: gradeOf(world, user_code).brokerage_icon,
      focus: following,
      fans: followers,
      start: goodsPosts(world)
        .filter(({ author }) => author === user_code)
        .reduce((sum, { likes }) => sum + likes.size, 0),
      is_self: author === me,
      is_start: isFollowing(world, me, author),
    }
  }),
  'GET community/user/community/:uid': answer<typeof getAuthorPostsApi>((call) => {
    const { user_code } = personOf(call)
    // Other people get the shown posts only, while the author also finds those under review or
    // refused.
    const own = goodsPosts(call.world).filter(
      (post) => post.author === user_code && canSee(call.world, call.viewer?.user_code, post),
    )
    return mallPaged(own, call.data, (post) => toPost(call, post))
  }),
  'GET community/start/lst': answer<typeof getLikedPostsApi>((call) => {
    const { user_code } = call.me
    // A liked post drops out while it is back under review or its author is blocked. The like
    // itself stays in the set, so the post returns once it can be seen again.
    const liked = goodsPosts(call.world).filter(
      (post) => post.likes.has(user_code) && canSee(call.world, user_code, post),
    )
    return mallPaged(liked, call.data, (post) => toPost(call, post))
  }),

  'GET community/order/:id': answer<typeof getOrderGoodsForPostApi>((call) =>
    goodsBy(
      call,
      ownOrder(call).lines.map(({ product }) => product),
    ).map(toRow),
  ),
  'GET community/pay_product/lst': answer<typeof getPurchasedGoodsApi>((call) => {
    // The last order comes first after the reversal, and goodsBy keeps the first place of goods
    // bought twice. As reverse works in place, this relies on boughtBy handing over a list of its
    // own.
    const bought = boughtBy(call.world, [call.me.user_code])
    return search(
      call,
      bought.reverse().flatMap(({ lines }) => lines.map(({ product }) => product)),
    )
  }),
  'GET community/rela_product/lst': answer<typeof getCollectedGoodsApi>((call) =>
    search(
      call,
      favourites(call.world)
        .filter(({ person, kind }) => person === call.me.user_code && kind === 'goods')
        .map(({ id }) => id),
    ),
  ),
  'GET community/hist_product/lst': answer<typeof getBrowsedGoodsApi>((call) =>
    search(
      call,
      visits(call.world)
        .filter(({ person }) => person === call.me.user_code)
        .map(({ product }) => product),
    ),
  ),
  'GET community/category/lst': answer<typeof getTopicCategoriesApi>(({ world }) => {
    const used = (id: number) => goodsPosts(world).filter(({ topic }) => topic === id)
    // Counts people, not actions. If a and b like posts of the topic and b and c reply to them,
    // the result is 3.
    const reached = (id: number) =>
      new Set(used(id).flatMap(({ likes, replies }) => [...likes, ...replies.map(({ author }) => author)])).size
    // A set keeps the order of first appearance, so a category's number depends on where it first
    // stands in topics.
    const names = [...new Set(topics.map(([category]) => category))]
    // Here n runs over all topics, not over those of one category: with two topics in the first
    // category, the second category starts at topic_id 3. Posts store this same number, so moving
    // a topic in the list would relabel them.
    return names.map((cate_name, at) => ({
      category_id: at + 1,
      cate_name,
      children: topics.flatMap(([category, topic_name, art], n) =>
        category === cate_name
          ? [
              {
                topic_id: n + 1,
                topic_name,
                pic: picture(`things/${art}.svg`),
                category_id: at + 1,
                count_use: used(n + 1).length,
                count_view: reached(n + 1),
              },
            ]
          : [],
      ),
    }))
  }),
})
