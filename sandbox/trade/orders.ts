// Orders: how they are made, paid and brought to their end.
import { amountOf, cents, spread, sum } from '../core/amounts'
import { bills, payBill } from '../core/bills'
import { day, type World } from '../core/world'
import { tell, when } from './hooks'
import { changeStock } from './products'
import { pointsPerYuan, price, type Price, type Quote, type QuotedOrder } from './quotes'
import {
  deny,
  groupBy,
  isGivenUp,
  isUnderWay,
  lastStages,
  newId,
  newSn,
  ordersOf,
  productBy,
  refundsOf,
  trade,
  type Group,
  type Order,
  type OrderLine,
  type Parcel,
  type Receiver,
  type Stage,
} from './records'
import { pay } from './wallets'

/** The stages that can follow each stage. */
const ways: Record<Stage, Stage[]> = {
  unpaid: ['filling', 'balance due', 'to ship', 'received', 'closed'],
  filling: ['to ship', 'refunded'],
  'balance due': ['to ship', 'lapsed'],
  'to ship': ['on its way', 'received', 'refunded'],
  'on its way': ['received', 'refunded'],
  received: ['finished', 'refunded'],
  finished: [],
  closed: [],
  refunded: [],
  lapsed: [],
}

/** Every change of stage goes through here, so that hooks run. */
export function move(world: World, order: Order, stage: Stage) {
  if (!ways[order.stage].includes(stage)) throw deny('订单状态已变化，请刷新后重试')
  order.stage = stage
  order.history.push({ stage, at: world.now() })
  tell(stage, world, order)
}

// Ordering

/** What the buyer adds to the goods and the sum. Notes and answers to the stores' questions. */
export interface OrderDetails {
  notes?: Record<number, string>
  answers?: Order['answers']
  /** Who picks the goods up, where it isn't who the address names. */
  collector?: { name: string; phone: string }
}

const lineOf = (
  world: World,
  { product, sku, number, price, off, left, activity }: QuotedOrder['lines'][number],
): OrderLine => ({
  id: newId(world),
  product: product.id,
  sku: sku.unique,
  name: product.name,
  picture: sku.picture || product.pictures[0]!,
  values: sku.values,
  price,
  original_price: sku.original_price,
  number,
  open: number,
  delivered: 0,
  off,
  paid: left,
  points: sku.points,
  tickets: sku.tickets,
  activity,
  refundable: product.refundable,
  reviewed: false,
})

function makeOrder(
  world: World,
  group: Group,
  quote: Quote,
  quoted: QuotedOrder,
  { notes, answers = {}, collector }: OrderDetails,
) {
  const { address, buys_for = 0 } = quote.wish
  const { store, station, way, freight, balance } = quoted
  const lines = quoted.lines.map((line) => lineOf(world, line))
  const receiver: Receiver | undefined = address && {
    name: address.real_name,
    phone: address.phone,
    province: address.province,
    city: address.city,
    address: address.province + address.city + address.district + address.street + address.detail,
  }
  const id = newId(world)
  const order: Order = {
    // A single order has the number of its group, which its buyer has seen before paying.
    id,
    sn: quote.orders.length > 1 ? newSn(world, id) : group.sn,
    group: group.id,
    buyer: quote.buyer,
    store: store.id,
    station,
    buys_for,
    stage: 'unpaid',
    history: [{ stage: 'unpaid', at: world.now() }],
    kind: quoted.lines[0]!.product.kind,
    way,
    receiver:
      way === 'pickup' && collector ? { province: '', city: '', address: '', ...receiver, ...collector } : receiver,
    // What any of its goods earn is told with the order.
    zone: (quoted.lines.find(({ sku }) => sku.points > 0) ?? quoted.lines[0]!).product.zone,
    activity: lines.find(({ activity }) => activity)?.activity,
    lines,
    freight,
    amount: cents(sum(lines.map(({ paid }) => paid)) + freight),
    balance,
    points: Math.round(sum(lines.map(({ off }) => off.points)) * pointsPerYuan),
    exchange_points: sum(lines.map(({ off }) => off.exchange_points)),
    parcels: [],
    pickups: [],
    code: way === 'pickup' ? String((id * 7919) % 1e8).padStart(8, '0') : '',
    note: notes?.[store.id] ?? '',
    remark: '',
    answers,
    hidden: false,
  }
  trade(world).orders.push(order)
  return order
}

/** To pay now, and what is to be paid later. */
const sumsOf = ({ orders }: Price) => orders.map(({ amount, balance }) => `${amount} ${balance?.amount ?? 0}`).join()

/** Makes the orders of a quote, one for each seller, and one bill for all of them. A quote is good for one time. */
export function placeOrder(world: World, quote: Quote, details: OrderDetails = {}): Group {
  if (quote.group) throw deny('订单已生成，请勿重复提交')
  if (quote.status === 'apart') throw deny('商品的配送方式不同，请分开下单')
  if (quote.status === 'no address') throw deny('请选择收货地址')
  if (quote.status === 'unreachable') throw deny('收货地址不在配送区域')
  const { buyer, wish } = quote
  // Stock, prices, coupons and points may have gone since.
  const now = price(world, buyer, wish)
  if (sumsOf(now) !== sumsOf(quote)) throw deny('商品价格或优惠已变化，请重新下单')

  const id = newId(world)
  const cause = `order group ${id}`
  pay(world, buyer, 'exchange points', -now.exchange_points, { cause, title: '兑换积分抵扣' })
  pay(world, buyer, 'points', -now.points, { cause, title: '积分抵扣' })

  const group: Group = {
    id,
    sn: newSn(world, id),
    buyer,
    amount: quote.amount,
    state: 'open',
    made_at: world.now(),
    lapses_at: world.now() + day,
  }
  trade(world).groups.push(group)
  quote.group = id
  for (const coupon of now.chosen) coupon.group = id
  trade(world).cart = trade(world).cart.filter((line) => !wish.lines.some((bought) => bought.id === line.id))
  for (const line of now.orders.flatMap(({ lines }) => lines)) changeStock(line.product, line.sku.unique, -line.number)

  const orders = now.orders.map((quoted) => makeOrder(world, group, quote, quoted, details))
  for (const order of orders) tell('unpaid', world, order)
  const title = orders[0]!.lines[0]!.name + (orders.length > 1 || orders[0]!.lines.length > 1 ? ' 等' : '')
  bills(world).set(`mall-${id}`, { title, amount: group.amount, state: 'open', onPaid: () => settle(world, group) })
  world.plan(group.lapses_at, () => {
    if (group.state === 'open') closeGroup(world, group)
  })
  if (!group.amount) payBill(world, `mall-${id}`)
  return group
}

/** Cancels a group that nobody has paid. */
export function closeGroup(world: World, group: Group) {
  if (group.state !== 'open') throw deny(group.state === 'paid' ? '订单已支付，不能取消' : '订单已取消')
  group.state = 'closed'
  bills(world).get(`mall-${group.id}`)!.state = 'cancelled'
  for (const order of ordersOf(world, group)) move(world, order, 'closed')
  const cause = `order group ${group.id} closed`
  const orders = ordersOf(world, group)
  pay(world, group.buyer, 'points', sum(orders.map(({ points }) => points)), { cause, title: '订单取消，积分退回' })
  pay(world, group.buyer, 'exchange points', sum(orders.map(({ exchange_points }) => exchange_points)), {
    cause,
    title: '订单取消，兑换积分退回',
  })
}

/** The seller of an unpaid order names other sums: for all its goods, for what coupons take off, for the freight. */
export function reprice(
  world: World,
  order: Order,
  { goods, coupon, freight }: { goods: number; coupon: number; freight: number },
) {
  if (order.stage !== 'unpaid') throw deny('订单已支付，不能改价')
  const worths = order.lines.map(({ price, number }) => price * number)
  const [prices, coupons] = [spread(goods, worths), spread(coupon, worths)]
  // Whose coupon it was stays: a coupon comes back only when nothing keeps what it took off.
  const ofPlatform = sum(order.lines.map(({ off }) => off.platform_coupon))
  const ofAll = ofPlatform + sum(order.lines.map(({ off }) => off.coupon))
  const changed = order.lines.map(({ off }, at) => {
    const platform_coupon = ofAll && cents((coupons[at]! * ofPlatform) / ofAll)
    const next = {
      ...off,
      coupon: cents(coupons[at]! - platform_coupon),
      platform_coupon,
      seller: cents(worths[at]! - prices[at]!),
    }
    return { off: next, paid: cents(worths[at]! - sum(Object.values(next))) }
  })
  if (!(freight >= 0 && coupon >= 0 && goods >= 0) || changed.some(({ paid }) => paid < 0)) throw deny('价格不能小于0')
  const amount = cents(sum(changed.map(({ paid }) => paid)) + freight)
  // A deposit stays as it is, the balance makes up the difference.
  if (order.balance) {
    const deposit = kept(world, order)
    if (amount < deposit) throw deny(`价格不能低于定金${deposit}元`)
    order.balance.amount = cents(amount - deposit)
  }

  order.lines.forEach((line, at) => Object.assign(line, changed[at]))
  Object.assign(order, { freight, amount })
  const group = groupBy(world, order.group)
  group.amount = takings(world, ordersOf(world, group))
  bills(world).get(`mall-${group.id}`)!.amount = group.amount
}

for (const stage of ['closed', 'lapsed'] as const) {
  when(stage, (world, { lines }) => {
    for (const { product, sku, number } of lines) changeStock(productBy(world, product), sku, number)
  })
}

// Paying

/** The money has come. Group buys wait for their members, presells for the balance, the rest for the store. */
function settle(world: World, group: Group) {
  group.state = 'paid'
  group.paid_at = world.now()
  tell('paid', world, group)
  for (const order of ordersOf(world, group)) {
    for (const { product, number } of order.lines) productBy(world, product).sales += number
    if (order.balance) startBalance(world, order)
    else if (order.kind === 'secret') handOver(world, order)
    else move(world, order, order.activity?.kind === 4 ? 'filling' : 'to ship')
  }
}

/** Secrets, such as the code of a card, need no shipping. */
function handOver(world: World, order: Order) {
  order.parcels.push({
    type: 6,
    name: '',
    number: `QV-${order.code || order.id * 7919}`,
    remark: '',
    sent_at: world.now(),
  })
  move(world, order, 'received')
}

function startBalance(world: World, order: Order) {
  const balance = order.balance!
  move(world, order, 'balance due')
  bills(world).set(`mall-${order.id}`, {
    title: order.lines[0]!.name,
    amount: balance.amount,
    state: 'open',
    onPaid: () => {
      balance.paid_at = world.now()
      move(world, order, 'to ship')
    },
  })
  world.plan(balance.until, () => {
    if (order.stage === 'balance due') move(world, order, 'lapsed')
  })
}
when('lapsed', (world, { id }) => {
  bills(world).get(`mall-${id}`)!.state = 'cancelled'
})

/** Pays a bill of the mall from the buyer's balance. */
export function payByBalance(world: World, buyer: string, name: string) {
  const bill = bills(world).get(name)
  if (bill?.state !== 'open') throw deny(bill?.state === 'paid' ? '订单已支付' : '订单已取消')
  pay(world, buyer, 'yuan', -bill.amount, { cause: `bill ${name}`, title: '购买商品', note: bill.title })
  bill.method = 'balance'
  payBill(world, name)
}

// Handing over

/** The seller sends it off. */
export function ship(world: World, order: Order, parcels: Omit<Parcel, 'sent_at'>[]) {
  if (order.way === 'pickup') throw deny('自提订单请核销')
  if (!parcels.length || parcels.some(({ type, number }) => type !== 3 && !number)) throw deny('请填写快递单号')
  if (isRefunding(world, order)) throw deny('订单正在退款，请先处理售后')
  move(world, order, 'on its way')
  for (const line of order.lines) line.delivered = line.open
  order.parcels = parcels.map((parcel) => ({ ...parcel, sent_at: world.now() }))
  // A service has no parcel that could be on its way.
  if (order.kind === 'service') move(world, order, 'received')
}

/** After a while an order moves on for a buyer who forgets to confirm or to review, but not during a refund. */
function moveAfter(world: World, order: Order, wait: number, stage: Stage) {
  const from = order.stage
  world.plan(world.now() + wait, () => {
    if (order.stage !== from) return
    if (isRefunding(world, order)) moveAfter(world, order, day, stage)
    else move(world, order, stage)
  })
}

when('on its way', (world, order) => moveAfter(world, order, 10 * day, 'received'))
when('received', (world, order) => moveAfter(world, order, 15 * day, 'finished'))

export const isRefunding = (world: World, order: Order) => refundsOf(world, order).some(isUnderWay)

/** Hands goods over for a pickup code. Without `pieces` it is all that is left. */
export function writeOff(world: World, order: Order, code: string, pieces?: { line: number; number: number }[]) {
  if (order.way !== 'pickup' || order.stage !== 'to ship') throw deny('订单不能核销')
  if (order.code !== code) throw deny('核销码不正确')
  const taken = pieces ?? order.lines.map((line) => ({ line: line.id, number: line.open - line.delivered }))
  const chosen = taken.map(({ line, number }) => ({
    line: order.lines.find(({ id }) => id === Number(line)),
    number: Number(number),
  }))
  if (
    !chosen.some(({ number }) => number > 0) ||
    chosen.some(({ line, number }) => !line || !(number >= 0) || number > line.open - line.delivered)
  ) {
    throw deny('核销数量不正确')
  }
  for (const { line, number } of chosen) line!.delivered += number
  order.pickups.push({ at: world.now(), lines: taken })
  goOn(world, order)
}

/** An order whose pieces have all had their turn comes to its next stage, but never while some of them may still go back. */
export function goOn(world: World, order: Order) {
  if (isRefunding(world, order)) return
  const kept = order.lines.filter(({ open }) => open > 0)
  if (!kept.length) return move(world, order, 'refunded')
  if (order.stage === 'to ship' && order.pickups.length && kept.every(({ open, delivered }) => delivered >= open))
    move(world, order, 'received')
  else if (order.stage === 'received' && kept.every(({ reviewed }) => reviewed)) move(world, order, 'finished')
}

// The end

/** The balance of a presell comes later, or never. */
export const paidFor = ({ amount, balance }: Order) =>
  balance && !balance.paid_at ? cents(amount - balance.amount) : amount

/** What has been paid, less the refunds. */
export function kept(world: World, order: Order) {
  const paidBack = refundsOf(world, order).filter(({ state }) => state === 'paid')
  return cents(paidFor(order) - amountOf(paidBack))
}

export const takings = (world: World, orders: readonly Order[]) => sum(orders.map((order) => kept(world, order)))

/** What an order brings its buyer once it is finished: points, those of its store, and exchange coupons. */
export function gainsOf(world: World, order: Order) {
  if (order.buys_for || isGivenUp(order)) return { points: 0, store_points: 0, tickets: 0 }
  const all = (what: 'points' | 'tickets') => sum(order.lines.map((line) => line.open * line[what]))
  return { points: Math.floor(kept(world, order)), store_points: all('points'), tickets: all('tickets') }
}

// Its seller has whatever no refund has given back: the freight of what was sent in vain, and the deposit that a buyer has lost.
for (const stage of lastStages) {
  when(stage, (world, order) =>
    pay(world, order.station ? `station ${order.station}` : `store ${order.store}`, 'yuan', kept(world, order), {
      cause: `order ${order.id} ${stage}`,
      title: '订单收入',
      note: order.sn,
    }),
  )
}

when('finished', (world, order) => {
  const cause = `order ${order.id} finished`
  const { points, store_points, tickets } = gainsOf(world, order)
  pay(world, order.buyer, 'points', points, { cause, title: '购物赠送积分', note: order.sn })
  pay(world, order.buyer, `points of store ${order.store}`, store_points, { cause, title: '消费积分' })
  pay(world, order.buyer, 'exchange coupons', tickets, { cause, title: '购物赠送兑换券' })
})
