// Of what the discount of an order is made.
import type { OrderCheckResult } from '@/api/mall/checkout'
import { above0, sub } from '@/infrastructure/utils/decimals'

/** What holds, by its name. */
export function discountsOf(result: OrderCheckResult) {
  const parts = [
    ['积分抵扣', result.order_total_integral_price],
    ['平台优惠金额', result.total_platform_coupon_price],
    ['店铺优惠金额', result.order_coupon_price],
    ['SVIP优惠金额', result.order_svip_discount],
  ] as const
  // What exchange points take off stands in the total only.
  const rest = parts.reduce((left, [, amount]) => sub(left, amount), Number(result.total_coupon))
  const exchanged = result.openSuperIntegral ? rest.toFixed(2) : 0
  return ([...parts, ['兑换积分抵扣', exchanged]] as const).filter(([, amount]) => above0(amount))
}
