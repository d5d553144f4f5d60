// Routes that arrive as text: from servers, push messages, links and scanned codes.
import { pageRow, type PageRoute } from '@/app/page-table'
import { openPage, relaunch, replacePage, switchTab, toQuery, type Query, type QueryRecord } from './stack'

export interface RouteText {
  path: string
  query: Query
}

/** A text that isn't encoded, or was cut, stays as it is. */
export function decoded(text: string) {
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
    const key = decoded(at < 0 ? pair : pair.slice(0, at))
    if (key) query[key] = at < 0 ? '' : decoded(pair.slice(at + 1))
  }
  return { path, query }
}

/** A record that a query brings as one text. Links come from anywhere: nothing is in it when the text is no record. */
export function readRecord<Value extends object>(text = ''): Partial<Value> {
  try {
    return { ...(JSON.parse(text) as Value) }
  } catch {
    return {}
  }
}

/** A text that was cut in the middle of an emoji ends with half of it, which can't be encoded. */
const encode = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'))

export const toQueryText = (query: QueryRecord) =>
  Object.entries(toQuery(query))
    .map(([key, value]) => `${encode(key)}=${encode(value)}`)
    .join('&')

/** The text form of a page with its query, for links and hand-over. */
export function toRouteText(route: string, query: QueryRecord = {}) {
  const search = toQueryText(query)
  return `/${route}${search && `?${search}`}`
}

/** Opens a page named by a text; a tab page by switching to it. Rejects, for the user to read, when the app has no such page. */
export async function openRoute(text: string, how: 'open' | 'replace' | 'relaunch' = 'open') {
  const { path, query } = parseRoute(text)
  const row = pageRow(path)
  if (!row) {
    console.warn(`no such page: ${path}`)
    throw '无法打开此页面'
  }
  const route = path as PageRoute
  if (row.tab !== undefined) return switchTab(route, query)
  return { open: openPage, replace: replacePage, relaunch }[how](route, query)
}
