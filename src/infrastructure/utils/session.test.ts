import { expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { callLog, disturbNext } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { showPage } from '../../../tests/show-page'
import { ensureMallLogin } from './mall-login'
import { refreshTokenIfExpiring } from './session'

const home = 'packages/pexi/views/pages/home/revision-index'
const goods = 'packages/mall/views/pages/goods_details/index'

/** What the app has asked the servers since. */
function listen(world: World) {
  const before = callLog(world).length
  return () => callLog(world).slice(before).map(({ operation }) => operation)
}

test.each([[432_000, false], [431_999, true]])('a token with %i s left is renewed at the next show: %s', async (left, renewed) => {
  const { sandbox: { world } } = await showPage(home)
  const now = Date.now()
  vi.spyOn(Date, 'now').mockReturnValue(now)
  storage.set('token_time', Math.floor(now / 1000) + left)
  const token = storage.get('token')
  const asked = listen(world)
  await refreshTokenIfExpiring()
  vi.restoreAllMocks()
  expect(asked().includes('POST login/forceRefreshToken')).toBe(renewed)
  expect(storage.get('token') !== token).toBe(renewed)
  expect(storage.get('token_time')! > Math.floor(now / 1000) + 432_000).toBe(renewed)
})

test('a mall page opens at once with a mall session, after a login without one, and not at all when that fails', async () => {
  const { sandbox: { world } } = await showPage(home)
  const logins = ['POST middle/check_middle_token', 'POST auth/middle/login']
  let asked = listen(world)
  await ensureMallLogin(`/${goods}?id=5`)
  expect(topPage()).toMatchObject({ route: goods, query: { id: '5' } })
  expect(asked()).not.toContain(logins[0])

  storage.remove('LOGIN_STATUS_TOKEN')
  asked = listen(world)
  await ensureMallLogin(`/${goods}?id=6`, 'replace')
  expect(topPage()?.query.id).toBe('6')
  expect(asked()).toEqual(expect.arrayContaining(logins))
  expect(storage.get('LOGIN_STATUS_TOKEN')).toBeTruthy()

  storage.remove('LOGIN_STATUS_TOKEN')
  disturbNext(world, logins[1]!, { status: 500 })
  await expect(ensureMallLogin(`/${goods}?id=7`)).rejects.toBeDefined()
  expect(topPage()?.query.id).toBe('6')
})
