// The bridge to the mall: a user logs in once, to the content server; its hand-over token opens the mall.
import { homeApi } from '@/api/content/home'
import { middleLoginApi } from '@/api/mall/user'
import { openRoute, toRouteText } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { Cache } from '@/infrastructure/request/mall-cache'
import { holdSession } from '@/infrastructure/request/session'
import { useMainStore } from '@/store/modules/main'
import { useMallAppStore } from '@/store/modules/mall-app'

/** Waits for an answer about the user, who may have logged out or changed in the meantime. */
async function forSameUser<Answer>(asked: Promise<Answer>) {
  const isCurrent = holdSession()
  const answer = await asked
  if (!isCurrent()) throw '登录状态已变化，请重试'
  return answer
}

export async function loginMallByMiddleToken(middle_token: string) {
  const { data } = await forSameUser(middleLoginApi({ middle_token }))
  const mall = useMallAppStore()
  mall.LOGIN({ token: data.token, time: data.exp })
  mall.SETUID(data.user.uid)
  mall.UPDATE_USERINFO(data.user)
  storage.set('USER_CODE', data.user.user_code)
}

/** Renews the hand-over token and gives it, for links and mini programs that are to know the user. Empty when there is none. */
export async function refreshMiddleToken() {
  const { data } = await forSameUser(homeApi.checkMiddleToken({ middle_token: storage.get('middle_token') ?? '' }))
  const token = data?.middle_token ?? ''
  storage.set('middle_token', token)
  useMainStore().middle_token = token
  return token
}

export const refreshMallLogin = async () => loginMallByMiddleToken(await refreshMiddleToken())

/** Sees to it that there is a mall session. */
export async function keepMallLogin() {
  if (!storage.get('isLogin') || !Cache.get('LOGIN_STATUS_TOKEN')) await refreshMallLogin()
}

/** Opens a page of the mall, with a mall session if there can be one. */
export async function ensureMallLogin(
  route = toRouteText('packages/pexi/views/pages/mall-home/index'), how?: 'open' | 'replace' | 'relaunch',
) {
  await keepMallLogin()
  await openRoute(route, how)
}
