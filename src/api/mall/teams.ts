// The people whom a promoter has brought in, and what came of it.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Amount } from '../shared'

const { get } = MallHttp

export interface SpreadTeamMember {
  uid: number
  nickname: string
  /** May be empty, as the phone. */
  avatar: string
  phone: string
  spread_time: string
  /** Size of their own team. */
  spread_count?: number
  /** Orders, and what they were worth. */
  pay_count?: number
  pay_price?: Amount
}

export type TeamSort = '' | `${'spread_count' | 'pay_price' | 'pay_count'} ${'ASC' | 'DESC'}`

export interface TeamQuery extends Paging {
  grade?: 1
  keyword: string
  /** 1 brought in by the promoter, 2 by one of those. */
  level: 1 | 2
  sort: TeamSort
  /** Unix seconds, 0 for no limit. */
  start: number
  stop: number
}

/** How many are at each level. */
export interface SpreadCounts {
  one_level_count?: number
  two_level_count?: number
}

export interface IncubationDashboard {
  total_team_num: number
  total_sales_amount: Amount
  direct_promotion_amount: Amount
  exit_amount: Amount
  withdrawal_amount: Amount
  agency_amount: Amount
  consumer_settlement_amount: Amount
}

export const getSpreadListApi = get<MallList<SpreadTeamMember>, TeamQuery>('user/spread_list')
export const getSpreadInfoApi = get<SpreadCounts>('user/spread_info')
export const getIncubationApi = get<IncubationDashboard>('user/new-products/dashboard-data')
