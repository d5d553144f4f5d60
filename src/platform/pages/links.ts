// Routes that arrive as text: from servers, push messages, links and scanned codes.
import { pageRow, type PageRoute } from '@/app/page-table'
import { openPage, relaunch, replacePage, switchTab, toQuery, type Query, type QueryRecord } from './stack'

export interface RouteText {
  path: string
  query: Query
}

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The only place that takes a query text apart. It is split at the first "?"; a value may hold further ones. */
export function parseRoute(text: string): RouteText {
  const [, path = '', search = ''] = /^\/?([^?]*)\??(.*)$/s.exec(text.trim()) ?? []
  const query: Record<string, string> = {}
  for (const pair of search.split('&')) {
    const at = pair.indexOf('=')
    const key = decode(at < 0 ? pair : pair.slice(0, at))
    if (key) query[key] = at < 0 ? '' : decode(pair.slice(at + 1))
  }
  return { path, query }
}

export const toQueryText = (query: QueryRecord) =>
  Object.entries(toQuery(query)).map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value)}`).join('&')

/** The text form of a page with its query, for links and hand-over. */
export function toRouteText(route: string, query: QueryRecord = {}) {
  const search = toQueryText(query)
  return `/${route}${search && `?${search}`}`
}

/** Opens a page named by a text; a tab page by switching to it. Rejects for a page that the app does not have. */
export async function openRoute(text: string, how: 'open' | 'replace' | 'relaunch' = 'open') {
  const { path, query } = parseRoute(text)
  const row = pageRow(path)
  if (!row) throw new Error(`no such page: ${path}`)
  const route = path as PageRoute
  if (row.tab !== undefined) return switchTab(route)
  return { open: openPage, replace: replacePage, relaunch }[how](route, query)
}
