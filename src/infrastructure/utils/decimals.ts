// Exact arithmetic for money: here 0.1 + 0.2 is 0.3. Takes numbers and texts; what is empty counts as 0.
import Decimal from 'decimal.js-light'

type Value = number | string | null | undefined

const exact = (value: Value) => new Decimal(value || 0)

export const add = (a: Value, b: Value) => exact(a).plus(exact(b)).toNumber()
export const sub = (a: Value, b: Value) => exact(a).minus(exact(b)).toNumber()
export const mul = (a: Value, b: Value) => exact(a).times(exact(b)).toNumber()
export const div = (a: Value, b: Value) => exact(a).div(exact(b)).toNumber()
/** With two decimals. Half a cent counts up: `(665.435).toFixed(2)` is 665.43. */
export const toCents = (value: Value) => exact(value).toFixed(2)
/** All of its digits, where a small number would write itself as 1.2e-7. A text stays as it is. */
export const plainText = (value: number | string) => (typeof value === 'string' ? value : exact(value).toFixed())
export const above0 = (value: Value) => Number(value) > 0

/** Long fractions are folded: 2.000123456 reads 2.0{5}456, with the number of digits left out in the braces. */
export function compactDecimal(value: number | string) {
  const text = plainText(value)
  const [whole, decimals = ''] = text.split('.')
  return decimals.length > 4 ? `${whole}.${decimals[0]}{${decimals.length - 4}}${decimals.slice(-3)}` : text
}

/** 9999, 1.23万. Cut and not rounded, so that nobody seems to have more than they do. */
export const formatTicketAmount = (value: number | string) =>
  Number(value) >= 10_000 ? `${Math.trunc(Number(value) / 100) / 100}万` : compactDecimal(value)
