// What the pages of a store tell about it, all in the same way.
import type { StoreName, StoreScores } from '@/api/mall/shared'

export const kindOf = ({ type_name, is_trader }: Pick<StoreName, 'type_name' | 'is_trader'>) =>
  type_name || (is_trader ? '自营' : '')

/** Of goods, service and delivery together, 0 to 5. Nobody has rated a store without them. */
export const ratingOf = ({ product_score = 0, service_score = 0, postage_score = 0 }: StoreScores) =>
  Number(((Number(product_score) + Number(service_score) + Number(postage_score)) / 3).toFixed(4))
