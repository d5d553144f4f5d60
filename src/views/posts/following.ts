// Whether the viewer follows the author of a post, for the buttons that change it. All of them for one author show the same.
import { computed, reactive, ref, watch } from 'vue'
import { homeApi } from '@/api/content/home'
import type { Follow, Id } from '@/api/shared'
import { on } from '@/platform/events'
import { useMineStore } from '@/store/modules/mine'
import type { HeldPost } from '@/store/modules/posts'
import { followUser, once, useReactions } from './reactions'

export const isOwnPost = ({ user_id }: Pick<HeldPost, 'user_id'>) =>
  user_id !== undefined && user_id === useMineStore().userInfo.id

/** Nothing for a post whose author can't be followed. */
export function useFollowing(post: () => HeldPost | undefined) {
  const mine = useMineStore()
  const canFollow = computed(() => Boolean(post()?.user_id) && !isOwnPost(post()!))
  const { follow } = useReactions()

  watch(
    [() => post()?.user_id, () => mine.userInfo.id],
    async ([user_id, viewer]) => {
      const asked = post()
      if (!asked || !user_id || !canFollow.value || !viewer || asked.isAttention !== undefined) return
      const reply = await homeApi.attentionStatus({ user_id }).catch(() => undefined)
      if (reply && asked.isAttention === undefined) asked.isAttention = reply.data.status === 1
    },
    { immediate: true },
  )

  return { canFollow, follow: () => follow(post()!) }
}

/** The same for a person. What was asked before a tap takes nothing back. */
export function useFollowOf() {
  const follows = ref(false)
  let taps = 0
  return reactive({
    follows,
    async load(user_id: Id) {
      const before = taps
      const { data } = await homeApi.attentionStatus({ user_id })
      if (before === taps) follows.value = data.status === 1
    },
    toggle: (user_id: Id) =>
      once(`follow ${user_id}`, async () => {
        const wanted = !follows.value
        await followUser(user_id, wanted)
        taps += 1
        follows.value = wanted
      }),
  })
}

/** Rows of people go on telling whom the viewer follows, wherever that changes. Some people stand in two rows. */
export const keepFollows = (people: () => readonly Pick<Follow, 'user_id' | 'is_attention'>[]) =>
  on('isfollow_user', (user_id, following) => {
    for (const person of people()) if (String(person.user_id) === String(user_id)) person.is_attention = following
  })
