// The sums of an order whose price its seller changes.
import type { MerchantOrder } from '@/api/mall/merchant-orders'
import { add, sub } from '@/infrastructure/utils/decimals'

/** "0", "12", "0.5", "12.30"; no sign, no idle zero in front. */
export const isAmount = (text: string) => /^(?:0|[1-9]\d*)(?:\.\d{1,2})?$/.test(text)

type Sums = Pick<MerchantOrder, 'total_price' | 'pay_postage' | 'coupon_price' | 'integral_price' | 'svip_discount'>

/** What follows from the two sums that can be changed. */
export function priceFigures({
  total_price,
  pay_postage,
  coupon_price,
  integral_price,
  svip_discount,
}: Sums): [name: string, value: string][] {
  const off = add(coupon_price, svip_discount)
  // "12." while it is being typed
  const full = add(parseFloat(String(total_price)) || 0, parseFloat(String(pay_postage)) || 0)
  return [
    ['实际支付金额', sub(sub(full, off), integral_price).toFixed(2)],
    ...(off > 0 ? [['优惠金额', off.toFixed(2)] as [string, string]] : []),
    ...(Number(integral_price) > 0 ? [['积分抵扣', Number(integral_price).toFixed(2)] as [string, string]] : []),
  ]
}
