// What stores and post stations do with the orders that they have sold. A request that names a post station is its manager's.
import type {
  addParcelsApi,
  changeParcelApi,
  exprTempsApi,
  getDeliveryConfigApi,
  getDeliveryPointsApi,
  getMerchantOrdersApi,
  getMerchantStatisticsApi,
  getOrderByCodeApi,
  getOrderNumberApi,
  getTurnoverApi,
  getWaybillSenderApi,
  MerchantParcel,
  orderDetailAdminApi,
  orderMarkApi,
  orderOfflinePayApi,
  orderPriceApi,
  orderPriceListApi,
  shipOrderApi,
  writeOffApi,
} from '@/api/mall/merchant-orders'
import type { markWelfareOrderApi } from '@/api/mall/orders'
import { yuan } from '../../core/amounts'
import { payBill } from '../../core/bills'
import { matches } from '../../core/search'
import { answer, mallPaged, operations, saying, type Call, type Fields } from '../../core/server'
import { dateText, day } from '../../core/world'
import { reprice, ship, takings, writeOff } from '../../trade/orders'
import { betweenSeconds } from '../../trade/periods'
import {
  deny,
  groupBy,
  isUnderWay,
  orderBy,
  reachedAt,
  stationBy,
  trade,
  type Order,
  type Parcel,
  type Stage,
} from '../../trade/records'
import { addressOf } from '../../trade/refunds'
import { sellerIn, soldOrder, staffedStore } from '../../trade/rights'
import { picture } from '../../world/pictures'
import { companyName } from '../orders/parcels'
import { toSold } from './as-sent'

/** All that the store or the post station of a request has sold, the newest first. */
function sold(call: Call) {
  const { store, station } = sellerIn(call, 'orders')
  return trade(call.world)
    .orders.filter((order) => order.stage !== 'closed' && order.store === store && order.station === station)
    .reverse()
}

const tabs: Record<string, Stage> = { 1: 'unpaid', 2: 'to ship', 3: 'on its way', 4: 'received', 5: 'finished' }

/** What an order is found by. Until it is paid, its buyer knows only the number of the payment. */
const wordsOf = ({ world }: Call, { sn, group, receiver, lines }: Order) =>
  [sn, groupBy(world, group).sn, receiver?.phone, receiver?.name, ...lines.map(({ name }) => name)].join(' ')

function list(call: Call) {
  const { status, is_verify, store_name = '' } = call.data
  // Post stations write 7 for what is to be handed over.
  const isPickup = Number(status) === 7 || (is_verify && !Number(status))
  const stage = isPickup ? 'to ship' : tabs[status]
  const found = sold(call).filter(
    (order) =>
      (!stage || order.stage === stage) &&
      (!isPickup || order.way === 'pickup') &&
      matches(wordsOf(call, order), store_name),
  )
  return mallPaged(found, call.data, (order) => toSold(call.world, order))
}

const detail = (call: Call) => toSold(call.world, soldOrder(call))

function send(call: Call) {
  const order = soldOrder(call)
  const { delivery_type, delivery_name = '', delivery_id = '', delivery_info = [], remark = '' } = call.data
  const type = Number(delivery_type) as Parcel['type']
  const parcels: MerchantParcel[] =
    type === 1 && delivery_info.length ? delivery_info : [{ delivery_name, delivery_id, remark }]
  // The waybill service and the courier of the city give numbers of their own.
  const numberOf = (parcel: MerchantParcel) =>
    type > 3 ? `QV${order.id}${type}` : type === 3 ? '' : parcel.delivery_id
  ship(
    call.world,
    order,
    parcels.map((parcel) => ({
      type,
      name: type === 3 ? '' : companyName(parcel.delivery_name),
      number: numberOf(parcel),
      remark: parcel.remark,
    })),
  )
  return saying('发货成功')
}

function mark(call: Call) {
  soldOrder(call).remark = String(call.data.remark ?? '')
  return saying('备注成功')
}

/** An order by the code that its buyer shows. */
function byCode(call: Call, code: unknown) {
  const order = trade(call.world).orders.find((one) => one.code && one.code === String(code))
  if (!order) throw deny('核销码不存在')
  const { store, station } = sellerIn(call, 'write-off')
  if (order.store === store && order.station !== station)
    throw deny(order.station ? `该订单请到${stationBy(call.world, order.station).name}核销` : '该订单请到店铺核销')
  return soldOrder(call, order.id, 'write-off')
}

const startOfDay = (ms: number) => new Date(ms).setHours(0, 0, 0, 0)
const paidAt = (call: Call, order: Order) => groupBy(call.world, order.group).paid_at

/** What a stretch of time has brought, against the one before it. */
function compare(call: Call, what: 'payPrice' | 'orderNum') {
  const { start, stop, month } = call.data
  const [from, until] = [Number(start) * 1000, Number(stop) * 1000 + 1000]
  const before = Number(month) ? new Date(from).setMonth(new Date(from).getMonth() - 1) : from - (until - from)
  const orders = sold(call)
  const figures = period(call, orders, from, until)
  const [now, then] = [figures, period(call, orders, before, from)].map((one) => Number(one[what])) as [number, number]
  const change = Math.abs(now - then)
  return {
    time: figures[what],
    increase_time: what === 'payPrice' ? yuan(change) : change,
    increase_time_status: now >= then ? (1 as const) : (0 as const),
    growth_rate: then ? yuan((change / then) * 100) : now ? '100.00' : '0.00',
  }
}

function period(call: Call, orders: Order[], from: number, until: number) {
  const within = orders.filter((order) => (paidAt(call, order) ?? 0) >= from && paidAt(call, order)! < until)
  return { payPrice: yuan(takings(call.world, within)), orderNum: within.length }
}

export default operations({
  'GET admin/:mer_id/order_list': answer<typeof getMerchantOrdersApi>(list),
  'GET welfare/order/list': list,
  'GET welfare/order/sell/list': list,
  'GET admin/:mer_id/order/:id': answer<typeof orderDetailAdminApi>(detail),
  'GET welfare/order/detail': detail,
  'GET welfare/order/sell/detail': detail,
  'POST admin/:mer_id/mark/:id': answer<typeof orderMarkApi>(mark),
  'POST welfare/order/mark': answer<typeof markWelfareOrderApi>(mark),
  'POST admin/:mer_id/delivery/:id': answer<typeof shipOrderApi>(send),
  'POST welfare/order/sell/delivery': send,

  'POST admin/:mer_id/price/:id': answer<typeof orderPriceApi>((call) => {
    const { total_price, coupon_price, pay_postage } = call.data
    reprice(call.world, soldOrder(call), {
      goods: Number(total_price),
      coupon: Number(coupon_price),
      freight: Number(pay_postage),
    })
    return saying('改价成功')
  }),
  'POST admin/:mer_id/order/offline': answer<typeof orderOfflinePayApi>((call) => {
    if (!payBill(call.world, `mall-${soldOrder(call).group}`)) throw deny('订单已支付')
    return saying('确认成功')
  }),
  'GET admin/:mer_id/delivery_config': answer<typeof getDeliveryConfigApi>((call) => {
    staffedStore(call, 'orders')
    return { tovex_serve_dump: 1, delivery_status: 1 }
  }),
  'GET admin/:mer_id/delivery_options': answer<typeof getDeliveryPointsApi>((call) => {
    const { id, name, address } = staffedStore(call, 'orders')
    const stations = trade(call.world).stations.filter(({ store }) => store === id)
    return [
      { value: `store ${id}`, label: `${name}（${address}）` },
      ...stations.map((one) => ({ value: `station ${one.id}`, label: one.name })),
    ]
  }),
  'GET store/expr/temps': answer<typeof exprTempsApi>(({ data: { com } }) => ({
    data: ['一联单', '二联单'].map((title, at) => ({
      temp_id: `${com}-${at + 1}`,
      title,
      pic: picture(
        `posters/package.svg?text=${encodeURIComponent(companyName(com))}&note=${encodeURIComponent(title)}`,
      ),
    })),
  })),
  'GET admin/:mer_id/mer_form': answer<typeof getWaybillSenderApi>((call) => {
    const { name, phone, address } = addressOf(call.world, { store: staffedStore(call, 'orders').id, station: 0 })
    return { mer_from_name: name, mer_from_tel: phone, mer_from_addr: address }
  }),
  'POST admin/:mer_id/addReissue/:id': answer<typeof addParcelsApi>((call) => {
    const order = soldOrder(call)
    const added: MerchantParcel[] = call.data.delivery_info ?? []
    if (!reachedAt(order, 'on its way')) throw deny('订单还未发货')
    if (!added.length || added.some(({ delivery_id }) => !delivery_id)) throw deny('请填写快递单号')
    order.parcels.push(
      ...added.map(({ delivery_name, delivery_id, remark = '' }) => ({
        type: 1 as const,
        name: companyName(delivery_name),
        number: delivery_id,
        remark,
        sent_at: call.world.now(),
      })),
    )
    return saying('添加成功')
  }),
  'POST admin/:mer_id/update/express/:id': answer<typeof changeParcelApi>((call) => {
    const { old_delivery_id, delivery_name, delivery_id, remark = '' } = call.data
    const parcel = soldOrder(call).parcels.find(({ number }) => number === old_delivery_id)
    if (!parcel) throw deny('包裹不存在')
    if (!delivery_id) throw deny('请填写快递单号')
    Object.assign(parcel, { name: companyName(delivery_name), number: delivery_id, remark })
    return saying('修改成功')
  }),

  // At the counter
  'GET verifier/:mer_id/order/:code': answer<typeof getOrderByCodeApi>((call) =>
    toSold(call.world, byCode(call, call.params.code)),
  ),
  'GET welfare/post/orderDetail': (call) => toSold(call.world, byCode(call, call.data.verify_code)),
  'POST verifier/:mer_id/:id': answer<typeof writeOffApi>((call) => {
    const { verify_code, data = [] } = call.data
    writeOff(
      call.world,
      soldOrder(call, call.params.id, 'write-off'),
      String(verify_code),
      data.map(({ id, num }: Fields) => ({ line: id, number: num })),
    )
    return saying('核销成功')
  }),
  'POST welfare/post/verifyOrder': (call) => {
    writeOff(call.world, soldOrder(call), String(call.data.verify_code))
    return saying('核销成功')
  },

  // Figures
  'GET admin/:mer_id/statistics': answer<typeof getMerchantStatisticsApi>((call) => {
    const orders = sold(call)
    const at = (stage: Stage) => orders.filter((order) => order.stage === stage).length
    const today = startOfDay(call.world.now())
    const refunds = trade(call.world).refunds.filter(
      (refund) => isUnderWay(refund) && orders.includes(orderBy(call.world, refund.order)),
    )
    return {
      order: {
        unpaid: at('unpaid'),
        unshipped: at('to ship'),
        untake: at('on its way'),
        unevaluate: at('received'),
        refund: refunds.length,
      },
      data: {
        today: period(call, orders, today, today + day),
        yesterday: period(call, orders, today - day, today),
        month: period(call, orders, new Date(today).setDate(1), today + day),
      },
    }
  }),
  'GET admin/:mer_id/pay_price': answer<typeof getTurnoverApi>((call) => compare(call, 'payPrice')),
  'GET admin/:mer_id/pay_number': answer<typeof getOrderNumberApi>((call) => compare(call, 'orderNum')),
  'GET admin/:mer_id/order_price': answer<typeof orderPriceListApi>((call) => {
    const paidOn = (order: Order) => dateText(paidAt(call, order)!)
    const fits = betweenSeconds(call.data)
    const paid = sold(call).filter((order) => {
      const at = paidAt(call, order)
      return at && fits({ at })
    })
    const days = [...new Set(paid.map(paidOn))].sort().reverse()
    return mallPaged(days, call.data, (date) => {
      const own = paid.filter((order) => paidOn(order) === date)
      return { day: date, total: own.length, pay_price: yuan(takings(call.world, own)) }
    }).list
  }),
})
