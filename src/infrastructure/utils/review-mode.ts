// While the app stores review a new version, the server has it hide parts of itself.
import { ref } from 'vue'
import { userCenterApi, type DefaultConfig } from '@/api/content/user'
import { shared } from '@/infrastructure/request/session'
import { appVersion, appVersionKnown } from '@/platform/device/app-version'
import { onShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { versionNumber } from './versions'

const fetchConfig = shared(() =>
  userCenterApi.getConfigDefaultApi().then(
    ({ data }) => data,
    () => undefined,
  ),
)

/** Without a configuration, as at a first start without a network, the answer is no. */
export async function isReviewMode() {
  const { new_version, filter_phone }: Partial<DefaultConfig> =
    storage.get('defaultConfig') ?? (await fetchConfig()) ?? {}
  await appVersionKnown
  if (new_version && versionNumber(appVersion.app) >= versionNumber(new_version)) return true
  const mobile = storage.get('isLogin') && storage.get('userInfo')?.mobile
  return Boolean(mobile && filter_phone?.split(',').includes(mobile))
}

/** The same for what a page shows, looked at whenever it does. Nothing until it is known. */
export function useReviewMode() {
  const review = ref<boolean>()
  onShow(async () => {
    review.value = await isReviewMode()
  })
  return review
}
