// The buyer's orders after the checkout.
import type {
  applyOrderReceiptApi,
  cancelOrderApi,
  deleteOrderApi,
  getGroupOrderDetailApi,
  getOrderCountsApi,
  getOrderDetailApi,
  getOrderExpressApi,
  getOrderListApi,
  getOrderVerifyCodeApi,
  getReviewedLineApi,
  getTradeCertificateApi,
  getUnpaidGroupsApi,
  reviewAtOnceApi,
  reviewOrderApi,
  takeOrderApi,
} from '@/api/mall/orders'
import type { InvoiceTitle } from '@/api/mall/user'
import { createHash } from 'node:crypto'
import { yuan } from '../../core/amounts'
import { matches } from '../../core/search'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { timeText } from '../../core/world'
import { codePicture } from '../../world/pictures'
import { askInvoice } from '../../trade/invoices'
import { closeGroup, kept, move, takings } from '../../trade/orders'
import {
  deny,
  groupBy,
  isPaid,
  isSold,
  isUnderWay,
  lastStages,
  ordersOf,
  reachedAt,
  storeBy,
  trade,
  type Order,
  type Stage,
} from '../../trade/records'
import { ownGroup, ownOrder } from '../../trade/rights'
import { review, reviewable } from '../../trade/reviews'
import { snapshotOf, toGroup, toOrder, toOwnPage } from './as-sent'
import { traceOf } from './parcels'

/** Paid ones, the newest first. What a post station buys has a list of its own. */
const ownOrders = ({ world, me }: Call) =>
  trade(world)
    .orders.filter((order) => order.buyer === me.user_code && !order.hidden && !order.buys_for && isPaid(order))
    .reverse()

const openGroups = ({ world, me }: Call) =>
  trade(world)
    .groups.filter(
      (group) =>
        group.buyer === me.user_code &&
        group.state === 'open' &&
        !ordersOf(world, group).some(({ buys_for }) => buys_for),
    )
    .reverse()

const tabs: Record<string, Stage> = { 0: 'to ship', 1: 'on its way', 2: 'received', 3: 'finished', 10: 'balance due' }

/** Orders that were paid together are also found by the number of their payment. */
const names = ({ world }: Call, order: Order) =>
  [
    order.sn,
    groupBy(world, order.group).sn,
    storeBy(world, order.store).name,
    ...order.lines.map(({ name }) => name),
  ].join(' ')

/** The order with a line, for its buyer. */
function lineOf(call: Call) {
  const id = Number(call.params.id)
  const order = trade(call.world).orders.find(({ lines }) => lines.some((line) => line.id === id))
  return { order: ownOrder(call, order?.id ?? 0), line: order!.lines.find((line) => line.id === id)! }
}

export default operations({
  'GET order/list': answer<typeof getOrderListApi>((call) => {
    const { status, store_name = '' } = call.data
    const found = ownOrders(call).filter(
      (order) => (!tabs[status] || order.stage === tabs[status]) && matches(names(call, order), store_name),
    )
    return mallPaged(found, call.data, (order) => toOrder(call.world, order))
  }),
  'GET order/group_order_list': answer<typeof getUnpaidGroupsApi>((call) =>
    mallPaged(openGroups(call), call.data, (group) => toGroup(call.world, group)),
  ),
  'GET order/number': answer<typeof getOrderCountsApi>((call) => {
    const orders = ownOrders(call)
    const at = (stage: Stage) => orders.filter((order) => order.stage === stage).length
    const open = trade(call.world).refunds.filter((refund) => refund.buyer === call.me.user_code && isUnderWay(refund))
    return {
      noPay: openGroups(call).length,
      noPostage: at('to ship'),
      noDeliver: at('on its way'),
      noComment: at('received'),
      refund: open.length,
      orderCount: orders.length,
      orderPrice: yuan(takings(call.world, orders)),
    }
  }),
  'GET order/detail/:id': answer<typeof getOrderDetailApi>((call) => toOwnPage(call.world, ownOrder(call))),
  'GET order/group_order_detail/:id': answer<typeof getGroupOrderDetailApi>((call) => {
    const group = ownGroup(call)
    if (group.state !== 'open') throw deny(group.state === 'paid' ? '订单已支付' : '订单已取消')
    return toGroup(call.world, group)
  }),

  'POST order/cancel/:id': answer<typeof cancelOrderApi>((call) => {
    closeGroup(call.world, ownGroup(call))
    return saying('取消成功')
  }),
  'POST order/take/:id': answer<typeof takeOrderApi>((call) => {
    const order = ownOrder(call)
    if (order.stage !== 'on its way') throw deny(reachedAt(order, 'received') ? '订单已确认收货' : '订单还未发货')
    move(call.world, order, 'received')
    return saying('操作成功')
  }),
  'POST order/del/:id': answer<typeof deleteOrderApi>((call) => {
    const order = ownOrder(call)
    // Who gives up a presell loses the deposit.
    if (order.stage === 'balance due') move(call.world, order, 'lapsed')
    if (!lastStages.some((stage) => stage === order.stage)) throw deny('订单还未完成，不能删除')
    order.hidden = true
    return saying('删除成功')
  }),
  'GET order/verify_code/:id': answer<typeof getOrderVerifyCodeApi>((call) => {
    const { code } = ownOrder(call)
    if (!code) throw deny('该订单无需核销')
    return { qrcode: codePicture(code) }
  }),
  'POST order/receipt/:id': answer<typeof applyOrderReceiptApi>((call) => {
    const order = ownOrder(call)
    if (!isSold(order)) throw deny('该订单不能开票')
    askInvoice(call.world, order, { ...call.data } as InvoiceTitle)
    return saying('申请成功')
  }),
  'POST order/express/:id': answer<typeof getOrderExpressApi>((call) => {
    const order = ownOrder(call)
    const trip = {
      arrived: reachedAt(order, 'received'),
      city: order.receiver?.city,
      goods: order.lines.map(({ name }) => `“${name}”`).join(''),
    }
    return {
      order: toOrder(call.world, order),
      express: order.parcels.map(({ type, name, number, sent_at }) => ({
        delivery_name: name,
        delivery_id: number,
        express: traceOf(call.world, { ...trip, sent_at, byCourier: type === 2 }),
      })),
    }
  }),
  'GET order/antChainDetail': answer<typeof getTradeCertificateApi>((call) => {
    const order = trade(call.world).orders.find(({ sn }) => sn === call.data.order_sn)
    const end = reachedAt(ownOrder(call, order?.id), 'finished')
    if (!order || !end) throw deny('订单完成后才能查看证书')
    const tx_hash = createHash('sha256').update(order.sn).digest('hex')
    return {
      product_name: order.lines.map(({ name }) => name).join('、'),
      merchant_name: storeBy(call.world, order.store).name,
      amount: yuan(kept(call.world, order)),
      uid: call.me.mall_uid,
      create_time: timeText(end),
      tx_hash,
      image_url: codePicture(tx_hash),
    }
  }),

  // Reviews, line by line
  'GET reply/product/:id': answer<typeof getReviewedLineApi>((call) => {
    const { line } = lineOf(call)
    if (line.reviewed) throw deny('该商品已评价')
    return { cart_info: snapshotOf(call.world, line), product_num: line.number }
  }),
  'POST reply/:id': answer<typeof reviewOrderApi>((call) => {
    const { order, line } = lineOf(call)
    const { comment = '', product_score, pics = [] } = call.data
    review(call.world, order, line.id, { text: comment, stars: Number(product_score) || 5, pictures: pics })
    return saying('评价成功')
  }),
  'POST product/oneClickEvaluation': answer<typeof reviewAtOnceApi>((call) => {
    const order = ownOrder(call, call.data.order_id)
    const lines = reviewable(order)
    if (!lines.length) throw deny('该订单不能评价')
    for (const { id } of lines)
      review(call.world, order, id, { text: call.data.content || '好评！', stars: 5, pictures: [] })
    return saying('评价成功')
  }),
})
