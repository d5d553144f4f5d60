// What the pages of a store tell about it, all in the same way.
import type { StoreCard, StoreName } from '@/api/mall/shared'

export const kindOf = ({ type_name, is_trader }: Pick<StoreName, 'type_name' | 'is_trader'>) =>
  type_name || (is_trader ? '自营' : '')

/** Of goods, service and delivery together, 0 to 5. */
export const ratingOf = ({
  product_score,
  service_score,
  postage_score,
}: Pick<StoreCard, 'product_score' | 'service_score' | 'postage_score'>) =>
  Number(((Number(product_score) + Number(service_score) + Number(postage_score)) / 3).toFixed(4))
