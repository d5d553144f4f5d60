// How somebody comes to the mall's login page, and where it leads them.
import type { MallLoginResult } from '@/api/mall/user'
import type { Id } from '@/api/shared'
import { Cache } from '@/infrastructure/request/mall-cache'
import { loginPage } from '@/infrastructure/request/session'
import { openMallSession } from '@/infrastructure/utils/mall-login'
import { openRoute, parseRoute, type Page, type Query } from '@/platform/pages'
import { storage } from '@/platform/storage'

export const mallHome = '/packages/mall/views/pages/index/index'
export const mallTab = '/packages/pexi/views/pages/mall-home/index'

function keep(key: 'spread' | 'spread_mer_id', value: Id | undefined) {
  if (value) Cache.set(key, value)
  else Cache.clear(key)
}

/** Who has invited the user: by the link, or by one that they came by earlier. */
export function readInvitation(query: Query) {
  const spread = query.spread || query.spid || storage.get('ShareCode') || ''
  const mer_id = query.spread_mer_id || Cache.get('spread_mer_id')
  keep('spread', spread)
  keep('spread_mer_id', mer_id)
  return { spread, mer_id }
}

/** Goes on to whoever asked for the login; to `instead` if that was the app's own login page. Who has left the login page stays where they are. */
export async function enterMall(page: Page, session: MallLoginResult, instead: string) {
  const back = Cache.get('login_back_url')
  Cache.clear('login_back_url')
  openMallSession(session)
  const target = back && back !== '/' ? back : mallHome
  if (page.onTop.value) await openRoute(parseRoute(target).path === loginPage ? instead : target)
}
