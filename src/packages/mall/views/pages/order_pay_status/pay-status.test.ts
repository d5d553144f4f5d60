import { expect, test, vi } from 'vitest'
import { payBill } from '#sandbox/core/bills'
import { disturbNext } from '#sandbox/core/controls'
import { campaignBy } from '#sandbox/mall/activities/campaigns'
import { addressesOf } from '#sandbox/trade/addresses'
import { payByBalance, placeOrder } from '#sandbox/trade/orders'
import { quote } from '#sandbox/trade/quotes'
import { groupBy, ordersOf, productBy, trade } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'
import { openPage, topPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/order_pay_status/index'

test('a payment that arrives late is seen, also after a lost answer', async () => {
  const app = await showPage('packages/pexi/views/pages/mine/follow-list')
  const { world } = app.sandbox
  const { id } = trade(world).groups.find(({ state, buyer }) => state === 'open' && buyer === 'A10001')!
  await openPage(route, { order_id: id, msg: '取消支付' })
  await app.waitFor('失败原因')
  disturbNext(world, 'GET order/status/:id', { status: 500 })
  payBill(world, `mall-${id}`)
  await vi.waitFor(() => expect(topPage()!.title).toBe('支付成功'))
  await app.waitFor('返回首页')
  await app.tap('查看订单')
  await vi.waitFor(() =>
    expect(topPage()).toMatchObject({
      route: 'packages/mall/views/pages/users/order_list/index',
      query: { status: '1' },
    }),
  )
})

test('who has opened a group finds its order, which waits for others', async () => {
  const app = await showPage('packages/pexi/views/pages/mine/follow-list')
  const { world } = app.sandbox
  const { product } = campaignBy(world, 4, 40_002)
  const { unique: sku } = productBy(world, product).skus[0]!
  const line = { id: 1, product, sku, number: 1, activity: { kind: 4 as const, id: 40_002 } }
  const { id } = placeOrder(
    world,
    quote(world, buyer.user_code, { lines: [line], address: addressesOf(world, buyer)[0] }),
  )
  payByBalance(world, buyer.user_code, `mall-${id}`)
  await openPage(route, { order_id: id })
  await app.waitFor('邀请好友参团')
  await app.tap('查看订单')
  await app.waitFor(`订单号：${ordersOf(world, groupBy(world, id))[0]!.sn}`)
})
