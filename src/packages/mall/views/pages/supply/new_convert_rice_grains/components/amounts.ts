// How the coupon pages write rates and amounts.
import type { Amount } from '@/api/shared'
import { plainText } from '@/infrastructure/utils/decimals'

/** Long fractions are folded: 2.000123456 reads 2.0{5}456, with the number of digits left out in the braces. */
export function compactDecimal(value: Amount) {
  const text = plainText(value)
  const [whole, decimals = ''] = text.split('.')
  return decimals.length > 4 ? `${whole}.${decimals[0]}{${decimals.length - 4}}${decimals.slice(-3)}` : text
}

/** 9999, 1.23万. Cut and not rounded, so that nobody seems to have more than they do. */
export const formatTicketAmount = (value: Amount) =>
  Number(value) >= 10_000 ? `${Math.trunc(Number(value) / 100) / 100}万` : compactDecimal(value)

/** Whole coupons. */
export const formatTicketCount = (value: Amount) =>
  Number(value) >= 10_000 ? formatTicketAmount(value) : String(Math.trunc(Number(value)))

/** So many percent of what can be exchanged, in whole coupons; empty for none. */
export const partOf = (most: number, percent: number) => (percent ? String(Math.floor((most * percent) / 100)) : '')
