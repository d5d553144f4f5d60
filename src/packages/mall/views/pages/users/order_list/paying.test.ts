import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { describeActivity } from '#sandbox/mall/orders/as-sent'
import { sum } from '#sandbox/core/amounts'
import type { World } from '#sandbox/core/world'
import { addressesOf } from '#sandbox/trade/addresses'
import { payByBalance, placeOrder, reprice } from '#sandbox/trade/orders'
import { productsForSale } from '#sandbox/trade/products'
import { quote, sellBy } from '#sandbox/trade/quotes'
import { ordersOf, trade } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'
import { money } from '@/infrastructure/utils/numbers'
import { openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import { showPage } from '../../../../../../../tests/show-page'
// On a busy machine it takes longer to compile than the app waits for a page.
import './index.vue'
import '../../order_details/stay.vue'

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
    const {
      sandbox: { world },
      tap,
      text,
      waitFor,
    } = await showPage(orders)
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

test.each(['取消订单', '立即付款'])(
  '%s: what another phone has paid meanwhile is no longer offered for payment',
  async (words) => {
    const {
      sandbox: { world },
      tap,
      waitFor,
    } = await showPage(orders, { status: 1 })
    const group = unpaid(world)
    await openPage('packages/mall/views/pages/order_details/stay', { order_id: group.id })
    await waitFor(words)
    payByBalance(world, buyer.user_code, `mall-${group.id}`)
    await tap(words)
    if (words === '取消订单') await tap('确定')
    else await payByMoney()
    await vi.waitFor(() => expect(notice.text).toMatch('支付'))
    await vi.waitFor(() => expect(topPage()!.route).toBe(orders))
  },
)

test('who has seen another price than the seller asks by now reads it before the balance pays', async () => {
  const {
    sandbox: { world },
    tap,
    text,
    waitFor,
  } = await showPage(orders)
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
  expect(group.state).toBe('open')
  await tap('立即付款')
  await payByMoney()
  await vi.waitFor(() => expect(group.state).toBe('paid'))
})

test('a presell whose window is open asks for its balance, and goes on when that is paid', async () => {
  const {
    sandbox: { world },
    tap,
    text,
    waitFor,
  } = await showPage(orders, { status: 1 })
  const terms = {
    presell_type: 2,
    delivery_type: 1,
    delivery_day: 3,
    store_name: '',
    final_start_time: '',
    final_end_time: '',
  } as const
  sellBy(2, () => ({ price: 50, stock: 5, deposit: { price: 10, from: world.now(), until: world.now() + 86_400_000 } }))
  describeActivity(2, () => ({ productPresell: terms }))
  const goods = productsForSale(world).find(({ store, kind }) => store === 1 && kind === 'goods')!
  const line = {
    id: 1,
    product: goods.id,
    sku: goods.skus[0]!.unique,
    number: 1,
    activity: { kind: 2 as const, id: 1 },
  }
  const group = placeOrder(
    world,
    quote(world, buyer.user_code, { lines: [line], coupons: { 0: [], 1: [] }, address: addressesOf(world, buyer)[0] }),
  )
  payByBalance(world, buyer.user_code, `mall-${group.id}`)
  const [order] = ordersOf(world, group)

  await openPage('packages/mall/views/pages/order_details/index', { order_id: order!.id })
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
  expect(order!.stage).toBe('to ship')
})
