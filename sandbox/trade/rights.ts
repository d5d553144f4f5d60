// Who may do what. Every operation of the mall begins with one of these: it gives the record that the request names, or refuses.
import { type Call } from '../core/server'
import { operator } from '../world/people'
import {
  deny,
  groupBy,
  orderBy,
  productBy,
  refundBy,
  stationBy,
  storeBy,
  trade,
  type StaffRight,
  type Store,
} from './records'

const noRight = () => deny('您没有权限进行此操作')

// The buyer

/** The caller's own order, by the id in the path unless another is given. Orders of others are refused like missing ones. */
export function ownOrder(call: Call, id: unknown = call.params.id) {
  const order = orderBy(call.world, id)
  if (order.buyer !== call.me.user_code) throw deny('订单不存在')
  return order
}

export function ownGroup(call: Call) {
  const group = groupBy(call.world, call.params.id)
  if (group.buyer !== call.me.user_code) throw deny('订单不存在')
  return group
}

export function ownRefund(call: Call) {
  const refund = refundBy(call.world, call.params.id)
  if (refund.buyer !== call.me.user_code) throw deny('售后单不存在')
  return refund
}

// Those who sell

export const serves = (store: Store, person: string, right?: StaffRight) =>
  store.owner === person || store.staff.some((one) => one.person === person && (!right || one.rights.includes(right)))

/** The store that the request names by `mer_id`, for somebody of its staff with this right. */
export function staffedStore(call: Call, right?: StaffRight) {
  const store = storeBy(call.world, call.params.mer_id ?? call.data.mer_id)
  if (!serves(store, call.me.user_code, right)) throw noRight()
  return store
}

/** What concerns a store's money and what it is, nobody decides but its owner. */
export function ownedStore(call: Call) {
  const store = staffedStore(call)
  if (store.owner !== call.me.user_code) throw noRight()
  return store
}

/** The post station that the request names by `welfare_post_id`, for its manager. */
export function managedStation(call: Call, id: unknown = call.data.welfare_post_id) {
  const station = stationBy(call.world, id)
  if (station.manager !== call.me.user_code) throw noRight()
  return station
}

/** Who sells, by a request: the post station that it names, for its manager, or else the store, for staff with this right. */
export function sellerIn(call: Call, right: StaffRight) {
  if (!Number(call.data.welfare_post_id)) return { store: staffedStore(call, right).id, station: 0 }
  const { id, store } = managedStation(call)
  return { store, station: id }
}

export function soldOrder(
  call: Call,
  id: unknown = call.params.id ?? call.data.order_id ?? call.data.id,
  right: StaffRight = 'orders',
) {
  const order = orderBy(call.world, id)
  const { store, station } = sellerIn(call, right)
  if (order.store !== store || order.station !== station) throw deny('订单不存在')
  return order
}

export function soldRefund(call: Call) {
  const refund = refundBy(call.world, call.params.id ?? call.data.id)
  soldOrder(call, refund.order)
  return refund
}

export function keptGoods(call: Call) {
  const { store, station } = sellerIn(call, 'goods')
  return trade(call.world).products.filter(
    (product) => product.store === store && product.station === station && !product.deleted,
  )
}

export function keptProduct(call: Call, id: unknown = call.params.id ?? call.data.product_id) {
  const product = productBy(call.world, id)
  if (!keptGoods(call).includes(product)) throw deny('商品不存在')
  return product
}

// The mall's own people

/** A store that the caller has brought in. */
export function broughtStore(call: Call) {
  const store = storeBy(call.world, call.data.mer_id)
  if (store.salesman !== call.me.user_code) throw noRight()
  return store
}

export const isSalesman = ({ world, me }: Call) => trade(world).stores.some(({ salesman }) => salesman === me.user_code)

export function operate({ me }: Call) {
  if (me.user_code !== operator.user_code) throw deny('仅平台运营人员可以操作')
}
