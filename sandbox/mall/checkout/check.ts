// The checkout: what the chosen goods cost after every choice of the buyer, and the order that comes of it.
import type {
  CheckoutCoupon,
  CheckoutStore,
  checkOrderApi,
  checkPurchaseApi,
  createOrderApi,
  createPurchaseApi,
  OrderCheckResult,
} from '@/api/mall/checkout'
import { cents, sum, yuan } from '../../core/amounts'
import { answer, operations, saying, type Call, type Fields } from '../../core/server'
import { type World } from '../../core/world'
import { addressesOf } from '../../trade/addresses'
import { askInvoice } from '../../trade/invoices'
import { placeOrder } from '../../trade/orders'
import { skuOf } from '../../trade/products'
import { quote, takesCoupons, type Quote, type QuotedOrder, type Wish } from '../../trade/quotes'
import { deny, offerBy, ordersOf, piecesIn, productBy, trade, type Coupon, type Reductions } from '../../trade/records'
import { managedStation } from '../../trade/rights'
import { isInLibrary } from '../../trade/stations'
import { balanceOf } from '../../trade/wallets'
import { offOf, snapshot, takeOf } from '../orders/as-sent'
import { toHeld, wayCodes } from '../shopping/as-sent'
import { ownLine } from '../shopping/cart'
import { startPayment } from './payment'

/**
 * Turns the buyer's choices in the request into the wish that quote prices. The lines come from
 * the caller because a cart check and a station purchase gather them differently. The address is
 * searched among the caller's own addresses, so an id that is not there gives undefined instead of
 * another person's address.
 */
function wishOf(call: Call, lines: Wish['lines']): Wish {
  const { world, me, data } = call
  const { address_id, takes = [], use_coupon, use_integral, use_super_integral } = data
  return {
    lines,
    pickup: takes.map((key: unknown) => parseInt(String(key))),
    coupons: use_coupon,
    points: !!use_integral,
    exchange_points: Number(use_super_integral ?? 0),
    address: addressesOf(world, me).find((address) => address.address_id === Number(address_id)),
  }
}

/**
 * Both flags compare coupon records by identity, not by id, so the coupon passed in has to be the
 * same object that the quote holds. A copy would come out as unchecked and disabled.
 */
const toCheckoutCoupon = (world: World, made: Quote, coupon: Coupon): CheckoutCoupon => ({
  ...toHeld(world, coupon),
  checked: made.chosen.includes(coupon),
  disabled: !made.fitting.includes(coupon),
})

function toStore(world: World, made: Quote, order: QuotedOrder, coupons: Coupon[]): CheckoutStore {
  const { store, station, lines, ways, way } = order
  // Keeps the coupons whose offer belongs to this store. Platform coupons have no store on their
  // offer, so they drop out here and toResult lists them separately.
  const own = coupons.filter((coupon) => offerBy(world, coupon.offer).store === store.id)
  return {
    mer_id: store.id,
    mer_name: store.name,
    welfare_post_id: station,
    delivery_way: ways.map((one) => wayCodes[one]),
    list: lines.map((line) => ({
      ...snapshot(world, line),
      cart_num: line.number,
      allow_delivery: line.product.ways.includes('express'),
      allow_take: line.product.ways.includes('pickup'),
      undelivered: line.unreachable,
    })),
    coupon: own.map((coupon) => toCheckoutCoupon(world, made, coupon)),
    take: takeOf(world, { store: store.id, station }),
    openReceipt: station ? 0 : 1,
    order: {
      isTake: way === 'pickup' ? 1 : 0,
      allow_delivery: ways.includes('express'),
      allow_take: ways.includes('pickup'),
      enabledCoupon: own.length > 0,
      useCouponIds: own.filter((coupon) => made.chosen.includes(coupon)).map(({ id }) => id),
      coupon_price: yuan(offOf([order], 'coupon')),
      postage_price: yuan(order.freight),
      pay_price: yuan(order.amount),
      total_num: piecesIn(lines),
      welfare_post_id: station,
    },
  }
}

/**
 * Two quote states share one app status: apart and unreachable both arrive as noDeliver. A new
 * quote state needs an entry here, or status would be undefined.
 */
const states = { ready: 'finish', apart: 'noDeliver', 'no address': 'noAddress', unreachable: 'noDeliver' } as const

/**
 * Turns a quote into the answer for both check routes. Lines of all orders are flattened for the
 * totals, while toStore works order by order on the same quote.
 */
function toResult(call: Call, made: Quote): OrderCheckResult {
  const { world, me } = call
  const { orders } = made
  const lines = orders.flatMap((order) => order.lines)
  // A coupon tied to a group or ending exactly now is left out, since until must be later than the
  // present. These are the trade records themselves, as toCheckoutCoupon needs.
  const coupons = trade(world).coupons.filter(
    ({ holder, group, until }) => holder === me.user_code && !group && until > world.now(),
  )
  const platform = coupons.filter((coupon) => !offerBy(world, coupon.offer).store)
  // The first line speaks for the whole checkout, so the quote must hold at least one line. No
  // activity gives kind 0.
  const kind = lines[0]!.activity?.kind ?? 0
  // Points are offered only outside activities and outside station purchases.
  const isOrdinary = !kind && !made.wish.buys_for
  // When coupons are not taken, the store lists and the platform list both come back empty,
  // whatever the buyer holds.
  const hasCoupons = takesCoupons(made.wish, lines[0]!.activity)
  // Adds up one sort of reduction over all orders; the price fields below differ only in which
  // sort they ask for.
  const off = (what: keyof Reductions) => offOf(orders, what)
  // The key leads create back to this quote. Of the sums, total_price is taken before any
  // reduction: 2 pieces at 20 and 1 at 5 make 45, while order_price is the amount that the quote
  // has reached.
  return {
    key: made.key,
    status: states[made.status],
    order: orders.map((order) => toStore(world, made, order, hasCoupons ? coupons : [])),
    order_type: kind,
    order_model: lines.every(({ product }) => product.kind !== 'goods') ? 1 : 0,
    order_extend: lines
      .flatMap(({ product }) => product.asks)
      .map((ask) => ({ ...ask, value: ask.key === 'image' ? [] : '' })),
    allow_address: orders.some(({ way }) => way === 'express') && lines.some(({ product }) => product.kind === 'goods'),
    platformCoupon: hasCoupons ? platform.map((coupon) => toCheckoutCoupon(world, made, coupon)) : [],
    enabledPlatformCoupon: hasCoupons && platform.length > 0,
    openIntegral: isOrdinary && balanceOf(world, me.user_code, 'points') > 0,
    useIntegral: made.points > 0,
    openSuperIntegral: made.most_exchange_points > 0,
    order_can_use_super_integral: made.most_exchange_points,
    order_total_integral: made.points,
    order_price: yuan(made.amount),
    total_price: yuan(sum(lines.map(({ price, number }) => price * number))),
    order_total_postage: yuan(sum(orders.map(({ freight }) => freight))),
    order_total_integral_price: yuan(off('points')),
    total_platform_coupon_price: yuan(off('platform_coupon')),
    order_coupon_price: yuan(off('coupon')),
    order_svip_discount: yuan(off('member')),
    total_coupon: yuan(
      cents(off('coupon') + off('platform_coupon') + off('points') + off('exchange_points') + off('member')),
    ),
  }
}

/** Makes the order of the last check and begins its payment. A second try finds the order that is there. */
function create(call: Call) {
  const { world, me, data } = call
  const made = trade(world).quotes.get(data.key)
  // A key without a quote gives undefined here, which differs from the buyer's code too, so an
  // unknown key and another buyer's key end in the same denial.
  if (made?.buyer !== me.user_code) throw deny('订单已过期，请重新提交')
  // This has to come before placeOrder, or sending the same key again would place the goods twice.
  if (made.group) return saying('订单已生成', { status: 'ORDER_EXIST', result: { order_id: made.group } })
  // Answers are keyed by title below, so of two questions with the same title the later answer
  // stays.
  const asked: Fields[] = data.extend ?? []
  const group = placeOrder(world, made, {
    notes: data.mark,
    answers: Object.fromEntries(asked.map(({ title, value }) => [title, value])),
    collector: data.post?.real_name ? { name: data.post.real_name, phone: data.post.phone } : undefined,
  })
  // Invoices are asked for order by order, so the group has to be placed first. It also happens
  // before the balance is looked at, so an order left unpaid keeps its request.
  for (const order of ordersOf(world, group)) {
    // The receipt data is keyed by store id, which gives each store's order its own title.
    const title = data.receipt_data?.[order.store]
    if (title?.receipt_title) askInvoice(world, order, title)
  }
  // The order stands all the same, and can be paid in another way.
  if (data.pay_type === 'balance' && balanceOf(world, me.user_code, 'yuan') < group.amount) {
    // Reached only when the balance is smaller: 50 against 50.01 ends here, 50 against 50 goes on
    // to payment.
    return saying('余额不足', { status: 'PAY_ERROR', result: { order_id: group.id } })
  }
  return startPayment(call, group.id, String(data.pay_type))
}

/**
 * Both create routes share one handler, because the quote found by its key already carries the
 * wish, including the station it buys for.
 */
export default operations({
  'POST v2/order/check': answer<typeof checkOrderApi>((call) => {
    const ids: unknown[] = call.data.cart_id ?? []
    return toResult(
      call,
      quote(
        call.world,
        call.me.user_code,
        wishOf(
          call,
          ids.map((id) => ownLine(call, id)),
        ),
      ),
    )
  }),
  'POST v2/order/create': answer<typeof createOrderApi>(create),

  // Post stations buy their stock from their store.
  'POST welfare/order/purchase/check': answer<typeof checkPurchaseApi>((call) => {
    const station = managedStation(call)
    // These lines do not come from the cart, so they are numbered downwards from -1: the first
    // gets -1, the second -2. Each product is looked up afresh, and the line takes its ids from
    // the records found.
    const lines = (call.data.product as Fields[]).map(({ product_id, product_attr_unique, cart_num }, at) => {
      const product = productBy(call.world, product_id)
      const sku = skuOf(product, product_attr_unique)
      if (!isInLibrary(call.world, station, product) || !sku) throw deny('该商品不在驿站货源中')
      return { id: -1 - at, product: product.id, sku: sku.unique, number: Number(cart_num) }
    })
    // Setting buys_for makes toResult treat the purchase as not ordinary, which closes the use of
    // points.
    return toResult(call, quote(call.world, call.me.user_code, { ...wishOf(call, lines), buys_for: station.id }))
  }),
  'POST welfare/order/purchase/create': answer<typeof createPurchaseApi>(create),
})
