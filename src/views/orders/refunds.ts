// What a refund is called in each state, and what its buyer can do about it.
import type { RefundOrder, RefundStatus } from '@/api/mall/orders'
import { money } from '@/infrastructure/utils/numbers'

export type RefundAct = 'open' | 'send back' | 'delete' | 'withdraw' | 'track' | 'ask again'
export interface RefundOffer { act: RefundAct, text: string, main?: boolean }

interface RefundState {
  /** At the head of its own page. */
  headline: string
  /** On cards. */
  stamp: string
  /** On its own page. */
  own: readonly RefundOffer[]
}

const withdraw: RefundOffer = { act: 'withdraw', text: '取消售后' }
const sendBack: RefundOffer = { act: 'send back', text: '退回商品', main: true }

const states: Record<RefundStatus, RefundState> = {
  0: { headline: '审核中', stamp: '审核中', own: [withdraw] },
  1: { headline: '请退货并填写物流信息', stamp: '待退货', own: [withdraw, sendBack] },
  2: { headline: '请等待商家收货并退款', stamp: '退货中', own: [{ act: 'track', text: '查看物流' }] },
  3: { headline: '退款成功，金额 ', stamp: '已退款', own: [] },
  [-1]: { headline: '退款失败', stamp: '已拒绝', own: [{ act: 'ask again', text: '再次申请' }] },
  [-2]: { headline: '已取消退货申请', stamp: '已取消', own: [] },
}

export const refundState = ({ status }: RefundOrder): Partial<RefundState> => states[status] ?? {}

export const refundHeadline = (refund: RefundOrder) => `${refundState(refund).headline ?? ''}${refund.status === 3 ? money(refund.refund_price) : ''}`

/** In the list of what a post station has bought. */
export const purchaseRefundNames: Record<RefundStatus, string> = {
  0: '待审核', 1: '待退货', 2: '待收货', 3: '已退款', [-1]: '审核未通过', [-2]: '取消售后',
}

/** In the list of refunds. */
export function refundOffers({ status }: RefundOrder): RefundOffer[] {
  const open: RefundOffer = { act: 'open', text: '查看详情' }
  switch (status) {
    case 1: return [open, sendBack]
    case 3: return [{ act: 'delete', text: '删除订单' }, open]
    default: return [open]
  }
}
