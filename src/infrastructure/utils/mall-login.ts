// The bridge to the mall: a user logs in once, to the content server; its hand-over token opens the mall.
import { homeApi } from '@/api/content/home'
import { getMallUserApi, middleLoginApi, type MallLoginResult } from '@/api/mall/user'
import { openRoute, toRouteText } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { whileWanted } from '@/platform/ui'
import { openMallBy } from '@/infrastructure/request/mall'
import { Cache } from '@/infrastructure/request/mall-cache'
import { shared } from '@/infrastructure/request/session'
import { copyTokens } from '@/store/modules/main'
import { useMallAppStore } from '@/store/modules/mall-app'

export function openMallSession({ token, exp, user }: MallLoginResult) {
  const mall = useMallAppStore()
  mall.LOGIN({ token, time: exp })
  mall.SETUID(user.uid)
  mall.UPDATE_USERINFO(user)
  storage.set('USER_CODE', user.user_code)
}

export const loginMallByMiddleToken = async (middle_token: string) =>
  openMallSession((await middleLoginApi({ middle_token })).data)

/** Renews the hand-over token and gives it, for links and mini programs that are to know the user. Empty when there is none. */
export async function refreshMiddleToken() {
  const { data } = await homeApi.checkMiddleToken({ middle_token: storage.get('middle_token') ?? '' })
  const token = data.middle_token ?? ''
  storage.set('middle_token', token)
  copyTokens()
  return token
}

export const refreshMallLogin = shared(async () => loginMallByMiddleToken(await refreshMiddleToken()))
openMallBy(refreshMallLogin)

/** The mall's record of its user as it is now. Whoever can't wait for it finds the last one in the store `mall_app` and in storage. */
export async function loadMallUser() {
  const { data } = await getMallUserApi()
  useMallAppStore().UPDATE_USERINFO(data)
  storage.set('mall_user_info', data)
  storage.set('brelo_user_info', data)
  return data
}

const lacksMallLogin = () => storage.get('isLogin') && !Cache.get('LOGIN_STATUS_TOKEN')

/** For what needs the user's `uid` in the mall. Requests see to their session by themselves. */
export async function keepMallLogin() {
  if (lacksMallLogin()) await refreshMallLogin()
}

/** Opens a page of the mall, with a mall session if there can be one. */
export async function ensureMallLogin(
  route = toRouteText('packages/pexi/views/pages/mall-home/index'),
  how?: 'open' | 'replace' | 'relaunch',
) {
  if (lacksMallLogin()) await whileWanted(refreshMallLogin)
  await openRoute(route, how)
}
