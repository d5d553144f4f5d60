// Where sellers are when their work on an order is done: on the list that it now stands in.
import { emit } from '@/platform/events'
import { openPages, type Page } from '@/platform/pages'
import type { Way } from './seller'
import type { SalesTab } from './states'

declare module '@/platform/events' {
  interface AppEvents {
    /** The list of this store's orders shows another tab. */
    'sales-tab': [merId: string | undefined, tab: SalesTab]
  }
}

/** The list that they came from serves again, so that the way back doesn't lead through it twice. */
export function finish(page: Page, [route, query]: Way) {
  const pages = openPages()
  const at = pages.findLastIndex((open) => open.route === route && open.query.merId === String(query.merId))
  if (at < 0) return page.replace(route, query)
  emit('sales-tab', pages[at]!.query.merId, query.types as SalesTab)
  return page.back(pages.length - 1 - at)
}
