// Puts the app on the screen: the first page at once, everything else after it.
import type { App } from 'vue'
import { catchBrowserBack } from './browser-back'
import { mindPictures } from './frame/lost-pictures'
import { dropSecondTaps } from './frame/second-tap'
import { beforeEach, gate } from './navigation-guard'
import { loadPage } from './page-modules'
import { entryPage } from './page-table'
import { appConfig } from './settings'
import { isTap, logMistake, tellAside, tellFailure, told } from '@/infrastructure/request/failure'
import { confirmStart, leaveApp, onBackKey } from '@/platform/device/app'
import { DeviceError } from '@/platform/device/outcome'
import { system } from '@/platform/device/system'
import { on } from '@/platform/events'
import { onBackground, onForeground } from '@/platform/foreground'
import { watchKeyboard } from '@/platform/keyboard'
import { screen, watchScreen } from '@/platform/metrics'
import { pressBack, startPages, switchTab, topPage } from '@/platform/pages'
import { storage, storageFull } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { useMineStore } from '@/store/modules/mine'

/** What no page has caught: a failed request or device is told to the user, a mistake of ours reaches its makers. */
function hear(reason: unknown, where: string) {
  const isMistake = reason instanceof Error && !(reason instanceof DeviceError)
  if (isMistake) logMistake(where, reason)
  if ((reason as DeviceError | undefined)?.reason === 'cancelled') return
  // Who has tapped waits for something.
  if (isTap(where)) tellFailure(reason)
  else if (!isMistake) tellAside(reason)
}

/** Pages read the user's record as they are made. One that the login could not load is fetched first, but not for long. */
async function findUser() {
  if (!storage.get('isLogin') || storage.get('userInfo')) return
  await Promise.race([
    useMineStore()
      .loadUser()
      .catch(() => {}),
    wait(3000),
  ])
}

export async function start(app: App, root = document.querySelector<HTMLElement>('#app')!) {
  app.config.errorHandler = (reason, component, where) => {
    // Code that goes on after its page was closed may find parts of the page missing. Nobody waits for it any more.
    if (reason instanceof TypeError && component?.$.isUnmounted) console.warn(where, reason)
    else hear(reason, where)
  }
  addEventListener('unhandledrejection', (event) => {
    event.preventDefault()
    hear(event.reason, 'unhandled')
  })
  addEventListener('error', ({ error }) => {
    if (error) hear(error, 'unhandled')
  })
  app.config.globalProperties.$config = appConfig

  on('storage-full', () => toast(storageFull))

  dropSecondTaps(root)
  mindPictures(root)
  // An iPhone shows what is being pressed (`:active`) only where somebody listens for touches.
  if (system.name === 'ios') document.body.addEventListener('touchstart', () => {}, { passive: true })
  watchScreen(root, system.native)
  // Why stands in look.css.
  if (system.native && system.name === 'android') document.documentElement.style.setProperty('--swipes', 'manipulation')
  watchKeyboard()
  onForeground(() => topPage()?.life.show())
  onBackground(() => topPage()?.life.hide())
  onBackKey(() => {
    // A video in full screen lies above everything.
    if (document.fullscreenElement) void document.exitFullscreen()
    else if (!pressBack()) leaveApp()
  })
  if (!system.native) catchBrowserBack(pressBack)
  // Vant's swipes and wheels listen to touch events only.
  if (screen.simulated) import('@vant/touch-emulator')

  startPages({
    beforeEach,
    gate,
    async load(route) {
      if (route !== entryPage) await findUser()
      return loadPage(route).catch((error: unknown) => {
        toast('页面打开失败，请检查网络后重试')
        throw told(error)
      })
    },
  })
  app.mount(root)
  await switchTab(entryPage)
  confirmStart()
  if (import.meta.env.VITE_APP_ENV !== 'prod') window.quvaro = (await import('./dev-tools')).devTools
}
