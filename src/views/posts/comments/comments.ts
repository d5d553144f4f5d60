// The comments below a post or a red packet. Each section has its own: somebody may open a second one on the way back to the first.
import { computed, reactive, shallowRef } from 'vue'
import { homeApi, type CommentMarks, type PostComment } from '@/api/content/home'
import type { Id, Post } from '@/api/shared'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { quietly } from '@/infrastructure/request/failure'
import { timeAgo } from '@/infrastructure/utils/time'
import { on } from '@/platform/events'
import { onRenewal } from '@/platform/pages'
import { useMineStore } from '@/store/modules/mine'
import { usePostsStore } from '@/store/modules/posts'
import { useDrawn } from '@/views/lists/drawn'
import { useRecord } from '@/views/lists/record'
import { once } from '../reactions'
import type { Said } from './comment-sheet.vue'

/** What all comments have, and what some have besides. */
export interface Comment extends Omit<PostComment, 'is_tread' | 'level_comment'> {
  is_tread?: boolean
  level_comment?: Comment[]
  /** 1 a man, 2 a woman. */
  gender?: number
  member_level?: number
  /** The user has just said it, and no list has it yet: how far it has come. */
  sending?: '发送中…' | '已发送'
  /** The user has said it a moment ago. */
  fresh?: boolean
}

type Marks = Pick<Comment, 'is_like' | 'like_nums' | 'is_tread'>

interface Source {
  all: () => Promise<readonly Comment[]>
  answersTo: (id: number) => Promise<readonly Comment[]>
  like: (id: number) => Promise<Marks>
  tread?: (id: number) => Promise<Marks>
  /** How the time of a comment reads. */
  when: (time: string) => string
  /** Something was said: how many there are now. */
  said?: (total: number) => void
}

export const allRows = { page: 1, pageSize: 9999 }

/** `first`: the comment that a message has led to. It comes first, with all that was answered. */
export function useThreads(source: Source, first?: Id) {
  /** The user's likes and treads up to now. What was read before the last of them would take it back, and is read again. */
  let judged: Promise<unknown> | undefined
  async function fresh(read: () => Promise<readonly Comment[]>): Promise<readonly Comment[]> {
    const before = judged
    await before
    const comments = await read()
    return before === judged ? comments : fresh(read)
  }

  /** All answers to a comment, once somebody wanted to see them. */
  const opened = reactive(new Map<number, readonly Comment[]>())
  const sending = shallowRef<readonly Comment[]>([])
  const sendingBelow = (id?: number) => sending.value.filter(({ comment_pid }) => comment_pid === id)

  async function open(id: number) {
    opened.set(id, await fresh(() => source.answersTo(id)))
  }
  /** How many answers are not shown. */
  const hidden = (comment: Comment) => (opened.has(comment.id) ? 0 : (comment.count_level ?? 0) - 1)

  const isWanted = ({ id }: Comment) => String(id) === String(first)
  const record = useRecord(
    () => fresh(source.all),
    (items) => {
      sending.value = sending.value.filter((comment) => comment.sending === '发送中…')
      const wanted = items.find(isWanted)
      if (wanted && hidden(wanted) > 0) quietly(open(wanted.id))
    },
  )
  const renewAnswers = () => opened.forEach((_, id) => quietly(open(id)))
  on('user-came', renewAnswers)
  onRenewal(renewAnswers)

  const rows = computed(() => {
    const items = [...sendingBelow(), ...(record.data ?? [])]
    const wanted = items.find(isWanted)
    return wanted ? [wanted, ...items.filter((comment) => comment !== wanted)] : items
  })
  /** Nothing before the list has come. */
  const total = computed(() =>
    record.data || record.empty ? rows.value.reduce((sum, { count_level = 0 }) => sum + 1 + count_level, 0) : undefined,
  )

  /** Shows a comment until the server's list has it, or the server has refused it. */
  async function follow(comment: Comment, sent: Promise<unknown>) {
    const { comment_pid } = comment
    const drop = () => {
      sending.value = sending.value.filter((one) => one !== comment)
    }
    sending.value = [comment, ...sending.value]
    try {
      await sent
    } catch {
      return drop()
    }
    comment.sending = '已发送'
    // Answers that don't come can be unfolded again.
    if (comment_pid) await open(comment_pid).then(drop, () => opened.delete(comment_pid))
    await record.load()
    if (total.value) source.said?.(total.value)
  }

  /** What the user says stands there at once. When the reply was lost, a second try doesn't post it twice. */
  function say<Reply>({ content, image, comment_pid: below }: Said, to: string, send: () => Promise<Reply>) {
    const { id: user_id = 0, nickname = '', avatar = '' } = useMineStore().userInfo
    // Nobody else speaks for the user, so what is held tells how things stood before.
    const held = below ? opened.get(below) : record.data
    const count = (all: readonly Comment[]) =>
      all.filter((comment) => comment.user_id === user_id && comment.content === content).length
    const sent = exactlyOnce(
      send,
      async () => count(await (below ? source.answersTo(below) : source.all())),
      held && count(held),
    )
    void follow(
      reactive<Comment>({
        id: -Date.now(),
        user_id,
        nickname,
        avatar,
        content,
        image,
        created_at: '',
        is_like: false,
        like_nums: 0,
        sending: '发送中…',
        ...(below && { comment_pid: below, reply_user: { nickname: to } }),
      }),
      sent,
    )
    return sent
  }

  const mark = (send: Source['tread'], name: string) => (comment: Comment) =>
    once(`${name} ${comment.id}`, async () => {
      const marks = send?.(comment.id)
      judged = Promise.allSettled([judged, marks])
      Object.assign(comment, await marks)
    })

  return reactive({
    total: computed(() => total.value ?? '--'),
    /** For <list-foot>. */
    list: useDrawn(() => rows.value, record),
    answersTo: (comment: Comment) => [
      ...(opened.get(comment.id) ?? comment.level_comment?.slice(0, 1) ?? []),
      ...sendingBelow(comment.id),
    ],
    hidden,
    isWanted,
    open: (comment: Comment) => once(`open comment ${comment.id}`, () => open(comment.id)),
    like: mark(source.like, 'like comment'),
    tread: mark(source.tread, 'tread comment'),
    say,
    when: (comment: Comment) => comment.sending ?? source.when(comment.created_at),
  })
}

const postMarks = async (send: typeof homeApi.likeCommentApi, id: number) => marksOf((await send({ id })).data)
const marksOf = ({ like_status, like_nums, tread_status }: CommentMarks): Marks => ({
  is_like: like_status === 1,
  like_nums,
  is_tread: tread_status === 1,
})

export const useComments = (post: Post, first?: Id) =>
  useThreads(
    {
      all: async () => (await homeApi.commentListApi({ ...allRows, post_id: post.id })).data.items,
      answersTo: async (comment_pid) => (await homeApi.levelCommentApi({ ...allRows, comment_pid })).data.items,
      like: (id) => postMarks(homeApi.likeCommentApi, id),
      tread: (id) => postMarks(homeApi.treadCommentApi, id),
      when: timeAgo,
      said: (comment_nums) => usePostsStore().change(post, { comment_nums }),
    },
    first,
  )
