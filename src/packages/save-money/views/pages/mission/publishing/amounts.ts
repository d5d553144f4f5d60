// What a publisher pays, as the server reckons it: the fee comes on top, the sum is rounded to a tenth of a cent, which is cut off.
import type { Amount } from '@/api/shared'
import { add, div, mul, sub } from '@/infrastructure/utils/decimals'

/** "11.00"; nothing when there is nothing to pay. `fee` is per cent. */
export function computeTaskPayment(quantity: Amount, price: Amount, fee: Amount) {
  const amount = mul(mul(price, quantity), add(1, div(fee, 100)))
  const cents = Math.floor(Math.round(mul(amount, 1000)) / 10)
  return cents > 0 ? (cents / 100).toFixed(2) : ''
}

interface Priced {
  unit_price: Amount
  remaining_num: number
}

/** More places at the same price, or a higher price for the places that are left. */
export const computeTopUpPayment = {
  add: (quantity: Amount, { unit_price }: Priced, fee: Amount) => computeTaskPayment(quantity, unit_price, fee),
  raise: (price: Amount, { unit_price, remaining_num }: Priced, fee: Amount) =>
    computeTaskPayment(remaining_num, Math.max(0, sub(price, unit_price)), fee),
}
