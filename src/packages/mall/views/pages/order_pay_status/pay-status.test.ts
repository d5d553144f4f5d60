import { expect, test, vi } from 'vitest'
import { payBill } from '#sandbox/core/bills'
import { disturbNext } from '#sandbox/core/controls'
import { trade } from '#sandbox/trade/records'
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
