// What cards near by tell in a few characters.
import type { StoreScores } from '@/api/mall/shared'
import type { ShootMerchant } from '@/api/mall/stores'
import { ratingOf } from '../../../../components/stores/store-facts'

/** The mean of the three ratings as whole stars. */
export const scoreOf = (rated: StoreScores) => Math.round(ratingOf(rated))

const room = 23

/** "09:00-12:00,14:00-18:00", as far as there is room. */
export function hoursText([first]: ShootMerchant['open_time']) {
  const text = [...new Set(first?.time.map((pair) => pair.join('-')))].join()
  return text.length > room ? `${text.slice(0, room)}...` : text || '--'
}
