// A web page in a view of its own above the app, as phones have it. Sites that refuse to be framed open there too.
import type { PluginListenerHandle } from '@capacitor/core'
import { watch } from 'vue'
import { notice, shownDialogs, shownSheets } from '@/platform/ui'
import { isReachable } from '../network'
import { encoded } from './other-apps'
import { system } from './system'

interface WebView {
  address: string
  title: string
  /** Address of a script that every page gets once it has loaded. */
  script?: string
  /** What the page has said with `mobileApp.postMessage`, as long as it is on the site that was opened. */
  onMessage: (message: unknown) => void
  onFail: () => void
  /** The user has closed it. */
  onClose: () => void
}

/** One site, whether it calls itself by "www" and encrypts or not. */
export const siteOf = (address: string) => /^https?:\/\/(?:www\.)?([^/?#]+)/i.exec(address)?.[1]?.toLowerCase()

/** Runs inside the web page, which lies above everything of ours. */
function showToast(text: string) {
  const toast = document.createElement('div')
  toast.textContent = text
  toast.style.cssText =
    'position:fixed;left:50%;top:50%;z-index:2147483647;max-width:70%;padding:12px 16px;border-radius:8px;' +
    'transform:translate(-50%,-50%);background:rgba(17,17,17,.8);color:#fff;font:14px/1.5 sans-serif;pointer-events:none'
  document.body.append(toast)
  setTimeout(() => toast.remove(), 2000)
}

/** Partners and cashiers know their visitor by cookies, which phones keep for all such views. */
export async function forgetVisitor() {
  if (!system.native) return
  const { InAppBrowser } = await import('@capgo/inappbrowser')
  await InAppBrowser.clearAllCookies()
}

/** Resolves with what closes it. Phones only: a browser frames the page instead. */
export async function openWebView({ address, title, script, onMessage, onFail, onClose }: WebView) {
  const { InAppBrowser, ToolBarType, BackgroundColor } = await import('@capgo/inappbrowser')
  const listeners: PluginListenerHandle[] = []
  /** All views report in the same events, the one before as well, while it is still on its way out. */
  let view: string | undefined
  /** What the page has opened above itself, such as terms or a bank's page: views of their own. */
  const windows = new Set<string | undefined>()
  const run = (code: string) => void InAppBrowser.executeScript({ code }).catch(() => {})
  const stopToasts = watch(
    () => notice.count,
    () => run(`(${String(showToast)})(${JSON.stringify(notice.text)})`),
  )
  // What wants an answer is seen only without the page. Below a window it waits: iPhones can't hide several views and show them again.
  const stopQuestions = watch(
    () => shownDialogs().length + shownSheets().length > 0,
    (asks) => {
      ;(asks ? InAppBrowser.hide({ id: view }) : InAppBrowser.show({ id: view })).catch(() => {})
    },
  )
  const stop = () => {
    stopToasts()
    stopQuestions()
    for (const listener of listeners.splice(0)) void listener.remove()
  }
  let isThere = true
  let hasLoaded = false
  listeners.push(
    await InAppBrowser.addListener('popupWindowOpened', ({ id }) => void windows.add(id)),
    await InAppBrowser.addListener('urlChangeEvent', ({ id, url }) => {
      if (id === view) isThere = siteOf(url) === siteOf(address)
    }),
    await InAppBrowser.addListener('messageFromWebview', (message) => {
      if (isThere && message.id === view) onMessage(message)
    }),
    // It comes for each part that fails, and when a page looks for an app that isn't there.
    await InAppBrowser.addListener('pageLoadError', async () => {
      if (!hasLoaded && !(await isReachable(address)) && listeners.length) onFail()
    }),
    await InAppBrowser.addListener('browserPageLoaded', ({ id }) => {
      if (id !== view) return
      hasLoaded = true
      if (script)
        run(`document.head.append(Object.assign(document.createElement('script'), { src: ${JSON.stringify(script)} }))`)
    }),
    await InAppBrowser.addListener('closeEvent', ({ id }) => {
      windows.delete(id)
      if (id !== view) return
      view = undefined
      stop()
      onClose()
    }),
  )
  const opened = await InAppBrowser.openWebView({
    url: encoded(address),
    title,
    toolbarType: ToolBarType.NAVIGATION,
    showReloadButton: true,
    backgroundColor: BackgroundColor.WHITE,
    activeNativeNavigationForWebview: true,
  }).catch((error) => {
    stop()
    throw error
  })
  view = opened.id
  return async () => {
    stop()
    // An iPhone closes nothing below a view that is still on its way out.
    for (const id of [...windows].reverse()) await InAppBrowser.close({ id, isAnimated: false })
    if (view) await InAppBrowser.close({ id: view })
  }
}
