// What an order is called in each state and what its buyer can do about it. Every page that shows orders reads it here.
import type { GroupOrder, MallOrder, OrderLine, OrderStatus } from '@/api/mall/orders'
import { add } from '@/infrastructure/utils/decimals'
import { momentText } from '@/infrastructure/utils/time'
import { earnsPoints } from '@/views/goods/zones'

/** What is unpaid stands in lists as the group that will be paid. Orders name their group, too, but not its number. */
export const isGroup = <Row extends object>(row: Row | GroupOrder): row is GroupOrder => 'group_order_sn' in row

// Where it stands

/** 'filling' waits for others to join a group buy, 'balance due' and 'lapsed' are presells of which only the deposit is paid. */
export type Stage =
  'filling' | 'balance due' | 'lapsed' | 'to ship' | 'on its way' | 'received' | 'finished' | 'refunded'

const stages: Record<OrderStatus, Stage> = {
  0: 'to ship',
  1: 'on its way',
  2: 'received',
  3: 'finished',
  [-1]: 'refunded',
  9: 'filling',
  10: 'balance due',
  11: 'lapsed',
}

type Staged = Pick<MallOrder, 'status'>
export const stageOf = ({ status }: Staged) => stages[status]
export const isAt = (order: Staged, ...wanted: Stage[]) => wanted.includes(stageOf(order))

/** Paid, and nothing has left the seller. */
export const isUnsent = (order: Staged) => isAt(order, 'filling', 'to ship')
/** Whoever comes from a talk with the store may find it like this. */
export const isUnpaid = (order: Pick<MallOrder, 'status' | 'pay_time'>) => isAt(order, 'to ship') && !order.pay_time
/** Pieces of it can go back. */
const isOpen = (order: Staged) => isUnsent(order) || isAt(order, 'on its way', 'received')

/** Fetched at the store. */
export const isPickup = ({ order_type }: Pick<MallOrder, 'order_type'>) => order_type === 1
export const isPresell = ({ activity_type }: Pick<MallOrder, 'activity_type'>) => activity_type === 2
/** Of a presell: the deposit is paid, the balance isn't. */
export const isHalfPaid = (order: Pick<MallOrder, 'status' | 'activity_type'>) =>
  isPresell(order) && isAt(order, 'balance due', 'lapsed')

export const piecesOf = (order: MallOrder) =>
  order.orderProduct.reduce((all, { product_num }) => add(all, product_num), 0)

/** What was paid, or for a presell: what it costs in all. */
export const paidFor = (order: MallOrder) => (isPresell(order) ? order.presell_price : order.pay_price)

// Names

/** On buyers' cards. Presells that wait for a balance have none there. */
export const stateNames: Record<Stage, string> = {
  filling: '等待成团',
  'balance due': '',
  lapsed: '',
  'to ship': '待发货',
  'on its way': '待收货',
  received: '待评价',
  finished: '已完成',
  refunded: '已退款',
}

export function stateOf(order: MallOrder) {
  if (isAt(order, 'to ship') && isPickup(order)) return order.takeOrderCount ? '部分核销' : '待核销'
  return stateNames[stageOf(order)]
}

/** As whoever buys stock for a post station reads it. */
export const purchaseStateOf = (order: MallOrder) => (isAt(order, 'refunded') ? '退货退款成功' : stateOf(order))

const headlines: Record<Stage, string> = {
  ...stateNames,
  filling: '等待其他人参加拼团',
  'balance due': '待付尾款',
  lapsed: '交易已关闭',
  refunded: '已为您退款,感谢您的支持',
}

/** At the head of the order's own page. */
export function headlineOf(order: MallOrder) {
  if (isUnpaid(order)) return '待付款'
  if (isAt(order, 'to ship') && isPickup(order)) return '待核销'
  if (isAt(order, 'on its way') && order.is_virtual === 1) return '服务商品已虚拟发货'
  return headlines[stageOf(order)]
}

export const stepNames = ['待付款', '待发货', '待收货', '待评价', '已完成'] as const

/** The way of an order and how far it has come. What is picked up is never on its way. */
export function stepsOf(order: MallOrder) {
  if (isAt(order, 'refunded', 'lapsed')) return {}
  const steps = isPickup(order) ? ['待付款', '待核销', '待评价', '已完成'] : stepNames
  return {
    steps,
    at: isUnpaid(order) ? 0 : Math.max(1, (steps as readonly string[]).indexOf(stateNames[stageOf(order)])),
  }
}

/** A presell whose deposit is paid first. */
export const isDeposit = (order: MallOrder) =>
  isPresell(order) && order.orderProduct[0]?.cart_info.productPresell?.presell_type === 2

export const groupStateOf = ({ orderList: [first] }: GroupOrder) => (first && isDeposit(first) ? '待付定金' : '待付款')

/** By a line's `is_refund`. */
export const refundMarks: Record<OrderLine['is_refund'], string> = { 0: '', 1: '退款中', 2: '部分退款', 3: '全部退款' }

/** The time left to pay, in whole seconds. */
export function payCountdownText(left: number) {
  if (left <= 0) return '已过支付时间'
  const two = (value: number) => String(Math.floor(value)).padStart(2, '0')
  const parts = [
    `${Math.floor(left / 86400)}天`,
    `${two((left / 3600) % 24)}时`,
    `${Math.floor((left / 60) % 60)}分`,
    `${two(left % 60)}秒`,
  ]
  return parts.slice([86400, 3600, 60, 0].findIndex((unit) => left >= unit)).join('')
}

/** What goods of some zones bring their buyer. */
export function gainsOf(order: MallOrder): [name: string, value: unknown][] {
  const { zone_type, explosiveIntegral, orderContribution, super_integral, super_integral_price } = order
  if (!earnsPoints(zone_type)) return []
  const isDue = orderContribution?.status === 0
  const isGiven = orderContribution?.status === 1
  return [
    ['赠送消费积分', explosiveIntegral],
    ...(zone_type === 'exchange'
      ? ([
          ['使用兑换积分', super_integral || 0],
          ['兑换积分抵扣', super_integral_price || 0],
        ] as [string, unknown][])
      : []),
    ['发放状态', isDue ? '待发放' : isGiven ? '已发放' : '无'],
    isDue ? ['预计发放时间：', '收货评价后'] : ['发放时间', (isGiven && orderContribution.complete_time) || '无'],
  ]
}

// What can be done

export type OrderAct =
  | 'open'
  | 'track'
  | 'take'
  | 'review'
  | 'review at once'
  | 'invoice'
  | 'certificate'
  | 'share'
  | 'refund'
  | 'withdraw refund'
  | 'buy again'
  | 'delete'
  | 'pay'
  | 'pay balance'
  | 'await balance'
  | 'give up presell'
  | 'leave group'
  | 'see group'

export interface Offer<Act extends string = OrderAct> {
  act: Act
  text: string
  /** What most people will want to do now. */
  main?: boolean
}

/** Those whose condition holds, in their order. */
export const offers = <Act extends string = OrderAct>(
  ...rows: [holds: unknown, act: Act, text: string, main?: boolean][]
): Offer<Act>[] => rows.filter(([holds]) => holds).map(([, act, text, main]) => ({ act, text, main }))

const hasInvoice = ({ receipt, open_receipt }: MallOrder) => !receipt && open_receipt === 1

/** By an express company or a courier. */
const isBrought = ({ delivery_type }: MallOrder) => delivery_type === 1 || delivery_type === 2
/** Presells, assists and welfare goods can't be bought again. */
const isSpecial = ({ activity_type }: MallOrder) => [2, 3, 10].includes(activity_type)

/** How far the refund of the first line is that isn't wholly refunded: what an order offers goes by it. */
const refundOf = ({ orderProduct }: MallOrder) => orderProduct.find(({ is_refund }) => is_refund !== 3)?.is_refund

/** Lines of it wait for a review. */
const isReviewable = (order: MallOrder) =>
  isAt(order, 'received') && order.orderProduct.some(({ is_reply, refund_num }) => !is_reply && refund_num > 0)

/** In the list of orders. A running refund holds receipt and review back. */
export function offersOf(order: MallOrder) {
  const { refund_switch, antChainStatus } = order
  const refund = refundOf(order)
  const isRefunding = refund === 1
  const canReview = isReviewable(order) && !isRefunding
  return offers(
    [hasInvoice(order) && !isAt(order, 'refunded'), 'invoice', '申请开票'],
    [isOpen(order) && refund === 0 && refund_switch === 1, 'refund', '申请退货'],
    [isUnsent(order) || isAt(order, 'refunded'), 'open', '查看详情'],
    [isAt(order, 'on its way') && isBrought(order), 'track', '查看物流'],
    [isAt(order, 'on its way') && !isRefunding, 'take', '确认收货', true],
    [canReview, 'review at once', '一键评价'],
    [canReview, 'review', '去评价', true],
    [isAt(order, 'received') && !canReview, 'open', '查看详情'],
    [isAt(order, 'finished') && antChainStatus, 'certificate', '确权证书'],
    [isAt(order, 'finished') && isSpecial(order), 'open', '查看详情'],
    // The order's own page puts the goods into a new checkout.
    [isAt(order, 'finished') && !isSpecial(order), 'open', '再次购买', true],
  )
}

/** Among orders that were searched for. `sharing`: the mall has buyers' posts. */
export function foundOffersOf(order: MallOrder, sharing: boolean) {
  const canShare = sharing && !order.community_id
  return offers(
    [isUnsent(order) || isAt(order, 'refunded'), 'open', '查看详情'],
    [isAt(order, 'on its way') && isBrought(order), 'open', '查看物流'],
    [isAt(order, 'on its way'), 'take', '确认收货', true],
    [isAt(order, 'finished') && isSpecial(order), 'open', '查看详情'],
    [isAt(order, 'received', 'finished') && canShare, 'share', '发布种草'],
    [isAt(order, 'received'), 'review', '去评价', true],
    [isAt(order, 'finished') && !canShare, 'open', '再次购买', true],
  )
}

/** In the list of what a post station has bought. */
export function purchaseOffersOf(order: MallOrder) {
  const refund = refundOf(order)
  return offers(
    [isOpen(order) && refund === 0, 'refund', '申请售后'],
    [isOpen(order) && refund === 1, 'withdraw refund', '取消售后'],
    [isAt(order, 'on its way') && refund !== 1, 'take', '确认收货', true],
    [isReviewable(order), 'review', '去评价', true],
    [isReviewable(order), 'review at once', '一键评价', true],
  )
}

/** On the order's own page. Post stations are invoiced as soon as their stock is on its way. */
export function ownOffersOf(order: MallOrder, isStock = false) {
  const { activity_type, delivery_type, presellOrder } = order
  const refund = canRefund(order)
  if (isAt(order, 'refunded')) return []
  if (isAt(order, 'to ship'))
    return offers([isUnpaid(order) && order.group_order_id, 'pay', '立即付款', true], [refund, 'refund', '申请退款'])
  const balance = isHalfPaid(order) ? presellOrder?.activeStatus : undefined
  return offers(
    [(isStock || isAt(order, 'finished')) && hasInvoice(order), 'invoice', '申请开票'],
    [balance === 0, 'await balance', `${momentText(presellOrder?.final_start_time, 'due')} 付尾款`, true],
    [balance === 1, 'pay balance', '立即付款', true],
    [balance === 2, 'give up presell', '取消订单'],
    [isAt(order, 'filling'), 'leave group', '取消拼团'],
    [activity_type === 4, 'see group', '查看拼团', true],
    [isAt(order, 'on its way', 'received') && refund, 'refund', '申请退款'],
    [isAt(order, 'finished'), 'delete', '删除订单'],
    [
      isAt(order, 'on its way', 'received', 'finished') && (delivery_type === 1 || delivery_type === 4),
      'track',
      '查看物流',
    ],
    [isAt(order, 'on its way') && refundOf(order) !== 1, 'take', '确认收货', true],
    [isAt(order, 'received', 'finished') && ![1, 2, 3, 4, 10].includes(activity_type), 'buy again', '再次购买', true],
  )
}

/** Of the window in which the balance of a presell is paid. */
export const balanceStates: Record<NonNullable<MallOrder['presellOrder']>['activeStatus'], string> = {
  0: '未开始',
  1: '等待买家付尾款',
  2: '交易已关闭',
}

export const balanceOffersOf = ({ presellOrder }: MallOrder) =>
  offers(
    [presellOrder?.activeStatus === 1, 'pay balance', '立即付款', true],
    [presellOrder?.activeStatus === 2, 'give up presell', '取消订单'],
  )

/** What is picked up in parts is judged part by part. Lines of which nothing is left to refund keep nothing else back. */
export function canRefund(order: MallOrder) {
  const parts = isPickup(order) && order.takeOrderList.length ? order.takeOrderList : [order]
  return (
    !isAt(order, 'refunded') &&
    order.refund_status &&
    order.refund_switch === 1 &&
    order.orderProduct.some(({ refund_num }) => refund_num !== 0) &&
    parts.every((part) =>
      part.orderProduct.every((line) => !line.refund_num || isPresell(part) || line.refund_switch === 1),
    )
  )
}

/** Why a refund can't be asked for although it is offered. */
export const refundRefusal = (order: MallOrder) =>
  isAt(order, 'received') && order.orderProduct.some(({ is_reply }) => is_reply === 1)
    ? '已评价订单，不能退款，详情请咨询客服'
    : undefined
