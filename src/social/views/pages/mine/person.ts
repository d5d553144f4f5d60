// The person whose page is open, and how they and the viewer stand to each other.
import { computed, reactive, ref } from 'vue'
import { userCenterApi, type PrivacySwitches } from '@/api/content/user'
import { quietly } from '@/infrastructure/request/failure'
import { on } from '@/platform/events'
import { onRenewal } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialog, whileLoading } from '@/platform/ui'
import { usePageRecord } from '@/views/lists/record'
import { useFollowOf } from '@/views/posts/following'
import { blockUser } from '@/views/posts/reactions'

/** Without an id it is the viewer. */
export function usePerson(user_id = '') {
  const following = useFollowOf()
  /** The person has blocked the viewer. */
  const blocksViewer = ref(false)
  const privacy = ref<Partial<PrivacySwitches>>({})

  const profile = usePageRecord(async () => {
    const { data } = await userCenterApi.personalApi({ user_id })
    if (storage.get('isLogin') && !data.is_login_user) await following.load(data.id)
    return data
  })
  function loadLimits() {
    if (!user_id || !storage.get('isLogin')) return
    quietly(userCenterApi.is_blacklistApi({ black_user_id: user_id }), ({ data }) => {
      blocksViewer.value = data.is_user_black
    })
    quietly(userCenterApi.getPrivacySet({ user_id }), ({ data }) => {
      privacy.value = data
    })
  }
  loadLimits()
  on('user-came', loadLimits)
  // What was refused may have been so because the person has blocked the viewer meanwhile.
  onRenewal(loadLimits)

  const own = computed(() => profile.data?.is_login_user ?? !user_id)

  return reactive({
    profile,
    own,
    following: computed(() => following.follows),
    blocksViewer,
    privacy,
    blocked: computed(() => profile.data?.is_blacklist === 1),
    /** Whether the viewer may see something that people can keep to themselves. */
    lets: (what: keyof PrivacySwitches) => own.value || privacy.value[what] !== 2,

    async follow() {
      const before = following.follows
      await following.toggle(profile.data!.id)
      const change = Number(following.follows) - Number(before)
      profile.data = { ...profile.data!, fans_num: (profile.data!.fans_num ?? 0) + change }
    },
    /** Blocks the person once that is confirmed, or unblocks them. */
    async block() {
      const { id, nickname, is_blacklist } = profile.data!
      const content = '对方将无法看到你的动态，也无法与你互动。对方不会收到拉黑的通知。'
      if (!is_blacklist && !(await dialog({ title: `将“${nickname}”拉黑`, content }))) return
      await whileLoading('', () => blockUser(id, !is_blacklist))
      await profile.load()
    },
  })
}

export type PersonState = ReturnType<typeof usePerson>

/** "广东·深圳" */
export function placeText({ ip_region, ip_city }: { ip_region?: string; ip_city?: string }) {
  if (!ip_region || !ip_city) return ip_region ?? ''
  return `${ip_region.replace(/省$/, '')}·${ip_city.replace(/市$/, '')}`
}
