// What ends a content session, and what keeps it alive when the server no longer takes the token.
import { appConfig } from '@/app/settings'
import { emit } from '@/platform/events'
import { http } from '@/platform/network'
import { replacePage, toRouteText, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'

export const loginPage = 'packages/pexi/views/pages/mine/login'

let session = 0

/** The returned function tells whether the session is still the one of now. A late answer must not touch the next one. */
export function holdSession() {
  const held = session
  return () => held === session
}

export function clearLoginStorage() {
  session += 1
  storage.remove('middle_token', 'token', 'isLogin', 'userInfo')
}

/** Calls that the app makes by itself: their failure must not pull anybody out of a page. */
const ownCalls = ['user/setAppLine', 'user/setPushClientId', 'login/forceRefreshToken', 'login/checkToken']
export const isRedirectExempt = (path = '') => ownCalls.some((call) => path.includes(call))

/** Each client opens the login page at most once in three seconds. */
const closedGates = new Set<string>()

export function sessionExpired(path: string | undefined, client: string, delay: number) {
  const page = topPage()
  clearLoginStorage()
  emit('session-lost')
  toast('登录已失效，请重新登录')
  if (isRedirectExempt(path)) return
  const redirect = () => {
    if (closedGates.has(client) || topPage()?.route === loginPage) return
    closedGates.add(client)
    setTimeout(() => closedGates.delete(client), 3000)
    replacePage(loginPage, { path: page && toRouteText(page.route, page.query) })
  }
  if (delay) setTimeout(redirect, delay)
  else redirect()
}

let refreshing: Promise<void> | undefined

/** All requests share one running refresh, and its own refusal never starts another. */
export function refreshToken() {
  const isCurrent = holdSession()
  refreshing ??= http({
    url: `${appConfig.baseURL}api/login/refreshToken`, method: 'POST', headers: { Authorization: `Bearer ${storage.get('token')}` },
  }).then(({ body }) => {
    const { code, data } = body as { code?: number, data?: { token?: string } }
    if (!isCurrent()) return
    if (code === 200 && data?.token) storage.set('token', data.token)
    else if (code === 401 || code === 406) sessionExpired(undefined, 'social', 0)
  }).catch(() => {}).finally(() => { refreshing = undefined })
  return refreshing
}
