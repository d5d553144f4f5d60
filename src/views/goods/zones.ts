// Goods lie in zones that differ in what buying earns, and in who sells them.
import type { ProductDetail, ZoneType } from '@/api/mall/shared'
import { above0 } from '@/infrastructure/utils/decimals'
import type { ProductSelect } from './skus'

/** Sold by a post station of the store, not by the store itself. */
export const isOfStation = ({ zone_type }: Pick<ProductDetail, 'zone_type'>) =>
  zone_type === 'welfare' || zone_type === 'welfare_self'

/** Points of its store come with what is sold in these; exchange coupons come with the rest. */
export const earnsPoints = (zone: ZoneType) => ['hot', 'premium', 'exchange'].includes(zone)

/** What the price brings along, as labels. Under a welfare title goods earn nothing more; a campaign has its own kind of gain. */
export function perksOf(product: ProductDetail, select: ProductSelect, title = '', campaign = false): string[] {
  const {
    zone_type,
    max_integral,
    contribution,
    ticket,
    mer_labels_data,
    delivery_free,
    sc_product_type,
    max_share_benefit_price,
  } = product
  const inPoints = !title && above0(max_integral) && `积分最高可抵扣${max_integral}元`
  const gains = campaign
    ? [inPoints, !title && above0(contribution) && `预计赠送${contribution}个共献值`]
    : earnsPoints(zone_type)
      ? [
          above0(select.consume_points) && `预计赠送${select.consume_points}消费积分`,
          zone_type === 'exchange' && above0(select.super_integral) && `兑换积分最多抵扣${select.super_integral}`,
        ]
      : [
          inPoints,
          !title && zone_type !== 'welfare' && above0(ticket) && `预计赠送${Number(ticket).toFixed(2)}兑换券`,
          ...mer_labels_data,
        ]
  return [
    ...gains,
    delivery_free === 1 && sc_product_type !== 1 && '包邮',
    above0(max_share_benefit_price) && `折扣总额${max_share_benefit_price}`,
  ].filter((text) => typeof text === 'string')
}
