// The agents of stores: for a region, at a post station or for choosing goods. And which regions an order belongs to.
import type { AgencyCategory } from '@/api/mall/store-customers'
import { slice } from '../core/world'
import { buyer, codeOf } from '../world/people'
import { regionPath, regionsBelow } from '../world/regions'
import type { Order } from './records'

export interface Agency {
  id: number
  store: number
  person: string
  category: AgencyCategory
  /** Of the region, 0 for none. */ area: number
}

const regionId = (...names: string[]) => regionPath(names).at(-1)!.id

/** The newest first. */
export const agencies = slice((): Agency[] => [
  { id: 31, store: 1, person: buyer.user_code, category: 'area', area: regionId('广东省', '深圳市', '福田区') },
  { id: 32, store: 1, person: codeOf('猫叔'), category: 'city', area: regionId('广东省', '深圳市') },
  { id: 33, store: 1, person: codeOf('老何'), category: 'post', area: 0 },
  { id: 34, store: 1, person: codeOf('白茶'), category: 'selection', area: 0 },
  { id: 35, store: 7, person: buyer.user_code, category: 'selection', area: 0 },
  { id: 36, store: 20, person: buyer.user_code, category: 'city', area: regionId('广东省', '深圳市') },
])

/** Province, city and district. */
export function regionsOf({ receiver }: Order) {
  if (!receiver?.province) return []
  const { province, city, address } = receiver
  const path = regionPath([province, city])
  const district = regionsBelow(path.at(-1)!.id).find(({ name }) => address.startsWith(province + city + name))
  return district ? [...path, district] : path
}
