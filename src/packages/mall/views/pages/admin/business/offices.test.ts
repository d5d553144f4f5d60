import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { storeBy } from '#sandbox/trade/records'
import { showPage } from '../../../../../../../tests/show-page'
import { firstOffice, tilesOf, type Office } from './offices'

const entry = (mer_id: number, rights: Partial<Office> = {}, share = 0) =>
  ({ mer_id, uid: 7, ...rights, merchant: { mer_id, mer_name: '店', is_authorization_share_benefit: share } }) as Office
const [platform, first, second] = [entry(0), entry(3), entry(5)]

test.each([
  ['0', [platform, first], platform],
  ['0', [second, first], second],
  [undefined, [platform, first, second], first],
  ['1', [first, platform], platform],
  ['1', [first, second], first],
  ['0', [], undefined],
])('is_sys %s opens the right one of %j', (is_sys, entries, expected) => {
  expect(firstOffice(entries, is_sys)).toBe(expected)
})

test.each<[string, Office, string[]]>([
  ['nobody’s rights', entry(3), ['商户信息管理', '客服记录', '海报管理', '财务管理', '用户管理']],
  [
    'all rights',
    entry(3, { customer: true, is_verify: true, is_goods: true }, 1),
    [
      '商户信息管理',
      '订单管理',
      '订单核销',
      '商品管理',
      '客服记录',
      '海报管理',
      '财务管理',
      '用户管理',
      '店铺奖励配置',
    ],
  ],
  ['shares of another kind', entry(3, {}, 2), ['商户信息管理', '客服记录', '海报管理', '财务管理', '用户管理']],
  ['the mall itself', platform, ['客服记录']],
])('tiles for %s', (_, office, titles) => {
  expect(tilesOf(office).map(({ title }) => title)).toEqual(titles)
})

test('a store that has no record yet keeps nobody from the others', async () => {
  const { sandbox, waitFor } = await showPage(
    'packages/mall/views/pages/admin/order_cancellation/index',
    { mer_id: 3 },
    { as: 'merchant' },
  )
  disturbNext(sandbox.world, 'GET user/services', { reply: { status: 200, data: [{ uid: 7, status: 0 }, entry(3)] } })
  await openPage('packages/mall/views/pages/admin/business/index')
  await waitFor('店')
})

test('goods wait for a store that isn’t ready: what it lacks comes first', async () => {
  const { sandbox, waitFor, tap } = await showPage(
    'packages/mall/views/pages/admin/business/index',
    {},
    { as: 'merchant' },
  )
  await waitFor('商品管理')
  storeBy(sandbox.world, 1).settings.certificate = ''
  await tap('商品管理')
  await waitFor('店铺资质（最多1张）')
})
