// What the app does by itself, whatever page is open: once it has started, at each return to the front, and on leaving.
// The first screen is there before any of this begins, and none of it waits for another step unless it says so.
import { userCenterApi } from '@/api/content/user'
import { handleLaunchLink } from '@/infrastructure/utils/launch-link'
import { loadMallGlobalConfig } from '@/infrastructure/utils/mall-config'
import { loadMallUser } from '@/infrastructure/utils/mall-login'
import { askOrLead } from '@/infrastructure/utils/permissions'
import { registerPushClient, registerPushListener } from '@/infrastructure/utils/push'
import { isReviewMode } from '@/infrastructure/utils/review-mode'
import { refreshTokenIfExpiring, reportOnlineStatus, setUserGlobals } from '@/infrastructure/utils/session'
import { keepPortrait, onLaunchLink } from '@/platform/device/app'
import { networkType, onNetworkChange } from '@/platform/device/network'
import { askForCameraBy, askPermissionOnce } from '@/platform/device/permissions'
import { setBadge } from '@/platform/device/push'
import { system } from '@/platform/device/system'
import { on } from '@/platform/events'
import { onBackground, onForeground } from '@/platform/foreground'
import { openPages } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialog, toast } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { useMineStore } from '@/store/modules/mine'

/** No step's failure is the user's business, nor may it keep the next one from running. */
const begin = (step: Promise<unknown>) =>
  void step.catch((failure) => console.warn('a step of the start failed', failure))

async function watchNetwork() {
  onNetworkChange((type) => {
    if (type === 'none') toast('网络已断开，请检查网络')
    // What could not be loaded meanwhile comes now, on the pages below at the return to them.
    else for (const { life } of openPages()) life.renew()
  })
  await wait(10_000)
  if ((await networkType()) === 'none') toast('当前无网络连接，请检查网络')
}

/** Nobody brings it back, and the next one would be lost as well. */
async function tellLostPhoto() {
  if (!storage.get('camera_open')) return
  storage.remove('camera_open')
  const content = '拍摄时手机内存不足，应用被系统关闭了。请先用手机自带的相机拍好，再从相册选择。'
  await dialog({ title: '提示', content, showCancel: false }, null)
}

async function launch() {
  begin(keepPortrait())
  begin(tellLostPhoto())
  // Reviewers are asked for the microphone where it is needed, and so is everybody in a browser.
  if (!(await isReviewMode()) && system.native) begin(askPermissionOnce('microphone'))
  begin(watchNetwork())
  begin(loadMallGlobalConfig())
  const user = storage.get('userInfo')
  if (user) setUserGlobals(user)
  // The last login was cut short.
  else if (storage.get('isLogin')) begin(useMineStore().loadUser())
}

async function getMallUserInfo() {
  await wait(2000)
  if (storage.get('isLogin') && !storage.get('mall_user_info')) await loadMallUser()
}

async function getConfigDefault() {
  const { data } = await userCenterApi.getConfigDefaultApi()
  storage.set('defaultConfig', data)
}

/** Somebody was paying when the app ended, or when they logged out. */
async function watchPayments() {
  if (storage.get('payments')) (await import('@/views/paying/payments')).watchPayments()
}

async function show() {
  // Pushed messages count up while the app lies behind, which may be for days.
  begin(setBadge(0))
  begin(getMallUserInfo())
  begin(refreshTokenIfExpiring())
  begin(registerPushListener())
  begin(getConfigDefault())
  begin(watchPayments())
  begin(registerPushClient())
  await handleLaunchLink()
  begin(reportOnlineStatus('online'))
}

export function takeStartSteps() {
  askForCameraBy(() => askOrLead('camera'))
  begin(launch())
  begin(show())
  onForeground(() => begin(show()))
  on('user-came', () => begin(watchPayments()))
  onBackground(() => begin(reportOnlineStatus('offline')))
  onLaunchLink(() => begin(handleLaunchLink()))
}
