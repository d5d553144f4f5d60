// Whether the viewer follows the author of a post, for the buttons that change it. All of them for one author show the same.
import { computed, watch } from 'vue'
import { homeApi } from '@/api/content/home'
import { useMineStore } from '@/store/modules/mine'
import type { HeldPost } from '@/store/modules/posts'
import { useReactions } from './reactions'

export const isOwnPost = ({ user_id }: HeldPost) => user_id !== undefined && user_id === useMineStore().userInfo.id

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
