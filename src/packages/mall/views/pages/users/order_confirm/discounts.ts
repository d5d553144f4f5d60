// Of what the discount of an order is made.
import type { OrderCheckResult } from '@/api/mall/checkout'
import { above0, sub } from '@/infrastructure/utils/decimals'

/** What holds, by its name. The server names no sum for exchange points: their part is what is left of the total. */
export function discountsOf(result: OrderCheckResult, exchangePoints: number) {
  const named = [
    ['积分抵扣', result.order_total_integral_price],
    ['平台优惠金额', result.total_platform_coupon_price],
    ['店铺优惠金额', result.order_coupon_price],
    ['SVIP优惠金额', result.order_svip_discount],
  ] as const
  const rest = named.reduce((left, [, amount]) => sub(left, amount), Number(result.total_coupon))
  const all = [...named, [exchangePoints ? '兑换积分抵扣' : '其他优惠', rest.toFixed(2)]] as const
  return all.filter(([, amount]) => above0(amount))
}
