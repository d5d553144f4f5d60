// The gate in front of everything that only users may do: `if (!requireLogin()) return`.
import { isMallUser } from '@/infrastructure/request/mall'
import { loginPage } from '@/infrastructure/request/session'
import { openPage, toRouteText, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** Where the login page goes on to: back to the page that asked, or to another one that is named here. */
export interface AfterLogin {
  isHome?: boolean
  isPublish?: boolean
  isExplore?: boolean
  /** A route with its query, see `toRouteText`. */
  path?: string
}

/** Guests are sent to the login page, and from there back to where they were, with all that they have typed. */
export function requireLogin(then?: AfterLogin) {
  const page = topPage()
  if (page?.route.startsWith('packages/mall/') ? isMallUser() : storage.get('isLogin')) return true
  // The home tab is for the case that the page has gone meanwhile.
  openPage(loginPage, { ...then ?? { isHome: true, path: page && toRouteText(page.route, page.query) } })
  return false
}
