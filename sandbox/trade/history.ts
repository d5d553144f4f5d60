// What the people of the sample world have bought so far. They go by the same rules as everybody: each step is planned for its day, and played.
import type { ZoneType } from '@/api/mall/shared'
import { bills, payBill } from '../core/bills'
import { between, chance, day, hour, pick, shuffled, type World } from '../core/world'
import { passersBy, personBy, players, regulars, type Person } from '../world/people'
import { addressesOf } from './addresses'
import { agencies } from './agents'
import { takeCoupon } from './coupons'
import { when } from './hooks'
import { closeGroup, isRefunding, move, payByBalance, placeOrder, ship, writeOff } from './orders'
import { isForSale, productsForSale } from './products'
import { quote } from './quotes'
import { newId, ordersOf, storeBy, trade, type Order, type Product, type Stage, type Way } from './records'
import { isInLibrary } from './stations'
import { agree, askRefund, sendBack, turnDown } from './refunds'
import { pay } from './wallets'

/** Whether somebody logs in as its owner. They have time to send their orders; all other stores do it the next day. */
export const isPlayed = (world: World, store: number) =>
  !passersBy(world).some(({ user_code }) => user_code === storeBy(world, store).owner)

const carriers = [
  ['顺丰速运', 'SF'],
  ['中通快递', '7'],
  ['圆通速递', 'YT'],
  ['京东物流', 'JD'],
] as const

function send(world: World, order: Order) {
  if (order.kind === 'service') return ship(world, order, [{ type: 3, name: '', number: '', remark: '' }])
  const [name, sign] = pick(carriers, order.sn)
  ship(world, order, [{ type: 1, name, number: `${sign}${Math.floor(between(1e12, 9e12, order.sn))}`, remark: '' }])
}

/** It is sent, or its buyer has come for it. */
function handOverAfter(world: World, order: Order, hours: number) {
  world.plan(world.now() + hours * hour, () => {
    if (order.stage !== 'to ship') return
    if (isRefunding(world, order)) handOverAfter(world, order, 6)
    else if (order.way === 'pickup') writeOff(world, order, order.code)
    else send(world, order)
  })
}

when('to ship', (world, order) => {
  if (!isPlayed(world, order.store)) handOverAfter(world, order, between(14, 22, order.sn))
  // Every store promises to send within two days. Only its own people hand goods over.
  else if (order.way !== 'pickup') handOverAfter(world, order, 47)
})

/** How far a purchase has come, and the least number of days that this takes. */
export type End = Stage | 'asked' | 'to send back' | 'sent back' | 'turned down'

const notes = ['', '', '', '放门口就好', '麻烦尽快发货，谢谢', '送人的，请包好一点']

/** What is done with a paid order until it is where it should be. */
function bring(world: World, order: Order, to: End) {
  const after = (days: number, step: () => void) => world.plan(world.now() + days * day, step)
  const pieces = order.lines.slice(0, 1).map(({ id }) => ({ line: id, number: 1 }))
  const ask = (goods_back: boolean) =>
    askRefund(world, order, 'buyer', {
      pieces: to === 'refunded' ? order.lines.map(({ id, number }) => ({ line: id, number })) : pieces,
      goods_back,
      reason: goods_back ? '商品与描述不符' : '不想要了',
      note: goods_back ? '颜色和图片差得有点多' : '',
      pictures: [order.lines[0]!.picture],
    })
  if (to === 'to ship') return
  if (to === 'refunded') return after(0.2, () => agree(world, ask(false)))
  if (to === 'asked') return after(0.1, () => ask(false))
  after(0.5, () => {
    if (order.way === 'pickup') return writeOff(world, order, order.code)
    if (order.stage === 'to ship') send(world, order)
  })
  if (to === 'on its way') return
  after(2, () => {
    if (order.stage === 'on its way') move(world, order, 'received')
  })
  if (to === 'to send back' || to === 'sent back') {
    after(2.5, () => {
      const refund = ask(true)
      after(0.2, () => agree(world, refund))
      if (to === 'sent back') {
        after(1, () =>
          sendBack(world, refund, {
            company: '顺丰速运',
            number: 'SF1080264497731',
            phone: order.receiver?.phone ?? '',
            note: '',
            pictures: [],
          }),
        )
      }
    })
  }
  if (to === 'turned down') after(2.5, () => turnDown(world, ask(false), '商品已签收，且无质量问题，不支持仅退款'))
  if (to === 'finished') after(3.5, () => move(world, order, 'finished'))
}

interface Purchase {
  person: Person
  ago: number
  goods: Product[]
  to: End
  way?: Way
  buys_for?: number
}

export function buy(world: World, { person, ago, goods, to, way, buys_for }: Purchase) {
  const buyer = person.user_code
  /** Post stations buy by the dozen. */
  const least = buys_for ? 5 : 1
  const seed = `${buyer} ${ago} ${goods[0]!.name}`
  const at = world.now() - ago * between(1, 1.1, seed) * day
  const isNight = ago > 2 && new Date(at).getHours() < 7
  world.plan(isNight ? at - 8 * hour : at, () => {
    const lines = goods.map((product) => ({
      id: newId(world),
      product: product.id,
      sku: product.skus.find(({ stock }) => stock > 3 * least)!.unique,
      number: least * (1 + Math.floor(chance(`${buyer}${product.name}`) * 2.4)),
    }))
    const address = addressesOf(world, person)[0]
    const store = goods[0]!.store
    const made = quote(world, buyer, {
      lines,
      address,
      pickup: way === 'pickup' ? [store] : [],
      exchange_points: to === 'finished' ? 15 : 0,
      buys_for,
    })
    const group = placeOrder(world, made, { notes: { [store]: pick(notes, seed) } })
    if (to === 'unpaid') return
    if (to === 'closed') return world.plan(world.now() + hour, () => closeGroup(world, group))
    const bill = `mall-${group.id}`
    const method = group.amount < 300 && !buys_for ? pick(['balance', 'weixin', 'alipay'], seed) : 'weixin'
    world.plan(world.now() + 4 * 60_000, () => {
      if (method === 'balance') payByBalance(world, buyer, bill)
      else {
        bills(world).get(bill)!.method = method
        payBill(world, bill)
      }
      for (const order of ordersOf(world, group)) bring(world, order, to)
    })
  })
}

/** One or two goods of one store. */
function choose(goods: Product[], key: string) {
  const all = shuffled(goods, ({ name }) => `${key} ${name}`)
  return all.filter(({ store }) => store === all[0]!.store).slice(0, chance(key) < 0.5 ? 1 : 2)
}

/** What every ready account has bought. Each row chooses for itself: one more changes none of the others. */
const bought: [to: End, ago: number, zone?: ZoneType][] = [
  ['unpaid', 0.05],
  ['to ship', 0.3],
  ['asked', 0.4],
  ['on its way', 1.8],
  ['received', 5],
  ['to send back', 5.6],
  ['sent back', 7],
  ['turned down', 9],
  ['refunded', 12],
  ['closed', 17],
  ['finished', 26],
  ['finished', 33, 'exchange'],
  ['finished', 41],
]

/** What every shop and post station of theirs has sold. */
const sold: [to: End, ago: number, way?: Way][] = [
  ['unpaid', 0.05],
  ['unpaid', 0.06],
  ['to ship', 0.3, 'pickup'],
  ['asked', 0.4],
  ['asked', 0.45],
  ['received', 0.6, 'pickup'],
  ['to ship', 1.05],
  ['on its way', 1.8],
  ['on its way', 1.9],
  ['received', 5],
  ['received', 5.2],
  ['to send back', 5.6],
  ['to send back', 5.8, 'pickup'],
  ['sent back', 7],
  ['sent back', 7.2],
  ['turned down', 9, 'pickup'],
  ['turned down', 9.3],
  ['refunded', 12],
  ['closed', 17, 'pickup'],
  ['closed', 17.5],
  ['refunded', 20],
  ['finished', 26, 'pickup'],
  ['finished', 41],
  ['finished', 42, 'pickup'],
  ['finished', 60],
]

when('opened', (world) => {
  for (const { user_code } of regulars(world)) {
    world.plan(world.now() - 90 * day, () => {
      pay(world, user_code, 'yuan', 3000, { cause: 'first recharge', title: '余额充值' })
      pay(world, user_code, 'points', 500, { cause: 'welcome', title: '新人积分' })
      pay(world, user_code, 'exchange points', 80, { cause: 'welcome', title: '活动赠送' })
    })
  }

  const { stores, stations } = trade(world)
  const products = productsForSale(world).filter(
    ({ kind, skus }) => kind === 'goods' && skus.some(({ stock }) => stock > 3),
  )
  const shelfOf = (store: number, station = 0) =>
    products.filter((product) => product.store === store && product.station === station)

  for (const { id } of players) {
    const person = personBy(world, 'id', id)!
    for (const offer of [101, 102, 105, 106])
      world.plan(world.now() - 3 * day, () => takeCoupon(world, person.user_code, offer))
    const others = stores.filter(({ owner }) => owner !== person.user_code).flatMap((store) => shelfOf(store.id))
    for (const [to, ago, zone] of bought) {
      const goods = zone ? others.filter((product) => product.zone === zone) : others
      buy(world, { person, ago, goods: choose(goods, `${id} ${to} ${ago}`), to })
    }
  }
  // Only customers of a store become its agents.
  for (const { id, store, person } of agencies(world)) {
    buy(world, {
      person: personBy(world, 'user_code', person)!,
      ago: between(45, 70, `${id}`),
      goods: choose(shelfOf(store), `${id}`),
      to: 'finished',
    })
  }

  const sell = (shelf: Product[], to: End, ago: number, way?: Way) => {
    const { store, station } = shelf[0]!
    const key = `${store} ${station} ${to} ${ago || Math.floor(world.now() / hour)}`
    const { owner } = storeBy(world, store)
    const customers = passersBy(world).filter(({ user_code }) => user_code !== owner)
    buy(world, { person: pick(customers, key), ago, goods: choose(shelf, key), to, way })
  }
  /** And so it goes on: every day somebody buys there, for as long as anybody will look at one world. */
  const end = world.now() + 45 * day
  const keepSelling = (store: number, station = 0) =>
    world.now() < end &&
    world.plan(world.now() + between(9, 26, `${store} ${station} ${world.now()}`) * hour, () => {
      const shelf = shelfOf(store, station).filter(
        (product) => isForSale(world, product) && product.skus.some(({ stock }) => stock > 3),
      )
      if (shelf.length) sell(shelf, 'to ship', 0)
      keepSelling(store, station)
    })

  for (const store of stores) {
    if (isPlayed(world, store.id)) {
      for (const row of sold) sell(shelfOf(store.id), ...row)
      keepSelling(store.id)
    } else if (store.salesman) {
      // A salesman's stores have had customers lately.
      sell(shelfOf(store.id), 'received', between(2, 5, `${store.id}`))
    }
  }
  for (const station of stations) {
    for (const row of sold) sell(shelfOf(station.store, station.id), ...row)
    keepSelling(station.store, station.id)
    // And it has bought its stock.
    const library = products.filter(
      (product) => isInLibrary(world, station, product) && product.skus.some(({ stock }) => stock > 60),
    )
    const person = personBy(world, 'user_code', station.manager)!
    for (const [to, ago] of bought)
      buy(world, { person, ago, goods: choose(library, `stock ${to} ${ago}`), to, buys_for: station.id })
  }
})
