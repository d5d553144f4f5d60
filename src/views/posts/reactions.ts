// What people do with a post at a tap: like, keep, share it, follow its author. The record changes with the server's answer,
// and with it every page that shows the post.
import { computed } from 'vue'
import { homeApi } from '@/api/content/home'
import { messageApi } from '@/api/content/message'
import { teachApi } from '@/api/content/teach'
import { userCenterApi } from '@/api/content/user'
import type { Id, Post } from '@/api/shared'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { stepCount } from '@/infrastructure/utils/numbers'
import { requireLogin } from '@/infrastructure/utils/require-login'
import { useReviewMode } from '@/infrastructure/utils/review-mode'
import { showTaskReward } from '@/infrastructure/utils/task-reward'
import { emit } from '@/platform/events'
import { toast } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { useHomeStore } from '@/store/modules/home'
import { usePostsStore, type HeldPost } from '@/store/modules/posts'

const running = new Set<string>()

/** Runs `work` unless the same runs already or has just ended, so that a double tap counts once. Other posts and comments don't wait for it. */
export async function once(wish: string, work: () => Promise<void>) {
  if (running.has(wish) || !requireLogin()) return
  running.add(wish)
  const pause = wait(1000)
  try {
    await work()
  } finally {
    void pause.then(() => running.delete(wish))
  }
}

/** Follows a person or no longer does. `post_id` tells which post has won them. */
export async function followUser(user_id: Id, follow: boolean, post_id?: Id) {
  await exactlyOnce(
    () =>
      homeApi.attentionAPI({
        type: follow ? 'focus' : 'cancel',
        focused_user_id: user_id,
        ...(post_id && { post_id }),
      }),
    async () => (await homeApi.attentionStatus({ user_id })).data.status === 1,
    !follow,
  )
  if (follow) toast('关注成功')
  emit('isfollow_user', user_id, follow ? 1 : 0)
}

/** Shuts a person out, or no longer does. Their posts leave the lists. */
export async function blockUser(
  user_id: Id,
  block: boolean,
  send: () => Promise<unknown> = () =>
    (block ? userCenterApi.addBlacklistApi : userCenterApi.removeBlacklistApi)({ black_user_id: user_id }),
) {
  await exactlyOnce(send, async () => (await messageApi.bisBlockedlacklist(user_id)).data.is_blocked, !block)
  usePostsStore().hide('author', user_id, block)
}

/** Whether likes, figures and comments show. While the stores review the app there are none. */
export function useReactionsShown() {
  const review = useReviewMode()
  return computed(() => review.value === false)
}

/** The area is "teaching" for lessons. */
export function useReactions(area: string = '') {
  const home = useHomeStore()
  const posts = usePostsStore()
  const isLesson = area === 'teaching'
  /** A tap wants the opposite of what is shown. The server may have that already: after a login, or a like without an answer. */
  async function isToChange(post: Post, mark: 'is_like' | 'is_favorite') {
    const wanted = !post[mark]
    await posts.ensureOwn(post, area)
    return Boolean(post[mark]) !== wanted
  }
  /** Without an answer that counts, the server tells how things stand. */
  const orDoubt = <Reply>(post: Post, work: Promise<Reply>) =>
    work.catch((failure: unknown) => {
      posts.doubt(post, area)
      throw failure
    })
  return {
    like: (post: Post) =>
      once(`like ${area} ${post.id}`, async () => {
        if (!(await isToChange(post, 'is_like'))) return
        const { data } = await orDoubt(post, (isLesson ? teachApi.postlikeApi : home.likeApi)({ id: post.id }))
        if (!data.status) return posts.doubt(post, area)
        const is_like = post.is_like ? 0 : 1
        posts.change(post, { is_like, like_nums: stepCount(post.like_nums, is_like ? '+' : '-') })
        showTaskReward(data)
      }),
    favourite: (post: Post) =>
      once(`favourite ${post.id}`, async () => {
        if (!(await isToChange(post, 'is_favorite'))) return
        const status = await orDoubt(post, home.favoriteApi({ id: post.id }))
        if (!status) return posts.doubt(post)
        const is_favorite = status === 1 ? 1 : 0
        posts.change(post, {
          is_favorite,
          favorite_nums: stepCount(post.favorite_nums, is_favorite ? '+' : '-'),
        })
      }),
    /** Counts the share; what to share it with is the page's sheet. */
    share: (post: Post) =>
      once(`share ${area} ${post.id}`, async () => {
        const { data } = await (isLesson ? homeApi.shareTeachVideoApi : homeApi.shareVideoApi)({ id: post.id })
        posts.change(post, { share_nums: data.share_nums })
      }),
    /** Who can be followed has an id. */
    follow: ({ id, user_id = 0, isAttention }: HeldPost) =>
      once(`follow ${user_id}`, () => followUser(user_id, !isAttention, id)),
  }
}
