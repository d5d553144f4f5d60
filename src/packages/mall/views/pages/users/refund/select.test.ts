import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { trade } from '#sandbox/trade/records'
import { refundable } from '#sandbox/trade/refunds'
import { salesman } from '#sandbox/world/people'
import { openPage, topPage } from '@/platform/pages'
import { showPage } from '../../../../../../../tests/show-page'

test('who is quicker than the list of goods still chooses what goes back', async () => {
  const { world, tap, view, waitFor } = await showPage(
    'packages/mall/views/pages/users/refund/list',
    {},
    { as: 'salesman' },
  )
  const order = trade(world).orders.find(
    (one) => one.buyer === salesman.user_code && one.lines.filter((line) => refundable(one, line)).length > 1,
  )!
  disturbNext(world, 'GET refund/batch_product/:id', { delay: 300 })
  await openPage('packages/mall/views/pages/users/refund/select', { order_id: order.id, type: 2 })
  await tap('我要退款(无需退货)')
  await waitFor('要退的商品')
  view().querySelector<HTMLElement>('.goods [role=checkbox]')!.click()
  await tap('我要退款(无需退货)')
  await vi.waitFor(() =>
    expect(topPage()).toMatchObject({
      route: 'packages/mall/views/pages/users/refund/confirm',
      query: { ids: String(order.lines[1]!.id) },
    }),
  )
})
