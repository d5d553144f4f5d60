// Everything that happens to exchange coupons, as the market tells it: gifts to somebody, and exchanges into rice grains.
import { createHash } from 'node:crypto'
import { cents } from '../core/amounts'
import type { World } from '../core/world'
import { accounts } from '../world/people'
import { crowd, crowdTrades, type Holder } from './coupon-crowd'
import { couponExchanges, couponRate, netOf } from './coupon-market'
import { trade } from './records'
import { balanceOf } from './wallets'

export interface CouponTrade {
  id: number
  /** Among those of its kind. */
  number: number
  uid: number
  kind: 'gift' | 'exchange'
  title: string
  coupons: number
  rate: number
  /** Rice grains. */
  money: number
  at: number
}

const titles = { gift: '购物赠送兑换券', exchange: '兑换券兑出' }
type Told = Omit<CouponTrade, 'number' | 'rate' | 'money'>

/** The newest first. */
export function couponTrades(world: World): CouponTrade[] {
  const uids = new Map(accounts(world).map(({ user_code, mall_uid }) => [user_code, mall_uid]))
  const gifts = trade(world).ledger.filter(
    ({ money, amount, account }) => money === 'exchange coupons' && amount > 0 && uids.has(account),
  )
  // The first exchanges are told no more. Among the newest trades there are two of most numbers, one of each kind.
  const made = { gift: 0, exchange: 870 }
  return [
    ...gifts.map(({ account, amount, ...one }): Told => ({
      ...one,
      uid: uids.get(account)!,
      kind: 'gift',
      coupons: amount,
    })),
    ...couponExchanges(world)
      .filter(({ person }) => uids.has(person))
      .map(({ person, ...one }): Told => ({
        ...one,
        uid: uids.get(person)!,
        kind: 'exchange',
        title: titles.exchange,
      })),
    ...crowdTrades(world).map((one): Told => ({ ...one, title: titles[one.kind] })),
  ]
    .sort((a, b) => a.at - b.at || a.id - b.id)
    .map((one) => {
      const rate = couponRate(world, one.at)
      made[one.kind] += 1
      return {
        ...one,
        number: made[one.kind],
        rate,
        money: one.kind === 'gift' ? cents(one.coupons * rate) : netOf(one.coupons, rate),
      }
    })
    .reverse()
}

/** The chain takes a minute to confirm a trade. */
export const isOnChain = (world: World, { at }: CouponTrade) => world.now() - at >= 60_000
/** The hash of a trade on the chain. */
export const chainHash = ({ id }: CouponTrade) => createHash('sha256').update(`coupon trade ${id}`).digest('hex')

/** Everybody who has some, the most first. */
export const couponHolders = (world: World): Holder[] =>
  [
    ...accounts(world).map(({ mall_uid: uid, nickname, avatar, user_code }) => ({
      uid,
      nickname,
      avatar,
      coupons: balanceOf(world, user_code, 'exchange coupons'),
    })),
    ...crowd(world),
  ]
    .filter(({ coupons }) => coupons > 0)
    .sort((one, other) => other.coupons - one.coupons)
