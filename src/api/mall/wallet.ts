// The buyer's wallet in the mall: settlement account, rice grains, exchange coupons.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Amount, Flag } from '../shared'

const { get, ask } = MallHttp

export interface SettleAccount {
  id: number
  name: string
  cert_no: string
  /** 0 valid between the two dates (YYYYMMDD), 1 for life. */
  cert_validity_type: Flag
  cert_begin_date: string
  cert_end_date: string
  mobile_no: string
  card_no: string
  bank_name: string
  bank_code: string
  /** Region codes of the payment provider. */
  prov_id: string
  area_id: string
  /** The card as the provider knows it, once it does; where they differ it holds. */
  card_info?: { card_name: string; card_no: string; bank_code: string }
}

export interface MemberBank {
  bank_name: string
  bank_code: string
}

export interface TicketRate {
  /** Rice grains for one coupon. */
  rate: Amount
  is_rise: boolean
  /** Change over the period, as text to show. */
  percentage: string
  ticket_num: Amount
  profit_share_num: Amount
  bond_treasury_num: Amount
  insurance_num: Amount
}

/** What the user could exchange at a rate. */
export interface TicketExpect {
  remain_ticket_num?: Amount
  /** The most that may go out now. */
  out_ticket_num: Amount
  fee_rate: Amount
  /** Quota left, in yuan. */
  expend: Amount
  /** The quota is nearly used up. */
  is_tip: boolean
}

export interface TicketUserRecord {
  create_time: string
  rate: Amount
  /** Coupons, and what they brought in rice grains. */
  conversion_num: Amount
  money: Amount
}

/** A movement of rice grains. */
export interface LedgerRow {
  title: string
  mark: string
  add_time_text: string
  /** Income, or else outgo. */
  pm: boolean
  number: Amount
  balance: Amount
}

export interface TicketHolder {
  nickname: string
  avatar: string
  ticket: Amount
}

export interface TicketRanking {
  list: TicketHolder[]
  /** The places from 200 on. */
  range: TicketHolder[]
  /** Without a rank they hold none. */
  user_rank: TicketHolder & { rank?: number }
  /** The board starts at place 1, or else at 50. */
  ident?: boolean
}

/** One record in spite of the name; nothing while no account is bound. */
export const getSettleAccountListApi = get<SettleAccount | undefined>('user/hf/list')
export const getMemberBankListApi = get<MemberBank[], { keyword?: string; bank_code?: string } | void>(
  'user/member/get_bank_list',
)
/** Coupon records are counted in one place or the other. */
export interface TicketRecords<Row> extends Pick<MallList<Row>, 'list'> {
  count?: number
  paging_info: { count?: number }
}
/** Read as coupon records and as movements of rice grains, which not all of them tell. */
export const getTicketOutDetailApi = get<
  TicketRecords<TicketUserRecord & Partial<LedgerRow>>,
  Paging & { date?: string }
>('ticket/user/out/detail')
export const getTicketRateApi = ask<TicketRate, { type: 'day' | 'week' | 'month' | 'year' }>('ticket/rate/change')
export const getTicketPriceExpectApi = get<TicketExpect, { rate: Amount }>('ticket/user/price/expect')
/** Empty while there is no board. */
export const getTicketRankingApi = get<TicketRanking, Paging>('ticket/ranking/list')
