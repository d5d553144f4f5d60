// Coupons: what is offered, who holds which, and what each is good for.
import { day, type World } from '../core/world'
import { when } from './hooks'
import {
  deny,
  isGivenUp,
  newId,
  offerBy,
  trade,
  type Coupon,
  type Offer,
  type OrderLine,
  type Product,
} from './records'

/** Goods that an offer takes something off. A store's coupons hold at its post stations, too. */
export const covers = (offer: Offer, product: Product) =>
  (!offer.store || offer.store === product.store) &&
  (!offer.products || offer.products.includes(product.id)) &&
  (!offer.category || offer.category === product.category) &&
  (!offer.stores || offer.stores.includes(product.store))

export const isMember = (world: World, person: string, at = world.now()) =>
  trade(world).memberships.some((one) => one.person === person && one.from <= at && one.until > at)

export const couponsOf = (world: World, holder: string) =>
  trade(world).coupons.filter((coupon) => coupon.holder === holder)
export const hasTaken = (world: World, holder: string | undefined, offer: Offer) =>
  trade(world).coupons.some((coupon) => coupon.holder === holder && coupon.offer === offer.id)

/** Free to be used now. */
export const isUsable = (world: World, { group, from, until }: Coupon) =>
  !group && from <= world.now() && until > world.now()

/** Somebody's coupon of this offer has been used or has run out. */
export const isSpent = (world: World, holder: string | undefined, offer: Offer) =>
  trade(world).coupons.some(
    (coupon) =>
      coupon.holder === holder && coupon.offer === offer.id && (coupon.used_at || coupon.until <= world.now()),
  )

export function takeCoupon(world: World, holder: string, id: unknown): Coupon {
  const offer = offerBy(world, id)
  if (hasTaken(world, holder, offer)) throw deny('您已领取过该优惠券')
  if (offer.left <= 0) throw deny('优惠券已领完')
  if (offer.members_only && !isMember(world, holder)) throw deny('该优惠券仅限SVIP会员领取')
  offer.left -= 1
  const coupon: Coupon = {
    id: newId(world),
    offer: offer.id,
    holder,
    from: world.now(),
    until: world.now() + offer.days * day,
  }
  trade(world).coupons.push(coupon)
  return coupon
}

const heldFor = (world: World, group: number) => trade(world).coupons.filter((coupon) => coupon.group === group)

when('paid', (world, group) => {
  for (const coupon of heldFor(world, group.id)) coupon.used_at = world.now()
})
when('closed', (world, order) => {
  for (const coupon of heldFor(world, order.group)) coupon.group = undefined
})
// A coupon comes back once the buyer has kept nothing that it has made cheaper.
for (const stage of ['refunded', 'lapsed'] as const) {
  when(stage, (world, { group }) => {
    const kept = trade(world).orders.filter((order) => order.group === group && !isGivenUp(order))
    for (const coupon of heldFor(world, group)) {
      const { store } = offerBy(world, coupon.offer)
      const helps = ({ off }: OrderLine) => (store ? off.coupon : off.platform_coupon)
      if (kept.some((order) => (!store || order.store === store) && order.lines.some(helps))) continue
      coupon.group = undefined
      coupon.used_at = undefined
    }
  })
}
