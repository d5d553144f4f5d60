// Comments on posts, and the answers below them.
import type { homeApi, PostComment } from '@/api/content/home'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { chance, pick, slice, timeText } from '../../core/world'
import { personBy, regulars } from '../../world/people'
import { answers, comments as texts, posts as samples, remarks } from '../../world/texts'
import { heardBy } from '../blacklist'
import { postOf, posts, type StoredPost } from './record'
import { earn } from './rewards'

export interface StoredComment {
  id: number
  post: number
  /** `user_code`. */
  author: string
  text: string
  image: string
  /** Milliseconds. */
  at: number
  /** Answers: the comment that they stand below, and the comment or answer that they are meant for. */
  under?: number
  to?: number
  /** Whom it pleases, and whom it doesn't: `user_code`s, and since when. */
  likes: Map<string, number>
  treads: Map<string, number>
}

/** The newest first. */
export const comments = slice((world) => {
  const people = regulars(world)
  const all: StoredComment[] = []
  const say = (comment: Omit<StoredComment, 'id' | 'image' | 'likes' | 'treads'>) => {
    const likes = people
      .filter(({ user_code }) => chance(`${user_code} likes ${comment.text} ${comment.author}`) < 0.12)
      .map(
        ({ user_code }) =>
          [
            user_code,
            comment.at + (world.now() - comment.at) * chance(`${user_code} ${comment.text} ${comment.author}`),
          ] as const,
      )
    all.push({ ...comment, id: all.length + 1, image: '', likes: new Map(likes), treads: new Map() })
    return all.length
  }
  for (const { id, topic, title } of samples) {
    const post = posts(world).find((one) => one.id === id)!
    if (!post.views) continue
    const since = world.now() - post.created
    const about = Object.entries(remarks).find(([beginning]) => title.startsWith(beginning))?.[1] ?? []
    for (const text of [...about, ...texts[topic].filter((one) => chance(`${title}${one}`) < 0.55)]) {
      const author = pick(
        people.filter(({ user_code }) => user_code !== post.author),
        `${text}${title}`,
      ).user_code
      const at = post.created + since * chance(`${text} at ${title}`) ** 2
      const comment = say({ post: id, author, text, at })
      const answer = (from: string, to: number, seed: string, words: string[]) => {
        const before = all[to - 1]!.at
        return say({
          post: id,
          author: from,
          text: pick(words, seed),
          at: before + (world.now() - before) * chance(seed),
          under: comment,
          to,
        })
      }
      if (chance(`${text} answered ${title}`) > 0.45) continue
      const first = answer(
        post.author,
        comment,
        `${text}${title} answer`,
        /[？?]/.test(text) ? answers.toQuestions : answers.toOthers,
      )
      if (chance(`${text} goes on ${title}`) < 0.4) answer(author, first, `${text}${title} again`, answers.after)
    }
  }
  return all.sort((one, other) => other.at - one.at)
})

/** With all answers, as the viewer sees them. */
export const commentsOf = ({ world, viewer }: Pick<Call, 'world' | 'viewer'>, post: Pick<StoredPost, 'id'>) =>
  heardBy(
    world,
    viewer?.user_code,
    comments(world).filter((one) => one.post === post.id),
    ({ under, to }) => [under, to],
  )

function shown({ world, viewer }: Call, comment: StoredComment): PostComment {
  const author = personBy(world, 'user_code', comment.author)
  const answered = comment.to === comment.under ? undefined : comments(world).find(({ id }) => id === comment.to)
  return {
    id: comment.id,
    user_id: author?.id ?? 0,
    nickname: author?.nickname ?? '已注销用户',
    avatar: author?.avatar ?? '',
    content: comment.text,
    image: comment.image,
    created_at: timeText(comment.at),
    is_like: comment.likes.has(viewer?.user_code ?? ''),
    like_nums: comment.likes.size,
    is_tread: comment.treads.has(viewer?.user_code ?? ''),
    ...(comment.under && {
      comment_pid: comment.under,
      reply_user: { nickname: personBy(world, 'user_code', answered?.author)?.nickname ?? '' },
    }),
  }
}

/** In the order of the talk. */
const below = (call: Call, { id, post }: StoredComment) =>
  commentsOf(call, { id: post })
    .filter(({ under }) => under === id)
    .sort((one, other) => one.at - other.at)
    .map((one) => shown(call, one))

function commentBy({ world }: Call, id: unknown) {
  const comment = comments(world).find((one) => String(one.id) === String(id))
  if (!comment) throw refuse(500, '评论不存在或已被删除')
  return comment
}

/** Liking and treading exclude each other. */
function mark(call: Call, kind: 'likes' | 'treads') {
  const { user_code } = call.me
  const comment = commentBy(call, call.data.id)
  if (!comment[kind].delete(user_code)) {
    comment[kind].set(user_code, call.world.now())
    comment[kind === 'likes' ? 'treads' : 'likes'].delete(user_code)
  }
  return {
    like_status: comment.likes.has(user_code) ? 1 : 0,
    like_nums: comment.likes.size,
    tread_status: comment.treads.has(user_code) ? 1 : 0,
  }
}

const lastId = slice((world) => ({ id: comments(world).length }))

export default operations({
  'GET home/commentList': answer<typeof homeApi.commentListApi>((call) =>
    paged(
      commentsOf(call, postOf(call)).filter(({ under }) => !under),
      call.data,
      (comment) => {
        const level_comment = below(call, comment)
        return {
          ...shown(call, comment),
          count_level: level_comment.length,
          level_comment: level_comment.slice(0, 1),
        }
      },
    ),
  ),
  'GET post/levelComment': answer<typeof homeApi.levelCommentApi>((call) =>
    paged(below(call, commentBy(call, call.data.comment_pid)), call.data),
  ),
  'POST post/comment': answer<typeof homeApi.commentApi>((call) => {
    const { world, me, data } = call
    const post = postOf(call)
    const text = String(data.content ?? '').trim()
    if (!text && !data.image) throw refuse(500, '请输入评论内容')
    if (text.length > 300) throw refuse(500, '评论最多300个字')
    if (post.lesson) throw refuse(500, '当前内容暂不支持评论')
    const under = data.comment_pid ? commentBy(call, data.comment_pid) : undefined
    const to = under && commentBy(call, data.comment_rid || under.id)
    const fits = under?.post === post.id && !under.under && (to === under || to?.under === under.id)
    if (under && !fits) throw refuse(500, '评论不存在或已被删除')
    comments(world).unshift({
      id: (lastId(world).id += 1),
      post: post.id,
      author: me.user_code,
      text,
      image: String(data.image ?? ''),
      at: world.now(),
      under: under?.id,
      to: to?.id,
      likes: new Map(),
      treads: new Map(),
    })
    return earn(call, 'comment')
  }),
  'POST post/likeComment': answer<typeof homeApi.likeCommentApi>((call) => mark(call, 'likes')),
  'POST post/treadComment': answer<typeof homeApi.treadCommentApi>((call) => mark(call, 'treads')),
})
