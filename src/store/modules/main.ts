// The social area's screen measures, its copies of the session's tokens and the place where a cropped picture is handed over.
import { on } from '@/platform/events'
import { rpx, screen } from '@/platform/metrics'
import { storage } from '@/platform/storage'
import { defineStore } from '../define-store'

const tokens = () => ({ token: storage.get('token') ?? '', middle_token: storage.get('middle_token') ?? '' })

const deviceAndSession = () => ({
  $screenHeight: screen.height,
  windowHeight: screen.height,
  $windowWidth: screen.width,
  $windowBottom: 0,
  $statusBarHeight: screen.statusBar,
  /** Pixels of one unit in a layout 375 units wide. */
  $px: rpx(2),
  $safeAreaInsetsBottom: screen.safeBottom,
  ...tokens(),
})

export const useMainStore = defineStore('main', {
  state: () => ({ ...deviceAndSession(), cropper_data: { result_src: '' } }),
})

/** The same for the earning area. */
export const useEarnMainStore = defineStore('_main', {
  state: () => ({ ...deviceAndSession(), tabbar_name: 'home' }),
})

/** After each change of the session's tokens. */
export function copyTokens() {
  useMainStore().$patch(tokens())
  useEarnMainStore().$patch(tokens())
}
on('token-renewed', copyTokens)
