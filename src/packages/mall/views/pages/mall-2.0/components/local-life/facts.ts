// What cards near by tell in a few characters.
import type { LocalStore, ShootMerchant } from '@/api/mall/stores'

type Rated = Pick<LocalStore, 'postage_score' | 'product_score' | 'service_score'>

/** The mean of the three ratings as whole stars; nobody has rated a store without them. */
export const scoreOf = (rated: Partial<Rated> | undefined) =>
  rated?.postage_score === undefined
    ? 0
    : Math.round((Number(rated.postage_score) + Number(rated.product_score) + Number(rated.service_score)) / 3)

const room = 23

/** "09:00-12:00,14:00-18:00", as far as there is room. */
export function hoursText(openTime: ShootMerchant['open_time'] | undefined) {
  const text = [...new Set(openTime?.[0]?.time.map((pair) => pair.join('-')))].join()
  return text.length > room ? `${text.slice(0, room)}...` : text || '--'
}
