// What keeps a content session alive when the server no longer takes its token, and what ends it.
import { appConfig } from '@/app/settings'
import { emit } from '@/platform/events'
import { http } from '@/platform/network'
import { openPage, openPages, toRouteText, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { readEnvelope } from './envelope'

export const loginPage = 'packages/pexi/views/pages/mine/login'

let session = 0

/** The returned function tells whether the same user is still there. Requests of a guest stay valid when they log in. */
export function holdSession() {
  const held = session
  return () => held === session
}

/** A user who has lost their session and is at the login page. */
let absent: { session: number; comesBack: Promise<boolean>; decide: (isBack: boolean) => void } | undefined

/** Who is back, or whether somebody else goes on, is known. */
export const endAbsence = (isBack: boolean) => absent?.decide(isBack)

/**
 * The same for an answer to what somebody has changed. If their session was lost meanwhile, it waits for them: otherwise they would come
 * back from the login to a form that is sent already, and send it again.
 */
export function holdAnswer() {
  const held = session
  return async () => held === session || (held === absent?.session && absent.comesBack)
}

/** Work for the present user of which one run serves everybody who asks for it meanwhile. */
export function shared<Values extends unknown[], Result>(work: (...values: Values) => Promise<Result>) {
  let run: { isCurrent: () => boolean; result: Promise<Result> } | undefined
  return (...values: Values) => {
    if (!run?.isCurrent()) {
      const mine = {
        isCurrent: holdSession(),
        result: work(...values).finally(() => {
          if (run === mine) run = undefined
        }),
      }
      run = mine
    }
    return run.result
  }
}

/** Ends the requests of a user who has left. Nobody is told. */
export class SessionOver {
  readonly message = '登录状态已变化，请重试'
}

/** Ends the requests of a guest that need a user. The guest has been sent to the login page. */
export class LoginNeeded {
  readonly message = '未登录'
}

/** The user is gone. */
export const endSession = () => {
  session += 1
  endAbsence(false)
  absent = undefined
}

export function clearLoginStorage() {
  if (storage.get('token')) endSession()
  storage.remove('middle_token', 'token', 'isLogin', 'userInfo')
}

/** Ids of pages on which a guest was asked to log in. Whoever comes back without a login isn't asked again until they tap something there. */
export const askedOn = new Set<number>()
window.addEventListener('pointerdown', () => askedOn.delete(topPage()?.id ?? 0), true)

/** Sends a guest to the login page, and from there back to theirs. */
export function askForLogin(text = '请登录', ms = 1000) {
  const page = topPage()
  if (!page || askedOn.has(page.id) || openPages().some(({ route }) => route === loginPage)) return
  askedOn.add(page.id)
  toast(text, { ms })
  openPage(loginPage, { path: toRouteText(page.route, page.query) })
}

/** Calls that the app makes by itself: their failure must not pull anybody out of a page. */
const ownCalls = ['user/setAppLine', 'user/setPushClientId', 'login/forceRefreshToken', 'login/checkToken']
export const isRedirectExempt = (path = '') => ownCalls.some((call) => path.includes(call))

/** The page stays as it is below the login page, which goes back to it for the same user. For guests nothing has expired. */
export function sessionExpired(operation: string | undefined, delay = 0) {
  const isOwnCall = isRedirectExempt(operation)
  if (!storage.get('token')) return isOwnCall ? undefined : askForLogin()
  const page = topPage()
  const lost = session
  emit('session-lost')
  clearLoginStorage()
  toast('登录已失效，请重新登录')
  if (isOwnCall) return
  let decide = (_: boolean) => {}
  const comesBack = new Promise<boolean>((resolve) => {
    decide = resolve
  })
  absent = { session: lost, comesBack, decide }
  const redirect = () => {
    if (topPage()?.route !== loginPage) openPage(loginPage, { path: page && toRouteText(page.route, page.query) })
  }
  if (delay) setTimeout(redirect, delay)
  else redirect()
}

/** When a token ends, in Unix seconds. Throws for a text that is no token. */
export function tokenExpiry(token: string) {
  const payload = token.split('.')[1]!.replace(/-/g, '+').replace(/_/g, '/')
  return (JSON.parse(atob(payload)) as { exp: number }).exp
}

async function renew(operation: string) {
  const isCurrent = holdSession()
  const { body } = await http({
    url: `${appConfig.baseURL}api/${operation}`,
    method: 'POST',
    headers: { Authorization: `Bearer ${storage.get('token')}` },
    // Everything else that is asked for waits for it.
    timeout: 15_000,
  })
  const { code, data } = readEnvelope<{ token?: string }>(body)
  if (!isCurrent()) return false
  if (code === 401 || code === 406) sessionExpired(operation)
  if (code !== 200 || !data?.token) return false
  storage.set('token_time', tokenExpiry(data.token))
  storage.set('token', data.token)
  emit('token-renewed')
  return true
}

let renewal: Promise<boolean> | undefined

/** Resolves with whether there is a new token; a failure changes nothing. */
export const renewToken = shared(
  (operation: 'login/refreshToken' | 'login/forceRefreshToken' = 'login/refreshToken') => {
    const run = renew(operation).catch((failure) => {
      console.warn('the session was not renewed', failure)
      return false
    })
    if (operation === 'login/refreshToken') renewal = run
    return run
  },
)

/** What requests wait for before they go out. A token that is renewed ahead of its time holds meanwhile. */
export const renewalDone = () => renewal
