// A web page in a view of its own above the app, as phones have it. Sites that refuse to be framed open there too.
import type { PluginListenerHandle } from '@capacitor/core'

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

/** Resolves with what closes it. Phones only: a browser frames the page instead. */
export async function openWebView({ address, title, script, onMessage, onFail, onClose }: WebView) {
  const { InAppBrowser, ToolBarType, BackgroundColor } = await import('@capgo/inappbrowser')
  const listeners: PluginListenerHandle[] = []
  const stop = () => { for (const listener of listeners.splice(0)) void listener.remove() }
  const { origin } = new URL(address)
  let isThere = true
  listeners.push(
    await InAppBrowser.addListener('urlChangeEvent', ({ url }) => { isThere = `${url}/`.startsWith(`${origin}/`) }),
    await InAppBrowser.addListener('messageFromWebview', (message) => { if (isThere) onMessage(message) }),
    await InAppBrowser.addListener('pageLoadError', onFail),
    await InAppBrowser.addListener('browserPageLoaded', () => {
      const code = `document.head.append(Object.assign(document.createElement('script'), { src: ${JSON.stringify(script)} }))`
      if (script) void InAppBrowser.executeScript({ code })
    }),
    await InAppBrowser.addListener('closeEvent', () => {
      stop()
      onClose()
    }),
  )
  await InAppBrowser.openWebView({
    url: address, title, toolbarType: ToolBarType.NAVIGATION, showReloadButton: true, backgroundColor: BackgroundColor.WHITE,
    activeNativeNavigationForWebview: true,
  })
  return async () => {
    stop()
    await InAppBrowser.close()
  }
}
