// Opens addresses outside of the app: in the system's browser, or in the app that a scheme belongs to.
import { appConfig } from '@/app/settings'
import { dialog } from '@/platform/ui'
import { encoded, openLink } from './other-apps'
import { DeviceError } from './outcome'
import { attempt } from './played'
import { system } from './system'

const schemes = new Set([
  'http',
  'https',
  ...appConfig.appSchemes.split(',').map((scheme) => scheme.trim().toLowerCase()),
])

const schemeOf = (address: string) => /^\s*([a-z][a-z\d+.-]*):/i.exec(address)?.[1]?.toLowerCase() ?? ''

/** Web pages and the schemes of the settings only, whoever the address comes from. */
export const opensOutside = (address: string) => schemes.has(schemeOf(address))

function openTab(address: string) {
  const tab = window.open(address, '_blank')
  if (tab) tab.opener = null
  return Boolean(tab)
}

/**
 * A web page of somebody we don't know: in the system's browser, which shows its address and asks for every permission by itself. Android
 * has a tab of it above the app. On an iPhone the plugin would open a view without an address.
 */
export const openBrowserTab = (address: string) =>
  !system.native || system.name === 'ios'
    ? openInBrowser(address)
    : attempt('openInBrowser', async () => {
        if (!schemeOf(address).startsWith('http')) throw new DeviceError('refused', '不支持打开此链接')
        const { InAppBrowser } = await import('@capgo/inappbrowser')
        await InAppBrowser.open({ url: encoded(address) })
      })

/** Where the operators offer the app itself: a page, or a store by a scheme of its own. */
export function openAppStore(address: string) {
  const { href, protocol } = new URL(address, appConfig.baseURL)
  return protocol.startsWith('http') ? openInBrowser(href) : attempt('openInBrowser', () => openLink(href))
}

/** Resolves when the address has been handed over. */
export const openInBrowser = (address: string) =>
  attempt('openInBrowser', async () => {
    if (!opensOutside(address)) throw new DeviceError('refused', '不支持打开此链接')
    if (system.native || !schemeOf(address).startsWith('http')) return openLink(address)
    // Long after a tap a browser opens nothing by itself.
    if (openTab(address)) return
    if (!(await dialog({ title: '打开网页', content: address, confirmText: '打开' })))
      throw new DeviceError('cancelled')
    if (!openTab(address)) throw new DeviceError('failed')
  })
