// Opens what the app is given as a link, be it by its own servers, by partners or by other users.
import { homeApi, type LinkTarget } from '@/api/content/home'
import { appConfig } from '@/app/settings'
import { openBrowserTab, openInBrowser } from '@/platform/device/browser'
import { openMiniProgram } from '@/platform/device/mini-program'
import { openPage, openRoute, parseRoute, switchTab, toQueryText, type QueryRecord } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { ensureMallLogin } from './mall-login'
import { openExpertTasks } from './mini-programs'

const refusal = '无法打开此链接'

/**
 * Shows a page of ours or of a partner inside the app, with a title bar if it has a title. It is told who the user is, so this is
 * never for what another user has typed. The link goes by way of storage: it may hold tokens. With `page.replace` a page makes room.
 */
export async function openPartnerPage(url: string, title?: string, open = openPage) {
  if (!/^(https?:\/)?\//i.test(url)) throw refusal
  storage.set('WebView_url', url)
  if (title === undefined) await open('packages/pexi/views/pages/home/webView')
  else await open('packages/pexi/views/pages/home/navWebView', { title })
}

/** A whole web address. */
export const isValidLink = (text: string) => /^https?:\/\/[^\s/?#]+\S*$/i.test(text)

/** A link that another user has typed: it opens as it stands, where people see whose page it is and what it asks of them. */
export async function openUserLink(url: string) {
  if (!isValidLink(url)) throw refusal
  await openBrowserTab(url)
}

/** The page of ours that people are led to by a link on posters: the mall's site has the same pages, the channels' site names one. */
export function pageBehind(link: string) {
  const { brelo_Url, h5Domain } = appConfig
  if (link.startsWith(`${brelo_Url}/pages/`))
    return link.replace(brelo_Url, '/packages/mall/views').replace('spread=', 'spid=')
  if (!link.startsWith(h5Domain)) return undefined
  const [, route = ''] = link.split('#')
  return parseRoute(route).query.path ?? route
}

/** By one of the server's `…_jump_method`s: 1 inside the app, anything else in the system's browser. */
export const openByMethod = (method: number | string | undefined, url: string) =>
  Number(method) === 1 ? openPartnerPage(url) : openInBrowser(url)

/** Servers see nothing of a fragment, so the query goes before it; but some sites have their own routes there. */
export function withQuery(url: string, query: QueryRecord) {
  const [, address = '', fragment = ''] = /^(.*?)(#(?!\/).*)?$/s.exec(url)!
  return `${address}${/\?[^#]*$/.test(address) ? '&' : '?'}${toQueryText(query)}${fragment}`
}

/** The same link, but unlike any that a web view has kept. */
export const withCacheBuster = (url: string) =>
  url.includes('_pexi_t=')
    ? url.replace(/([?&]_pexi_t=)\d*/, `$1${Date.now()}`)
    : withQuery(url, { _pexi_t: Date.now() })

/** What a partner may ask for: a value of the query that is one of these names becomes the user's own. */
const userFields = ['UID', 'USER_TOKEN', 'MOBILE', 'NICKNAME', 'AVATAR', 'USER_CODE'] as const
const fill = (value: string) =>
  userFields.some((name) => name === value) ? String(appConfig[value as (typeof userFields)[number]]) : value

/** Takes the address that was handed over, its query made unreadable for all but the partner. Once: it stays nowhere. */
export async function encryptWebviewLink() {
  const link = storage.get('WebView_url') ?? ''
  storage.remove('WebView_url')
  const [, domain_url = '', search = '', fragment = ''] = /^([^?]*)\?([^#]*)(.*)$/s.exec(link) ?? []
  if (!search.includes('=')) return link
  const encryption = Object.fromEntries(
    Object.entries(parseRoute(`?${search}`).query).map(([key, value]) => [key, fill(value)]),
  )
  const reply = await homeApi.encryptionApi({ domain_url, encryption }).catch(() => undefined)
  return reply?.data.url ? reply.data.url + fragment : link
}

const mallHome = 'packages/pexi/views/pages/mall-home/index'
const mallZones = [
  'localLife',
  'exchangeZone',
  'preferredZone',
  'explosiveOrderZone',
  'NewZone',
  'LifeAlliance',
  'ShopStreet',
]

/** Opens an entry that the server has configured. One of a kind that this version doesn't know does nothing. */
export async function dispatchLink({ target, url, title }: LinkTarget) {
  switch (target) {
    case 'internal':
      return url.includes('packages/mall') ? ensureMallLogin(url) : openRoute(url)
    case 'browser':
      return openInBrowser(url)
    case 'webview':
      return openPartnerPage(withCacheBuster(url))
    case 'webview-head':
      return openPartnerPage(withCacheBuster(url), title ?? '')
    case 'miniprogram':
      if (url === 'task') return openExpertTasks()
      if (url === 'energy_gathering_folding') return openMiniProgram({ id: appConfig.energyAppletId })
      return
    case 'keyword':
      if (!mallZones.includes(url)) return
      storage.set('mall-key', url)
      return switchTab(mallHome)
  }
}
