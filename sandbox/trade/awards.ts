// The award in a store's sales goes to those around the buyer, as the store has divided it.
import type {
  AwardIdentity,
  DirectorTier,
  PayoutKind,
  RegularRole,
  SentShareBenefitConfig,
  ShareholderTier,
} from '@/api/mall/store-awards'
import { invitedBy, inviters } from '../world/inviters'
import { amountOf, cents, spread, sum } from '../core/amounts'
import { slice, type World } from '../core/world'
import { agencies, regionsOf } from './agents'
import { when } from './hooks'
import { takings } from './orders'
import { boughtBy, deny, newId, orderBy, productBy, storeBy, trade, type Order, type Store } from './records'
import { pay } from './wallets'

export type AwardRole = RegularRole | ShareholderTier | DirectorTier | 'merchant_partner'

/**
 * One payout to one person out of one finished order. `order` leads back to the buyer, which is
 * how partner shares are counted. Whether `amount` was paid in rice grains or in coupons isn't
 * kept here.
 */
export interface Award {
  id: number
  store: number
  order: number
  person: string
  role: AwardRole
  amount: number
  at: number
}

/** In the order in which they are paid, with the title that the receiver reads. */
export const roles: Record<AwardRole, string> = {
  province: '省级代理奖励',
  city: '市级代理奖励',
  area: '区县代理奖励',
  superior: '直推奖励',
  indirect_superior: '间推奖励',
  post: '驿站奖励',
  selection: '选品官奖励',
  self: '消费奖励',
  merchant: '商户奖励',
  salesman: '业务员奖励',
  merchant_partner: '店铺合伙人加权分红',
  shareholder_one: '一级股东奖励',
  shareholder_two: '二级股东奖励',
  shareholder_three: '三级股东奖励',
  director_one: '董事加权分红',
  director_two: '荣誉董事加权分红',
  director_three: '全球董事加权分红',
}

export const awards = slice((): Award[] => [])
/**
 * By store id. A store without an entry gives no awards when its orders finish.
 */
const configs = slice(() => new Map<number, SentShareBenefitConfig>())
export const configOf = (world: World, { id }: Store) => configs(world).get(id)

/**
 * Evens out the three shapes in a config: `post` and `selection` keep the rate under their bare
 * name, partners, shareholders and directors have an object each, and the other roles a pair
 * ending in `_rate` and `_type`.
 */
function termsOf(config: SentShareBenefitConfig, role: AwardRole): { rate: number; type: PayoutKind } {
  if (role === 'post' || role === 'selection') return { rate: Number(config[role]), type: config[`${role}_type`] }
  if (role === 'merchant_partner' || role.startsWith('shareholder') || role.startsWith('director')) {
    // A tier that is left out counts as rate 0, so it passes the checks in `configure` and pays
    // nobody.
    const { rate = 0, type = 1 } = config[role as ShareholderTier] ?? {}
    return { rate: Number(rate), type }
  }
  const name = role as Exclude<RegularRole, 'post' | 'selection'>
  return { rate: Number(config[`${name}_rate`]), type: config[`${name}_type`] }
}

export function configure(world: World, store: Store, config: SentShareBenefitConfig) {
  const rates = (Object.keys(roles) as AwardRole[]).map((role) => termsOf(config, role).rate)
  // Put as a negation so that NaN, which a missing rate turns into, is refused as well.
  if (rates.some((rate) => !(rate >= 0 && rate <= 100))) throw deny('分配比例须在0到100之间')
  if (sum(rates) > 100) throw deny('分配比例总和不能超过100%')
  // Replaces the former division as a whole. The object is kept without a copy, so changing it
  // later would get round the checks above.
  configs(world).set(store.id, config)
}

// Who holds what

export const teamOf = (world: World, person: string) => invitedBy(world, person).map(({ user_code }) => user_code)

/** What somebody's team has bought at a store. */
export function turnoverOf(world: World, store: number, person: string) {
  const bought = boughtBy(world, teamOf(world, person))
  return takings(
    world,
    bought.filter((order) => order.store === store && !order.station),
  )
}

/**
 * Highest first, because `shareholderTier` takes the first one that fits.
 */
const shareholders = ['shareholder_three', 'shareholder_two', 'shareholder_one'] as const
/**
 * For each director tier, the tier that `num` people of the team must hold.
 */
const below = {
  director_one: 'shareholder_three',
  director_two: 'director_one',
  director_three: 'director_two',
} as const

/** The highest tier that somebody has reached by their team. */
function shareholderTier(world: World, store: number, person: string) {
  const config = configs(world).get(store)
  // Both the size of the team and its turnover have to suffice. By the sample terms, a team of 4
  // with a turnover of 1200 misses tier three (3000) and gets tier two (3 people, 1000).
  return shareholders.find((tier) => {
    const terms = config?.[tier]
    return (
      terms &&
      teamOf(world, person).length >= Number(terms.num) &&
      turnoverOf(world, store, person) >= Number(terms.performance)
    )
  })
}

/**
 * Somebody counts for their highest shareholder tier alone, but may hold several director tiers at
 * once. Those are found by asking the same of each team member one tier lower, which ends at
 * `shareholder_three`.
 */
function holdsTier(world: World, store: number, person: string, tier: ShareholderTier | DirectorTier): boolean {
  if (!(tier in below)) return shareholderTier(world, store, person) === tier
  const terms = configs(world).get(store)?.[tier]
  const needed = below[tier as DirectorTier]
  return (
    terms !== undefined &&
    teamOf(world, person).filter((one) => holdsTier(world, store, one, needed)).length >= Number(terms.num)
  )
}

export function identitiesOf(world: World, store: number, person: string): AwardIdentity[] {
  const tiers = [...shareholders, ...(Object.keys(below) as DirectorTier[])]
  // Directors come first, from the highest down, then the shareholder tier. The set names an
  // agent's category once, however many areas they have.
  return [
    ...tiers.filter((tier) => holdsTier(world, store, person, tier)).reverse(),
    ...new Set(
      agencies(world)
        .filter((agency) => agency.store === store && agency.person === person)
        .map(({ category }) => category),
    ),
  ]
}

/** One for each time that the awards out of somebody's purchases have reached `add_amount`, less those that have paid back `reduce_amount`. */
function partnerShares(world: World, store: number, person: string) {
  const { add_amount = 0, reduce_amount = 0 } = configs(world).get(store)?.merchant_partner ?? {}
  // Without an amount to reach there are no shares, and the division below would have no divisor.
  if (!Number(add_amount)) return 0
  const own = awards(world).filter((award) => award.store === store)
  const given = amountOf(own.filter(({ order }) => orderBy(world, order).buyer === person))
  const back = amountOf(own.filter((award) => award.person === person && award.role === 'merchant_partner'))
  // With 10 to add and 50 to reduce, awards of 125 from somebody's orders and 60 already paid back
  // to them make 12 - 1 = 11 shares. This can fall below zero, so `holdersOf` drops whoever has
  // none left.
  return Math.floor(given / Number(add_amount)) - (Number(reduce_amount) ? Math.floor(back / Number(reduce_amount)) : 0)
}

/** Who shares in this sale by a role, each with their weight. */
function holdersOf(world: World, order: Order, role: AwardRole): [person: string, weight: number][] {
  const { owner, salesman } = storeBy(world, order.store)
  const superior = inviters(world).get(order.buyer)
  const single: Partial<Record<AwardRole, string>> = {
    superior,
    indirect_superior: superior && inviters(world).get(superior),
    self: order.buyer,
    merchant: owner,
    salesman,
  }
  // `in` also finds a role whose person is undefined. A buyer whom nobody invited thus ends here
  // with no holder, instead of being looked up among the agencies.
  if (role in single) return single[role] ? [[single[role], 1]] : []
  if (role === 'merchant_partner') {
    // Buyers from all stores are candidates. Those without awards at this store have no shares in
    // it and are filtered out.
    const buyers = new Set(awards(world).map((award) => orderBy(world, award.order).buyer))
    return [...buyers]
      .map((person): [string, number] => [person, partnerShares(world, order.store, person)])
      .filter(([, shares]) => shares > 0)
  }
  if (/^(shareholder|director)/.test(role)) {
    // The map has an inviter once for each person they invited. Without the set they would be paid
    // as often.
    const leaders = [...new Set(inviters(world).values())]
    return leaders
      .filter((person) => holdsTier(world, order.store, person, role as ShareholderTier))
      .map((person) => [person, 1])
  }
  // Left are the regional agents, `post` and `selection`. An agency without an area covers the
  // whole store, and somebody with two that match gets two parts.
  const regions = regionsOf(order).map(({ id }) => id)
  return agencies(world)
    .filter(
      ({ store, category, area }) => store === order.store && category === role && (!area || regions.includes(area)),
    )
    .map(({ person }) => [person, 1])
}

/** Only goods that the store has marked bring one. */
const awardIn = (world: World, order: Order) =>
  sum(
    order.lines.map(({ product, sku, open }) => {
      const { more, skus } = productBy(world, product)
      return more?.is_share_benefit
        ? open * Number(skus.find(({ unique }) => unique === sku)?.more?.share_benefit_price ?? 0)
        : 0
    }),
  )

when('finished', (world, order) => {
  const config = configs(world).get(order.store)
  const all = awardIn(world, order)
  if (!config || !all || order.station || order.buys_for) return
  const given = (Object.keys(roles) as AwardRole[]).flatMap((role): Award[] => {
    const { rate, type } = termsOf(config, role)
    const holders = rate ? holdersOf(world, order, role) : []
    // The rate gives one pot for the role, which its holders divide by weight. With 24 to award
    // and a rate of 5 the pot is 1.20, so partners with 3 shares and 1 share get 0.90 and 0.30.
    const amounts = holders.length
      ? spread(
          cents((all * rate) / 100),
          holders.map(([, weight]) => weight),
        )
      : []
    return holders.flatMap(([person], at) => {
      const amount = amounts[at]!
      // A part that comes to nothing leaves neither a payment nor a record.
      if (!amount) return []
      const reason = { cause: `order ${order.id} award ${role}`, title: roles[role], note: order.sn }
      pay(world, person, type === 2 ? 'exchange coupons' : 'rice grains', amount, reason)
      return [{ id: newId(world), store: order.store, order: order.id, person, role, amount, at: world.now() }]
    })
  })
  // Added once every role is worked out, so partner shares in this sale rest on earlier awards and
  // not on its own.
  awards(world).push(...given)
  // The store pays for what was really given, one yuan for each rice grain or coupon. The part of
  // a role that nobody holds stays with it.
  const cost = amountOf(given)
  pay(world, `store ${order.store}`, 'yuan', -cost, {
    cause: `order ${order.id} award`,
    title: '商家让利',
    note: order.sn,
  })
})

/**
 * The rates add up to 79, within the limit of 100. The two upper director tiers are left out and
 * so bring nothing.
 */
const sample: SentShareBenefitConfig = {
  province_rate: 2,
  province_type: 1,
  city_rate: 3,
  city_type: 1,
  area_rate: 5,
  area_type: 1,
  superior_rate: 10,
  superior_type: 1,
  indirect_superior_rate: 5,
  indirect_superior_type: 1,
  post: 5,
  post_type: 1,
  selection: 5,
  selection_type: 1,
  self_rate: 15,
  self_type: 2,
  merchant_rate: 5,
  merchant_type: 2,
  salesman_rate: 5,
  salesman_type: 1,
  merchant_partner: { add_amount: 10, rate: 5, type: 1, reduce_amount: 50 },
  shareholder_one: { num: 2, performance: 100, rate: 3, type: 1 },
  shareholder_two: { num: 3, performance: 1000, rate: 4, type: 1 },
  shareholder_three: { num: 4, performance: 3000, rate: 5, type: 1 },
  director_one: { num: 1, rate: 2, type: 1 },
}

/** Stores that share have marked their ordinary goods for it: a twelfth of the price. */
when('opened', (world) => {
  for (const store of trade(world).stores.filter(({ shares }) => shares)) {
    // A copy for each store, as `configure` keeps the very object it is given.
    configure(world, store, structuredClone(sample))
    for (const product of trade(world).products) {
      if (product.store !== store.id || product.station || !['', 'general'].includes(product.zone)) continue
      product.more = { ...product.more, is_share_benefit: 1 }
      // A price of 120 puts 10 up for award. `awardIn` counts it because the product has been
      // marked above.
      for (const sku of product.skus) sku.more = { ...sku.more, share_benefit_price: cents(sku.price / 12) }
    }
  }
})
