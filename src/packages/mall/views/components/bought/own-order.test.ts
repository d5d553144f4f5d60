import { expect, onTestFinished, test, vi } from 'vitest'
import { writeOff } from '#sandbox/trade/orders'
import { productsForSale } from '#sandbox/trade/products'
import { trade } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'
import { openPage } from '@/platform/pages'
import { buy } from '../../../../../../tests/buy'
import { showPage } from '../../../../../../tests/show-page'

test('who shows the code at the counter can do so until they see the goods handed over', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const { world, tap, view, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list')
  const order = buy(world, productsForSale(world)[0]!, { number: 1, pickup: true })
  await openPage('packages/mall/views/pages/order_details/index', { order_id: order.id })
  await waitFor('自提码')
  await tap('自提码')
  await waitFor(order.code)
  for (let look = 0; look < 2; look++) await vi.advanceTimersByTimeAsync(3000)
  await waitFor(order.code)
  writeOff(world, order, order.code)
  await vi.advanceTimersByTimeAsync(3000)
  await vi.waitFor(() => expect(view().querySelector('h2')!.textContent).toBe('待评价'))
})

test('who has fetched one of two things sees which one is still to come', async () => {
  const { sandbox, view, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list')
  const order = buy(sandbox.world, productsForSale(sandbox.world)[0]!, { number: 2, pickup: true })
  writeOff(sandbox.world, order, order.code, [{ line: order.lines[0]!.id, number: 1 }])
  await openPage('packages/mall/views/pages/order_details/index', { order_id: order.id })
  await waitFor('申请退款')
  expect([...view().querySelectorAll('.order-goods')].map(({ textContent }) => textContent)).toEqual([
    expect.stringMatching(/^待核销.*x1$/),
    expect.stringMatching(/^已核销.*x1$/),
  ])
})

test('of what has not been sent yet, one piece can go back as well', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list')
  const order = buy(sandbox.world, productsForSale(sandbox.world)[0]!, { number: 3 })
  await openPage('packages/mall/views/pages/order_details/index', { order_id: order.id })
  await waitFor('申请退款')
  await tap('申请退款')
  await waitFor('3件')
  await waitFor('1件')
})

test.each([
  ['unpaid', '待付款'],
  ['closed', '交易已关闭'],
] as const)('an order that a talk leads to is not called paid while it is %s', async (stage, name) => {
  const { world, tap, text, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list')
  const order = trade(world).orders.find((one) => one.stage === stage && one.buyer === buyer.user_code)!
  await openPage('packages/mall/views/pages/order_details/index', { order_id: order.id })
  await waitFor('支付状态：')
  expect(text()).toMatch(new RegExp(`${name}[^]*支付状态：\\s*未支付`))
  if (stage !== 'unpaid') return
  await tap('立即付款')
  await waitFor('取消订单')
})
