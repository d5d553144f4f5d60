// What the people of the sample world have bought so far. They go by the same rules as everybody: each step is planned for its day, and played.
import { bills, payBill } from '../core/bills'
import { between, chance, day, hour, pick, type World } from '../core/world'
import { buyer, merchant, personBy, regulars, salesman, secondMerchant, type Person } from '../world/people'
import { addressesOf } from './addresses'
import { takeCoupon } from './coupons'
import { when } from './hooks'
import { closeGroup, isRefunding, move, payByBalance, placeOrder, ship, writeOff } from './orders'
import { productsForSale } from './products'
import { quote } from './quotes'
import { newId, ordersOf, storeBy, trade, type Order, type Product, type Stage } from './records'
import { isInLibrary } from './stations'
import { agree, askRefund, sendBack, turnDown } from './refunds'
import { pay } from './wallets'

/** Owners that are ready accounts. All other stores send their orders by themselves. */
const played = [merchant, secondMerchant].map(({ user_code }) => user_code)

const carriers = [['顺丰速运', 'SF'], ['中通快递', '7'], ['圆通速递', 'YT'], ['京东物流', 'JD']] as const

function send(world: World, order: Order) {
  if (order.kind === 'service') return ship(world, order, [{ type: 3, name: '', number: '', remark: '' }])
  const [name, sign] = pick(carriers, order.sn)
  ship(world, order, [{ type: 1, name, number: `${sign}${Math.floor(between(1e12, 9e12, order.sn))}`, remark: '' }])
}

/** Tomorrow it is sent, or its buyer has come for it. */
function handOverLater(world: World, order: Order) {
  world.plan(world.now() + between(14, 22, order.sn) * hour, () => {
    if (order.stage !== 'to ship') return
    if (isRefunding(world, order)) handOverLater(world, order)
    else if (order.way === 'pickup') writeOff(world, order, order.code)
    else send(world, order)
  })
}

when('to ship', (world, order) => {
  if (!played.includes(storeBy(world, order.store).owner)) handOverLater(world, order)
})

/** How far a purchase has come, and the least number of days that this takes. */
type End = Stage | 'asked' | 'to send back' | 'sent back' | 'turned down'

const notes = ['', '', '', '放门口就好', '麻烦尽快发货，谢谢', '送人的，请包好一点']

/** What is done with a paid order until it is where it should be. */
function bring(world: World, order: Order, to: End) {
  const after = (days: number, step: () => void) => world.plan(world.now() + days * day, step)
  const pieces = order.lines.slice(0, 1).map(({ id }) => ({ line: id, number: 1 }))
  const ask = (goods_back: boolean) => askRefund(world, order, 'buyer', {
    pieces: to === 'refunded' ? order.lines.map(({ id, number }) => ({ line: id, number })) : pieces,
    goods_back, reason: goods_back ? '商品与描述不符' : '不想要了', note: goods_back ? '颜色和图片差得有点多' : '', pictures: [order.lines[0]!.picture],
  })
  if (to === 'to ship') return
  if (to === 'refunded') return after(.2, () => agree(world, ask(false)))
  if (to === 'asked') return after(.1, () => { ask(false) })
  after(.5, () => {
    if (order.way === 'pickup') return writeOff(world, order, order.code)
    if (order.stage === 'to ship') send(world, order)
  })
  if (to === 'on its way') return
  after(2, () => { if (order.stage === 'on its way') move(world, order, 'received') })
  if (to === 'to send back' || to === 'sent back') {
    after(2.5, () => {
      const refund = ask(true)
      after(.2, () => agree(world, refund))
      if (to === 'sent back') {
        after(1, () => sendBack(world, refund, { company: '顺丰速运', number: 'SF1080264497731', phone: order.receiver?.phone ?? '', note: '', pictures: [] }))
      }
    })
  }
  if (to === 'turned down') after(2.5, () => { turnDown(world, ask(false), '商品已签收，且无质量问题，不支持仅退款') })
  if (to === 'finished') after(3.5, () => move(world, order, 'finished'))
}

interface Purchase { person: Person, ago: number, goods: Product[], to: End, pickup?: boolean, buys_for?: number }

function buy(world: World, { person, ago, goods, to, pickup, buys_for }: Purchase) {
  const buyer = person.user_code
  /** Post stations buy by the dozen. */
  const least = buys_for ? 5 : 1
  world.plan(world.now() - ago * day, () => {
    const lines = goods.map((product) => ({
      id: newId(world), product: product.id, sku: product.skus.find(({ stock }) => stock > 3 * least)!.unique,
      number: least * (1 + Math.floor(chance(`${buyer}${product.name}`) * 2.4)),
    }))
    const address = addressesOf(world, person)[0]
    const store = goods[0]!.store
    const made = quote(world, buyer, { lines, address, pickup: pickup ? [store] : [], exchange_points: to === 'finished' ? 15 : 0, buys_for })
    const group = placeOrder(world, made, { notes: { [store]: pick(notes, `${buyer}${ago}`) } })
    if (to === 'unpaid') return
    if (to === 'closed') return world.plan(world.now() + hour, () => closeGroup(world, group))
    const bill = `mall-${group.id}`
    const method = group.amount < 300 && !buys_for ? pick(['balance', 'weixin', 'alipay'], `${buyer}${ago}`) : 'weixin'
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

/** Everybody has an order in every state. */
const ends: [to: End, ago: number][] = [
  ['unpaid', .05], ['to ship', .3], ['on its way', 1.8], ['received', 5], ['finished', 26], ['refunded', 12], ['closed', 17], ['finished', 41],
  ['asked', .4], ['to send back', 5.6], ['sent back', 7], ['turned down', 9],
]

when('opened', (world) => {
  const people = regulars(world)
  for (const person of people) {
    world.plan(world.now() - 90 * day, () => {
      pay(world, person.user_code, 'yuan', 3000, { cause: 'first recharge', title: '余额充值' })
      pay(world, person.user_code, 'points', 500, { cause: 'welcome', title: '新人积分' })
      pay(world, person.user_code, 'exchange points', 80, { cause: 'welcome', title: '活动赠送' })
    })
  }

  const products = productsForSale(world).filter(({ kind, skus }) => kind === 'goods' && skus.some(({ stock }) => stock > 3))
  const shelfOf = (store: number, station = 0) => products.filter((product) => product.store === store && product.station === station)
  const stores = trade(world).stores.map(({ id }) => id)
  const ready = [buyer, merchant, salesman, secondMerchant].map(({ id }) => personBy(world, 'id', id)!)
  const own = (owner: Person) => trade(world).stores.find((store) => store.owner === owner.user_code)!.id
  const merchants = [own(merchant), own(secondMerchant)]

  for (const person of ready) {
    const elsewhere = stores.filter((store) => storeBy(world, store).owner !== person.user_code)
    for (const offer of [101, 102, 105, 106]) world.plan(world.now() - 3 * day, () => { takeCoupon(world, person.user_code, offer) })
    ends.forEach(([to, ago], at) => {
      const from = elsewhere[(person.id * 5 + at * 3) % elsewhere.length]!
      const goods = shelfOf(from).filter((_, n) => n % 4 === at % 4).slice(0, 1 + at % 2)
      buy(world, { person, ago: ago + person.id / 300, goods, to })
    })
  }
  const others = people.filter(({ id }) => id > 5)
  // A salesman's stores have customers every day.
  trade(world).stores.filter((store) => store.salesman && !played.includes(store.owner)).forEach(({ id }, n) => {
    buy(world, { person: others[n * 5 % others.length]!, ago: 2.02 + n * .4, goods: [shelfOf(id)[0]!], to: 'received' })
  })
  // Both stores and the post station have sold orders in every state, too, to all sorts of people.
  for (const [n, shelf] of [...merchants.map((id) => shelfOf(id)), shelfOf(merchants[0]!, 1)].entries()) {
    for (let at = 0; at < 24; at++) {
      const [to, ago] = ends[at % ends.length]!
      const person = others[(at * 7 + n * 11) % others.length]!
      // In the second round something was sold yesterday, too.
      const extra = at < ends.length ? 0 : { finished: at, refunded: 8, 'to ship': .75 }[to as string] ?? ago / 40
      buy(world, { person, ago: ago + n / 90 + extra, goods: [shelf[at % shelf.length]!], to, pickup: at % 5 === 1 || at % 7 === 4 })
    }
  }
  // And the post station has bought its stock.
  for (const station of trade(world).stations) {
    const library = products.filter((product) => isInLibrary(world, station, product) && product.skus.some(({ stock }) => stock > 60))
    const person = personBy(world, 'user_code', station.manager)!
    ends.forEach(([to, ago], at) => {
      buy(world, { person, ago: ago + .02, goods: library.filter((_, n) => n % ends.length === at).slice(0, 1 + at % 2), to, buys_for: station.id })
    })
  }
})
