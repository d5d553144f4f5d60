import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { sum } from '#sandbox/core/amounts'
import type { World } from '#sandbox/core/world'
import { payByBalance, reprice } from '#sandbox/trade/orders'
import { ordersOf, trade } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'
import { money } from '@/infrastructure/utils/numbers'
import { playNext } from '@/platform/device/played'
import { openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import { awaitPayment, endPayment, ofMall, tellPayment } from '@/views/paying/payments'
import { payDeposit } from '../../../../../../../tests/buy'
import { showPage } from '../../../../../../../tests/show-page'

const orders = 'packages/mall/views/pages/users/order_list/index'

/** On the open sheet, once it knows how much there is. */
const payByMoney = () =>
  vi.waitFor(() => {
    const ways = [...document.querySelectorAll<HTMLElement>('.page.on-top .method')]
    ways.find(({ textContent }) => /余额支付.*¥/.test(textContent))!.click()
  })

const unpaid = (world: World) =>
  trade(world).groups.find(({ buyer: one, state }) => one === buyer.user_code && state === 'open')!

test.each([{}, { lost: true }])(
  'what is unpaid is paid from the list, and stands among the orders then: %o',
  async (disturbance) => {
    const { world, tap, text, waitFor } = await showPage(orders)
    const group = unpaid(world)
    await waitFor(`订单号：${group.sn}`)
    disturbNext(world, 'POST order/pay/:id', disturbance)
    await tap('立即付款')
    await payByMoney()
    await vi.waitFor(() => expect(notice.text).toBe('支付成功'))
    await vi.waitFor(() => expect(text()).not.toContain('立即付款'))
    expect(group.state).toBe('paid')
    await tap('全部')
    await waitFor(`订单号：${ordersOf(world, group)[0]!.sn}`)
  },
)

test.each(
  ['取消订单', '立即付款'].flatMap((words) =>
    (['paid on another phone', 'over'] as const).map((meanwhile) => [words, meanwhile] as const),
  ),
)('%s: whoever is asked to pay what is %s by then is led to their orders', async (words, meanwhile) => {
  const { world, tap, waitFor } = await showPage(orders, { status: 1 })
  const group = unpaid(world)
  await openPage('packages/mall/views/pages/order_details/stay', { order_id: group.id })
  await waitFor(words)
  if (meanwhile === 'over') world.advance(2 * 86_400_000)
  else payByBalance(world, buyer.user_code, `mall-${group.id}`)
  notice.text = ''
  await tap(words)
  if (words === '取消订单') await tap('确定')
  else await payByMoney()
  await vi.waitFor(() => expect(notice.text).toMatch(meanwhile === 'over' ? '订单已取消' : '支付'))
  await vi.waitFor(() => expect(topPage()!.route).toBe(orders))
})

test('who has seen another price than the seller asks by now reads it before the balance pays', async () => {
  const { world, tap, text, waitFor } = await showPage(orders)
  const group = unpaid(world)
  await waitFor(`订单号：${group.sn}`)
  const [order, ...others] = ordersOf(world, group)
  reprice(world, order!, { goods: 500, coupon: 0, freight: 0 })
  const price = money(sum([order!, ...others].map(({ amount }) => amount)))
  expect(text()).not.toContain(price)

  await tap('立即付款')
  await payByMoney()
  await vi.waitFor(() => expect(notice.text).toContain(price))
  await vi.waitFor(() => expect(text()).toContain(price))
  // Nor is a price paid that can't be read.
  disturbNext(world, 'GET order/group_order_detail/:id', { reply: { status: 400, message: '系统繁忙' } })
  await tap('立即付款')
  await payByMoney()
  await vi.waitFor(() => expect(notice.text).toBe('系统繁忙'))
  expect(group.state).toBe('open')
  await tap('立即付款')
  await payByMoney()
  await vi.waitFor(() => expect(group.state).toBe('paid'))
})

test('an order that lies open says so, too, when its payment is heard of later', async () => {
  const { world, waitFor } = await showPage(orders)
  const { id } = unpaid(world)
  await openPage('packages/mall/views/pages/order_details/stay', { order_id: id })
  await waitFor('取消订单')
  awaitPayment(ofMall(id), { page: orders })
  tellPayment(ofMall(id))
  await waitFor('付款确认中')
  endPayment(ofMall(id))
})

test('until the mall has heard of a payment its order says so, in the list and before it is cancelled', async () => {
  const { world, tap, waitFor } = await showPage(orders)
  const group = unpaid(world)
  await waitFor(`订单号：${group.sn}`)
  await tap('立即付款')
  playNext('pay', 'done')
  await waitFor('微信快捷支付')
  await tap('微信快捷支付')
  await waitFor('查看订单')
  await waitFor('付款确认中')
  await tap('查看订单')
  await waitFor(`订单号：${group.sn}`)
  await waitFor('付款确认中')
  await openPage('packages/mall/views/pages/order_details/stay', { order_id: group.id })
  await waitFor('取消订单')
  await tap('取消订单')
  await waitFor('这笔订单可能已经付款，仍要取消？')
  await tap('取消')
  expect(group.state).toBe('open')
})

test('a presell whose window is open asks for its balance, and goes on when that is paid', async () => {
  const { world, tap, text, waitFor } = await showPage(orders, { status: 1 })
  const order = payDeposit(world)

  await openPage('packages/mall/views/pages/order_details/index', { order_id: order.id })
  await waitFor('实付款：¥10.00')
  await openPage(orders, { status: 2 })
  await waitFor('预售尾款订单转到这里了！')
  await tap('预售尾款订单转到这里了！')
  await waitFor('等待买家付尾款')
  await waitFor('发货时间：支付尾款后3天内')
  await waitFor('定金已支付 ¥10.00， 尾款待支付 ¥40.00')
  const mall = useMallAppStore()
  const config = mall.globalData
  // Other channels don't take balances: the deposit isn't lost for that.
  mall.globalData = { huifu_alipay_status: 1 }
  await tap('立即付款')
  await waitFor('微信快捷支付')
  mall.globalData = config
  await payByMoney()
  await vi.waitFor(() => expect(text()).not.toContain('等待买家付尾款'))
  expect(order.stage).toBe('to ship')
})

test('an order that has arrived stays among all of them, and can be rated there', async () => {
  const { world, tap, view, waitFor } = await showPage(orders, { status: -1 })
  await waitFor('确认收货')
  const card = [...view().querySelectorAll('article')].find(({ textContent }) => textContent.includes('确认收货'))!
  await tap('确认收货')
  disturbNext(world, 'GET order/list', { delay: 60_000 })
  await tap('确定')
  await vi.waitFor(() => expect(card.textContent).toContain('去评价'))
})
