// What an order is called in each state and what its buyer can do about it. Every page that shows orders reads it here.
import type { GroupOrder, MallOrder, OrderLine } from '@/api/mall/orders'
import { add } from '@/infrastructure/utils/decimals'
import { earnsPoints } from '@/views/goods/zones'

/** The mall writes some of its numbers as texts. */
const is = (value: unknown, ...wanted: number[]) => wanted.includes(Number(value))

export const piecesOf = (order: MallOrder) => order.orderProduct.reduce((all, { product_num }) => add(all, product_num), 0)

/** What was paid, or for a presell: what it costs in all. */
export const paidFor = (order: MallOrder) => is(order.activity_type, 2) ? order.presell_price : order.pay_price

// Names

export const stateNames: Partial<Record<MallOrder['status'], string>> = { 0: '待发货', 1: '待收货', 2: '待评价', 3: '已完成', [-1]: '已退款' }

/** On cards. Orders that wait for others, or for a balance, have none. */
export const stateOf = ({ status, order_type, takeOrderCount }: MallOrder) =>
  is(status, 0) && is(order_type, 1) ? (takeOrderCount > 0 ? '部分核销' : '待核销') : stateNames[status] ?? ''

/** As whoever buys stock for a post station reads it. */
export const purchaseStateOf = (order: MallOrder) => is(order.status, -1) ? '退货退款成功' : stateOf(order)

/** At the head of the order's own page. */
export function headlineOf({ status, order_type, is_virtual }: MallOrder) {
  if (is(status, 0) && is(order_type, 1)) return '待核销'
  if (is(status, 1) && is(is_virtual, 1)) return '服务商品已虚拟发货'
  const own: Partial<typeof stateNames> = { [-1]: '已为您退款,感谢您的支持', 9: '等待其他人参加拼团', 10: '待付尾款', 11: '交易已关闭' }
  return own[status] ?? stateNames[status] ?? ''
}

export const stepNames = ['待付款', '待发货', '待收货', '待评价', '已完成'] as const

/** The way of an order and how far it has come. What is picked up is never on its way. */
export function stepsOf({ status, order_type }: MallOrder) {
  if (is(status, -1)) return {}
  const steps = is(order_type, 1) ? ['待付款', '待核销', '待评价', '已完成'] : stepNames
  return { steps, at: Math.max(1, (steps as readonly string[]).indexOf(stateNames[status] ?? '')) }
}

/** A presell whose deposit is paid first. */
export const isDeposit = ({ activity_type, orderProduct: [line] }: MallOrder) =>
  is(activity_type, 2) && is(line?.cart_info.productPresell?.presell_type, 2)

export const groupStateOf = ({ orderList: [first] }: GroupOrder) => first && isDeposit(first) ? '待付定金' : '待付款'

export const refundMarks: Partial<Record<number, string>> = { 1: '退款中', 2: '部分退款', 3: '全部退款' }

/** The time left to pay, in whole seconds. */
export function payCountdownText(left: number) {
  if (left <= 0) return '已过支付时间'
  const two = (value: number) => String(Math.floor(value)).padStart(2, '0')
  const parts = [`${Math.floor(left / 86400)}天`, `${two(left / 3600 % 24)}时`, `${Math.floor(left / 60 % 60)}分`, `${two(left % 60)}秒`]
  return parts.slice([86400, 3600, 60, 0].findIndex((unit) => left >= unit)).join('')
}

/** What goods of some zones bring their buyer. */
export function gainsOf(order: MallOrder): [name: string, value: unknown][] {
  const { zone_type, explosiveIntegral, orderContribution, super_integral, super_integral_price } = order
  if (!earnsPoints(zone_type)) return []
  const isDue = is(orderContribution?.status, 0)
  const isGiven = is(orderContribution?.status, 1)
  return [
    ['赠送消费积分', explosiveIntegral],
    ...zone_type === 'exchange' ? [['使用兑换积分', super_integral || 0], ['兑换积分抵扣', super_integral_price || 0]] as [string, unknown][] : [],
    ['发放状态', isDue ? '待发放' : isGiven ? '已发放' : '无'],
    isDue ? ['预计发放时间：', '收货评价后'] : ['发放时间', (isGiven && orderContribution?.complete_time) || '无'],
  ]
}

// What can be done

export type OrderAct =
  | 'open' | 'track' | 'take' | 'review' | 'review at once' | 'invoice' | 'certificate' | 'share' | 'refund' | 'withdraw refund' | 'buy again' | 'delete'
  | 'pay' | 'pay balance' | 'await balance' | 'give up presell' | 'leave group' | 'see group'

export interface Offer<Act extends string = OrderAct> {
  act: Act
  text: string
  /** What most people will want to do now. */
  main?: boolean
}

export const lookOf = ({ act, main }: { act: string, main?: boolean }) => !main ? 'plain' : act.startsWith('pay') ? '' : 'soft'

/** Those whose condition holds, in their order. */
export const offers = <Act extends string = OrderAct>(...rows: [holds: unknown, act: Act, text: string, main?: boolean][]): Offer<Act>[] =>
  rows.filter(([holds]) => holds).map(([, act, text, main]) => ({ act, text, main }))

const hasInvoice = ({ receipt, open_receipt }: MallOrder) => !receipt && is(open_receipt, 1)

/** In the list of orders. A running refund of the first line holds receipt and review back. */
export function offersOf(order: MallOrder) {
  const { status, activity_type, delivery_type, refund_switch, antChainStatus, orderProduct: [first] } = order
  const isRefunding = is(first?.is_refund, 1)
  const isSpecial = is(activity_type, 2, 3, 10)
  return offers(
    [hasInvoice(order) && !is(status, -1), 'invoice', '申请开票'],
    [is(status, 0, 9, 1, 2) && is(first?.is_refund, 0) && is(refund_switch, 1), 'refund', '申请退货'],
    [is(status, 0, 9, -1), 'open', '查看详情'],
    [is(status, 1) && is(delivery_type, 1, 2), 'track', '查看物流'],
    [is(status, 1) && !isRefunding, 'take', '确认收货', true],
    [is(status, 2) && !isRefunding, 'review at once', '一键评价'],
    [is(status, 2) && !isRefunding, 'review', '去评价', true],
    [is(status, 2) && isRefunding, 'open', '查看详情'],
    [is(status, 3) && antChainStatus, 'certificate', '确权证书'],
    [is(status, 3) && isSpecial, 'open', '查看详情'],
    // The order's own page puts the goods into a new checkout.
    [is(status, 3) && !isSpecial, 'open', '再次购买', true],
  )
}

/** Among orders that were searched for. `sharing`: the mall has buyers' posts. */
export function foundOffersOf({ status, activity_type, delivery_type, community_id }: MallOrder, sharing: boolean) {
  const canShare = sharing && !community_id
  return offers(
    [is(status, 0, 9, -1), 'open', '查看详情'],
    [is(status, 1) && is(delivery_type, 1, 2), 'open', '查看物流'],
    [is(status, 1), 'take', '确认收货', true],
    [is(status, 3) && is(activity_type, 2, 3, 10), 'open', '查看详情'],
    [is(status, 2, 3) && canShare, 'share', '发布种草'],
    [is(status, 2), 'review', '去评价', true],
    [is(status, 3) && !canShare, 'open', '再次购买', true],
  )
}

/** In the list of what a post station has bought. */
export function purchaseOffersOf({ status, orderProduct: [first] }: MallOrder) {
  const isOpen = is(status, 0, 9, 1, 2)
  const isRefunding = is(first?.is_refund, 1)
  return offers(
    [isOpen && is(first?.is_refund, 0), 'refund', '申请售后'],
    [isOpen && isRefunding, 'withdraw refund', '取消售后'],
    [is(status, 1) && !isRefunding, 'take', '确认收货', true],
    [is(status, 2), 'review', '去评价', true],
    [is(status, 2), 'review at once', '一键评价', true],
  )
}

/** On the order's own page. Post stations are invoiced as soon as their stock is on its way. */
export function ownOffersOf(order: MallOrder, isStock = false) {
  const { status, activity_type, delivery_type, presellOrder, orderProduct: [first] } = order
  const refund = canRefund(order)
  if (is(status, -1)) return []
  if (is(status, 0)) return offers([refund, 'refund', '申请退款'])
  const balance = is(activity_type, 2) && is(status, 10, 11) ? presellOrder?.activeStatus : undefined
  return offers(
    [(isStock || is(status, 3)) && hasInvoice(order), 'invoice', '申请开票'],
    [balance === 0, 'await balance', `${dayOf(presellOrder?.final_start_time)} 付尾款`, true],
    [balance === 1, 'pay balance', '立即付款', true],
    [balance === 2, 'give up presell', '取消订单'],
    [is(status, 9), 'leave group', '取消拼团'],
    [is(activity_type, 4), 'see group', '查看拼团', true],
    [is(status, 1, 2) && refund, 'refund', '申请退款'],
    [is(status, 3), 'delete', '删除订单'],
    [is(status, 1, 2, 3) && is(delivery_type, 1, 4), 'track', '查看物流'],
    [is(status, 1) && !is(first?.is_refund, 1), 'take', '确认收货', true],
    [is(status, 2, 3) && !is(activity_type, 1, 2, 3, 4, 10), 'buy again', '再次购买', true],
  )
}

/** Of the window in which the balance of a presell is paid. */
export const balanceStates: Partial<Record<number, string>> = { 0: '未开始', 1: '等待买家付尾款', 2: '交易已关闭' }

export const balanceOffersOf = ({ presellOrder }: MallOrder) => offers(
  [presellOrder?.activeStatus === 1, 'pay balance', '立即付款', true],
  [presellOrder?.activeStatus === 2, 'give up presell', '取消订单'],
)

/** "2024-06-01 10:00:00" as "06月01日 10:00:00". */
const dayOf = (time = '') => time.replace(/^\d{4}-(\d\d)-(\d\d)/, '$1月$2日')

function canRefundLine({ activity_type, status, refund_status }: MallOrder, { is_refund, refund_num, refund_switch }: OrderLine) {
  const isUntouched = is(is_refund, 0) && refund_status
  return is(activity_type, 2)
    ? (isUntouched && !is(status, 10, 11)) || refund_num > 0
    : is(refund_switch, 1) && ((isUntouched && !is(status, 9)) || refund_num > 0)
}

/** What is picked up in parts is judged part by part. */
export function canRefund(order: MallOrder) {
  const parts = is(order.order_type, 1) && order.takeOrderList?.length ? order.takeOrderList : [order]
  return !is(order.status, -1) && order.refund_status && is(order.refund_switch, 1) && order.orderProduct.some(({ refund_num }) => !is(refund_num, 0))
    && parts.every((part) => part.orderProduct.every((line) => canRefundLine(part, line)))
}

/** Why a refund can't be asked for although it is offered. */
export const refundRefusal = ({ status, orderProduct }: MallOrder) =>
  is(status, 2) && orderProduct.some(({ is_reply }) => is(is_reply, 1)) ? '已评价订单，不能退款，详情请咨询客服' : undefined
