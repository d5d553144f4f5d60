// The content session from the app's side: who is logged in, renewing in time, and leaving nothing behind.
import type { SocialUserInfo } from '@/api/content/user'
import { userCenterApi } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { clearMallSession } from '@/infrastructure/request/mall'
import { clearLoginStorage, holdSession } from '@/infrastructure/request/session'
import { storage, type StorageKey } from '@/platform/storage'
import { refreshMallLogin } from './mall-login'

const renewalTime = 5 * 86_400

/** When a token ends, in Unix seconds. Throws for a text that is no token. */
export function tokenExpiry(token: string) {
  const payload = token.split('.')[1]!.replace(/-/g, '+').replace(/_/g, '/')
  return (JSON.parse(atob(payload)) as { exp: number }).exp
}

export function setUserGlobals(user: Partial<SocialUserInfo>) {
  Object.assign(appConfig, {
    UID: user.mall_uid ?? '',
    MOBILE: user.mobile ?? '',
    USER_TOKEN: storage.get('token') ?? '',
    NICKNAME: user.nickname ?? '',
    AVATAR: user.avatar ?? '',
    USER_CODE: user.user_code ?? '',
  })
}

/** Ends everything that acts in a user's name, on both servers' sides of the app. */
export function forgetUser() {
  clearLoginStorage()
  storage.remove('_auth', 'user_entries')
  clearMallSession()
  setUserGlobals({})
}

const userKeys = [
  'token', 'token_time', 'middle_token', 'isLogin', 'userInfo', '_auth',
  'LOGIN_STATUS_TOKEN', 'mall_uid', 'mall_user_code', 'mall_expiry', 'mall_user_info', 'brelo_user_info', 'USER_CODE', 'phone',
] satisfies StorageKey[]

/** Remembers what is stored of the user. The returned function puts it back in place of whoever came after. */
export function keepUser() {
  const entries = userKeys.map((key) => [key, storage.get(key)] as const)
  return () => {
    forgetUser()
    for (const [key, value] of entries) {
      if (value === undefined) storage.remove(key)
      else storage.set(key, value)
    }
    setUserGlobals(storage.get('userInfo') ?? {})
  }
}

/** A token is renewed once fewer than five days remain. A failure changes nothing; the next show tries again. */
export async function refreshTokenIfExpiring() {
  if (!storage.get('isLogin')) return
  if (Math.floor(Date.now() / 1000) <= (storage.get('token_time') ?? 0) - renewalTime) return
  const isCurrent = holdSession()
  try {
    const { data } = await userCenterApi.forceRefreshTokenApi()
    if (!isCurrent()) return
    const end = tokenExpiry(data.token)
    storage.set('token_time', end)
    storage.set('token', data.token)
    await refreshMallLogin()
  } catch (failure) {
    console.warn('the session was not renewed', failure)
  }
}

export async function reportOnlineStatus(status: 'online' | 'offline') {
  if (storage.get('isLogin')) await userCenterApi.setAppLineApi({ status }).catch(() => {})
}
