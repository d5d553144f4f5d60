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
import { payDeposit } from '../../../../../../tests/buy'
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

test('nobody who may still be paying in WeChat reads of a failure', async () => {
  const app = await showPage('packages/pexi/views/pages/mine/follow-list')
  const { world } = app.sandbox
  const { id } = trade(world).groups.find(({ state, buyer }) => state === 'open' && buyer === 'A10001')!
  vi.spyOn(window, 'open').mockReturnValue({} as Window)
  await openPage('packages/mall/views/pages/order_details/stay', { order_id: id })
  await app.waitFor('立即付款')
  await app.tap('立即付款')
  await app.waitFor('汇付微信微信支付')
  await app.tap('汇付微信微信支付')
  await app.waitFor('暂未收到付款')
  for (let time = 0; time < 2; time++)
    disturbNext(world, 'GET order/status/:id', { reply: { status: 400, message: '' } })
  payBill(world, `mall-${id}`)
  await app.waitFor('正在查询支付结果...')
  await app.waitFor('支付成功')
  vi.restoreAllMocks()
})

test('who has paid a deposit finds the order, which waits for its balance', async () => {
  const app = await showPage('packages/pexi/views/pages/mine/follow-list')
  const { group, sn } = payDeposit(app.sandbox.world)
  await openPage(route, { order_id: group })
  await app.waitFor('支付成功')
  await app.tap('查看订单')
  await app.waitFor(`订单号：${sn}`)
})

test.each(['result', 'order'])(
  'who has opened a group finds its order, which waits for others: from the page of the %s',
  async (from) => {
    const app = await showPage('packages/pexi/views/pages/mine/follow-list')
    const { world } = app.sandbox
    const { product } = campaignBy(world, 4, 40_002)
    const { unique: sku } = productBy(world, product).skus[0]!
    const line = { id: 1, product, sku, number: 1, activity: { kind: 4 as const, id: 40_002 } }
    const { id } = placeOrder(
      world,
      quote(world, buyer.user_code, { lines: [line], address: addressesOf(world, buyer)[0] }),
    )
    if (from === 'result') {
      payByBalance(world, buyer.user_code, `mall-${id}`)
      await openPage(route, { order_id: id })
      await app.waitFor('邀请好友参团')
      await app.tap('查看订单')
    } else {
      await openPage('packages/mall/views/pages/order_details/stay', { order_id: id })
      for (const words of ['立即付款', '微信快捷支付', '用微信支付']) {
        await app.waitFor(words)
        await app.tap(words)
      }
    }
    await app.waitFor(`订单号：${ordersOf(world, groupBy(world, id))[0]!.sn}`)
  },
)
