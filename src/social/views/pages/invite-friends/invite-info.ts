// What both pages that invite people know of the inviter.
import { computed } from 'vue'
import { onShow } from '@/platform/pages'
import { useMineStore } from '@/store/modules/mine'

export function useInviteInfo() {
  const mine = useMineStore()
  onShow(() => {
    mine.promotionApi()
    if (!mine.userInfo.mobile) mine.baseInfoApi()
  })
  return {
    code: computed(() => mine.ShareInfo.user.user_code || mine.userInfo.user_code || ''),
    /** The name of who has invited the user: empty without one, nothing as long as it isn't known. */
    referrer: computed(() =>
      mine.ShareInfo.user.user_code ? (mine.ShareInfo.parent_user?.nickname ?? '') : undefined,
    ),
    mobile: computed(() => mine.userInfo.mobile ?? ''),
  }
}
