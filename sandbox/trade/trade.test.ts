import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { MallAddress } from '@/api/mall/user'
import { bills, payBill } from '../core/bills'
import { createWorld, day, type World } from '../core/world'
import { buyer, merchant, newcomer, salesman, secondMerchant } from '../world/people'
import { regionPath } from '../world/regions'
import { addressesOf } from './addresses'
import { couponsOf, isUsable, takeCoupon } from './coupons'
import { closeGroup, move, payByBalance, placeOrder, reprice, ship, writeOff } from './orders'
import { quote, sellBy, type Wish } from './quotes'
import { groupBy, ordersOf, productBy, storeBy, trade, type Order, type Product } from './records'
import { agree, askRefund, refundAll, sendBack, takeBack, turnDown, withdraw } from './refunds'
import './salesman-rewards'
import { balanceOf, pay } from './wallets'

const me = buyer.user_code
const parcel = [{ type: 1 as const, name: '顺丰速运', number: 'SF1', remark: '' }]

let world: World
let address: MallAddress
/** Without the people's history. */
beforeEach(() => {
  world = createWorld()
  address = addressesOf(world, buyer)[0]!
  pay(world, me, 'yuan', 1000, { cause: 'test', title: '' })
  pay(world, me, 'points', 1000, { cause: 'test', title: '' })
})

function priced(price: number, store = 1): Product {
  const product = trade(world).products.find((one) => one.store === store && !one.station)!
  Object.assign(product, {
    zone: 'general',
    freight: price < 39 ? 2 : 1,
    specs: [],
    skus: [{ ...product.skus[0]!, price, stock: 10, exchange_points: 0 }],
  })
  return product
}

const wishFor = (product: Product, number = 1, more: Partial<Wish> = {}): Wish => ({
  lines: [{ id: 1, product: product.id, sku: '', number }],
  address,
  coupons: { 0: [], 1: [] },
  ...more,
})

function bought(product = priced(50), number = 2, more: Partial<Wish> = {}) {
  const group = placeOrder(world, quote(world, me, wishFor(product, number, more)))
  return ordersOf(world, group)[0]!
}

function paid(...how: Parameters<typeof bought>) {
  const order = bought(...how)
  payByBalance(world, me, `mall-${order.group}`)
  return order
}

const refusal = (step: () => unknown) => {
  try {
    step()
  } catch (refused) {
    return (refused as { message: string }).message
  }
  return undefined
}

const half = (order: Order, goods_back = false) =>
  askRefund(world, order, 'buyer', { pieces: [{ line: order.lines[0]!.id, number: 1 }], goods_back })

describe('an order goes on', () => {
  it.each<[what: string, stage: Order['stage'], step: (order: Order) => unknown, begin?: () => Order]>([
    ['by its payment', 'to ship', () => {}],
    ['by a parcel', 'on its way', (order) => ship(world, order, parcel)],
    [
      'by the code at the store, in parts',
      'received',
      (order) => {
        writeOff(world, order, order.code, [{ line: order.lines[0]!.id, number: 1 }])
        expect(order.stage).toBe('to ship')
        writeOff(world, order, order.code)
      },
      () => paid(priced(50), 2, { pickup: [1] }),
    ],
    ['to its end when all is refunded', 'refunded', (order) => refundAll(world, order, '')],
    ['although a part is refunded', 'to ship', (order) => agree(world, half(order))],
    ['by itself when nobody pays', 'closed', () => world.advance(day), () => bought()],
    [
      'by itself when nobody confirms',
      'received',
      (order) => {
        ship(world, order, parcel)
        world.advance(10 * day)
      },
    ],
    [
      'but not in the middle of a refund',
      'on its way',
      (order) => {
        ship(world, order, parcel)
        world.advance(9 * day)
        half(order, true)
        world.advance(day)
      },
    ],
  ])('%s', (_, stage, step, begin = () => paid()) => {
    const order = begin()
    step(order)
    expect(order.stage).toBe(stage)
  })

  it.each<[reason: string, step: () => unknown]>([
    [
      '订单已支付',
      () => {
        const order = paid()
        payByBalance(world, me, `mall-${order.group}`)
      },
    ],
    ['订单已支付，不能取消', () => closeGroup(world, groupBy(world, paid().group))],
    [
      '订单已取消',
      () => {
        const order = bought()
        world.advance(day)
        payByBalance(world, me, `mall-${order.group}`)
      },
    ],
    ['订单状态已变化，请刷新后重试', () => move(world, bought(), 'on its way')],
    ['余额不足', () => paid(priced(600), 2)],
    ['竹浆本色抽纸 24 包 整箱库存不足', () => bought(priced(5), 11)],
    [
      '订单已生成，请勿重复提交',
      () => {
        const made = quote(world, me, wishFor(priced(50)))
        placeOrder(world, made)
        placeOrder(world, made)
      },
    ],
    [
      '商品价格或优惠已变化，请重新下单',
      () => {
        const goods = priced(50)
        const made = quote(world, me, wishFor(goods))
        goods.skus[0]!.price = 60
        placeOrder(world, made)
      },
    ],
    ['请选择收货地址', () => bought(priced(50), 1, { address: undefined })],
    [
      '禾木生活馆暂停营业，请稍后再来',
      () => {
        storeBy(world, 1).open = false
        bought()
      },
    ],
    [
      '商品的配送方式不同，请分开下单',
      () => {
        const goods = trade(world).products.filter(({ store, station }) => store === 1 && !station)
        const lines = (['express', 'pickup'] as const).map((way, id) => {
          const { id: product, skus } = Object.assign(goods[id]!, { ways: [way] })
          return { id, product, sku: skus[0]!.unique, number: 1 }
        })
        bought(priced(50), 0, { lines })
      },
    ],
    [
      '收货地址不在配送区域',
      () =>
        bought(Object.assign(priced(50), { freight: 3 }), 1, {
          address: { ...address, area: regionPath(['广东省', '梅州市']) },
        }),
    ],
    [
      '订单正在退款，请先处理售后',
      () => {
        const order = paid()
        half(order)
        ship(world, order, parcel)
      },
    ],
    [
      '所选商品不能退款',
      () => {
        const order = paid()
        half(order)
        half(order)
        half(order)
      },
    ],
    ['商品还未发出，请选择仅退款', () => half(paid(), true)],
    ['核销码不正确', () => writeOff(world, paid(priced(50), 1, { pickup: [1] }), '0')],
  ])('unless %s', (reason, step) => {
    expect(refusal(step)).toBe(reason)
  })
})

it('a refund gives the pieces back when it ends without money, and the money when the goods are back', () => {
  const order = paid()
  ship(world, order, parcel)
  const [line] = order.lines
  withdraw(world, half(order))
  turnDown(world, half(order), '不行')
  expect(line!.open).toBe(2)
  const refund = half(order, true)
  agree(world, refund)
  expect([refund.state, line!.open, balanceOf(world, me, 'yuan')]).toEqual(['send back', 1, 900])
  sendBack(world, refund, { company: '', number: '1', phone: '', note: '', pictures: [] })
  takeBack(world, refund)
  expect([balanceOf(world, me, 'yuan'), productBy(world, line!.product).skus[0]!.stock]).toEqual([950, 9])
})

it('money back for a scratch is taken off the price of what stays, and of nothing else', () => {
  const order = paid(priced(50), 3)
  ship(world, order, parcel)
  const [{ id: line }] = order.lines as [Order['lines'][number]]
  const scratch = askRefund(world, order, 'buyer', { pieces: [{ line, number: 1 }], amount: 1 })
  expect(askRefund(world, order, 'buyer', { pieces: [{ line, number: 2 }], goods_back: true }).amount).toBe(100)
  agree(world, scratch)
  expect(half(order, true).amount).toBe(49)
})

it.each([
  ['a store', 0],
  ['its post station', 1],
])(
  'whatever is taken off a price of %s is spread over the pieces, and their refunds add up to what was paid',
  (_, station) => {
    const goods = Object.assign(priced(33.33), { station })
    const [coupon] = [105].map((offer) => takeCoupon(world, me, offer))
    const made = quote(world, me, wishFor(goods, 3, { coupons: { 1: [coupon!.id], 0: [] }, points: true }))
    // 99.99 less 10 by the coupon and 9.99 by points; from 39 on the parcel is free.
    expect(made).toMatchObject({ amount: 80, points: 999, chosen: [coupon] })
    const [order] = ordersOf(world, placeOrder(world, made)) as [Order]
    payByBalance(world, me, `mall-${order.group}`)
    const refunds = [1, 2, 3].map(() => half(order))
    for (const refund of refunds) agree(world, refund)
    expect(refunds.map(({ amount }) => amount)).toEqual([26.67, 26.67, 26.66])
    expect([order.stage, balanceOf(world, me, 'yuan'), balanceOf(world, me, 'points'), goods.skus[0]!.stock]).toEqual([
      'refunded',
      1000,
      1000,
      10,
    ])
    expect(couponsOf(world, me).filter((one) => isUsable(world, one))).toEqual([coupon])
  },
)

it('what nobody pays gives everything back that it held', () => {
  const goods = priced(50)
  const coupon = takeCoupon(world, me, 105)
  bought(goods, 3, { coupons: { 1: [coupon.id], 0: [] }, points: true })
  expect([goods.skus[0]!.stock, coupon.group, balanceOf(world, me, 'points')]).toEqual([7, expect.any(Number), 0])
  world.advance(day)
  expect([goods.skus[0]!.stock, coupon.group, balanceOf(world, me, 'points')]).toEqual([10, undefined, 1000])
})

it('what a seller changes by hand is what is paid', () => {
  const order = bought(priced(50), 2)
  reprice(world, order, { goods: 80, coupon: 5, freight: 6 })
  payByBalance(world, me, `mall-${order.group}`)
  expect([order.amount, balanceOf(world, me, 'yuan')]).toEqual([81, 919])
  expect(refusal(() => reprice(world, bought(), { goods: 3, coupon: 5, freight: 0 }))).toBe('价格不能小于0')
})

it('a platform coupon comes back only when no order keeps its discount, at whatever price', () => {
  const coupon = takeCoupon(world, me, 101)
  const lines = [priced(50), priced(50, 2)].map(({ id }, at) => ({ id: at, product: id, sku: '', number: 1 }))
  const group = placeOrder(world, quote(world, me, { lines, address, coupons: { 0: [coupon.id], 1: [], 2: [] } }))
  const [first, second] = ordersOf(world, group) as [Order, Order]
  reprice(world, first, { goods: 48, coupon: 2, freight: 0 })
  payByBalance(world, me, `mall-${group.id}`)
  refundAll(world, second, '')
  expect(isUsable(world, coupon)).toBe(false)
  refundAll(world, first, '')
  expect(isUsable(world, coupon)).toBe(true)
  expect(balanceOf(world, me, 'yuan')).toBe(1000)
})

it('the end of an order pays the store, the buyer what was promised, and who brought the store in', () => {
  const goods = priced(50)
  goods.skus[0]!.points = 50
  const order = paid(goods)
  ship(world, order, parcel)
  Object.assign(goods.skus[0]!, { price: 80, points: 80 })
  world.advance(25 * day)
  expect([
    order.stage,
    balanceOf(world, 'store 1', 'yuan'),
    balanceOf(world, me, 'points'),
    balanceOf(world, me, 'points of store 1'),
    balanceOf(world, salesman.user_code, 'exchange coupons'),
  ]).toEqual(['finished', 100, 1100, 100, 50])
})

it('a presell is paid in two parts, the second in its window', () => {
  sellBy(2, () => ({ price: 50, stock: 5, deposit: { price: 10, from: world.now(), until: world.now() + day } }))
  const lines = (product: Product) => [
    { id: 1, product: product.id, sku: '', number: 2, activity: { kind: 2 as const, id: 1 } },
  ]
  const goods = priced(60)
  const [first, second] = [1, 2].map(() => paid(goods, 0, { lines: lines(goods) })) as [Order, Order]
  expect([first.stage, balanceOf(world, me, 'yuan'), bills(world).get(`mall-${first.id}`)!.amount]).toEqual([
    'balance due',
    960,
    80,
  ])
  payBill(world, `mall-${first.id}`)
  world.advance(day)
  expect([first.stage, second.stage, goods.skus[0]!.stock]).toEqual(['to ship', 'lapsed', 8])
})

it.each([
  // 29.97 and 6 for the freight in the balance, less 9.99 for the deposit.
  ['the deposit', 'balance', 'weixin', 9.99],
  ['the balance', 'weixin', 'balance', 25.98],
  ['both', 'balance', 'balance', 35.97],
])(
  'what a presell has taken from the wallet for %s goes back there, piece by piece to the cent',
  (_, first, second, spent) => {
    sellBy(2, () => ({ price: 9.99, stock: 5, deposit: { price: 3.33, from: world.now(), until: world.now() + day } }))
    const goods = priced(20)
    const order = bought(goods, 0, {
      lines: [{ id: 1, product: goods.id, sku: '', number: 3, activity: { kind: 2, id: 1 } }],
    })
    for (const [bill, method] of [
      [`mall-${order.group}`, first],
      [`mall-${order.id}`, second],
    ] as const) {
      if (method === 'balance') payByBalance(world, me, bill)
      else payBill(world, bill)
    }
    expect(balanceOf(world, me, 'yuan')).toBe(1000 - spent)
    const steps = [1, 2, 3].map(() => {
      agree(world, half(order))
      return balanceOf(world, me, 'yuan')
    })
    expect(steps[0]).toBeCloseTo(1000 - (spent * 2) / 3, 1)
    expect(steps[2]).toBe(1000)
  },
)

it('exchange points that paid for several pieces all come back with them', () => {
  pay(world, me, 'exchange points', 10, { cause: 'test', title: '' })
  const goods = priced(50)
  goods.skus[0]!.exchange_points = 20
  const order = paid(goods, 3, { exchange_points: 10 })
  expect(balanceOf(world, me, 'exchange points')).toBe(0)
  for (let piece = 0; piece < 3; piece++) agree(world, half(order))
  expect(balanceOf(world, me, 'exchange points')).toBe(10)
})

it('the sample history has an order at every point for each ready account and each seller, and all come to their end', async () => {
  await import('./history')
  const faults = vi.spyOn(console, 'error')
  const people = createWorld()
  const { orders, refunds } = trade(people)
  const stages = ['unpaid', 'to ship', 'on its way', 'received', 'finished', 'refunded', 'closed']
  const sides: ((order: Order) => boolean)[] = [
    ...[buyer, merchant, salesman, secondMerchant].map(
      ({ user_code }) =>
        (order: Order) =>
          order.buyer === user_code,
    ),
    (order) => order.store === 1 && !order.station,
    (order) => order.store === 10,
    (order) => order.station === 1,
  ]
  for (const side of sides) {
    const own = orders.filter(side)
    expect(stages.filter((stage) => !own.some((order) => order.stage === stage))).toEqual([])
    expect(
      new Set(refunds.filter(({ order: id }) => own.some((order) => order.id === id)).map(({ state }) => state)).size,
    ).toBeGreaterThan(3)
  }
  expect(orders.some((order) => order.buyer === newcomer.user_code)).toBe(false)
  expect(orders.some((order) => !order.buys_for && order.buyer === storeBy(people, order.store).owner)).toBe(false)

  const sofar = [...orders]
  people.advance(60 * day)
  expect(orders.some((order) => order.store === 1 && !sofar.includes(order))).toBe(true)
  const open = sofar.filter(({ stage }) => !['finished', 'refunded', 'closed'].includes(stage))
  expect(open.every(({ store, way }) => [1, 10].includes(store) && way === 'pickup')).toBe(true)
  expect(faults).not.toHaveBeenCalled()
})
