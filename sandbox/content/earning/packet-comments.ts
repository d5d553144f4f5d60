// What people say to a red packet, and the answers to that.
import type { packetApi, PacketComment } from '@/api/earning/packet'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { chance, pick, slice, timeText } from '../../core/world'
import { personBy } from '../../world/people'
import { heardBy } from '../blacklist'
import { packetOf } from './hongbao'
import { published } from './packets'
import { answersToThanks, thanks } from './sample-packets'

/**
 * There are two levels only. A comment has neither under nor to, an answer has both, and under
 * names the comment at the top even when to names another answer. Comment 1, its answer 2 and a
 * reply 3 to that answer give 3 under 1 and to 2.
 */
interface StoredComment {
  id: number
  packet: number
  /** `user_code`. */
  author: string
  text: string
  /**
   * In milliseconds, on the clock of the world.
   */
  at: number
  /** Answers: the comment that they stand below, and the comment or answer that they are meant for. */
  under?: number
  to?: number
  likes: Set<string>
}

/** The newest first. */
const comments = slice((world) => {
  const all: StoredComment[] = []
  // Returns the id of what was just said: push gives the new length, and that is the number the
  // entry got. Ids follow the order of saying, so they start at 1.
  const say = (comment: Omit<StoredComment, 'id' | 'likes'>) =>
    all.push({ ...comment, id: all.length + 1, likes: new Set() })
  for (const { id, sender, draws } of published(world)) {
    draws
      .filter(({ person }) => chance(`${person} thanks ${id}`) < 0.35)
      .slice(0, 9)
      .forEach(({ person, at }, number) => {
        // Chosen once for the packet, and the takers count on from there. From 7, the first four
        // say texts 7, 8, 9 and 0. With at most nine takers and ten texts, nobody repeats another
        // under the same packet.
        const start = Math.floor(chance(`thanks ${id}`) * thanks.length)
        const comment = say({
          packet: id,
          author: person,
          text: thanks[(start + number) % thanks.length]!,
          at: at + 90_000,
        })
        // Ends the turn of this person only; the next taker still gets theirs.
        if (chance(`${id} answered ${person}`) < 0.6) return
        const reply = say({
          packet: id,
          author: sender,
          text: pick(answersToThanks, `${person} ${id}`),
          at: at + 600_000,
          under: comment,
          to: comment,
        })
        if (chance(`${id} goes on ${person}`) < 0.5)
          say({ packet: id, author: person, text: '好的，谢谢！', at: at + 900_000, under: comment, to: reply })
      })
  }
  // What would be said later than now is left out. Somebody who opened a packet five minutes ago
  // has given thanks after 90 seconds, but the sender's answer at ten minutes is missing. An
  // answer is dated later than what it answers, so none stays behind without its comment. Ids are
  // given before this, so they may have gaps.
  return all.filter(({ at }) => at < world.now()).sort((one, other) => other.at - one.at)
})

/**
 * An author who can't be found is shown with the defaults, under the name of a closed account. The
 * caller only decides is_like.
 */
function shown({ world, me }: Call, { id, author, text, at, under, to, likes }: StoredComment): PacketComment {
  const {
    id: user_id = 0,
    nickname = '已注销用户',
    avatar = '',
    gender = 3 as const,
    member_level = 0,
  } = personBy(world, 'user_code', author) ?? {}
  // Only a reply to another answer names somebody. For an answer to the comment itself the two ids
  // are equal, and the nickname comes out empty.
  const answered = to === under ? undefined : comments(world).find((one) => one.id === to)
  return {
    id,
    user_id,
    nickname,
    avatar,
    gender,
    member_level,
    content: text,
    image: '',
    created_at: timeText(at),
    is_like: likes.has(me.user_code) ? 1 : 0,
    like_nums: likes.size,
    ...(under && {
      comment_pid: under,
      reply_user: { nickname: personBy(world, 'user_code', answered?.author)?.nickname ?? '' },
    }),
  }
}

/**
 * Both operations that list comments start here, so the blacklist works the same in each. The last
 * argument tells which other comments one refers to.
 */
const heard = ({ world, me }: Call, packet: number) =>
  heardBy(
    world,
    me.user_code,
    comments(world).filter((one) => one.packet === packet),
    ({ under, to }) => [under, to],
  )

/**
 * The oldest first, unlike the stored list, so that a conversation reads downwards. The filter
 * makes a new array, and sorting that leaves the shared list in its order.
 */
const below = (call: Call, { id, packet }: StoredComment) =>
  heard(call, packet)
    .filter(({ under }) => under === id)
    .sort((one, other) => one.at - other.at)
    .map((one) => shown(call, one))

/**
 * Compares ids as text, since a request may carry either form. Throws when there is none, so
 * callers always get a comment.
 */
function commentBy({ world }: Call, id: unknown) {
  const comment = comments(world).find((one) => String(one.id) === String(id))
  if (!comment) throw refuse(500, '评论不存在或已被删除')
  return comment
}

/**
 * The highest id, not that of the first entry: the list is sorted by time, and ids don't follow
 * that order. Starts from 0 when nobody has said anything.
 */
const lastId = slice((world) => ({ id: Math.max(0, ...comments(world).map(({ id }) => id)) }))
const phrases = ['谢谢老板！', '恭喜发财，生意兴隆', '已收藏，下次一定去', '请问地址在哪里？', '支持一下']

export default operations({
  'GET hongbao/commentList': answer<typeof packetApi.commentListApi>((call) => {
    // Pages count comments only. Their answers come along inside them and take no place on the
    // page.
    return paged(
      heard(call, packetOf(call).id).filter(({ under }) => !under),
      call.data,
      (comment) => {
        // All answers are counted but only the oldest is sent; levelComment has the rest.
        const level_comment = below(call, comment)
        return {
          ...shown(call, comment),
          count_level: level_comment.length,
          level_comment: level_comment.slice(0, 1),
        }
      },
    )
  }),
  'GET hongbao/levelComment': answer<typeof packetApi.levelCommentApi>((call) =>
    paged(below(call, commentBy(call, call.data.comment_pid)), call.data),
  ),
  'POST hongbao/comment': answer<typeof packetApi.commentApi>((call) => {
    const { world, me, data } = call
    const { id: packet } = packetOf(call)
    const text = String(data.content ?? '').trim()
    if (!text) throw refuse(500, '请输入评论内容')
    if (text.length > 300) throw refuse(500, '评论最多300个字')
    const under = data.comment_pid ? commentBy(call, data.comment_pid) : undefined
    // Without comment_rid the answer is meant for the comment itself.
    const to = under && commentBy(call, data.comment_rid || under.id)
    // Keeps the two levels. With answer 2 below comment 1, an answer may name 1 and 2, but not 2
    // as its comment, since that would open a third level. The comment must belong to this packet,
    // and whatever is answered must be the comment or stand directly below it.
    if (under && (under.packet !== packet || under.under || (to !== under && to?.under !== under.id)))
      throw refuse(500, '评论不存在或已被删除')
    // At the front, to keep the newest first.
    comments(world).unshift({
      id: (lastId(world).id += 1),
      packet,
      author: me.user_code,
      text,
      at: world.now(),
      under: under?.id,
      to: to?.id,
      likes: new Set(),
    })
  }),
  /** `type`: 1 a packet, 2 a comment. */
  'POST hongbao/like': answer<typeof packetApi.likeApi>((call) => {
    // Packets and comments both carry a set of who likes them, so one toggle does for the two.
    const { likes } = Number(call.data.type) === 1 ? packetOf(call, call.data.id) : commentBy(call, call.data.id)
    const { user_code } = call.me
    // Deleting tells whether the person was in the set. A second like therefore takes back the
    // first.
    if (!likes.delete(user_code)) likes.add(user_code)
    return { status: likes.has(user_code) ? 1 : 0, like_nums: likes.size }
  }),
  'GET help/quick_send': answer<typeof packetApi.getQuickSendApi>(() => phrases.map((value) => ({ value }))),
})
