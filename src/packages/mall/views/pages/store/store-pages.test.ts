// Stores as buyers see them: their pages, their papers, and the street that leads to them.
import { expect, test, vi } from 'vitest'
import { captchaCode } from '#sandbox/mall/stores/certificates'
import { callLog } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { trade } from '#sandbox/trade/records'
import type { PageRoute } from '@/app/page-table'
import { loadMallGlobalConfig } from '@/infrastructure/utils/mall-config'
import { playNext } from '@/platform/device/played'
import { openPage, type QueryRecord } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { forgetPlace, showPage } from '../../../../../../tests/show-page'

const pages = 'packages/mall/views/pages/store'
const asked = (world: World, what: string) =>
  callLog(world)
    .filter(({ operation }) => operation === `GET ${what}`)
    .map(({ data }) => data as Record<string, string>)

test('a store is found where it was left: its tab, and what was chosen within', async () => {
  const { sandbox, tap, waitFor, text } = await showPage(`${pages}/home/index`, { id: 10, order: 2 })
  // Only what is in an activity, at its price.
  await waitFor('助力')
  const orders = () =>
    asked(sandbox.world, 'product/spu/merchant/:id').map(({ action, order }) => `${action ?? ''} ${order}`)
  expect(orders()).toEqual(['1 price_asc'])
  await tap('分类')
  await waitFor('穿的')
  await tap('商品')
  await tap('价格')
  await tap('价格')
  await vi.waitFor(() => expect(orders().slice(1)).toEqual([' ', ' price_desc', ' price_asc']))
  await tap('首页')
  await waitFor('助力')
  expect(text()).not.toContain('三分钟速开帐篷')
})

test('a store that only sends its goods offers no services on the spot', async () => {
  const { sandbox, waitFor, text } = await showPage('packages/pexi/views/pages/mine/follow-list')
  trade(sandbox.world).stores.find(({ id }) => id === 10)!.ways = ['express']
  await openPage(`${pages}/home/index`, { id: 10 })
  await waitFor('专场')
  expect(text()).not.toContain('生活服务')
})

test('papers are shown to whoever reads the picture, a new one for each try', async () => {
  const { sandbox, tap, type, waitFor, view } = await showPage(`${pages}/qualifications/index`, {
    mer_id: 10,
    storeName: '山行者户外',
  })
  await waitFor('确定')
  await tap('确定')
  expect(notice.text).toBe('请输入验证码')
  await vi.waitFor(() => expect(captchaCode(sandbox.world)).toBeTruthy())
  const first = captchaCode(sandbox.world)!
  await type('验证码', 'ZZZZ')
  await tap('确定')
  await waitFor('验证码错误，请重新输入')
  await vi.waitFor(() => expect(captchaCode(sandbox.world)).not.toBe(first))
  expect(view().querySelector('input')!.value).toBe('')
  await vi.waitFor(async () => {
    await type('验证码', captchaCode(sandbox.world)!.toLowerCase())
    await tap('确定')
    await waitFor('山行者户外网店经营者资质信息')
  })
})

test('the street shows what its link asks for, until the filter says otherwise', async () => {
  const { sandbox, tap, waitFor } = await showPage(`${pages}/shopStreet/index`, { cate_id: '3,6' })
  const categories = () => asked(sandbox.world, 'store/merchant/lst').at(-1)!.category_id
  await waitFor('山行者户外')
  expect(categories()).toBe('3,6')
  await tap('筛选')
  await waitFor('运动户外')
  await tap('运动户外')
  await tap('确定')
  await vi.waitFor(() => expect(categories()).toBe('3'))
})

test.each<[string, QueryRecord, string, string]>([
  [
    'home/points-record',
    { mer_id: 1, order_integral: 225, out_integral: 200 },
    '获得出局积分：200.00',
    '消费积分：-50.00',
  ],
  ['home/redemption-points-record', {}, '来源：爆单房奖励', '兑换积分：-15.00'],
])('%s tells where points came from and went', async (route, query, gained, spent) => {
  const { tap, waitFor, text } = await showPage(`${pages}/${route}` as PageRoute, query)
  await waitFor(gained)
  await tap('支出')
  await waitFor(spent)
  expect(text()).not.toContain(gained)
})

test('once the phone has been found the street tells how far its stores are, and shows them on the map', async () => {
  const { sandbox, tap, waitFor, text } = await showPage('packages/pexi/views/pages/mine/follow-list')
  await loadMallGlobalConfig()
  await forgetPlace()
  playNext('locate', 'failed')
  await openPage(`${pages}/shopStreet/index`)
  await waitFor('无法获取位置')
  await waitFor('禾木生活馆')
  expect(text()).not.toContain('km')

  playNext('locate', { value: { longitude: 114.0596, latitude: 22.5431 } })
  await tap('无法获取位置')
  await waitFor('2.2km')
  // The mall counts in the degrees of satellites.
  expect(asked(sandbox.world, 'store/merchant/lst').at(-1)!.location).toBe('22.545823,114.054490')
  await tap('2.2km，在地图上查看')
  await waitFor('导航')
})
