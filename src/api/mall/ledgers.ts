// What has moved the buyer's rice grains, credit and contribution, and what waits to be handed out.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { LedgerRow } from './wallet'
import type { Amount } from '../shared'

const { get } = MallHttp

/** 0 all of them, 5 still to come, 8 rewards, 9 gifts. */
export type BossPriceBillType = 0 | 5 | 8 | 9

export const getGrainsLedgerApi = (tab: BossPriceBillType, query: Paging & { date: string }) =>
  get<MallList<LedgerRow>, Paging & { date: string }>(at`user/boss_price_bill/${tab}`)(query)

export interface SedimentStatistics {
  ticket?: Amount
  sedimentPrice?: Amount
  sumExpendLimit?: Amount
  userExpendLimit?: Amount
  sedimentExpendLimit?: Amount
}

interface Sediment {
  order_sn: string
  /** Where it came from. */
  remark: string
  /** 1 rice grains, 2 yuan. */
  type: 1 | 2
  create_time: string
  /** Empty while nobody knows. */
  expected_time: string
}

export const getSedimentSumsApi = get<SedimentStatistics>('user/sediment/statistics')
export const getSedimentValuesApi = get<MallList<Sediment & { price: Amount }>, Paging>('user/sediment/ticketList')
export const getSedimentCreditsApi = get<MallList<Sediment & { sedimentExpendLimit: Amount }>, Paging>(
  'user/sediment/sedimentExpendList',
)
export type SedimentRow = Sediment & { price?: Amount; sedimentExpendLimit?: Amount }

/** Movements of credit and of contribution write their time under another name. */
export type TimedLedgerRow = Omit<LedgerRow, 'add_time_text'> & { create_time: string }

export const getCreditLedgerApi = get<MallList<TimedLedgerRow>, Paging>('user/sediment/expendList')

/** 0 all of them, 1 gained, 2 destroyed, 3 still to come. */
export type ContributionBillType = 0 | 1 | 2 | 3
/** Seconds; both empty until somebody has chosen, 0 for all time. */
export type Stretch = Record<'start' | 'stop', number | ''>

export const getContributionLedgerApi = (tab: ContributionBillType, query: Paging & Stretch) =>
  get<MallList<TimedLedgerRow>, Paging & Stretch>(at`user/contribution_bill/${tab}`)(query)
