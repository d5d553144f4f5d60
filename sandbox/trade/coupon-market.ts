// What an exchange coupon is worth in rice grains, and how it becomes some. It uses up credit.
import { cents } from '../core/amounts'
import { day, slice, type World } from '../core/world'
import { deny, newId } from './records'
import { balanceOf, pay } from './wallets'

/** Rises slowly, in waves of hours and weeks. */
export function couponRate(world: World, at = world.now()) {
  const days = (at - Date.UTC(2026, 0, 1)) / day
  return Math.round((0.8 + days * 0.0004 + Math.sin(days * 6) * 0.006 + Math.sin(days / 4) * 0.02) * 10_000) / 10_000
}

export interface CouponExchange {
  id: number
  person: string
  coupons: number
  rate: number
  money: number
  balance: number
  at: number
}

/** The newest last. */
export const couponExchanges = slice((): CouponExchange[] => [])

/** Percent of what a coupon brings. */
export const exchangeFee = 3
/** The rice grains that coupons bring once it is taken off. */
export const netOf = (coupons: number, rate: number) => cents(coupons * rate * (1 - exchangeFee / 100))
/** With as many decimals everywhere, so that rates can be compared at a glance. */
export const rateText = (rate: number) => rate.toFixed(4)

/** The most coupons that somebody can exchange now. */
export const exchangeable = (world: World, person: string) =>
  Math.floor(
    Math.min(balanceOf(world, person, 'exchange coupons'), balanceOf(world, person, 'credit') / couponRate(world)),
  )

export function exchangeCoupons(world: World, person: string, coupons: number) {
  if (!Number.isInteger(coupons) || coupons < 1) throw deny('请输入正确的兑出数量')
  if (coupons > exchangeable(world, person)) throw deny('超出可兑出数量')
  const id = newId(world)
  const rate = couponRate(world)
  const money = netOf(coupons, rate)
  const reason = {
    cause: `coupon exchange ${id}`,
    title: '兑换券兑出',
    note: `${coupons} 张，汇率 ${rateText(rate)}，手续费 ${exchangeFee}%`,
  }
  pay(world, person, 'exchange coupons', -coupons, reason)
  pay(world, person, 'credit', -cents(coupons * rate), reason)
  pay(world, person, 'rice grains', money, reason)
  couponExchanges(world).push({
    id,
    person,
    coupons,
    rate,
    money,
    balance: balanceOf(world, person, 'rice grains'),
    at: world.now(),
  })
}
