// How stores and post stations answer refunds, and give some themselves.
import type {
  answerRefundApi,
  checkRefundApi,
  computeRefundApi,
  createRefundApi,
  getMerchantRefundApi,
  getMerchantRefundDetailApi,
  getMerchantRefundExpressApi,
  getMerchantRefundsApi,
  refundConfirmApi,
  refundMarkApi,
} from '@/api/mall/merchant-orders'
import type { getStationReturnApi } from '@/api/mall/stations'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import type { World } from '../../core/world'
import { orderBy, trade, type Order, type Refund } from '../../trade/records'
import { agree, askRefund, refundable, takeBack, turnDown, worthOf } from '../../trade/refunds'
import { sellerIn, soldOrder, soldRefund } from '../../trade/rights'
import { toOffer } from '../orders/as-sent'
import { traceBack } from '../orders/parcels'
import { toAsked } from './as-sent'

const activityOf = (world: World, { order }: Refund) => orderBy(world, order).activity?.kind ?? 0

function list(call: Call) {
  const { world, data } = call
  const { store, station } = sellerIn(call, 'orders')
  const words = String(data.store_name ?? '').trim()
  const found = trade(world).refunds.filter((refund) => {
    const order = orderBy(world, refund.order)
    return order.station === station && order.store === store && `${refund.sn} ${order.receiver?.phone}`.includes(words)
  })
  return mallPaged(found.reverse(), data, (refund) => ({
    ...toAsked(world, refund),
    order: { activity_type: activityOf(world, refund) },
  }))
}

const detail = (call: Call) => toAsked(call.world, soldRefund(call))

function review(call: Call) {
  const refund = soldRefund(call)
  const { status, fail_message = '', mer_delivery_user: name, mer_delivery_address: address, phone } = call.data
  if (Number(status) === 1) agree(call.world, refund, address ? { name, phone, address } : undefined)
  else turnDown(call.world, refund, fail_message)
  return saying('操作成功')
}

function confirm(call: Call) {
  takeBack(call.world, soldRefund(call))
  return saying('操作成功')
}

/** A seller may give back what its buyers may not ask for. */
const openPieces = (order: Order) =>
  order.lines
    .map((line) => ({ line: line.id, number: refundable(order, { ...line, refundable: true }) }))
    .filter(({ number }) => number > 0)

function check(call: Call) {
  const order = soldOrder(call)
  return toOffer(call.world, order, openPieces(order))
}

const chosen = (call: Call) =>
  Object.entries(call.data.refund ?? {})
    .map(([line, number]) => ({ line: Number(line), number: Number(number) }))
    .filter(({ number }) => number > 0)

const compute = (call: Call) => {
  const order = soldOrder(call)
  return {
    totalRefundPrice: yuan(
      worthOf(
        call.world,
        order,
        chosen(call).filter(({ line }) => order.lines.some(({ id }) => id === line)),
      ).amount,
    ),
  }
}

function create(call: Call) {
  const { refund_message, refund_price, mer_mark = '' } = call.data
  const refund = askRefund(call.world, soldOrder(call), 'seller', {
    pieces: chosen(call),
    amount: Number(refund_price),
    reason: refund_message,
    remark: mer_mark,
  })
  return saying('退款成功', { refund_order_id: refund.id })
}

export default operations({
  'GET server/:mer_id/refund/lst': answer<typeof getMerchantRefundsApi>(list),
  'GET server/:mer_id/refund/get/:id': answer<typeof getMerchantRefundApi>(detail),
  'GET server/:mer_id/refund/detail/:id': answer<typeof getMerchantRefundDetailApi>(detail),
  'POST server/:mer_id/refund/status/:id': answer<typeof answerRefundApi>(review),
  'POST server/:mer_id/refund/confirm/:id': answer<typeof refundConfirmApi>(confirm),
  'POST server/:mer_id/refund/mark/:id': answer<typeof refundMarkApi>((call) => {
    soldRefund(call).remark = String(call.data.mer_mark ?? '')
    return saying('备注成功')
  }),
  'GET server/:mer_id/refund/express/:id': answer<typeof getMerchantRefundExpressApi>((call) => ({
    refund: detail(call),
    express: traceBack(call.world, soldRefund(call)),
  })),
  'GET server/:mer_id/refund/check/:id': answer<typeof checkRefundApi>(check),
  'POST server/:mer_id/refund/compute': answer<typeof computeRefundApi>(compute),
  'POST server/:mer_id/refund/create': answer<typeof createRefundApi>(create),

  // The same for a post station
  'GET welfare/order/sell/refund': list,
  'GET welfare/order/refund/detail': detail,
  'POST welfare/order/refund/status': review,
  'POST welfare/order/refund/confirm': confirm,
  'GET welfare/order/refund/check': check,
  'POST welfare/order/refund/compute': compute,
  'POST welfare/order/refund/create': create,
  'GET welfare/order/refund/express': answer<typeof getStationReturnApi>((call) => {
    const refund = soldRefund(call)
    const { delivery_type, delivery_id, refundProduct } = toAsked(call.world, refund)
    return {
      order: {
        activity_type: activityOf(call.world, refund),
        delivery_name: delivery_type,
        delivery_id,
        orderProduct: refundProduct.map(({ product, refund_num }) => ({
          cart_info: product.cart_info,
          product_num: refund_num,
          product_price: product.cart_info.productAttr.price,
        })),
      },
      express: traceBack(call.world, refund),
    }
  }),
})
