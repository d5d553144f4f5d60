// The social area's screen measures, its copies of the session's tokens and the place where a cropped picture is handed over.
import { defineStore } from 'pinia'
import { rpx, screen } from '@/platform/metrics'
import { storage } from '@/platform/storage'

export const useMainStore = defineStore('main', {
  state: () => ({
    $screenHeight: screen.height,
    windowHeight: screen.height,
    $windowWidth: screen.width,
    $windowBottom: 0,
    $statusBarHeight: screen.statusBar,
    /** Pixels of one unit in a layout 375 units wide. */
    $px: rpx(2),
    $safeAreaInsetsBottom: screen.safeBottom,
    token: storage.get('token') ?? '',
    middle_token: storage.get('middle_token') ?? '',
    cropper_data: { result_src: '' },
  }),
})
