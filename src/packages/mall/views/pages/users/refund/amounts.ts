// The most that can be asked for some pieces of an order line.
import type { RefundApplyInfo } from '@/api/mall/orders'
import { add, div, mul } from '@/infrastructure/utils/decimals'

type Worth = Pick<RefundApplyInfo, 'total_refund_price' | 'postage_price'>

/** All pieces take the sums as they are; fewer take their share, of the freight in whole cents for each. */
export function ceilingOf({ total_refund_price: goods, postage_price: freight }: Worth, all: number, wanted = all) {
  if (wanted === all) return add(goods, freight).toFixed(2)
  return add(mul(div(goods, all), wanted), mul(div(freight, all).toFixed(2), wanted)).toFixed(2)
}
