// Orders, payment groups and refunds as buyers' pages get them.
import type {
  CartSnapshot,
  GroupOrder,
  MallOrder,
  OrderLine,
  OrderStatus,
  RefundOrder,
  RefundStatus,
  SharedOrder,
} from '@/api/mall/orders'
import type { Degrees } from '@/api/shared'
import { cents, sum, yuan } from '../../core/amounts'
import { dateText, timeText, type World } from '../../core/world'
import { gainsOf, paidFor } from '../../trade/orders'
import {
  groupBy,
  isGivenUp,
  isSold,
  isUnderWay,
  orderBy,
  ordersOf,
  piecesIn,
  reachedAt,
  refundsOf,
  stationBy,
  storeBy,
  type Activity,
  type Group,
  type Order,
  type Reductions,
  type OrderLine as StoredLine,
  type Refund,
  type RefundState,
  type Stage,
} from '../../trade/records'
import type { QuotedLine } from '../../trade/quotes'
import { paidBackBy, paidBackIn, partsOf, refundable, worthOf, type Pieces } from '../../trade/refunds'
import { paymentOf } from '../checkout/payment'
import { goodsPosts } from '../community/posts'
import { kindCodes } from '../shopping/as-sent'
import { userOf } from '../users'

type Take = NonNullable<MallOrder['take']> & { mer_take_location: [Degrees, Degrees] }

/** What an activity adds to the goods of a line, by its kind; each activity's own file does. */
type Extra = (world: World, activity: Activity, line: { price: number; picture: string }) => Partial<CartSnapshot>
const extras = new Map<number, Extra>()
export const describeActivity = (kind: Activity['kind'], extra: Extra) => {
  extras.set(kind, extra)
}

interface Pictured {
  id: number
  name: string
  picture: string
  cover: string
  values: string[]
  price: number
  original_price: number
}

const toSnapshot = (
  world: World,
  goods: Pictured,
  activity: Activity | undefined,
  isCheaper: boolean,
): CartSnapshot => ({
  product_type: activity?.kind ?? 0,
  product: { product_id: goods.id, image: goods.cover, store_name: goods.name },
  productAttr: {
    image: goods.picture,
    sku: goods.values.join(','),
    price: yuan(goods.price),
    ot_price: yuan(goods.original_price),
    show_svip_price: isCheaper,
  },
  ...(activity &&
    extras.get(activity.kind)?.(world, activity, { price: goods.price, picture: goods.picture || goods.cover })),
})

/** Goods that are about to be ordered. */
export const snapshot = (world: World, { product, sku, price, activity, off }: QuotedLine) =>
  toSnapshot(
    world,
    { ...product, ...sku, id: product.id, cover: product.pictures[0]!, price },
    activity,
    off.member > 0,
  )

export const snapshotOf = (world: World, line: StoredLine) =>
  toSnapshot(world, { ...line, id: line.product, cover: line.picture }, line.activity, line.off.member > 0)

const statusOf: Record<Stage, OrderStatus> = {
  unpaid: 0,
  filling: 9,
  'balance due': 10,
  'to ship': 0,
  'on its way': 1,
  received: 2,
  finished: 3,
  refunded: -1,
  closed: 11,
  lapsed: 11,
}

/** How much of a line is refunded, or on the way to it. */
export function refundMark(world: World, order: Order, line: StoredLine) {
  const parts = refundsOf(world, order).filter(({ lines }) => lines.some((part) => part.line === line.id))
  if (parts.some(isUnderWay)) return 1
  if (line.open === line.number) return 0
  return line.open ? 2 : 3
}

export const toLine = (world: World, order: Order, line: StoredLine): OrderLine => ({
  order_product_id: line.id,
  order_id: order.id,
  // A seckill is known by its own number, here as in its lists.
  product_id: line.activity?.kind === 1 ? line.activity.id : line.product,
  product_sku: line.sku,
  product_type: line.activity?.kind ?? 0,
  activity_id: line.activity?.group ?? line.activity?.id ?? 0,
  product_num: line.number,
  refund_num: line.open,
  is_refund: refundMark(world, order, line),
  refund_switch: line.refundable ? 1 : 0,
  is_reply: line.reviewed ? 1 : 0,
  cart_info: snapshotOf(world, line),
})

/** What may go back, and what for. */
export function toOffer(world: World, order: Order, pieces: Pieces[]) {
  const { freight, amount } = worthOf(world, order, pieces)
  return {
    product: partsOf(order, { lines: pieces }).map(({ line, number }) => ({
      ...toLine(world, order, line),
      refund_num: number,
    })),
    total_refund_price: yuan(cents(amount - freight)),
    postage_price: yuan(freight),
  }
}

export const offOf = (orders: { lines: Pick<StoredLine, 'off'>[] }[], what: keyof Reductions) =>
  sum(orders.flatMap(({ lines }) => lines.map(({ off }) => off[what])))

export const amountsOf = (orders: Order[]) => ({
  total_price: yuan(
    sum(orders.flatMap(({ lines }) => lines.map(({ price, number, off }) => price * number - off.seller))),
  ),
  pay_postage: yuan(sum(orders.map(({ freight }) => freight))),
  coupon_price: yuan(cents(offOf(orders, 'coupon') + offOf(orders, 'platform_coupon'))),
  integral: orders.reduce((all, { points }) => all + points, 0),
  integral_price: yuan(offOf(orders, 'points')),
  super_integral: sum(orders.map(({ exchange_points }) => exchange_points)),
  super_integral_price: yuan(offOf(orders, 'exchange_points')),
  svip_discount: yuan(offOf(orders, 'member')),
})

const receiverOf = ({ receiver }: Order) => ({
  real_name: receiver?.name ?? '',
  user_phone: receiver?.phone ?? '',
  user_address: receiver?.address ?? '',
})

const sellerOf = (world: World, id: number) => {
  const store = storeBy(world, id)
  return {
    mer_id: store.id,
    mer_name: store.name,
    services_type: store.settings.by_phone ? 1 : 0,
    service_phone: store.phone,
  }
}

const stationOf = (world: World, id: number) => {
  if (!id) return undefined
  const { store, name, phone } = stationBy(world, id)
  return { id, mer_id: store, name, mobile: phone }
}

const toMinute = (time: string) => time.slice(0, 5)

/** Where the goods wait: at the post station that sells them, or where the store has said. */
export function takeOf(world: World, { store: id, station }: Pick<Order, 'store' | 'station'>): Take {
  if (station) {
    const { name, phone, address, latitude, longitude, days, hours } = stationBy(world, station)
    return {
      mer_take_name: name,
      mer_take_phone: phone,
      mer_take_address: address,
      mer_take_location: [latitude, longitude],
      mer_take_day: days,
      mer_take_time: hours.split('-').map(toMinute),
    }
  }
  const store = storeBy(world, id)
  const { name, phone, address, place, days } = store.settings.pickup
  return {
    mer_take_name: name || store.name,
    mer_take_phone: phone || store.phone,
    mer_take_address: address || store.address,
    mer_take_location: place.length ? place : [store.latitude, store.longitude],
    mer_take_day: days.length ? days : [1, 2, 3, 4, 5, 6, 7],
    mer_take_time: store.hours.split('-'),
  }
}

/** What an order brings its buyer, promised until it is finished. */
function earnings(world: World, order: Order) {
  const { store_points, tickets } = gainsOf(world, order)
  const given = reachedAt(order, 'finished')
  return {
    explosiveIntegral: store_points,
    orderContribution: isGivenUp(order)
      ? undefined
      : {
          status: given ? (1 as const) : (0 as const),
          status_name: given ? '已发放' : '待发放',
          complete_time: timeText(given),
          contribution: 0,
        },
    ticketUser: given && tickets ? { actual_bonus_price: tickets, create_time: timeText(given) } : undefined,
    forecastTicket: given ? undefined : tickets,
  }
}

/** What its buyer and its seller both read. */
export function toShared(world: World, order: Order) {
  const [parcel] = order.parcels
  return {
    order_id: order.id,
    order_sn: order.sn,
    mer_id: order.store,
    welfare_post_id: order.station,
    status: statusOf[order.stage],
    order_type: order.way === 'pickup' ? 1 : 0,
    activity_type: order.activity?.kind ?? 0,
    is_virtual: kindCodes[order.kind],
    create_time: timeText(order.history[0]!.at),
    pay_type: paymentOf(world, order.group).pay_type,
    ...receiverOf(order),
    ...amountsOf([order]),
    pay_price: yuan(order.amount),
    mark: order.note,
    remark: order.remark,
    order_extend: order.answers,
    delivery_type: parcel?.type,
    delivery_name: parcel?.name ?? '',
    delivery_id: parcel?.number ?? '',
    verify_code: order.code,
  } satisfies SharedOrder
}

export function toOrder(world: World, order: Order): MallOrder {
  const { store: mer_id, station, stage, lines, parcels, balance, way } = order
  const group = groupBy(world, order.group)
  const shared = toShared(world, order)
  // The first is the one that its buyer is offered to withdraw: it runs for the first line that isn't wholly refunded.
  const marked = lines.find((line) => refundMark(world, order, line) !== 3)?.id
  const rank = ({ state, lines: parts }: Refund) =>
    parts.some(({ line }) => line === marked) ? ['on its way back', 'send back', 'under review'].indexOf(state) : -1
  const refunds = refundsOf(world, order).sort((one, other) => rank(other) - rank(one))
  const isOpen = lines.some((line) => refundable(order, line) > 0)
  const later = balance && {
    activeStatus: stage === 'balance due' ? (balance.from <= world.now() ? (1 as const) : (0 as const)) : (2 as const),
    pay_price: yuan(balance.amount),
    final_start_time: timeText(balance.from),
  }
  return {
    ...shared,
    group_order_id: group.id,
    orderProduct: lines.map((line) => toLine(world, order, line)),
    zone_type: order.zone,
    pay_time: timeText(group.paid_at),
    pay_type_text: paymentOf(world, group.id).pay_type_text,
    pay_price: yuan(balance ? order.amount - balance.amount : order.amount),
    remark: order.remark || (parcels[0]?.remark ?? ''),
    merchant: sellerOf(world, mer_id),
    welfarePost: stationOf(world, station),
    presellOrder: later,
    presell_price: order.activity?.kind === 2 ? yuan(stage === 'lapsed' ? paidFor(order) : order.amount) : undefined,
    take: way === 'pickup' ? takeOf(world, order) : undefined,
    verify_time: timeText(order.pickups.at(-1)?.at),
    takeOrderCount: order.pickups.length,
    takeOrderList: [],
    refund_status: isOpen,
    refund_switch: isOpen ? 1 : 0,
    refundOrder: refunds.map(({ id }) => ({ refund_order_id: id })),
    open_receipt: isSold(order) ? 1 : 0,
    receipt: !!order.invoice,
    antChainStatus: stage === 'finished',
    ...earnings(world, order),
    community_id: goodsPosts(world).find((post) => post.order === order.id)?.id,
  }
}

/** For its own page: of an order that is fetched in parts, what has been fetched stands apart. */
export function toOwnPage(world: World, order: Order): MallOrder {
  const whole = toOrder(world, order)
  if (order.stage !== 'to ship' || !order.pickups.length) return whole
  const lines = whole.orderProduct.map((line, at) => ({ line, fetched: order.lines[at]!.delivered }))
  return {
    ...whole,
    orderProduct: lines
      .filter(({ line, fetched }) => line.product_num > fetched)
      .map(({ line, fetched }) => ({
        ...line,
        product_num: line.product_num - fetched,
        refund_num: line.refund_num - fetched,
      })),
    takeOrderList: [
      {
        ...whole,
        status: statusOf.received,
        orderProduct: lines
          .filter(({ fetched }) => fetched)
          .map(({ line, fetched }) => ({ ...line, product_num: fetched, refund_num: 0, is_refund: 0 })),
      },
    ],
  }
}

export function toGroup(world: World, group: Group): GroupOrder {
  const orders = ordersOf(world, group)
  return {
    group_order_id: group.id,
    group_order_sn: group.sn,
    orderList: orders.map((order) => toOrder(world, order)),
    status: 0,
    total_num: piecesIn(orders.flatMap(({ lines }) => lines)),
    close_order_str: Math.floor(group.lapses_at / 1000),
    cancel_time: timeText(group.lapses_at),
    create_time: timeText(group.made_at),
    add_time_y: dateText(group.made_at),
    ...receiverOf(orders[0]!),
    ...amountsOf(orders),
    pay_price: yuan(group.amount),
  }
}

const refundStatusOf: Record<RefundState, RefundStatus> = {
  'under review': 0,
  'send back': 1,
  'on its way back': 2,
  paid: 3,
  refused: -1,
  withdrawn: -2,
}

/** What its buyer and its seller both read. */
export function toSharedRefund(world: World, refund: Refund) {
  const order = orderBy(world, refund.order)
  const { return_to, parcel } = refund
  const shares = paidBackIn(refund)
  return {
    refund_order_id: refund.id,
    refund_order_sn: refund.sn,
    order_id: order.id,
    status: refundStatusOf[refund.state],
    create_time: timeText(refund.history[0]!.at),
    refund_price: yuan(refund.amount),
    refund_num: piecesIn(refund.lines),
    refundProduct: partsOf(order, refund).map(({ line, number }, at) => {
      const product = toLine(world, order, line)
      return {
        order_product_id: line.id,
        refund_price: yuan(shares[at]!),
        refund_num: number,
        is_refund: product.is_refund,
        product,
      }
    }),
    mark: refund.note,
    pics: refund.pictures,
    mer_delivery_user: return_to?.name ?? '',
    phone: return_to?.phone ?? '',
    mer_delivery_address: return_to?.address ?? '',
    delivery_type: parcel?.company ?? '',
    delivery_id: parcel?.number ?? '',
  }
}

export function toRefund(world: World, refund: Refund): RefundOrder {
  const { store, station } = orderBy(world, refund.order)
  return {
    ...toSharedRefund(world, refund),
    uid: userOf(world, refund.buyer).uid,
    status_time: timeText(refund.history.at(-1)!.at),
    auto_refund_time: refund.state === 'on its way back' ? Math.floor(paidBackBy(refund) / 1000) : 0,
    fail_message: refund.refusal,
    mer_id: store,
    merchant: sellerOf(world, store),
    welfare_post_id: station,
    welfarePost: stationOf(world, station),
  }
}
