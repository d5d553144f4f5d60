import { expect, test, vi } from 'vitest'
import { appConfig } from '@/app/settings'
import { storage, storageFull } from '@/platform/storage'
import { disturbNext } from '#sandbox/core/controls'
import { session } from '#sandbox/content/login'
import { buyer, merchant } from '#sandbox/world/people'
import { showPage } from '../../../tests/show-page'
import { useMainStore } from './main'
import { useMallAppStore } from './mall-app'
import { useMineStore } from './mine'

const open = async () => (await showPage('packages/pexi/views/pages/home/revision-index')).sandbox.world

/** What the start page and the guard keep for themselves. */
const others = ['current_page_query', 'user_entries']

/** All places that say who the user is. */
const everything = () =>
  JSON.parse(
    JSON.stringify({
      stored: Object.entries({ ...localStorage })
        .filter(([key]) => !others.includes(key))
        .sort(),
      mine: useMineStore().$state,
      main: useMainStore().$state,
      mall: useMallAppStore().$state,
      globals: [appConfig.UID, appConfig.MOBILE, appConfig.USER_TOKEN, appConfig.NICKNAME],
    }),
  )

test('switching accounts hands everything over to the other user', async () => {
  const world = await open()
  await useMineStore().switchSession(session(world, merchant))
  const text = JSON.stringify(everything())
  expect(text).toContain(merchant.user_code)
  expect(text).not.toContain(buyer.user_code)
  expect(text).not.toContain(buyer.mobile)
})

test.each(['POST middle/check_middle_token', 'POST auth/middle/login', 'GET user', 'GET user/baseInfo'])(
  'a switch that fails at %s leaves the old session whole',
  async (operation) => {
    const world = await open()
    const before = everything()
    disturbNext(world, operation, { status: 500 })
    await expect(useMineStore().switchSession(session(world, merchant))).rejects.toBeDefined()
    expect(everything()).toEqual(before)
  },
)

test('who logs in while the mall is down is nobody there, least of all the previous user', async () => {
  const world = await open()
  disturbNext(world, 'POST auth/middle/login', { status: 500 })
  await useMineStore().loginApi({ mobile: merchant.mobile, password: merchant.password, type: 'pwd' })
  expect(useMineStore().isLogin).toBe(true)
  expect(JSON.stringify(everything())).not.toContain(buyer.user_code)
  expect(storage.get('LOGIN_STATUS_TOKEN')).toBeUndefined()
})

test('a refused logout changes nothing; after a granted one late answers bring nobody back', async () => {
  const world = await open()
  const mine = useMineStore()
  const before = everything()
  const middle_token = storage.get('middle_token')!
  disturbNext(world, 'POST login/logout', { reply: { code: 500, message: '系统繁忙' } })
  await expect(mine.logoutApi({ middle_token })).rejects.toBe('系统繁忙')
  expect(everything()).toEqual(before)

  disturbNext(world, 'GET user/baseInfo', { delay: 60 })
  const late = mine.baseInfoApi().catch(() => {})
  await mine.logoutApi({ middle_token })
  await late
  expect(mine.isLogin).toBe(false)
  expect(JSON.stringify(everything())).not.toContain(buyer.user_code)
})

test('a login that gets no answer does not hold up the next one', async () => {
  const { sandbox } = await showPage('packages/pexi/views/pages/home/revision-index', {}, { as: 'guest' })
  const logIn = () => useMineStore().loginApi({ mobile: buyer.mobile, password: buyer.password, type: 'pwd' })
  disturbNext(sandbox.world, 'POST login/login', { delay: 60_000 })
  void logIn()
  await logIn()
  expect(storage.get('isLogin')).toBe(true)
})

test('on a full phone a login makes room for itself, or says what is wrong and leaves nobody half logged in', async () => {
  await showPage('packages/pexi/views/pages/home/revision-index', {}, { as: 'guest' })
  const logIn = () => useMineStore().loginApi({ mobile: buyer.mobile, password: buyer.password, type: 'pwd' })
  const real = localStorage
  let isFull = () => true
  const setItem = (key: string, text: string) => {
    if (isFull()) throw new DOMException('full', 'QuotaExceededError')
    real.setItem(key, text)
  }
  vi.stubGlobal(
    'localStorage',
    new Proxy(real, { get: (_, name) => (name === 'setItem' ? setItem : (Reflect.get(real, name) as unknown)) }),
  )
  await expect(logIn()).rejects.toBe(storageFull)
  expect([storage.get('token'), storage.get('isLogin')]).toEqual([undefined, undefined])
  real.setItem('GLOBAL_DATA', 'q:{}')
  isFull = () => real.getItem('GLOBAL_DATA') !== null
  await logIn()
  expect(storage.get('isLogin')).toBe(true)
  vi.stubGlobal('localStorage', real)
})
