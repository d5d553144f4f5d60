// The road from the login page back to whoever sent the user there.
import { pageRow, type PageRoute } from '@/app/page-table'
import { ensureMallLogin } from '@/infrastructure/utils/mall-login'
import { loginPage } from '@/infrastructure/request/session'
import {
  decoded,
  goBack,
  openPages,
  openRoute,
  parseRoute,
  replacePage,
  switchTab,
  topPage,
  toRouteText,
  type Page,
  type Query,
} from '@/platform/pages'

const home = 'packages/pexi/views/pages/home/revision-index'
const publish = 'packages/pexi/views/pages/publish/index'

/** `path` is a route with its query. Some senders encode it once more, as a whole or from "querys=" on. */
export function returnPath(path = '') {
  const text = path === 'undefined' ? '' : path.includes('/') ? path : decoded(path)
  const [route = '', search] = text.split('?querys=')
  if (search === undefined) return text
  return `${route}?${/[=&]/.test(search) ? search : decoded(search)}`
}

export type Road = ['tab' | 'replace' | 'mall', route: string]

export function roadAfterLogin({ isHome, isExplore, isPublish, path }: Query): Road {
  if (isHome || isExplore) return ['tab', home]
  if (isPublish) return ['replace', publish]
  const back = returnPath(path)
  if (back.includes('packages/mall')) return ['mall', back]
  const route = back.replace(/^\//, '')
  if (!route || route === loginPage || route.includes('views/pages/group-chat')) return ['tab', home]
  return [pageRow(route)?.tab === undefined ? 'replace' : 'tab', route]
}

/** Whether the page that asked for the login lies right below, as it was left. */
export function hasAsker({ path }: Query) {
  const below = openPages().at(-2)
  return below !== undefined && toRouteText(below.route, below.query) === path
}

/** Back to the login page that led here, which knows who asked for it, or to a new one. */
export async function openLogin(page: Page) {
  const steps = [...openPages()].reverse().findIndex(({ route }) => route === loginPage)
  await (steps > 0 ? page.back(steps) : page.open(loginPage))
}

/** A road that leads nowhere ends on the home tab. Whoever has left the login page by then stays where they are. */
export async function redirectAfterLogin(query: Query) {
  if (hasAsker(query)) return goBack()
  const [how, to] = roadAfterLogin(query)
  const from = topPage()
  try {
    // The login stood in the way to a page: that opens, whatever it is.
    if (query.wanted) return await openRoute(query.path!, 'replace')
    if (how === 'mall') return await ensureMallLogin(to, 'replace')
    const { path, query: values } = parseRoute(to)
    await (how === 'tab' ? switchTab(path as PageRoute) : replacePage(path as PageRoute, values))
  } catch {
    if (from === topPage()) await switchTab(home)
  }
}
