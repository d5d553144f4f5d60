// Refunds: pieces of an order whose money goes back, with the goods or without.
import { amountOf, cents, spread, sum } from '../core/amounts'
import { bills } from '../core/bills'
import { day, type World } from '../core/world'
import { personBy } from '../world/people'
import { tell, when } from './hooks'
import { goOn } from './orders'
import { changeStock } from './products'
import { pointsPerYuan } from './quotes'
import {
  deny,
  isUnderWay,
  isUnfinished,
  newId,
  newSn,
  orderBy,
  productBy,
  reachedAt,
  refundsOf,
  stationBy,
  storeBy,
  trade,
  type Order,
  type OrderLine,
  type Refund,
  type RefundState,
} from './records'
import { pay } from './wallets'

const ways: Record<RefundState, RefundState[]> = {
  'under review': ['paid', 'send back', 'refused', 'withdrawn'],
  'send back': ['on its way back', 'withdrawn'],
  'on its way back': ['paid'],
  paid: [],
  refused: [],
  withdrawn: [],
}

function moveRefund(world: World, refund: Refund, state: RefundState) {
  if (!ways[refund.state].includes(state)) throw deny('售后状态已变化，请刷新后重试')
  refund.state = state
  refund.history.push({ state, at: world.now() })
  tell(`refund ${state}`, world, refund)
}

/** Its pieces, each with the line that they are of. */
export const partsOf = (order: Order, { lines }: { lines: readonly Pieces[] }) =>
  lines.map(({ line, number }) => ({ line: order.lines.find(({ id }) => id === line)!, number }))

// Asking

export interface Pieces {
  line: number
  number: number
}

const isUnsent = ({ stage }: Order) => stage === 'filling' || stage === 'to ship'
/** What is fetched in parts goes back only while it is at the store, or once all of it is fetched. */
const loose = (order: Order, { open, delivered }: OrderLine) => (isUnsent(order) ? open - delivered : open)

/** Pieces of a line that can still be refunded. */
export const refundable = (order: Order, line: OrderLine) =>
  line.refundable && !line.reviewed && (isUnfinished(order) || order.stage === 'filling') ? loose(order, line) : 0

const worthIn = ({ lines }: Pick<Refund, 'lines'>) => sum(lines.map(({ worth }) => worth))
/** How much of the money is for each line; the freight is for none. */
const sharesIn = (refund: Refund) =>
  spread(
    Math.min(refund.amount, worthIn(refund)),
    refund.lines.map(({ worth }) => worth),
  )
/** The same as people read it: what comes back in all, freight included. */
export const paidBackIn = ({ amount, lines }: Refund) =>
  spread(
    amount,
    lines.map(({ worth }) => worth),
  )

/** What pieces bring back, with their share of the freight while nothing has been sent. The last take what the others have left. */
export function worthOf(world: World, order: Order, pieces: Pieces[]) {
  const earlier = refundsOf(world, order).filter(({ state }) => state !== 'refused' && state !== 'withdrawn')
  const lines = pieces.map(({ line: id, number }) => {
    const line = order.lines.find((one) => one.id === id)!
    const taken = sum(
      earlier
        .flatMap((refund) => refund.lines)
        .filter((part) => part.line === id)
        .map(({ worth }) => worth),
    )
    const all = loose(order, line)
    const left = all && cents(((line.paid - taken) * all) / line.open)
    return { line: id, number, worth: number < all ? cents((left * number) / all) : left }
  })
  const isSent = reachedAt(order, 'on its way') || order.pickups.length
  const returned = sum(earlier.map((refund) => Math.max(0, refund.amount - worthIn(refund))))
  const rest = isSent ? 0 : cents(order.freight - returned)
  const open = sum(order.lines.map((line) => line.open))
  const wanted = sum(pieces.map(({ number }) => number))
  const freight = wanted === open ? rest : Math.min(rest, cents(cents(rest / open) * wanted))
  return { lines, freight, amount: cents(worthIn({ lines }) + freight) }
}

export interface RefundWish extends Partial<Pick<Refund, 'goods_back' | 'reason' | 'note' | 'pictures' | 'remark'>> {
  pieces: Pieces[]
  /** Less than the pieces are worth. */
  amount?: number
}

/** A buyer asks for it; a seller gives it at once. */
export function askRefund(
  world: World,
  order: Order,
  by: Refund['by'],
  { pieces, amount, goods_back = false, ...details }: RefundWish,
): Refund {
  const wanted = pieces.filter(({ number }) => number > 0)
  const fits = ({ line: id, number }: Pieces) => {
    const line = order.lines.find((one) => one.id === id)
    return (
      line &&
      Number.isInteger(number) &&
      number <= refundable(order, by === 'seller' ? { ...line, refundable: true } : line)
    )
  }
  if (!wanted.length || !wanted.every(fits) || new Set(wanted.map(({ line }) => line)).size < wanted.length)
    throw deny('所选商品不能退款')
  if (goods_back && !reachedAt(order, 'on its way') && !reachedAt(order, 'received'))
    throw deny('商品还未发出，请选择仅退款')
  const worth = worthOf(world, order, wanted)
  if (amount !== undefined && !amount && worth.amount) throw deny('请输入退款金额')
  if (amount !== undefined && !(amount >= 0 && amount <= worth.amount)) throw deny(`退款金额不能超过${worth.amount}元`)

  const id = newId(world)
  const refund: Refund = {
    id,
    sn: newSn(world, id),
    order: order.id,
    buyer: order.buyer,
    state: 'under review',
    history: [{ state: 'under review', at: world.now() }],
    by,
    goods_back,
    keeps_goods: !goods_back && amount !== undefined && amount < worthIn(worth),
    lines: worth.lines,
    amount: amount ?? worth.amount,
    reason: '',
    note: '',
    pictures: [],
    refusal: '',
    remark: '',
    hidden: false,
    ...details,
  }
  for (const { line, number } of partsOf(order, refund)) line.open -= number
  trade(world).refunds.push(refund)
  tell('refund under review', world, refund)
  if (by === 'seller') moveRefund(world, refund, 'paid')
  return refund
}

// A store that doesn't answer in time has agreed.
when('refund under review', (world, refund) => {
  world.plan(world.now() + 2 * day, () => {
    if (refund.state === 'under review') agree(world, refund)
  })
})

// Answering

/** Where a seller's parcels come from and go back to. Couriers call a mobile, not the shop. */
export function addressOf(world: World, { store: id, station }: Pick<Order, 'store' | 'station'>) {
  const { name, phone, address } = station ? stationBy(world, station) : storeBy(world, id)
  return {
    name,
    phone: station ? phone : (personBy(world, 'user_code', storeBy(world, id).owner)?.mobile ?? phone),
    address,
  }
}

/** Money only is paid at once; goods are to be sent back first, to their seller unless it names another address. */
export function agree(world: World, refund: Refund, to?: Refund['return_to']) {
  if (!refund.goods_back) return moveRefund(world, refund, 'paid')
  moveRefund(world, refund, 'send back')
  refund.return_to = to ?? addressOf(world, orderBy(world, refund.order))
}

export function turnDown(world: World, refund: Refund, reason: string) {
  if (!reason) throw deny('请填写拒绝退款的理由')
  moveRefund(world, refund, 'refused')
  refund.refusal = reason
}

export const withdraw = (world: World, refund: Refund) => moveRefund(world, refund, 'withdrawn')

when('refund send back', (world, refund) => {
  world.plan(world.now() + 7 * day, () => {
    if (refund.state === 'send back') withdraw(world, refund)
  })
})

export function sendBack(world: World, refund: Refund, parcel: Omit<NonNullable<Refund['parcel']>, 'sent_at'>) {
  if (!parcel.number) throw deny('请填写快递单号')
  moveRefund(world, refund, 'on its way back')
  refund.parcel = { ...parcel, sent_at: world.now() }
}

/** When the money is paid back without the seller's confirmation. */
export const paidBackBy = (refund: Refund) =>
  (refund.history.find(({ state }) => state === 'on its way back')?.at ?? 0) + 7 * day

when('refund on its way back', (world, refund) => {
  for (const { line, number } of partsOf(orderBy(world, refund.order), refund)) line.delivered -= number
  world.plan(paidBackBy(refund), () => {
    if (refund.state === 'on its way back') takeBack(world, refund)
  })
})

/** The seller has the goods again, so the money is paid back. */
export function takeBack(world: World, refund: Refund) {
  if (refund.state === 'paid') throw deny('已确认收货，无需重复操作')
  if (refund.state !== 'on its way back') throw deny('买家还未退回商品')
  moveRefund(world, refund, 'paid')
}

/** The whole order ends, such as a group buy that didn't fill up. */
export function refundAll(world: World, order: Order, reason: string) {
  for (const refund of refundsOf(world, order).filter(isUnderWay)) withdraw(world, refund)
  return askRefund(world, order, 'seller', {
    reason,
    pieces: order.lines.map(({ id, open }) => ({ line: id, number: open })),
  })
}

// What follows

/** Its pieces are sold as before. */
function release(order: Order, refund: Refund) {
  for (const { line, number } of partsOf(order, refund)) line.open += number
}
for (const state of ['refund refused', 'refund withdrawn'] as const) {
  when(state, (world, refund) => {
    const order = orderBy(world, refund.order)
    release(order, refund)
    goOn(world, order)
  })
}

/** What refunds of an order give back to its buyer's accounts, all together: each adds its part, and the last brings it to the cent. */
function givenBack(world: World, order: Order, refunds: Refund[]) {
  // The balance of a presell can be paid in another way than its deposit. Other ways to pay take their share back themselves.
  const later = order.balance?.amount ?? 0
  const bill = (id: number) => bills(world).get(`mall-${id}`)
  const byBalance = sum([
    bill(order.group)?.method === 'balance' ? order.amount - later : 0,
    bill(order.id)?.method === 'balance' ? later : 0,
  ])
  const off = (what: 'points' | 'exchange_points') =>
    sum(
      order.lines.map((line) => {
        const pieces = sum(
          refunds
            .filter(({ keeps_goods }) => !keeps_goods)
            .flatMap(({ lines }) => lines.filter((part) => part.line === line.id))
            .map(({ number }) => number),
        )
        return cents((line.off[what] * pieces) / line.number)
      }),
    )
  return {
    yuan: order.amount && cents((byBalance * amountOf(refunds)) / order.amount),
    points: Math.round(off('points') * pointsPerYuan),
    exchange_points: off('exchange_points'),
  }
}

when('refund paid', (world, refund) => {
  const order = orderBy(world, refund.order)
  const cause = `refund ${refund.id}`
  const parts = partsOf(order, refund)
  const paid = refundsOf(world, order).filter(({ state }) => state === 'paid')
  const [all, earlier] = [
    givenBack(world, order, paid),
    givenBack(
      world,
      order,
      paid.filter((other) => other !== refund),
    ),
  ]
  const note = parts[0]!.line.name + (parts.length > 1 ? ' 等' : '')
  pay(world, refund.buyer, 'yuan', cents(all.yuan - earlier.yuan), { cause, title: '商品退款', note })
  pay(world, refund.buyer, 'points', all.points - earlier.points, { cause, title: '退款退回积分' })
  pay(world, refund.buyer, 'exchange points', cents(all.exchange_points - earlier.exchange_points), {
    cause,
    title: '退款退回兑换积分',
  })
  if (refund.keeps_goods) {
    release(order, refund)
    const shares = sharesIn(refund)
    refund.lines.forEach((part, at) => (part.worth = shares[at]!))
  } else if (refund.goods_back || isUnsent(order)) {
    for (const { line, number } of parts) changeStock(productBy(world, line.product), line.sku, number)
  }
  goOn(world, order)
})
