// The gate in front of everything that only users may do: `if (!requireLogin()) return`.
import { loginPage } from '@/infrastructure/request/session'
import { openPage } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** Where the login page goes on to: the page named by `path`, or one of three fixed ones. */
export interface AfterLogin {
  isHome?: boolean
  isPublish?: boolean
  isExplore?: boolean
  /** A route with its query, see `toRouteText`. */
  path?: string
}

/** Guests are sent to the login page. */
export function requireLogin(then: AfterLogin = { isHome: true }) {
  if (storage.get('isLogin')) return true
  openPage(loginPage, { ...then })
  return false
}
