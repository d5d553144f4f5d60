// The road from the login page back to whoever sent the user there.
import { pageRow, type PageRoute } from '@/app/page-table'
import { ensureMallLogin } from '@/infrastructure/utils/mall-login'
import { parseRoute, replacePage, switchTab, type Query } from '@/platform/pages'

const home = 'packages/pexi/views/pages/home/revision-index'
const publish = 'packages/pexi/views/pages/publish/index'

const decode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** `path` is a route with its query. Some senders encode it once more, as a whole or from "querys=" on. */
export function returnPath(path = '') {
  const text = path === 'undefined' ? '' : path.includes('/') ? path : decode(path)
  const [route = '', search] = text.split('?querys=')
  if (search === undefined) return text
  return `${route}?${/[=&]/.test(search) ? search : decode(search)}`
}

export type Road = ['tab' | 'replace' | 'mall', route: string]

export function roadAfterLogin({ isHome, isExplore, isPublish, path }: Query): Road {
  if (isHome || isExplore) return ['tab', home]
  if (isPublish) return ['replace', publish]
  const back = returnPath(path)
  if (back.includes('packages/mall')) return ['mall', back]
  const route = back.replace(/^\//, '')
  if (!route || route === 'packages/pexi/views/pages/mine/login' || route.includes('views/pages/group-chat')) return ['tab', home]
  return [pageRow(route)?.tab === undefined ? 'replace' : 'tab', route]
}

/** A road that leads nowhere ends on the home tab. */
export async function redirectAfterLogin(query: Query) {
  const [how, to] = roadAfterLogin(query)
  try {
    if (how === 'mall') return await ensureMallLogin(to, 'replace')
    const { path, query: values } = parseRoute(to)
    await (how === 'tab' ? switchTab(path as PageRoute) : replacePage(path as PageRoute, values))
  } catch {
    await switchTab(home)
  }
}
