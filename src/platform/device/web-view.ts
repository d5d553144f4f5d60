// A web page in a view of its own above the app, as phones have it. Sites that refuse to be framed open there too.
import type { PluginListenerHandle } from '@capacitor/core'

interface WebView {
  address: string
  title: string
  /** Whether the page may open other apps, as cashiers do. */
  opensApps: boolean
  /** What the page has said with `mobileApp.postMessage`. */
  onMessage: (message: unknown) => void
  onFail: () => void
  /** The user has closed it. */
  onClose: () => void
}

/** Resolves with what closes it. Phones only: a browser frames the page instead. */
export async function openWebView({ address, title, opensApps, onMessage, onFail, onClose }: WebView) {
  const { InAppBrowser, ToolBarType, BackgroundColor } = await import('@capgo/inappbrowser')
  const listeners: PluginListenerHandle[] = []
  const stop = () => { for (const listener of listeners.splice(0)) void listener.remove() }
  listeners.push(
    await InAppBrowser.addListener('messageFromWebview', onMessage),
    await InAppBrowser.addListener('pageLoadError', onFail),
    await InAppBrowser.addListener('closeEvent', () => {
      stop()
      onClose()
    }),
  )
  await InAppBrowser.openWebView({
    url: address, title, toolbarType: ToolBarType.NAVIGATION, showReloadButton: true, backgroundColor: BackgroundColor.WHITE,
    activeNativeNavigationForWebview: true, preventDeeplink: !opensApps,
  })
  return async () => {
    stop()
    await InAppBrowser.close()
  }
}
