// The comments below one post. Each section has its own: somebody may open a second post on the way back to the first.
import { computed, reactive, ref } from 'vue'
import { homeApi, type CommentMarks, type PostComment } from '@/api/content/home'
import type { Id, Post } from '@/api/shared'
import { useRecord } from '@/views/lists/record'
import { once } from '../reactions'

const all = { page: 1, pageSize: 9999 }
/** Rows that are drawn at a time: a thousand at once would hold the phone up. */
const step = 20

export function useComments(post: Post, first?: Id) {
  const record = useRecord(async () => (await homeApi.commentListApi({ ...all, post_id: post.id })).data.items)
  /** All answers to a comment, once somebody wanted to see them. */
  const opened = reactive(new Map<number, PostComment[]>())
  const drawn = ref(step)

  /** The one that a message has led to comes first. */
  const rows = computed(() => {
    const items = record.data ?? []
    const wanted = items.find(({ id }) => String(id) === String(first))
    return wanted ? [wanted, ...items.filter((comment) => comment !== wanted)] : items
  })
  const total = computed(() => rows.value.reduce((sum, { count_level = 0 }) => sum + 1 + count_level, 0))

  async function open(id: number) {
    opened.set(id, (await homeApi.levelCommentApi({ ...all, comment_pid: id })).data.items)
  }
  const mark = (send: (fields: { id: number }) => Promise<{ data: CommentMarks }>, name: string) => (comment: PostComment) =>
    once(`${name} ${comment.id}`, async () => {
      const { data: { like_status, like_nums, tread_status } } = await send({ id: comment.id })
      Object.assign(comment, { is_like: like_status === 1, like_nums, is_tread: tread_status === 1 })
    })

  return reactive({
    total,
    /** For <list-foot>. */
    list: {
      items: computed(() => rows.value.slice(0, drawn.value)),
      loading: computed(() => record.loading),
      failed: computed(() => record.failed),
      empty: computed(() => record.empty),
      more: computed(() => drawn.value < rows.value.length),
      next: async () => { if (record.data) drawn.value += step; else await record.load() },
    },
    answersTo: (comment: PostComment) => opened.get(comment.id) ?? comment.level_comment?.slice(0, 1) ?? [],
    /** How many answers are not shown. */
    hidden: (comment: PostComment) => opened.has(comment.id) ? 0 : (comment.count_level ?? 0) - 1,
    open: (comment: PostComment) => once(`open comment ${comment.id}`, () => open(comment.id)),
    like: mark(homeApi.likeCommentApi, 'like comment'),
    tread: mark(homeApi.treadCommentApi, 'tread comment'),
    /** After something was sent: a comment, or an answer below the one named. */
    async reload(below?: number) {
      await Promise.all([below && open(below), record.load()])
      post.comment_nums = total.value
    },
  })
}
