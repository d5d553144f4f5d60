// Comments on posts and on red packets, and the answers below them.
import type { homeApi, PostComment } from '@/api/content/home'
import type { PacketComment, packetApi } from '@/api/earning/packet'
import { answer, operations, paged, refuse, type Call } from '../core/server'
import { counter, slice, timeText } from '../core/world'
import { personOrGone } from '../world/people'
import { heardBy } from './blacklist'
import { packetOf } from './earning/hongbao'
import { postOf } from './posts/record'
import { earn } from './posts/rewards'
import { sampleComments } from './sample-comments'

/** What is commented on, by its id: one of them. */
interface Subject {
  /**
   * A comment belongs to a post or to a packet, and `commentsOn` compares both ids, so the one
   * that isn't meant must stay undefined: `{ post: 7 }` finds comments with `post: 7` and no
   * `packet`.
   */
  post?: number
  packet?: number
}

export interface Comment extends Subject {
  id: number
  /** `user_code`. */
  author: string
  text: string
  image: string
  /** Milliseconds. */
  at: number
  /** Answers: the comment that they stand below, and the comment or answer that they are meant for. */
  under?: number
  /**
   * Equal to `under` when the answer is meant for the comment itself; `shown` then leaves the
   * nickname of `reply_user` empty.
   */
  to?: number
  /** Whom it pleases, and whom it doesn't: `user_code`s, and since when. */
  likes: Map<string, number>
  treads: Map<string, number>
}

/** The newest first. */
export const comments = slice((world) => sampleComments(world).sort((one, other) => other.at - one.at))
/**
 * The list is sorted by time, so its first entry need not have the highest id; hence the maximum
 * over all of them as the start.
 */
const nextId = counter((world) => Math.max(...comments(world).map(({ id }) => id)))

/** With all answers, as the viewer sees them. */
export const commentsOn = ({ world, viewer }: Pick<Call, 'world' | 'viewer'>, { post, packet }: Subject) =>
  heardBy(
    world,
    viewer?.user_code,
    comments(world).filter((one) => one.post === post && one.packet === packet),
    ({ under, to }) => [under, to],
  )

/**
 * Ids are compared as text, so 12 and "12" find the same comment. Callers needn't handle a missing
 * one, because the refusal is thrown from here.
 */
function commentBy({ world }: Call, id: unknown) {
  const comment = comments(world).find((one) => String(one.id) === String(id))
  if (!comment) throw refuse(500, '评论不存在或已被删除')
  return comment
}

function shown({ world, viewer }: Call, { id, author, text, image, at, under, to, likes }: Comment) {
  const { id: user_id, nickname, avatar } = personOrGone(world, author)
  // For a comment on its own, both are undefined and thus equal, so nothing is looked up. Answer 9
  // with `under: 5, to: 8` names the author of 8; with `under: 5, to: 5` it names nobody.
  const answered = to === under ? undefined : comments(world).find((one) => one.id === to)
  return {
    id,
    user_id,
    nickname,
    avatar,
    content: text,
    image,
    created_at: timeText(at),
    is_like: likes.has(viewer?.user_code ?? ''),
    like_nums: likes.size,
    ...(under && {
      comment_pid: under,
      reply_user: { nickname: answered ? personOrGone(world, answered.author).nickname : '' },
    }),
  }
}

/**
 * Lists and answers are built the same way for posts and packets; only the shape of a row differs,
 * and this function decides it.
 */
type ToRow<Row> = (call: Call, comment: Comment) => Row

const onPost: ToRow<PostComment> = (call, comment) => ({
  ...shown(call, comment),
  is_tread: comment.treads.has(call.viewer?.user_code ?? ''),
})
/**
 * Packet rows carry details of the author in place of `is_tread`.
 */
const onPacket: ToRow<PacketComment> = (call, comment) => {
  const { gender, member_level } = personOrGone(call.world, comment.author)
  return { ...shown(call, comment), gender, member_level }
}

/** In the order of the talk. */
const below = <Row>(call: Call, comment: Comment, toRow: ToRow<Row>) =>
  commentsOn(call, comment)
    .filter(({ under }) => under === comment.id)
    .sort((one, other) => one.at - other.at)
    .map((one) => toRow(call, one))

/** Each comment comes with the first answer, and the number of all. */
function listOn<Row>(call: Call, subject: Subject, toRow: ToRow<Row>) {
  // Answers are taken out before paging, so a page counts only comments that stand on their own.
  const all = commentsOn(call, subject).filter(({ under }) => !under)
  return paged(all, call.data, (comment) => {
    // All answers are needed for `count_level`, though only the oldest goes along. The rest come
    // through `answersIn`.
    const answers = below(call, comment, toRow)
    return { ...toRow(call, comment), count_level: answers.length, level_comment: answers.slice(0, 1) }
  })
}
/**
 * `comment_pid` is the comment whose answers are wanted. If it doesn't exist, `commentBy` refuses
 * before anything is paged.
 */
const answersIn = <Row>(call: Call, toRow: ToRow<Row>) =>
  paged(below(call, commentBy(call, call.data.comment_pid), toRow), call.data)

/**
 * Everything is checked before the list is touched, so a refused comment leaves no trace. A
 * picture without text is enough; blanks alone count as no text.
 */
function say(call: Call, { post, packet }: Subject) {
  const { world, me, data } = call
  const text = String(data.content ?? '').trim()
  if (!text && !data.image) throw refuse(500, '请输入评论内容')
  if (text.length > 300) throw refuse(500, '评论最多300个字')
  const under = data.comment_pid ? commentBy(call, data.comment_pid) : undefined
  // Without `comment_rid` the answer is meant for the comment itself, so `to` becomes the same
  // object as `under`.
  const to = under && commentBy(call, data.comment_rid || under.id)
  // Answers stand one level deep: `under` must be on the same subject and must not be an answer
  // itself. If 8 stands below 5, then `comment_pid: 5, comment_rid: 8` passes, while `comment_pid:
  // 8` is refused.
  const isThere = under?.post === post && under?.packet === packet && !under?.under
  if (under && !(isThere && (to === under || to?.under === under.id))) throw refuse(500, '评论不存在或已被删除')
  comments(world).unshift({
    id: nextId(world),
    post,
    packet,
    author: me.user_code,
    text,
    image: String(data.image ?? ''),
    at: world.now(),
    under: under?.id,
    to: to?.id,
    likes: new Map(),
    treads: new Map(),
  })
}

/** Liking and treading exclude each other. */
function mark(call: Call, kind: 'likes' | 'treads') {
  // A second call with the same kind takes the mark back. Someone who likes a comment and then
  // treads on it ends with `like_status` 0 and `tread_status` 1.
  const { user_code } = call.me
  const comment = commentBy(call, call.data.id)
  // `delete` tells whether the mark was there. Only if it wasn't is the new one set and the
  // opposite one removed; taking a mark back leaves the other map alone.
  if (!comment[kind].delete(user_code)) {
    comment[kind].set(user_code, call.world.now())
    comment[kind === 'likes' ? 'treads' : 'likes'].delete(user_code)
  }
  return {
    like_status: comment.likes.has(user_code) ? (1 as const) : (0 as const),
    like_nums: comment.likes.size,
    tread_status: comment.treads.has(user_code) ? 1 : 0,
  }
}

const phrases = ['谢谢老板！', '恭喜发财，生意兴隆', '已收藏，下次一定去', '请问地址在哪里？', '支持一下']

export default operations({
  'GET home/commentList': answer<typeof homeApi.commentListApi>((call) =>
    listOn(call, { post: postOf(call).id }, onPost),
  ),
  'GET post/levelComment': answer<typeof homeApi.levelCommentApi>((call) => answersIn(call, onPost)),
  'POST post/comment': answer<typeof homeApi.commentApi>((call) => {
    // Lessons are refused first, and `earn` comes after `say`, so a comment that is turned down
    // earns nothing.
    const { id, lesson } = postOf(call)
    if (lesson) throw refuse(500, '当前内容暂不支持评论')
    say(call, { post: id })
    return earn(call, 'comment')
  }),
  'POST post/likeComment': answer<typeof homeApi.likeCommentApi>((call) => mark(call, 'likes')),
  'POST post/treadComment': answer<typeof homeApi.treadCommentApi>((call) => mark(call, 'treads')),

  // Red packets are not for guests.
  'GET hongbao/commentList': answer<typeof packetApi.commentListApi>(
    (call) => call.me && listOn(call, { packet: packetOf(call).id }, onPacket),
  ),
  'GET hongbao/levelComment': answer<typeof packetApi.levelCommentApi>((call) => call.me && answersIn(call, onPacket)),
  'POST hongbao/comment': answer<typeof packetApi.commentApi>((call) => say(call, { packet: packetOf(call).id })),
  /** `type`: 1 a packet, 2 a comment. */
  'POST hongbao/like': answer<typeof packetApi.likeApi>((call) => {
    // Comments go through `mark`, which also removes a tread; its `like_status` is handed on as
    // `status`, the name that packets use.
    if (Number(call.data.type) === 2) {
      const { like_status, like_nums } = mark(call, 'likes')
      return { status: like_status, like_nums }
    }
    const { likes } = packetOf(call, call.data.id)
    // `delete` gives false if the person wasn't among the likes, which makes this a new like.
    // Otherwise the like has just been taken back.
    const isNew = !likes.delete(call.me.user_code)
    if (isNew) likes.add(call.me.user_code)
    return { status: isNew ? 1 : 0, like_nums: likes.size }
  }),
  'GET help/quick_send': answer<typeof packetApi.getQuickSendApi>(() => phrases.map((value) => ({ value }))),
})
