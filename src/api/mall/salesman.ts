// What the mall's salesmen do: they bring stores in, look at who applies and at what their stores want to sell, and keep notes on
// shops that may come some day.
import { MallHttp } from '@/infrastructure/request/mall'
import type { SettlementApplication } from './merchant'
import type { AllotContent, AllotRole, AllotSetting } from './merchant-payments'
import type { MallList, OfStore, Paging } from './shared'
import type { Amount, Degrees, Id } from '../shared'

const { get, ask, post } = MallHttp

// Who has applied for a store

/** 0 waiting, 1 let in, 2 refused. */
export type EnterpriseStatus = 0 | 1 | 2

export interface EnterpriseEntry {
  mer_intention_id: number
  /** 0 until the store is let in. */
  mer_id?: number
  mer_name: string
  mer_avatar: string
  prov_name: string
  area_name: string
  address: string
  lat?: Degrees
  /** The longitude. */
  lang?: Degrees
  create_time: string
  audit_time: string
  /** Its goods that wait for the salesman. */
  product_count?: number
  audit_user_name: string
  fail_msg: string
}

export interface SalesmanChannel {
  is_channel_salesman: boolean
  /** Merchants name their salesman by it. */
  salesman_invite_code: string
}

export interface ApplicationDetails extends SettlementApplication {
  category_name: string
  type_name: string
}

export const getEnterprisesApi = ask<EnterpriseEntry[], { status: EnterpriseStatus }>(
  'h5/salesman/get_enterprises_list',
)
export const getSalesmanChannelApi = get<SalesmanChannel>('h5/salesman/get_user_channel')
export const getApplicationDetailsApi = ask<ApplicationDetails, { mer_intention_id: Id }>(
  'h5/salesman/get_apply_details',
)
/** `status`: 1 lets the store in, 2 refuses it for the reason given. */
export const auditApplicationApi = post<null, { mer_intention_id: Id; status: 1 | 2; fail_msg: string }>(
  'h5/salesman/audit',
)

// Shops that may come some day

interface Recorder {
  nickname: string
}

export interface PotentialMerchant {
  id: number
  name: string
  /** The shop from the street, up to three pictures. */
  img: string[]
  long?: Degrees
  lat?: Degrees
  /** Where it is in full, and what the place is called. */
  location: string
  address: string
  remark: string
  create_time: string
  user: Recorder
  lastRemark?: { remark: string; create_time: string; user: Recorder }
}

export interface VisitNote {
  id?: number
  remark: string
  update_time: string
  user: Recorder
}

export type SentPotentialMerchant = Pick<PotentialMerchant, 'name' | 'img' | 'location' | 'address' | 'remark'> &
  Record<'long' | 'lat', Degrees>

/** The nearest first. */
export const getPotentialMerchantsApi = get<MallList<PotentialMerchant>, Paging & { u_long: Degrees; u_lat: Degrees }>(
  'h5/salesman/potentialMerList',
)
export const addPotentialMerchantApi = post<null, SentPotentialMerchant>('h5/salesman/addPotentialMer')
export const getVisitNotesApi = get<
  MallList<VisitNote> & { potentialMerchant: PotentialMerchant },
  Paging & { potential_id: Id }
>('h5/salesman/potentialMerRemarkList')
export const addVisitNoteApi = post<null, { potential_id: Id; remark: string }>('h5/salesman/addPotentialMerRemark')

// Rewards, in exchange coupons

export interface SalesmanReward {
  id: number
  /** 1 for a store's first order, 2 for orders that follow one another. */
  type: 1 | 2
  ticket: Amount
  create_time: string
  merchant: { mer_avatar: string; mer_name: string; mer_address: string }
}

export interface SalesmanRewardDetails extends SalesmanReward {
  salesman: Recorder
  remittance_date: string
}

/** Days as "2026-05-31", both within it; no type for all. */
export interface RewardQuery {
  begin_date: string
  end_date: string
  type: 1 | 2 | ''
}

export const getRewardTotalsApi = get<{ sum_ticket: Amount; today_ticket: Amount; yesterday_ticket: Amount }>(
  'h5/salesman/getSalesmanTicketTotal',
)
export const getSalesmanRewardsApi = get<MallList<SalesmanReward>, Paging & RewardQuery>(
  'h5/salesman/getSalesmanTicketList',
)
export const getSalesmanRewardApi = get<SalesmanRewardDetails, { id: Id }>('h5/salesman/getSalesmanTicketDetails')

// Who gets what of a store's payments at the counter

export interface MerchantAllot {
  mer_info: { mer_name: string }
  /** What was proposed last. */
  customize?: AllotSetting['customize']
  /** What nobody can change. */
  fixed: Partial<AllotContent>
  /** What holds now. */
  active?: { total_ratio: Amount } & Record<`${AllotRole}_ratio`, Amount>
}

export const getMerchantAllotApi = ask<MerchantAllot, OfStore>('h5/salesman/merOfflineAllot')
export const saveMerchantAllotApi = post<null, AllotContent & { mer_id: Id; name: string }>(
  'h5/salesman/saveMerOfflineAllot',
)

// Goods that a store wants to sell

export interface AuditMerchantInfo {
  mer_banner: string
  mer_avatar: string
  mer_name: string
  mer_address: string
}

export interface AuditGoodsEntry {
  mer_id: number
  product_id: number
  image: string
  store_name: string
  price: Amount
  stock: number
  /** 1: with specifications to choose from. */
  spec_type: number
}

export interface AuditCategory {
  cate_name: string
  pCategory?: AuditCategory
}

export interface AuditSku {
  image: string
  price: Amount
  cost: Amount
  ot_price: Amount
  stock: number
  bar_code: string
  weight?: Amount
  volume?: Amount
  /** Its value of each specification. */
  detail: Record<string, string>
}

export interface AuditGoodsDetail {
  store_name: string
  merchantInfo: { mer_name: string }
  storeCategoryInfo?: AuditCategory
  brand?: { brand_name: string }
  keyword: string
  unit_name: string
  /** The freight template. */
  temp?: { name: string }
  /** The store's own categories. */
  merCateId: { categoryInfo: { cate_name: string; p_cate_name: string } }[]
  store_info: string
  image: string
  slider_image: string[]
  video_link: string
  video_cover_image: string
  detail_images: string[]
  detail_text: string
  spec_type: number
  /** 0: the mall's usual commission. */
  extension_type: number
  attrValue: AuditSku[]
}

export const getAuditMerchantApi = ask<AuditMerchantInfo, OfStore>('h5/salesman/getMerInfo')
export const getAuditGoodsApi = ask<AuditGoodsEntry[], OfStore>('h5/salesman/audit_goods_list')
export const getAuditGoodsDetailApi = ask<AuditGoodsDetail, { mer_id: Id; product_id: Id }>(
  'h5/salesman/audit_goods_details',
)
/** `status`: 1 approves the goods, -1 refuses them for the reason given. */
export const auditGoodsApi = post<null, { mer_id: Id; product_id: Id; status: 1 | -1; refusal: string }>(
  'h5/salesman/audit_goods',
)
