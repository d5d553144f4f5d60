// Puts the app on the screen: the first page at once, everything else after it.
import type { App } from 'vue'
import { appConfig } from './settings'
import { beforeEach } from './navigation-guard'
import { loadPage } from './page-modules'
import { entryPage } from './page-table'
import { tellFailure } from '@/infrastructure/request/failure'
import { watchKeyboard } from '@/platform/keyboard'
import { watchScreen } from '@/platform/metrics'
import { startPages, switchTab } from '@/platform/pages'
import { toast } from '@/platform/ui'

export async function start(app: App, root = document.querySelector<HTMLElement>('#app')!) {
  // What no page has caught: a failed request is told to the user, a mistake of ours goes to the log.
  const heard = (reason: unknown, where: string) => reason instanceof Error ? console.error(where, reason) : tellFailure(reason)
  app.config.errorHandler = (reason, _, where) => heard(reason, where)
  addEventListener('unhandledrejection', (event) => {
    event.preventDefault()
    heard(event.reason, 'unhandled')
  })
  app.config.globalProperties.$config = appConfig
  watchScreen(root, false)
  watchKeyboard()
  startPages({
    beforeEach,
    load: (route) => loadPage(route).catch((error: unknown) => {
      toast('页面打开失败，请检查网络后重试')
      throw error
    }),
  })
  app.mount(root)
  await switchTab(entryPage)
  if (appConfig.app_env !== 'prod') window.quvaro = (await import('./dev-tools')).devTools
}
