// Whether the viewer follows the author of a post, for the buttons that change it. All of them for one author show the same.
import { computed, watch } from 'vue'
import { homeApi } from '@/api/content/home'
import type { Post } from '@/api/shared'
import { storage } from '@/platform/storage'
import { useReactions } from './reactions'

/** Nothing for a post whose author can't be followed. */
export function useFollowing(post: () => Post | undefined) {
  const viewer = storage.get('userInfo')?.id
  const canFollow = computed(() => post() !== undefined && post()!.user_id !== viewer)
  const { follow } = useReactions()

  watch(() => post()?.user_id, async (user_id) => {
    const asked = post()
    if (!asked || !user_id || !canFollow.value || !storage.get('isLogin') || asked.isAttention !== undefined) return
    const reply = await homeApi.attentionStatus({ user_id }).catch(() => undefined)
    if (reply) asked.isAttention = reply.data.status === 1
  }, { immediate: true })

  return { canFollow, follow: () => follow(post()!) }
}
