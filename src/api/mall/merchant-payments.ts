// How a store's money reaches those who earn it: the account that payments are split into, its contracts with the payment
// providers, the shares in what is paid by the code at the counter, and the advertisements that make such payments cheaper.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, OfStore, Paging } from './shared'
import type { MemberBank } from './wallet'
import type { Amount, Flag, Id } from '../shared'

const { get, ask, post } = MallHttp

// Shares in what is paid by the code at the counter

export type AllotRole =
  | 'superiors'
  | 'platform'
  | 'purchaser_superior'
  | 'purchaser'
  | 'merchant'
  | 'salesman'
  | 'province_agent'
  | 'city_agent'
  | 'area_agent'

/** In percent. The roles share out the total, so theirs add up to 100; a role is paid in rice grains (1) or exchange coupons (2). */
export type AllotContent = { total_ratio: Amount } & Record<`${AllotRole}_ratio`, Amount> &
  Record<`${AllotRole}_type`, 1 | 2>

export interface AllotSetting {
  /** `status`: 1 waits for the merchant, 2 in force. */
  customize?: { name: string; status: 1 | 2; allot_content?: AllotContent }
  /** Of the salesman who looks after the store. */
  phone: string
}

/** Whether a proposal waits for the merchant, and whether there is anything to show. */
export const hasAllotApi = ask<{ has_apply: boolean; has_record: boolean }, OfStore>(
  'h5/merchant/customize_allot/has_apply',
)
export const getAllotApi = ask<AllotSetting, OfStore>('h5/merchant/customize_allot/setting')
export const approveAllotApi = post<null, OfStore>('h5/merchant/customize_allot/approve')

// The account that payments are split into

/** Dates are YYYYMMDD. */
export interface SplitAccount {
  /** -2 closed, -1 not yet sent, 0 under review, 1 passed, 2 refused. Missing before the first one, like all that is chosen. */
  status?: number
  /** State at the second provider, see `PayContractRecord`. */
  huiju_status?: number
  feedback: string
  /** 11 individual business, 12 enterprise. */
  merchant_type?: number
  merchant_type_name: string
  /** An industry, by its key and as people read it. */
  business_type: string
  business_type_name: string
  /** The licence. */
  three_in_one: string
  name: string
  social_credit_code: string
  license_validity_type: Flag
  social_credit_code_begin: string
  /** Empty for good. */
  social_credit_code_expires: string
  business_scope: string
  // Identity card: the side with the face, the side with the emblem
  sfz_f: string
  sfz_z: string
  legal_person: string
  legal_mp: string
  legal_cert_id: string
  legal_cert_validity_type: Flag
  legal_cert_id_begin: string
  /** Empty for good, or "长期" as it stands on the card. */
  legal_cert_id_expires: string
  // Regions by `id`
  province_oaa_id: Id
  city_oaa_id: Id
  area_oaa_id: Id
  address: string
  /** 1 a company's account, 2 a person's. */
  bank_acct_type?: 1 | 2
  /** Licence of a company's account, and its card. */
  xkz: string
  bank_img: string
  bank_name: string
  bank_code: string
  card_no: string
  // Where the bank is, by `huifu_code`
  prov_id: string
  area_id: string
  branch_code: string
  attach_file: string[]
}

type AccountPictures = 'three_in_one' | 'sfz_f' | 'sfz_z' | 'xkz' | 'bank_img'
type AccountCard = 'bank_name' | 'bank_code' | 'card_no' | 'prov_id' | 'area_id' | 'branch_code' | 'bank_acct_type'

/** As it is loaded, pictures and bank stand in records of their own. */
export type LoadedSplitAccount = Omit<SplitAccount, AccountPictures | AccountCard> & {
  attach_files: Pick<SplitAccount, AccountPictures>
  card_info: Pick<SplitAccount, AccountCard>
}

export interface IndustryCategory {
  hj_key: string
  describe: string
}

/** Nothing when none was ever sent. */
export const getSplitAccountApi = ask<LoadedSplitAccount | undefined, OfStore>('h5/merchant/get_open_an_account')
export const openSplitAccountApi = post<null, SplitAccount & OfStore>('h5/merchant/openAnAccountNew')
/** What each split payment costs, in percent. */
export const getRoutingRatioApi = get<{ ratio: Amount }>('getRoutingRatio')
export const getBankInfoApi = ask<{ bankName: string; cardNumber: string }, { url: string }>('h5/merchant/getBankInfo')
/** The same banks by the name that store forms have for them. */
export type BankOption = MemberBank
export const getBankListApi = ask<BankOption[], { keyword: string; bank_code: string }>('h5/merchant/get_bank_list')
export const getIndustryCategoryApi = get<MallList<IndustryCategory>, Paging & { keyword: string }>(
  'h5/merchant/getIndustryCategory',
)

// Contracts with the payment providers

export interface PayContractRecord {
  id: number
  status: number
  /** Of the second provider: the contract, once `status` is 2. */
  mch_status?: number
  /** Where it is signed. */
  sign_info: string
  /** Why it was refused. */
  feedback: string
}

export const getPayContractsApi = get<Record<string, PayContractRecord>, OfStore>(
  'h5/merchant/getApplicationSubmissionRecord',
)
export const applyForHuijuApi = post<null, OfStore>('h5/merchant/applyForHuiju')
/** Rejects with 201001 while the account is incomplete, 201002 without a contract and 201003 while that is under way. */
export const verifyOfflinePayApi = ask<null, OfStore>('h5/merchant/open_offline_verify')
export const createHuijuOrderApi = post<null, OfStore>('h5/merchant/huijuCreateOrder')

// Advertisements that a buyer can look at before paying

export interface MerchantAdVideo {
  id: number
  mer_id: number
  type: 'wx_channels' | 'douyin' | 'xiaohongshu'
  /** The video's id, or the link that shares it. */
  feed_id: string
  /** The account's id, of WeChat alone. */
  finder_user_id: string
  /** The text that the link was found in. */
  content: string
}

export const getAdVideosApi = ask<MerchantAdVideo[], OfStore & Pick<MerchantAdVideo, 'type'>>('h5/mer_video/lst')
export const createAdVideoApi = post<null, OfStore & Omit<MerchantAdVideo, 'id' | 'mer_id'>>('h5/mer_video/create')
export const deleteAdVideoApi = post<null, OfStore & { id: Id }>('h5/mer_video/delete')
