// How the buyer's rice grains become money: bank cards, the account at the payment provider, withdrawals and what became of them.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { SettleAccount } from './wallet'
import type { Amount, Id } from '../shared'

const { get, post, delete: remove } = MallHttp

export interface BankCard {
  id: number
  /** Its holder. */
  name: string
  bank_name: string
  bank_code: string
  card_number: string
  is_default: boolean
}

/** With `id` 0 it is a new one. */
export type SentBankCard = Omit<BankCard, 'id' | 'is_default'> & { id: Id }

export const getBankCardsApi = get<BankCard[], Paging | void>('user/bank_card/list')
export const saveBankCardApi = post<null, SentBankCard>('user/bank_card/save')
export const deleteBankCardApi = post<null, { id: number }>('user/bank_card/del')
/** The card that contracts name; empty without one. */
export const getCardOnFileApi = get<Partial<Pick<BankCard, 'id' | 'bank_name' | 'card_number'>>>('user/member/list')

export type SentSettleAccount = Omit<SettleAccount, 'id' | 'bank_name' | 'card_info'>

/** Writes over the one that there is. */
export const saveSettleAccountApi = post<null, SentSettleAccount>('user/hf/add')
export const deleteSettleAccountApi = remove<null, { id: number }>('user/hf/del')

/** "0" bank card, "1" WeChat, "2" Alipay, "4" settlement account; 3 WeChat without a review. */
export type ExtractType = '0' | '1' | '2' | '4' | 3

export interface BossPriceExtract {
  extract_type: ExtractType
  extract_price: string
  // Bank card and settlement account: holder, number, bank
  real_name?: string
  bank_code?: string
  bank_address?: string
  // WeChat and Alipay
  wechat?: string
  alipay_code?: string
  /** The code by which they are paid, as a picture. */
  extract_pic?: string
}

export interface ExtractRecord {
  id?: number
  /** 1 paid, -1 refused, others under way. */
  status: number
  /** What the state is called, if it has a name of its own. */
  status_str: string
  bank_address: string
  bank_code: string
  actual_deduct_rice_grains: Amount
  extract_price: Amount
  actual_amount: Amount
  service_charge: Amount
  /** Rice grains after it. */
  balance: Amount
  discount_amount?: Amount
  fail_msg: string
  create_time: string
}

/** What the payment provider says of a payout to a settlement account. */
export interface SettleRecord {
  id?: number
  settle_stat: 'pending' | 'succeeded' | 'failed'
  settle_message: string
  card_name: string
  card_no: string
  settle_amt: Amount
  settle_fee_amt: Amount
  settle_type: 'T1' | 'D1' | 'B'
  settle_date: string
}

export interface PayoutBank {
  name: string
  group_data_id: number
}

export const getPayoutBanksApi = get<PayoutBank[]>('user/extract/banklst')
/** Percent. */
export const getWithdrawalFeeApi = get<{ trans?: Amount }, { trans_charge: 'withdraw_fee' }>(
  'user/extract/get_trans_charge',
)
export const withdrawApi = post<null, BossPriceExtract>('user/extract/create_boss_price')
export const getWithdrawalsApi = get<MallList<ExtractRecord>, Paging>('user/extract/list')
/** Not counted. Seconds, or empty. */
export const getSettlementsApi = get<SettleRecord[], Paging & { start: number | ''; stop: number | '' }>(
  'user/extract/settle_account_details',
)
