import { expect, test, vi } from 'vitest'
import { writeOff } from '#sandbox/trade/orders'
import { trade } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'
import { openPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

test('who shows the code at the counter sees the goods handed over', async () => {
  const { sandbox: { world }, tap, view, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list')
  const order = trade(world).orders.find((one) => one.buyer === buyer.user_code && one.stage === 'to ship')!
  Object.assign(order, { way: 'pickup', code: '20270101' })
  await openPage('packages/mall/views/pages/order_details/index', { order_id: order.id })
  await waitFor('自提码')
  await tap('自提码')
  await waitFor('20270101')
  writeOff(world, order, order.code)
  await vi.waitFor(() => expect(view().querySelector('h2')!.textContent).toBe('待评价'))
})
