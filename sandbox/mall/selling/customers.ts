// The customers of a store, and those of them who are its agents.
import type {
  AgencyCategory,
  CityArea,
  CustomerKind,
  deleteShareBenefitAgencyApi,
  getCustomerAgenciesApi,
  getCustomerCouponsApi,
  getCustomerOrdersApi,
  getStoreAgentsApi,
  getStoreCustomersApi,
  setShareBenefitAgencyApi,
  ShareBenefitAgency,
} from '@/api/mall/store-customers'
import { sum, yuan } from '../../core/amounts'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { dateText, pick, timeText, type World } from '../../core/world'
import { agencies, type Agency } from '../../trade/agents'
import { kept, takings } from '../../trade/orders'
import { deny, groupBy, isPaid, newId, offerBy, piecesIn, trade } from '../../trade/records'
import { ownedStore, staffedStore } from '../../trade/rights'
import { accounts, personBy } from '../../world/people'
import { regionsBelow } from '../../world/regions'
import { gradeOf } from '../account/grades'
import { toHeld } from '../shopping/as-sent'
import { userOf } from '../users'

/** A region with those above it. Their numbers begin alike. */
function areaOf(id: number) {
  // Goes down from 0, taking on each level the region whose number begins the wanted one. If the
  // numbers were 44, 4403 and 440305, the last would be reached through the first two, and each
  // step would become the parent of the next.
  let area: CityArea | undefined
  for (let above = 0; above !== id;) {
    const next = regionsBelow(above).find((region) => String(id).startsWith(String(region.id)))
    // An unknown number ends here instead of failing on next.name. The appointment below takes
    // undefined to mean that no region was chosen.
    if (!next) return undefined
    area = { name: next.name, parent: area }
    above = next.id
  }
  // For 0 the loop doesn't run and this is undefined, which suits agencies without a region.
  return area
}

/** Post stations that buy their stock are no customers. */
const boughtAt = (world: World, store: number) =>
  trade(world).orders.filter(
    (order) => order.store === store && !order.station && !order.buys_for && isPaid(order) && order.stage !== 'lapsed',
  )

/** How somebody comes to the mall. */
const kindOf = (person: string) =>
  pick<CustomerKind>(['app', 'wechat', 'app', 'routine', 'h5', 'pc'], `${person} comes by`)

/**
 * Customers aren't stored: they are worked out from the store's paid orders at each call, and
 * those whose first order is the latest come first.
 */
export function customersOf(world: World, store: number) {
  const orders = boughtAt(world, store)
  return accounts(world)
    .flatMap((person) => {
      const own = orders.filter((order) => order.buyer === person.user_code)
      // People without an order drop out through the empty array, so own[0] is there. Taking it as
      // the first purchase relies on orders being kept oldest first.
      return own.length ? [{ person, orders: own, since: own[0]!.history[0]!.at }] : []
    })
    .sort((one, other) => other.since - one.since)
}

/** The customer whom the request names. Whoever has bought nothing is none of the store's. */
function customerOf(call: Call) {
  const store = staffedStore(call)
  const person = personBy(call.world, 'mall_uid', call.data.uid)
  // People are compared by identity, so personBy and accounts have to hand out the same objects.
  if (!person || !customersOf(call.world, store.id).some((one) => one.person === person))
    throw deny('该用户不是本店客户')
  return { store, person }
}

/** Only stores that share their gain have agents. */
function sharingStore(call: Call, store = staffedStore(call)) {
  // Callers that change something pass a store from ownedStore; the others get staffedStore by
  // default.
  if (!store.shares) throw deny('店铺未开通代理授权')
  return store
}

const toAgency = (world: World, { id, person, category, area }: Agency): ShareBenefitAgency => {
  const user = userOf(world, person)
  return {
    id,
    uid: user.uid,
    category,
    cityArea: areaOf(area),
    user,
    vip_name: gradeOf(world, person).brokerage_name,
  }
}

function appoint(call: Call) {
  const { world, data } = call
  const store = sharingStore(call, ownedStore(call))
  // Throws unless the person has a paid order at this store, so an agent is a customer first.
  const { person } = customerOf(call)
  // The cast checks nothing at run time; the two lists below do.
  const category = data.category as AgencyCategory
  const hasRegion = ['province', 'city', 'area'].includes(category)
  if (!hasRegion && !['post', 'selection'].includes(category)) throw deny('代理类型不存在')
  // Agencies without a region get 0, so that the comparison of areas below holds for them too.
  const area = hasRegion ? Number(data.city_area_id) : 0
  // A missing id is caught as well: areaOf gives undefined for 0, whose loop doesn't run, and for
  // NaN, since no region's number begins that text.
  if (hasRegion && !areaOf(area)) throw deny('请选择代理区域')
  const all = agencies(world)
  const same = all.filter((one) => one.store === store.id && one.category === category && one.area === area)
  // Asked before the region is, so that somebody appointed twice reads about their own agency and
  // not that the region is taken.
  if (same.some((one) => one.person === person.user_code)) throw deny('该用户已是此代理')
  // Within a store, a region has one agent for each category. Post and selection agencies aren't
  // limited: a second person may be appointed, though the same one may not.
  if (hasRegion && same.length) throw deny('该区域已有代理')
  // Changes the world's own list. The newest goes to the front, and the lists below keep that
  // order.
  all.unshift({ id: newId(world), store: store.id, person: person.user_code, category, area })
}

export default operations({
  'GET h5/merchant/getUserList': answer<typeof getStoreCustomersApi>((call) => {
    const { world, data } = call
    // A missing nickname becomes the empty text, which every name includes. The user type is no
    // field of the account but comes from kindOf, so the filter has to ask the same function.
    const found = customersOf(world, staffedStore(call).id).filter(
      ({ person }) =>
        person.nickname.includes(data.nickname ?? '') &&
        (!data.user_type || kindOf(person.user_code) === data.user_type),
    )
    return mallPaged(found, data, ({ person, orders, since }) => ({
      uid: person.mall_uid,
      nickname: person.nickname,
      avatar: person.avatar,
      phone: person.mobile,
      create_time: dateText(since),
      pay_num: orders.length,
      pay_price: yuan(takings(world, orders)),
    }))
  }),
  'GET h5/merchant/getUserConsumeList': answer<typeof getCustomerOrdersApi>((call) => {
    const { store, person } = customerOf(call)
    // The reversal works on the fresh array that filter returns, so the world's orders keep their
    // order.
    const orders = boughtAt(call.world, store.id)
      .filter(({ buyer: by }) => by === person.user_code)
      .reverse()
    // total_price adds up the lines, so 2 pieces at 1500 and 1 at 700 make 3700 before yuan
    // formats it. pay_price comes from kept and may differ. The paid_at can be relied on because
    // boughtAt leaves out orders that isPaid rejects.
    return mallPaged(orders, call.data, (order) => ({
      order_id: order.id,
      real_name: order.receiver?.name ?? person.nickname,
      total_num: piecesIn(order.lines),
      total_price: yuan(sum(order.lines.map(({ price, number }) => price * number))),
      pay_price: yuan(kept(call.world, order)),
      pay_time: timeText(groupBy(call.world, order.group).paid_at!),
    }))
  }),
  'GET h5/merchant/getUserCouponList': answer<typeof getCustomerCouponsApi>((call) => {
    const { store, person } = customerOf(call)
    // A coupon names its offer and not its store, so the store is found through the offer.
    const held = trade(call.world).coupons.filter(
      ({ holder, offer }) => holder === person.user_code && offerBy(call.world, offer).store === store.id,
    )
    // The times stand after the spread so that they replace fields of the same name from toHeld.
    return mallPaged(held, call.data, (coupon) => ({
      ...toHeld(call.world, coupon),
      use_time: timeText(coupon.used_at),
      start_time: dateText(coupon.from),
      end_time: dateText(coupon.until),
    }))
  }),

  'GET h5/merchant/getshareBenefitAgencyList': answer<typeof getStoreAgentsApi>((call) => {
    const { world, data } = call
    const store = sharingStore(call)
    const rows = agencies(world)
      .filter((agency) => agency.store === store.id)
      .map((agency) => toAgency(world, agency))
    // A uid has to match exactly, and a missing one or 0 lets everybody through. The keyword looks
    // within the uid and not the name: 12 finds 1204 as well as 3120.
    return mallPaged(
      rows.filter(
        ({ uid }) => (!Number(data.uid) || uid === Number(data.uid)) && String(uid).includes(data.keyword ?? ''),
      ),
      data,
    )
  }),
  'GET h5/merchant/getUserShareBenefitAgencyList': answer<typeof getCustomerAgenciesApi>((call) => {
    const { store, person } = customerOf(call)
    return agencies(call.world)
      .filter((one) => one.store === store.id && one.person === person.user_code)
      .map((one) => toAgency(call.world, one))
  }),
  'POST h5/merchant/setShareBenefitAgency': answer<typeof setShareBenefitAgencyApi>((call) => {
    appoint(call)
    return saying('保存成功')
  }),
  'POST h5/merchant/deleteShareBenefitAgency': answer<typeof deleteShareBenefitAgencyApi>((call) => {
    const store = sharingStore(call, ownedStore(call))
    const all = agencies(call.world)
    const person = personBy(call.world, 'mall_uid', Number(call.data.uid))?.user_code
    // The id alone isn't enough: store and person have to fit too, so an agency of another store
    // is reported as already cancelled. An unknown uid leaves person undefined, which ends the
    // same way.
    const at = all.findIndex(
      (one) => one.id === Number(call.data.agency_id) && one.store === store.id && one.person === person,
    )
    if (at < 0) throw deny('代理已取消')
    all.splice(at, 1)
    return saying('取消成功')
  }),
})
