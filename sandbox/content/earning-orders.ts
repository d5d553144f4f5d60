// What people buy in the earning area and from each other. An order is created, then paid at a cashier or cancelled.
import type { messageApi } from '@/api/content/message'
import type { userCenterApi } from '@/api/content/user'
import type { moneyHomeApi } from '@/api/earning/home'
import type { taskCenterApi } from '@/api/earning/task-center'
import { cents } from '../core/amounts'
import { bills } from '../core/bills'
import { answer, operations, personById, refuse, type Call } from '../core/server'
import { slice, type World } from '../core/world'
import { pay } from '../trade/wallets'
import { buyer, type Person } from '../world/people'
import { boughtBefore, notePurchase } from './consumption'

/**
 * Whether it is paid isn't kept here: the state is that of the bill named `earning-` and the id.
 */
interface Order {
  id: number
  /** `user_code` of who pays. */
  buyer: string
  /** What it is for: "paid_view_mobile 12". */
  subject: string
  /** Details that the buyer is shown once it is paid. */
  receipt?: object
  /** The buyer doesn't want it any more. */
  onCancelled?: () => void
}

interface Sale extends Pick<Order, 'subject' | 'receipt' | 'onCancelled'> {
  title: string
  amount: number
  /** The bought thing becomes the buyer's. Told by the order's number. */
  onPaid?: (order: number) => void
}

const orders = slice((): Order[] => [])
/**
 * The bill is taken for granted, since `createOrder` sets one for every order that it adds.
 */
const billOf = ({ world }: Pick<Call, 'world'>, { id }: Order) => bills(world).get(`earning-${id}`)!

/** `user_code`s of those who pay nothing. */
export const whitelist = slice(() => new Set<string>())

/** For every subject that sells something. */
export function createOrder(call: Call, { title, amount, onPaid, ...order }: Sale) {
  const { world, me } = call
  // Works as long as orders are only added: the first is 20001, the second 20002. Cancelled ones
  // stay in the list; removing any would give a number out twice.
  const id = 20001 + orders(world).length
  const is_whitelist = whitelist(world).has(me.user_code)
  orders(world).push({ id, buyer: me.user_code, ...order })
  // Runs through the bill's `onPaid`. The purchase is noted first, then the seller's side gets its
  // turn.
  const settle = () => {
    notePurchase(world, { buyer: me.user_code, subject: order.subject, title, amount })
    onPaid?.(id)
  }
  // Title and amount live in the bill, not in the order. For people on the whitelist it is paid
  // from the start.
  bills(world).set(`earning-${id}`, { title, amount, onPaid: settle, state: is_whitelist ? 'paid' : 'open' })
  // Calls the given `onPaid` directly and not `settle`, so what was free becomes theirs without an
  // entry among the purchases.
  if (is_whitelist) onPaid?.(id)
  return { order_id: id, is_whitelist }
}

/**
 * Two sources count: what the sample buyer has bought before, and paid orders of the viewer. A
 * guest has no `user_code` and matches neither. The subject must be exactly the same text.
 */
export const hasPaidFor = (call: Call, subject: string) =>
  (call.viewer?.user_code === buyer.user_code && boughtBefore.has(subject)) ||
  orders(call.world).some(
    (order) =>
      order.buyer === call.viewer?.user_code && order.subject === subject && billOf(call, order).state === 'paid',
  )

/** How many have bought this. */
export const soldTo = (world: World, subject: string) =>
  new Set([
    ...(boughtBefore.has(subject) ? [buyer.user_code] : []),
    ...orders(world)
      .filter((order) => order.subject === subject && billOf({ world }, order).state === 'paid')
      .map((order) => order.buyer),
  ]).size

/**
 * An order of somebody else is refused just like one that doesn't exist. `name` is the key of the
 * bill, which the cashier is given.
 */
function ownOrder(call: Call) {
  const order = orders(call.world).find(
    ({ id, buyer }) => String(id) === String(call.data.order_id) && buyer === call.me.user_code,
  )
  if (!order) throw refuse(500, '订单不存在')
  return { order, bill: billOf(call, order), name: `earning-${order.id}` }
}

/**
 * Guards every step that makes sense only before payment; the refusal tells a paid order from a
 * cancelled one.
 */
const openOrder = (call: Call) => {
  const found = ownOrder(call)
  if (found.bill.state !== 'open') throw refuse(500, found.bill.state === 'paid' ? '订单已支付' : '订单已取消')
  return found
}

/** What the platform leaves to whoever sells, in exchange coupons. */
const sellersPart = 0.8

/** What people sell of themselves, by order type. */
const offers: Record<string, (seller: Person) => [title: string, sells: 1 | 2, price: number]> = {
  // The second part is the seller's own switch, and only 1 lets an order through.
  paid_view_mobile: (seller) => [`${seller.nickname}的联系方式`, seller.paid_view_mobile, seller.view_mobile_price],
  paid_chat_reply: (seller) => [`与${seller.nickname}私聊`, seller.paid_chat_reply, seller.chat_reply_price],
}

export default operations({
  'GET pay/payTypes': answer<typeof userCenterApi.payTypes>(() => [
    { label: '微信支付', value: 'hfWxLite' },
    { label: '支付宝', value: 'alipay' },
    { label: '支付宝网页支付', value: 'shengAlipay' },
  ]),
  'POST order/create': answer<typeof messageApi.orderCreate>((call) => {
    const { world, me } = call
    const { order_type, sell_user_id } = call.data
    const seller = personById(call, sell_user_id)
    // An unknown `order_type` gives an empty list, so the title is missing and the next line
    // refuses, as it does for a price of 0.
    const [title, sells, amount] = offers[order_type]?.(seller) ?? []
    if (!title || sells !== 1 || !amount) throw refuse(500, '对方没有开启付费')
    return createOrder(call, {
      subject: `${order_type} ${sell_user_id}`,
      title,
      amount,
      // Whoever is on the whitelist has paid nothing, so the seller gets nothing either. Otherwise
      // 0.8 of the price goes over: 7.92 of 9.9.
      onPaid(order) {
        if (whitelist(world).has(me.user_code)) return
        pay(world, seller.user_code, 'exchange coupons', cents(amount * sellersPart), {
          cause: `earning order ${order}`,
          title: order_type === 'paid_chat_reply' ? '付费私聊' : '付费查看联系方式',
        })
      },
    })
  }),
  'POST pay/generateOrderPayment': answer<typeof taskCenterApi.payGenerateOrderPaymentApi>((call) => {
    const { name, bill } = openOrder(call)
    // Only `alipay` gets its order as a query string, with the amount in two decimals; the other
    // ways to pay lead to the sandbox's cashier page on the same origin.
    return call.data.pay_type === 'alipay'
      ? {
          payInfo: String(
            new URLSearchParams({ out_trade_no: name, total_amount: bill.amount.toFixed(2), subject: bill.title }),
          ),
        }
      : { cashierUrl: `${new URL(call.http.req.url).origin}/sandbox/cashier/pay/${name}` }
  }),
  'POST pay/getOrderPayChannel': answer<typeof moneyHomeApi.getOrderPayChannelApi>((call) => {
    // Called only for its refusals: a paid or cancelled order gets no channel.
    openOrder(call)
    return { mini_appid: 'wx_sandbox0001' }
  }),
  'GET pay/checkOrderPayStatus': answer<typeof taskCenterApi.payCheckOrderPayStatusApi>((call) => {
    // Uses `ownOrder`, as `openOrder` would refuse the very orders that are paid. The receipt goes
    // out only after payment.
    const { order, bill } = ownOrder(call)
    return bill.state === 'paid' ? { paid: true, data: order.receipt ?? {} } : { paid: false }
  }),
  'POST order/cancel': answer<typeof taskCenterApi.orderCancelApi>((call) => {
    const { order, bill } = openOrder(call)
    // Set before `onCancelled` runs. A second attempt is refused by `openOrder`, so the hook runs
    // once at most.
    bill.state = 'cancelled'
    order.onCancelled?.()
  }),
})
