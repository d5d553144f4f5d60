// What sellers call the states of their orders and refunds, and what they can do about each.
import type { MerchantOrder, MerchantRefund } from '@/api/mall/merchant-orders'
import { refundNames, refundState } from '@/views/orders/refunds'
import { isAt, isPickup, isPresell, offers, stageOf, stateNames, type Stage } from '@/views/orders/states'

/** 0 all, 1 unpaid, 7 to be handed over, 2 to ship, 3 on its way, 4 to be reviewed, 5 finished, 6 refunds. */
export type SalesTab = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7

export const salesTabs: readonly (readonly [value: SalesTab, name: string])[] = [
  [0, '全部'],
  [1, '待付款'],
  [7, '待核销'],
  [2, '待发货'],
  [3, '待收货'],
  [4, '待评价'],
  [5, '已完成'],
]

const soldNames: Record<Stage, string> = {
  ...stateNames,
  filling: '待成团',
  'balance due': '待付尾款',
  lapsed: '交易已关闭',
}

export function soldState(order: Pick<MerchantOrder, 'paid' | 'status' | 'order_type'>) {
  if (!order.paid) return '未支付'
  return isAt(order, 'to ship') && isPickup(order) ? '待核销' : soldNames[stageOf(order)]
}

export const refundStates: typeof refundNames = { ...refundNames, [-2]: '已取消退货申请' }

export type SoldAct = 'price' | 'remark' | 'ship' | 'hand over' | 'give back' | 'confirm payment'

/** In a store's list. */
export const listOffers = (order: Pick<MerchantOrder, 'activity_type' | 'order_type'>, tab: SalesTab | undefined) =>
  offers<SoldAct>(
    [tab === 1 && !isPresell(order), 'price', '一键改价'],
    [true, 'remark', '订单备注'],
    [tab === 2 && !isPickup(order), 'ship', '去发货', true],
    [tab === 7 || (tab === 2 && isPickup(order)), 'hand over', '去核销', true],
  )

type Sold = Pick<MerchantOrder, 'paid' | 'status' | 'order_type' | 'pay_type'>
/** Until it is paid an order counts as one to ship. */
const isPaidAt = (order: Sold, ...wanted: Stage[]) => order.paid === 1 && isAt(order, ...wanted)

/** In a post station's list. */
export const stationListOffers = (order: Sold) =>
  offers<SoldAct>(
    [isPaidAt(order, 'to ship') && !isPickup(order), 'ship', '去发货', true],
    [isPaidAt(order, 'to ship') && isPickup(order), 'hand over', '去核销', true],
  )

/** On an order's own page. Post stations sell at the prices of their store. */
export const soldOffers = (order: Sold, isStation: boolean) =>
  offers<SoldAct>(
    [!isStation && !order.paid, 'price', '一键改价'],
    [isPaidAt(order, 'to ship', 'on its way', 'received'), 'give back', '立即退款'],
    [true, 'remark', '订单备注'],
    [!isStation && order.pay_type === 'offline' && !order.paid, 'confirm payment', '确认付款', true],
    [isPaidAt(order, 'to ship') && !isPickup(order), 'ship', '去发货', true],
    [isPaidAt(order, 'to ship') && isPickup(order), 'hand over', '去核销', true],
  )

export type AskedAct = 'remark' | 'review' | 'track' | 'take back'

/** Of a refund, in a list or on its own page. Post stations write no remarks on refunds. */
export const askedOffers = (refund: Pick<MerchantRefund, 'status'>, isStation: boolean) =>
  offers<AskedAct>(
    [!isStation, 'remark', '订单备注'],
    [refundState(refund).stage === 'under review', 'review', isStation ? '退款' : '立即退款', true],
    [refundState(refund).stage === 'on its way back', 'track', '查看物流'],
    [refundState(refund).stage === 'on its way back', 'take back', '确认收货', true],
  )
