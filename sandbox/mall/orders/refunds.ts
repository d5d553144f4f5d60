// What buyers do about goods that they don't want to keep.
import type {
  applyRefundApi,
  cancelRefundApi,
  deleteRefundApi,
  getRefundApplyInfoApi,
  getRefundBatchProductApi,
  getRefundDetailApi,
  getRefundExpressApi,
  getRefundListApi,
  getRefundMessageApi,
  getRefundReasonListApi,
  returnGoodsApi,
} from '@/api/mall/orders'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { deny, trade, type Order } from '../../trade/records'
import { askRefund, refundable, sendBack, withdraw } from '../../trade/refunds'
import { ownOrder, ownRefund } from '../../trade/rights'
import { toLine, toOffer, toRefund } from './as-sent'
import { traceBack } from './parcels'

const reasons = [
  '不想要了',
  '拍错了 / 多拍了',
  '商品与描述不符',
  '收到商品少件或破损',
  '质量问题',
  '迟迟没有发货',
  '其他',
]
const sellersReasons = ['与买家协商一致', '商品缺货', '商品有瑕疵', '其他']

/** Lines by their ids, with all that can be refunded of each, or the number of pieces that the buyer has chosen. */
function piecesOf(order: Order, ids: unknown, number?: unknown) {
  const wanted = String(ids ?? '')
    .split(',')
    .filter(Boolean)
    .map(Number)
  return order.lines
    .filter(({ id }) => !wanted.length || wanted.includes(id))
    .map((line) => ({ line: line.id, number: number ? Number(number) : refundable(order, line) }))
    .filter((piece) => piece.number > 0)
}

const done = ['paid', 'refused', 'withdrawn']

export default operations({
  'GET refund/batch_product/:id': answer<typeof getRefundBatchProductApi>((call) => {
    const order = ownOrder(call)
    return order.lines
      .map((line) => ({ ...toLine(call.world, order, line), refund_num: refundable(order, line) }))
      .filter(({ refund_num }) => refund_num > 0)
  }),
  'GET refund/product/:id': answer<typeof getRefundApplyInfoApi>((call) => {
    const order = ownOrder(call)
    const pieces = piecesOf(order, call.data.ids)
    if (!pieces.length) throw deny('订单没有可退款的商品')
    const offer = toOffer(call.world, order, pieces)
    return { ...offer, status: Number(offer.postage_price) ? 0 : 1, activity_type: order.activity?.kind ?? 0 }
  }),
  'POST refund/refund_message': answer<typeof getRefundMessageApi>(() => reasons),
  'GET common/refund_message': answer<typeof getRefundReasonListApi>(() => sellersReasons),
  'POST refund/apply/:id': answer<typeof applyRefundApi>((call) => {
    const order = ownOrder(call)
    const { type, refund_type, num, ids, refund_message = '', mark = '', refund_price, pics = [] } = call.data
    if (!refund_price) throw deny('请输入退款金额')
    const { id } = askRefund(call.world, order, 'buyer', {
      pieces: piecesOf(order, ids, Number(type) === 1 ? num : undefined),
      goods_back: Number(refund_type) === 2,
      reason: refund_message,
      note: mark,
      pictures: pics,
      amount: Number(refund_price),
    })
    return saying('申请已提交，请等待商家处理', { refund_order_id: id })
  }),

  'GET refund/list': answer<typeof getRefundListApi>((call: Call) => {
    const { world, data, me } = call
    const own = trade(world).refunds.filter(
      ({ buyer, hidden, state }) =>
        buyer === me.user_code && !hidden && (!Number(data.type) || done.includes(state) === (Number(data.type) === 2)),
    )
    return mallPaged(own.reverse(), data, (refund) => toRefund(world, refund))
  }),
  'GET refund/detail/:id': answer<typeof getRefundDetailApi>((call) => toRefund(call.world, ownRefund(call))),
  'POST refund/cancel/:id': answer<typeof cancelRefundApi>((call) => {
    withdraw(call.world, ownRefund(call))
    return saying('取消成功')
  }),
  'POST refund/del/:id': answer<typeof deleteRefundApi>((call) => {
    const refund = ownRefund(call)
    if (!done.includes(refund.state)) throw deny('售后处理中，不能删除')
    refund.hidden = true
    return saying('删除成功')
  }),
  'POST refund/back_goods/:id': answer<typeof returnGoodsApi>((call) => {
    const { delivery_type, delivery_id, delivery_phone, delivery_mark = '', delivery_pics = [] } = call.data
    sendBack(call.world, ownRefund(call), {
      company: delivery_type,
      number: delivery_id,
      phone: delivery_phone,
      note: delivery_mark,
      pictures: delivery_pics,
    })
    return saying('提交成功，请等待商家收货')
  }),
  'GET refund/express/:id': answer<typeof getRefundExpressApi>((call) => {
    const refund = ownRefund(call)
    return { refund: toRefund(call.world, refund), express: traceBack(call.world, refund) }
  }),
})
