// The most that can be asked for some pieces of an order line.
import type { RefundApplyInfo } from '@/api/mall/orders'
import { add, div, mul, toCents } from '@/infrastructure/utils/decimals'

type Worth = Pick<RefundApplyInfo, 'total_refund_price' | 'postage_price'>

/** All pieces take the sums as they are; fewer take their share, of the freight in whole cents for each. */
export function ceilingOf({ total_refund_price: goods, postage_price: freight }: Worth, all: number, wanted = all) {
  if (wanted === all) return toCents(add(goods, freight))
  return toCents(add(div(mul(goods, wanted), all), mul(toCents(div(freight, all)), wanted)))
}
