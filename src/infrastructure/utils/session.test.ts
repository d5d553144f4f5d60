import { expect, test, vi } from 'vitest'
import { messageApi } from '@/api/content/message'
import { userCenterApi } from '@/api/content/user'
import { createRelationApi } from '@/api/mall/products'
import { getMallUserApi } from '@/api/mall/user'
import { SessionOver } from '@/infrastructure/request/session'
import { openPage, pressBack, switchTab, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { notice } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { isMember, useEarnMineStore } from '@/store/modules/earn-mine'
import { useMineStore } from '@/store/modules/mine'
import { session } from '#sandbox/content/login'
import { callLog, disturbNext } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { buyer, merchant } from '#sandbox/world/people'
import { showPage, type ShownPage } from '../../../tests/show-page'
import { ensureMallLogin } from './mall-login'
import { requireLogin } from './require-login'
import { refreshTokenIfExpiring } from './session'

const home = 'packages/pexi/views/pages/home/revision-index'
const goods = 'packages/mall/views/pages/goods_details/index'

/** What the app has asked the servers since. */
function listen(world: World) {
  const before = callLog(world).length
  return () =>
    callLog(world)
      .slice(before)
      .map(({ operation }) => operation)
}

test.each([
  [432_000, false],
  [431_999, true],
])('a token with %i s left is renewed at the next show: %s', async (left, renewed) => {
  const { world } = await showPage(home)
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

test('a token that is renewed ahead of its time holds nothing back', async () => {
  const { world } = await showPage(home)
  disturbNext(world, 'POST login/forceRefreshToken', { delay: 1000 })
  storage.set('token_time', 0)
  const events: string[] = []
  await Promise.all([
    refreshTokenIfExpiring().then(() => events.push('renewed')),
    userCenterApi.getUserMyInfoApi().then(() => events.push('answered')),
  ])
  expect(events).toEqual(['answered', 'renewed'])
})

test('a mall page opens at once with a mall session, after a login without one, and not at all when that fails', async () => {
  const { world } = await showPage(home)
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

const loginPage = 'packages/pexi/views/pages/mine/login'
const form = 'packages/pexi/views/pages/mine/pages/real_name_authentication'
const arrives = (route: string) => vi.waitFor(() => expect(topPage()?.route).toBe(route))
const field = ({ view }: ShownPage) => view().querySelector('input')!

async function typeName(shown: ShownPage) {
  field(shown).value = '苏小满'
  field(shown).dispatchEvent(new Event('input', { bubbles: true }))
}

async function logIn({ type, tap }: ShownPage, { mobile, password }: typeof buyer) {
  await type('请输入手机号', mobile)
  await type('请输入登录密码', password)
  await tap('我已阅读并同意')
  await tap('登录')
}

async function loseSession({ world }: ShownPage) {
  disturbNext(world, 'GET my/index', { reply: { code: 406, message: '请登录' } })
  await userCenterApi.getUserMyInfoApi().catch(() => {})
  await arrives(loginPage)
}

test.each([
  { who: 'the same user', person: buyer, typed: '苏小满', member: true },
  { who: 'somebody else', person: merchant, typed: '', member: false },
])('who logs in after a lost session, $who, finds typed: "$typed"', async ({ person, typed, member }) => {
  const shown = await showPage(form)
  await typeName(shown)
  useEarnMineStore().my_info = { user_type: 2 }
  await loseSession(shown)
  expect([isMember(), storage.get('LOGIN_STATUS_TOKEN')]).toEqual([false, undefined])
  await logIn(shown, person)
  await arrives(form)
  expect([field(shown).value, isMember()]).toEqual([typed, member])
})

test.each([
  { who: 'the same user', person: buyer, outcome: 'answered' },
  { who: 'somebody else', person: merchant, outcome: 'over' },
])('a change that a lost session has overtaken is $outcome once $who logs in', async ({ person, outcome }) => {
  const shown = await showPage(form)
  disturbNext(shown.sandbox.world, 'POST message/setting', { late: 200 })
  const told: string[] = []
  messageApi.setting({ name: 'like_notification', value: 1 }).then(
    () => told.push('answered'),
    (failure) => told.push(failure instanceof SessionOver ? 'over' : 'failed'),
  )
  await loseSession(shown)
  await wait(300)
  expect(told).toEqual([])
  await logIn(shown, person)
  await vi.waitFor(() => expect(told).toEqual([outcome]))
})

test('who does not log in again goes back past the page that needed it', async () => {
  await loseSession(await showPage(form))
  pressBack()
  await arrives(home)
})

test('a guest goes on where the login was asked for', async () => {
  const search = 'packages/pexi/views/pages/home/search'
  const shown = await showPage(search, {}, { as: 'guest' })
  await typeName(shown)
  expect(requireLogin()).toBe(false)
  await arrives(loginPage)
  await logIn(shown, buyer)
  await arrives(search)
  expect(field(shown).value).toBe('苏小满')
})

test('drafts, kept tabs and late answers are for one user only', async () => {
  const { world, view } = await showPage(home)
  const mine = useMineStore()
  const tab = view()
  storage.set('editGoodsDetils', { cost: 12 } as never)
  disturbNext(world, 'GET user/promotion', { delay: 50 })
  const late = mine.promotionApi()
  await openPage(form)
  await mine.switchSession(session(world, merchant))
  await expect(late).rejects.toBeInstanceOf(SessionOver)
  expect([mine.ShareInfo.user.user_code, storage.get('editGoodsDetils')]).toEqual(['', undefined])
  await switchTab(home)
  expect(view()).not.toBe(tab)
  await mine.switchSession(session(world, buyer))
  expect(storage.get('editGoodsDetils')).toEqual({ cost: 12 })
})

test('what could not be had without a login is there after it', async () => {
  const shown = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: 'guest' })
  await arrives(loginPage)
  await logIn(shown, buyer)
  await shown.waitFor('已关注')
})

test('a login without its second half is made whole by the next page', async () => {
  const { world } = await showPage(home, {}, { as: 'guest' })
  await useMineStore().loginApi({ mobile: buyer.mobile, password: buyer.password, type: 'pwd' })
  expect(storage.get('userInfo')).toBeUndefined()
  await openPage(form)
  expect(storage.get('userInfo')?.mobile).toBe(buyer.mobile)
  expect(callLog(world).filter(({ operation }) => operation === 'GET user/baseInfo')).toHaveLength(1)
})

test('guests look around the mall, and a clock that runs ahead costs users nothing', async () => {
  await showPage(goods, { id: 5 }, { as: 'guest' })
  await wait(20)
  expect(topPage()?.route).toBe(goods)

  await showPage(goods, { id: 5 })
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 40 * 86_400_000)
  expect((await getMallUserApi()).data.uid).toBe(buyer.mall_uid)
  vi.restoreAllMocks()
})

test('after a month both servers still know the user', async () => {
  const { world } = await showPage(goods, { id: 5 })
  world.advance(31 * 86_400_000)
  const [inMall, { data }] = await Promise.all([getMallUserApi(), userCenterApi.getUserMyInfoApi()])
  expect([inMall.data.uid, data.mall_uid]).toEqual([buyer.mall_uid, buyer.mall_uid])
  expect(topPage()?.route).toBe(goods)
})

test('after a week the mall still knows whom its user follows', async () => {
  const { waitFor } = await showPage(home)
  await createRelationApi({ type: 10, type_id: 2 })
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 8 * 86_400_000)
  await openPage('packages/mall/views/pages/store/home/index', { id: 2 })
  await waitFor('已关注')
  vi.restoreAllMocks()
})

test('a page that anybody may see opens without a word while the mall can’t know its user', async () => {
  const { world, waitFor } = await showPage(home)
  storage.remove('LOGIN_STATUS_TOKEN')
  for (let n = 0; n < 9; n++)
    disturbNext(world, 'POST middle/check_middle_token', { reply: { code: 500, message: '系统繁忙' } })
  await openPage('packages/mall/views/pages/store/home/index', { id: 2 })
  await waitFor('关注')
  expect(notice.text).toBe('')
})
