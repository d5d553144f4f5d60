// What a refund is called in each state, and what its buyer can do about it.
import type { RefundableLine, RefundOrder, RefundStatus } from '@/api/mall/orders'
import { money } from '@/infrastructure/utils/numbers'
import type { Offer } from './states'

export type RefundAct = 'open' | 'send back' | 'delete' | 'withdraw' | 'track' | 'ask again'
type RefundOffer = Offer<RefundAct>

interface RefundState {
  stage: 'under review' | 'send back' | 'on its way back' | 'paid' | 'refused' | 'withdrawn'
  /** At the head of its own page. */
  headline: string
  /** On cards. */
  stamp: string
  /** While the goods go back. */
  returning?: string
  /** On its own page. */
  own: readonly RefundOffer[]
}

const withdraw: RefundOffer = { act: 'withdraw', text: '取消售后' }
const sendBack: RefundOffer = { act: 'send back', text: '退回商品', main: true }

const states: Record<RefundStatus, RefundState> = {
  0: { stage: 'under review', headline: '审核中', stamp: '审核中', own: [withdraw] },
  1: {
    stage: 'send back',
    headline: '请退货并填写物流信息',
    stamp: '待退货',
    returning: '商家已同意您的退货申请，请尽早退货',
    own: [withdraw, sendBack],
  },
  2: {
    stage: 'on its way back',
    headline: '请等待商家收货并退款',
    stamp: '退货中',
    returning: '商家收货并验货无误，将操作退款给您',
    own: [{ act: 'track', text: '查看物流' }],
  },
  3: { stage: 'paid', headline: '退款成功，金额 ', stamp: '已退款', own: [] },
  [-1]: { stage: 'refused', headline: '退款失败', stamp: '已拒绝', own: [{ act: 'ask again', text: '再次申请' }] },
  [-2]: { stage: 'withdrawn', headline: '已取消退货申请', stamp: '已取消', own: [] },
}

export const refundState = ({ status }: Pick<RefundOrder, 'status'>): Partial<RefundState> => states[status] ?? {}

/** Its buyer still waits for the money. */
export const isUnderWay = (refund: Pick<RefundOrder, 'status'>) =>
  ['under review', 'send back', 'on its way back'].includes(refundState(refund).stage!)

/** What is asked for: 1 some pieces of the one line, 2 all that the lines have left. */
export const refundScope = (lines: readonly RefundableLine[]) =>
  lines.length === 1 && Number(lines[0]!.refund_num) > 1 ? 1 : 2

export function refundHeadline(refund: RefundOrder) {
  const { stage, headline = '' } = refundState(refund)
  return stage === 'paid' ? headline + money(refund.refund_price) : headline
}

/** To sellers, and in the list of what a post station has bought. */
export const refundNames: Record<RefundStatus, string> = {
  0: '待审核',
  1: '待退货',
  2: '待收货',
  3: '已退款',
  [-1]: '审核未通过',
  [-2]: '取消售后',
}

/** In the list of refunds. */
export function refundOffers(refund: RefundOrder): RefundOffer[] {
  const open: RefundOffer = { act: 'open', text: '查看详情' }
  switch (refundState(refund).stage) {
    case 'send back':
      return [open, sendBack]
    case 'paid':
      return [{ act: 'delete', text: '删除订单' }, open]
    default:
      return [open]
  }
}
