// The bridge to the mall: a user logs in once, to the content server; its hand-over token opens the mall.
import { homeApi } from '@/api/home'
import { middleLoginApi } from '@/api/mall-user'
import { openRoute, toRouteText } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { Cache } from '@/infrastructure/request/mall-cache'
import { useMallAppStore } from '@/store/modules/mall-app'

export async function loginMallByMiddleToken(middle_token: string) {
  const { data } = await middleLoginApi({ middle_token })
  const mall = useMallAppStore()
  mall.LOGIN({ token: data.token, time: data.exp })
  mall.SETUID(data.user.uid)
  mall.UPDATE_USERINFO(data.user)
  storage.set('USER_CODE', data.user.user_code)
}

/** The renewed token is the caller's to store. */
export async function refreshMiddleToken() {
  const { code, data } = await homeApi.checkMiddleToken({ middle_token: storage.get('middle_token') ?? '' })
  return [code, data.middle_token] as const
}

export async function refreshMallLogin() {
  const [, token] = await refreshMiddleToken()
  storage.set('middle_token', token)
  await loginMallByMiddleToken(token)
}

/** Opens a page of the mall, with a mall session if there can be one. */
export async function ensureMallLogin(
  route = toRouteText('packages/pexi/views/pages/mall-home/index'), how?: 'open' | 'replace' | 'relaunch',
) {
  if (!storage.get('isLogin') || !Cache.get('LOGIN_STATUS_TOKEN')) await refreshMallLogin()
  await openRoute(route, how)
}
