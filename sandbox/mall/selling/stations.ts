// Post stations: their own record, and what they buy from their store.
import type {
  editStationApi,
  getLibraryApi,
  getPurchaseDetailApi,
  getPurchaseOrderListApi,
  getPurchaseRefundListApi,
  getStationApi,
  getStationPerformanceApi,
  getStationsApi,
  getUnpaidPurchaseGroupListApi,
  WelfarePost,
} from '@/api/mall/stations'
import { yuan } from '../../core/amounts'
import { matches } from '../../core/search'
import { answer, mallPaged, operations, saying, type Call, type Fields } from '../../core/server'
import { dateText, timeText, type World } from '../../core/world'
import { kept, takings } from '../../trade/orders'
import { priceOf, productsForSale, stockOf } from '../../trade/products'
import { stationPrice } from '../../trade/quotes'
import {
  deny,
  groupBy,
  isPaid,
  orderBy,
  ordersOf,
  storeBy,
  trade,
  type Order,
  type Stage,
  type Station,
} from '../../trade/records'
import { managedStation, ownOrder } from '../../trade/rights'
import { isInLibrary } from '../../trade/stations'
import { toGroup, toOrder, toOwnPage, toRefund } from '../orders/as-sent'
import { toBrief } from '../shopping/as-sent'

/**
 * The app's shape of a station. is_open is 1 or 2 rather than true or false, and location is one
 * text with the longitude first. edit also uses this shape to fill in fields that weren't sent, so
 * a field added here becomes a default there as well.
 */
const toPost = (world: World, station: Station): WelfarePost => ({
  id: station.id,
  mer_id: station.store,
  mer_name: storeBy(world, station.store).name,
  name: station.name,
  logo: station.logo,
  user_name: station.person,
  mobile: station.phone,
  is_open: station.open ? 1 : 2,
  location: `${station.longitude},${station.latitude}`,
  address: station.address,
  open_day: station.days,
  open_time: station.hours,
})

/**
 * Both checks throw before anything is written, so a refused edit leaves the station as it was.
 */
function edit(call: Call) {
  const station = managedStation(call, call.params.id)
  // What isn't sent stays.
  const sent: Fields = { ...toPost(call.world, station), ...call.data }
  // open_day is left out on purpose: here it may be the station's own days, while a sent one is
  // JSON text. The assignment below therefore looks at call.data for it.
  const { name, logo, user_name, mobile, address, is_open, location, open_time } = sent
  if (!name.trim() || !address.trim()) throw deny('请填写完整的驿站信息')
  // Eleven digits that begin with 1 and then 3 to 9, with +86 or 0086 allowed in front. The number
  // is kept as it was typed, prefix included.
  if (!/^((\+|00)86)?1[3-9]\d{9}$/.test(mobile)) throw deny('请填写正确的手机号')
  // "121.5,31.2" gives 121.5 and 31.2. Without a comma the latitude is undefined, and words become
  // NaN; both are falsy, so the spread below adds nothing and the old position stays. A coordinate
  // of exactly 0 counts as missing too.
  const [longitude, latitude] = String(location).split(',').map(Number)
  // The object is built completely before Object.assign starts. If open_day isn't valid JSON,
  // JSON.parse throws and no field has changed yet.
  Object.assign(station, {
    name,
    logo,
    person: user_name,
    phone: mobile,
    address,
    open: Number(is_open) === 1,
    hours: open_time,
    days: call.data.open_day ? JSON.parse(call.data.open_day) : station.days,
    ...(longitude && latitude ? { longitude, latitude } : {}),
  })
  return saying('更新成功')
}

/**
 * Orders that the station placed as a buyer (buys_for), as opposed to those sold through it
 * (station). The filter makes a new array in the order of the trade's own list, so callers may
 * reverse what they derive from it without disturbing that list.
 */
const bought = (call: Call) => {
  const { id } = managedStation(call)
  return trade(call.world).orders.filter((order) => order.buys_for === id && !order.hidden)
}

/**
 * A status that isn't listed gives undefined, which the purchase list below takes as "every
 * stage".
 */
const tabs: Record<string, Stage> = { 0: 'to ship', 1: 'on its way', 2: 'received', 3: 'finished' }

export default operations({
  'GET welfare/post/list': answer<typeof getStationsApi>(({ world, me }) => ({
    list: trade(world)
      .stations.filter(({ manager }) => manager === me.user_code)
      .map((station) => toPost(world, station)),
  })),
  'GET welfare/post/detail/:id': answer<typeof getStationApi>((call) =>
    toPost(call.world, managedStation(call, call.params.id)),
  ),
  'POST welfare/post/edit/:id': answer<typeof editStationApi>(edit),
  'GET welfare/post/performance': answer<typeof getStationPerformanceApi>((call) => {
    const { world, data } = call
    const { start_time, end_time } = data
    const { id } = managedStation(call)
    // Days are compared as text, with both ends included, so the bounds must come in the format
    // that dateText writes. A missing bound is open. A missing time never fits, even when there
    // are no bounds at all: what was never paid or handed over stays out.
    const isWithin = (at: number | undefined) => {
      const day = at && dateText(at)
      return !!day && (!start_time || day >= start_time) && (!end_time || day <= end_time)
    }
    const sold = trade(world).orders.filter(({ station }) => station === id)
    const worth = (orders: Order[]) => yuan(takings(world, orders))
    // An order with several pickups counts once, on the day of its last one. Whatever passes has a
    // pickup, which the list below relies on for its "!". Reversing follows the order of the
    // trade's list, not the time of pickup.
    const handed = sold.filter((order) => isWithin(order.pickups.at(-1)?.at)).reverse()
    // The figures go by different days: the total price by when the group was paid, the number and
    // the commission by when the goods were handed over. An order paid on 30 May and picked up on
    // 2 June adds to the price of May and to the number and commission of June.
    return {
      performance: {
        total_order_price: worth(sold.filter(({ group }) => isWithin(groupBy(world, group).paid_at))),
        total_order_num: handed.length,
        total_verify_commission: worth(handed),
      },
      list: mallPaged(handed, data, (order) => ({
        order_sn: order.sn,
        total_price: yuan(kept(world, order)),
        verify_time: timeText(order.pickups.at(-1)!.at),
      })).list,
    }
  }),

  'GET welfare/product/welfareProductLibrary/list': answer<typeof getLibraryApi>((call) => {
    const station = managedStation(call)
    // Goods have to be in this station's library and match the keyword as well.
    const found = productsForSale(call.world).filter(
      (product) => isInLibrary(call.world, station, product) && matches(product.name, call.data.keyword),
    )
    // price is what the station pays and ot_price the ordinary price; both start from the same
    // priceOf.
    return mallPaged(found, call.data, (product) => ({
      ...toBrief(product),
      stock: stockOf(product),
      sales: product.sales,
      price: yuan(stationPrice(priceOf(product))),
      ot_price: yuan(priceOf(product)),
      supplier_name: storeBy(call.world, product.store).name,
      attrValue: product.skus.map((sku) => ({
        unique: sku.unique,
        sku: sku.values.join(','),
        stock: sku.stock,
        image: sku.picture,
        product_id: product.id,
        type: 0,
      })),
    }))
  }),
  'GET welfare/order/purchase/list': answer<typeof getPurchaseOrderListApi>((call) => {
    const stage = tabs[call.data.status]
    // Unpaid orders never show up here, whatever the tab; groupList below has those, by their
    // groups.
    return mallPaged(
      bought(call)
        .filter((order) => isPaid(order) && (!stage || order.stage === stage))
        .reverse(),
      call.data,
      (order) => toOrder(call.world, order),
    )
  }),
  'GET welfare/order/purchase/groupList': answer<typeof getUnpaidPurchaseGroupListApi>((call) => {
    const orders = bought(call)
    // One order bought for the station is enough to list the whole group. includes compares
    // objects, not numbers, so this needs ordersOf to hand out the very records that bought found.
    const open = trade(call.world).groups.filter(
      (group) => group.state === 'open' && ordersOf(call.world, group).some((order) => orders.includes(order)),
    )
    return mallPaged(open.reverse(), call.data, (group) => toGroup(call.world, group))
  }),
  'GET welfare/order/purchase/refundList': answer<typeof getPurchaseRefundListApi>((call) => {
    const orders = bought(call)
    // A refund knows its order only by reference, so orderBy fetches the record first. Comparing
    // with orders then works by identity.
    const refunds = trade(call.world).refunds.filter(({ order }) => orders.includes(orderBy(call.world, order)))
    return mallPaged(refunds.reverse(), call.data, (refund) => toRefund(call.world, refund))
  }),
  'GET welfare/order/purchase/detail/:id': answer<typeof getPurchaseDetailApi>((call) => {
    // An order may pass ownOrder and still have been bought for another station or for none. It is
    // then refused as if it didn't exist.
    const order = ownOrder(call)
    if (order.buys_for !== managedStation(call).id) throw deny('订单不存在')
    return { ...toOwnPage(call.world, order), pay_type_text: '' }
  }),
})
