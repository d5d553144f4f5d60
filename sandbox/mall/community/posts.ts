// Buyers' posts about goods, with their replies and likes, and the rules for both. People are named by their `user_code`.
import { areApart, heardBy } from '../../content/blacklist'
import { contact, reviewTime } from '../../content/posts/record'
import { chance, drop, hour, slice, type World } from '../../core/world'
import { deny, newId, trade } from '../../trade/records'
import { goodsNamed } from '../../world/goods'
import { codeOf, regulars } from '../../world/people'
import { media, picture } from '../../world/pictures'
import { postRows, topics, type PostRow } from './sample-posts'

/**
 * Threads are flat: thread names the opener for every reply below it, while answers may name any
 * reply of the same thread.
 */
export interface Reply {
  id: number
  author: string
  text: string
  /** The reply at the top of its thread, or 0, and the one that it answers. */
  thread: number
  answers: number
  at: number
  likes: Set<string>
}

export interface GoodsPost {
  id: number
  author: string
  text: string
  /** The first is the cover. */
  pictures: string[]
  /**
   * Empty when the post has no video.
   */
  video: string
  /** 0 for none. */
  topic: number
  goods: number[]
  /** The order that it is about, or 0. */
  order: number
  created: number
  /** When the reviewers are through with it, and what they have found. */
  reviewed: number
  /**
   * Empty when nothing was found. It counts only once the review time has passed, see statusOf.
   */
  fault: string
  likes: Set<string>
  /** In the order in which they came. */
  replies: Reply[]
}

function sample(
  world: World,
  { author, goods, topic, scenes, video, text, said = '', fault = '', waits }: PostRow,
  at: number,
): GoodsPost {
  // Sample posts are numbered by row, the first being 701, and their replies follow from that:
  // 70100, 70101 and so on.
  const id = 701 + at
  // Waiting rows are 12 minutes old. The others lie 17 hours apart with up to 9 hours added, so
  // the row at index 2 is 39 to 48 hours old and the spread never swaps two of them.
  const created = world.now() - (waits ? 0.2 : 5 + at * 17 + 9 * chance(text)) * hour
  const crowd = regulars(world).map(({ user_code }) => user_code)
  // The draw depends on person and seed together, so different texts are liked by different
  // people; part is roughly the share of the crowd that does.
  const likedBy = (seed: string, part: number) =>
    new Set(crowd.filter((person) => chance(`${person} likes ${seed}`) < part))
  const pictures = scenes
    .split(' ')
    .map((name) => picture(`scenes/${name}.svg?w=900&h=${video || at % 3 === 0 ? 1200 : 900}`))
  const isHidden = Boolean(waits || fault)

  const replies: Reply[] = []
  // Each line of said is one reply, and a leading > marks an answer. Empty lines are dropped
  // before numbering, so they leave no gaps in ids or times.
  for (const [n, line] of said.split('\n').filter(Boolean).entries()) {
    const [name, words] = line.replace('>', '').split('：') as [string, string]
    const isAnswer = line.startsWith('>')
    // An answer joins the latest opener but answers the line right before it. In post 701, an
    // opener and two answers become 70100, 70101 answering 70100, and 70102 answering 70101, both
    // with thread 70100. The first line therefore must not be an answer.
    const thread = isAnswer ? replies.findLast((one) => !one.thread)!.id : 0
    replies.push({
      id: id * 100 + n,
      author: codeOf(name),
      text: line.slice(line.indexOf('：') + 1),
      thread,
      answers: isAnswer ? replies.at(-1)!.id : 0,
      at: created + (n + 1) * 0.6 * hour,
      likes: likedBy(words, 0.12),
    })
  }
  // An unknown topic gives index -1 and so 0, no topic. Infinity keeps a waiting post under review
  // for good, while 0 means the review is long over.
  return {
    id,
    author: codeOf(author),
    text,
    pictures: video ? pictures.slice(0, 1) : pictures,
    video: video ? media(`${video}.mp4`) : '',
    topic: topics.findIndex(([, one]) => one === topic) + 1,
    goods: goods.map(goodsNamed),
    order: 0,
    created,
    reviewed: waits ? Infinity : 0,
    fault,
    likes: isHidden ? new Set() : likedBy(text, 0.3 + 0.4 * chance(text)),
    replies,
  }
}

/** The newest first. */
export const goodsPosts = slice((world) =>
  postRows.map((row, at) => sample(world, row, at)).sort((one, other) => other.created - one.created),
)

/** 0 under review, 1 shown, -1 refused. */
export const statusOf = (world: World, { reviewed, fault }: GoodsPost) => (world.now() < reviewed ? 0 : fault ? -1 : 1)

/** Everything that is shown, but for a block between viewer and author, and all of one's own. */
export const canSee = (world: World, viewer: string | undefined, post: GoodsPost) =>
  post.author === viewer ||
  (statusOf(world, post) === 1 && !(viewer && areApart(world, { user_code: viewer }, { user_code: post.author })))

/** What a goods page shows. */
export const postsAbout = (world: World, viewer: string | undefined, product: number) =>
  goodsPosts(world).filter(
    (post) => post.goods.includes(product) && statusOf(world, post) === 1 && canSee(world, viewer, post),
  )

/**
 * Hands heardBy the ids that a reply hangs on, so that replies disappear together with the ones
 * they belong to or answer.
 */
export const repliesTo = (world: World, viewer: string | undefined, post: GoodsPost) =>
  heardBy(world, viewer, post.replies, ({ thread, answers }) => [thread, answers])

/**
 * A post that is missing and one that is hidden from the viewer get the same denial.
 */
export function postBy(world: World, viewer: string | undefined, id: unknown) {
  const post = goodsPosts(world).find((one) => one.id === Number(id))
  if (!post || !canSee(world, viewer, post)) throw deny('内容不存在')
  return post
}

export function ownPost(world: World, person: string, id: unknown) {
  const post = postBy(world, person, id)
  if (post.author !== person) throw deny('只能操作自己发布的内容')
  return post
}

export type Written = Pick<GoodsPost, 'text' | 'pictures' | 'video' | 'topic' | 'goods' | 'order'>

/**
 * Denies at the first rule that fails, so the order decides which message the writer reads. A
 * video does not replace the picture, which is needed as the cover.
 */
function check(world: World, person: string, { text, pictures, topic, goods, order }: Written) {
  if (!pictures.length) throw deny('请添加话题图片')
  if (pictures.length > 9) throw deny('最多上传9张图片')
  if (!text.trim()) throw deny('请分享使用心得和体会')
  if (text.length > 600) throw deny('内容不能超过600字')
  if (topic && !topics[topic - 1]) throw deny('话题不存在')
  const { products, orders } = trade(world)
  if (!goods.every((id) => products.some((product) => product.id === id))) throw deny('商品已下架')
  // Only the person's own order counts. One with 7 lines raises the limit on goods to 7, one with
  // 2 leaves it at 5.
  const bought = order ? orders.find(({ id, buyer }) => id === order && buyer === person) : undefined
  if (order && !bought) throw deny('订单不存在')
  // An order with more goods brings them all.
  if (goods.length > Math.max(5, bought?.lines.length ?? 0)) throw deny('最多可关联5个商品')
}

/** A new post, or another version of one's own. The reviewers look at it either way. */
export function write(world: World, person: string, written: Written, before?: GoodsPost) {
  // Comes before any change, so a refused edit leaves the old version as it was.
  check(world, person, written)
  // One person gets one post per order. Posts without an order carry 0 and skip this, and an edit
  // may keep the order that it already has.
  const isTold =
    written.order && goodsPosts(world).some(({ order, author }) => order === written.order && author === person)
  if (isTold && !before) throw deny('该订单已发布过种草')
  // The verdict is settled now but takes effect later: until reviewed is reached, statusOf says 0
  // even with a fault.
  const review = {
    reviewed: world.now() + reviewTime,
    fault: contact.test(written.text) ? '内容含有联系方式，请删除后重新提交' : '',
  }
  // Changes the post in place, so id, creation time, likes and replies stay. Later arguments win,
  // which is why the old order overrides the written one.
  if (before) return Object.assign(before, written, { order: before.order }, review)
  const post: GoodsPost = {
    id: newId(world),
    author: person,
    ...written,
    created: world.now(),
    ...review,
    likes: new Set(),
    replies: [],
  }
  // The list is sorted only when it is first made, so new posts must go to the front to keep the
  // newest first.
  goodsPosts(world).unshift(post)
  return post
}

export const remove = (world: World, post: GoodsPost) => drop(goodsPosts(world), post)

/**
 * Likes name a reply without its post, so this searches every post that the viewer can see, and
 * there only the replies that are visible.
 */
export function replyBy(world: World, viewer: string | undefined, id: unknown) {
  const reply = goodsPosts(world)
    .filter((post) => canSee(world, viewer, post))
    .flatMap((post) => repliesTo(world, viewer, post))
    .find((one) => one.id === Number(id))
  if (!reply) throw deny('评论不存在')
  return reply
}

export function say(world: World, person: string, post: GoodsPost, text: string, answers: number) {
  // Authors can open their own post during review, so seeing it is not enough to be allowed to
  // comment.
  if (statusOf(world, post) !== 1) throw deny('内容还未通过审核，暂不能评论')
  if (!text.trim()) throw deny('请输入评论内容')
  // Looks only among the replies that the person can see, so a hidden one is denied just like a
  // missing one.
  const answered = answers ? repliesTo(world, person, post).find(({ id }) => id === answers) : undefined
  if (answers && !answered) throw deny('评论不存在')
  // Answering an opener, whose thread is 0, takes its id; answering a reply further down takes
  // over that reply's thread. Answers to 70100 and to 70101 both get thread 70100.
  const reply: Reply = {
    id: newId(world),
    author: person,
    text: text.trim(),
    thread: answered ? answered.thread || answered.id : 0,
    answers,
    at: world.now(),
    likes: new Set(),
  }
  post.replies.push(reply)
  return reply
}

/**
 * Serves posts and replies alike, as both keep a set of people. Setting the same state twice
 * changes nothing.
 */
export function like({ likes }: { likes: Set<string> }, person: string, on: boolean) {
  if (on) likes.add(person)
  else likes.delete(person)
}
