// The gate in front of everything that only users may do: `if (!requireLogin()) return`.
import { isMallUser } from '@/infrastructure/request/mall'
import { askedOn, loginPage } from '@/infrastructure/request/session'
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

/** Whether somebody is logged in for a page. Those of the mall also take who has logged in there alone. */
export const hasUser = (route = '') =>
  Boolean(route.startsWith('packages/mall/') ? isMallUser() : storage.get('isLogin'))

/** Guests are sent to the login page, and from there back to where they were, with all that they have typed. */
export function requireLogin(then?: AfterLogin) {
  const page = topPage()
  if (hasUser(page?.route)) return true
  // What the page asks the servers for meanwhile needs no second login page.
  if (page) askedOn.add(page.id)
  // The home tab is for the case that the page has gone meanwhile.
  openPage(loginPage, { ...(then ?? { isHome: true, path: page && toRouteText(page.route, page.query) }) })
  return false
}
