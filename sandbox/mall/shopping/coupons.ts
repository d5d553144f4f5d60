// Coupons: on offer, and the user's own.
import type {
  getCouponCentreApi,
  getMyCouponsApi,
  getProductCouponsApi,
  getStoreCouponsApi,
  receiveCouponApi,
} from '@/api/mall/products'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { couponsOf, covers, isSpent, takeCoupon } from '../../trade/coupons'
import { storeBy, trade, type Coupon, type Offer } from '../../trade/records'
import { kindOf, toCoupon, toHeld } from './as-sent'

/** What somebody has used up is no offer for them. */
export const offers = ({ world, viewer }: Call, fits: (offer: Offer) => boolean) =>
  trade(world)
    .offers.filter((offer) => offer.left > 0 && fits(offer) && !isSpent(world, viewer?.user_code, offer))
    .map((offer) => toCoupon(world, offer, viewer?.user_code))

/**
 * A coupon with a group is 1, even after its time has run out. Without one it is 0 while `until`
 * lies ahead, and 2 from that very moment on.
 */
const stateOf = ({ world }: Call, { group, until }: Coupon) => (group ? 1 : until > world.now() ? 0 : 2)

export default operations({
  'GET coupon/product': answer<typeof getProductCouponsApi>((call) => {
    // Several ids come as one text: "12,15" becomes 12 and 15.
    const ids = String(call.data.ids).split(',').map(Number)
    const goods = trade(call.world).products.filter(({ id }) => ids.includes(id))
    // One covered product among those asked for is enough. Offers of a store are left out here and
    // have their own request below.
    return offers(call, (offer) => !offer.store && goods.some((product) => covers(offer, product)))
  }),
  'GET coupon/store/:id': answer<typeof getStoreCouponsApi>((call) =>
    offers(call, ({ store }) => store === Number(call.params.id)),
  ),
  'GET coupon/getlst': answer<typeof getCouponCentreApi>((call) => {
    // The empty text means every kind and needs its own test: `Number('')` is 0, which is itself a
    // kind, so the comparison alone would show only that one.
    const { type = '' } = call.data
    return mallPaged(
      offers(call, (offer) => type === '' || kindOf(offer) === Number(type)),
      call.data,
    )
  }),
  'POST coupon/receive/:id': answer<typeof receiveCouponApi>(({ world, me, params }) => {
    takeCoupon(world, me.user_code, params.id)
    return saying('领取成功')
  }),
  'GET coupon/list': answer<typeof getMyCouponsApi>((call) => {
    const { world, me, data } = call
    // Compares two yes-or-no answers: a `statusTag` of 1 gives the coupons in state 0, and
    // anything else gives states 1 and 2 together.
    const own = couponsOf(world, me.user_code).filter(
      (coupon) => (stateOf(call, coupon) === 0) === (Number(data.statusTag) === 1),
    )
    // Reversing in place is harmless to the records, because the filter above made a new array.
    return mallPaged(own.reverse(), data, (coupon) => {
      const held = toHeld(world, coupon)
      // An offer that belongs to no store has nothing to look up, so its `merchant` stays
      // undefined.
      const store = held.mer_id ? storeBy(world, held.mer_id) : undefined
      return {
        ...held,
        coupon_id: coupon.offer,
        status: stateOf(call, coupon),
        merchant: store && { mer_avatar: store.logo, mer_name: store.name },
      }
    })
  }),
})
