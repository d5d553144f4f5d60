// Agents are responsible for regions of the mall and get points for what is ordered there.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Amount, Id } from '../shared'

const { get } = MallHttp

export interface AgencySummary {
  /** Agencies by level: 1 provinces, 2 cities, 3 districts. */
  count: Partial<Record<1 | 2 | 3, number>>
  details: { area_path: string }[]
}

export interface RegionTreeNode {
  id: number
  title: string
  children?: RegionTreeNode[]
}

/** Empty, or 0 below a chosen region: all of them. */
export interface AgencyPointsQuery extends Paging {
  province_id: Id
  city_id: Id
  district_id: Id
  start_time: string
  end_time: string
}

export interface AgencyOrder {
  id: number
  integral: Amount
  address: string
  create_time: string
}

export const getAgencySummaryApi = get<AgencySummary>('user/profit/agent/info')
export const getRegionTreeApi = get<RegionTreeNode[], Id>((levels) => at`system/city/level/${levels}`)
export const getAgencyPointsApi = get<MallList<AgencyOrder> & { total_integral?: Amount }, AgencyPointsQuery>(
  'user/profit/agent/order/integral',
)
