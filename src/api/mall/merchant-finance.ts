// The money of a store: what has moved it, bills by day and month, and what came in by the code at its counter.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, OfStore, Paging } from './shared'
import type { Amount } from '../shared'

const { get, ask, post } = MallHttp

// What buyers have paid, and what became of it

export type FinancialType =
  | 'mer_accoubts'
  | 'refund_order'
  | 'brokerage_one'
  | 'brokerage_two'
  | 'refund_brokerage_one'
  | 'refund_brokerage_two'
  | 'order'
  | 'give_price'
  | 'order_platform_coupon'
  | 'sc_purchase_price'

export interface CapitalRecord {
  order_sn: string
  financial_record_sn: string
  /** The other side. */
  user_info: string
  financial_type: FinancialType
  /** Below 0 it went out. */
  number: Amount
  create_time: string
}

/** Bills of days, or of months. */
export type BillKind = 1 | 2

export interface CapitalBill {
  /** The day or the month. */
  time: string
  income: Amount
  expend: Amount
  charge: Amount
  commission: Amount
  actual_arrival: Amount
}

interface BillBlock {
  title: string
  number: Amount
  count: string
  /** What, how much, how often. */
  data: string[][]
}

export interface CapitalBillDetail {
  date: string
  income: BillBlock
  expend: BillBlock
  charge: Pick<BillBlock, 'title' | 'number'>
}

export const getCapitalRecordsApi = ask<MallList<CapitalRecord>, Paging & OfStore & { keyword: string }>(
  'h5/merchant/get_capital_record',
)
export const getBillStatisticsApi = ask<{ stat: { name: string; count: Amount }[] }, OfStore>(
  'h5/merchant/get_capital_bill_statistics',
)
/** `date` is two days as "2024/05/01-2024/05/31", or empty. */
export const getCapitalBillsApi = ask<MallList<CapitalBill>, Paging & OfStore & { date: string; type: BillKind }>(
  'h5/merchant/get_capital_bill',
)
export const getCapitalBillDetailApi = ask<CapitalBillDetail, OfStore & { date: string; type: BillKind }>(
  'h5/merchant/get_capital_bill_details',
)

// The code at the counter

export interface OfflineSettleInfo {
  /** 1: the store settles in its own way. */
  settle_type: number
  /** 1 by hand, 2 as soon as the threshold is reached. */
  mall_settle_type?: 1 | 2
  auto_settle_amount?: Amount
}

export interface OfflineSettleRecord {
  order_no: string
  /** 2 done, 1 and 0 under review, -1 failed. */
  status: 2 | 1 | 0 | -1
  settle_amount: Amount
  fee_amount: Amount
  remit_amount: Amount
  bank_account_no: string
  trade_time: string
  create_time: string
}

export interface OfflineSplitRecord {
  order_sn: string
  price: Amount
  trade_no: string
  pay_time: string
}

export const getSettleInfoApi = get<OfflineSettleInfo, OfStore>('h5/mer_offline/settle/info')
export const refreshSettleApi = ask<{ settle_amount: Amount }, OfStore>('h5/mer_offline/settle/refresh')
export const createSettleApi = post<null, OfStore & { settle_price: string }>('h5/mer_offline/settle/create')
export const setMallSettleTypeApi = post<null, OfStore & { mall_settle_type: 1 | 2; full_price: string }>(
  'h5/mer_offline/settle/mall_settle_type',
)
export const setSettleTypeApi = post<null, OfStore & { settle_type: 0 | 1 }>('h5/mer_offline/settle/set_settle_type')
export const getDaySettleApi = get<{ list: OfflineSettleRecord[]; total_amount?: Amount }, OfStore & { day: string }>(
  'h5/mer_offline/settle/get_day_settle',
)
/** `month` is "2024-05". */
export const getSplitRecordsApi = get<
  MallList<OfflineSplitRecord> & { total_price: Amount; month_total_price: Amount },
  Paging & OfStore & { month: string; order_sn: string }
>('h5/mer_offline/order/lst')
