// What merchants do in the mall: open a store, run its goods and a post station's, collect payments on the spot.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { AdDiscountSetting, Amount, MallList, Paging, ZoneType } from './mall-shared'
import type { Flag, Id } from './shared'

const { get, post } = MallHttp

// The stores that the user serves

export interface MerchantServiceEntry {
  /** Missing for the platform itself. */
  mer_id?: number
  uid: number
  /** Customer service of the user in this store: 1 online. */
  status: Flag
  // Rights: orders, write-off by code, goods
  customer: boolean
  is_verify: boolean
  is_goods: boolean
  merchant: {
    mer_id: number
    mer_name: string
    mer_avatar: string
    /** 1: may share out awards. */
    is_authorization_share_benefit: number
    is_enable_explosive_integral: boolean
    is_enable_auto_delivery: boolean
    is_expert_sell: boolean
    /** In percent; above 0 it sets the cost of ordinary goods. */
    channel_ratio: number
  }
}

export const getUserServicesApi = get<MerchantServiceEntry[], { is_sys?: Id } | void>('user/services')

// Opening a store

export interface SettlementApplication {
  mer_intention_id: number
  /** Above 0 once approved. */
  mer_id: number
  /** 0 waiting, 1 approved, 2 rejected. */
  status: 0 | 1 | 2
  fail_msg: string
  create_time: string
  /** Back office of an approved store; the account is `phone`. */
  login_url: string

  mer_name: string
  merchant_category_id: number
  mer_type_id: number
  salesman_invite_code: string
  mer_avatar: string
  /** The licence. */
  images: string[]
  social_name: string
  social_credit_code: string
  /** 0 valid between two dates (YYYYMMDD), 1 for good. */
  social_deadline: Flag
  social_credit_code_begin: string
  social_credit_code_expires: string
  business_scope: string
  // Codes and names of province and city
  prov_code: string
  area_code: string
  prov_name: string
  area_name: string
  address: string
  name: string
  phone: string
  legal_cert_id: string
  legal_deadline: Flag
  legal_cert_id_begin: string
  legal_cert_id_expires: string
  /** Identity card: emblem side, portrait side. */
  legal_image: [string, string]
  /** Pictures, joined by commas. */
  other_qualifications: string
}

/** What was read from a picture of a licence; "FailInRecognition" where it could not be read. Dates are YYYYMMDD, 29991231 for good. */
export interface BusinessLicense {
  name: string
  reg_num: string
  business: string
  establish_date: string
  valid_period: string
}

export interface IdentityCard {
  /** Below 0 the card could not be read, and `msg` says why. */
  code: number
  msg: string
  result: {
    /** Its number. */
    code: string
    name: string
    issueDate: string
    /** YYYYMMDD, or "长期". */
    expiryDate: string
  }
}

/** A region with those below it by key. */
export interface MerchantRegion {
  id: number
  name: string
  /** Code of the payment provider. */
  huifu_code: string
  items?: Record<string, MerchantRegion>
}

export const getMerchantCategoryApi =
  get<{ merchant_category_id: number, category_name: string }[]>('intention/cate', { noAuth: true })
export const getStoreTypeApi = get<{ mer_type_id: number, type_name: string }[]>('intention/type', { noAuth: true })
export const getIntentionDetailApi = get<SettlementApplication, Id>((id) => at`intention/detail/${id}`)
/** Rejects a phone number that another store uses. `ident`: 0 a new application, 1 the one named. */
export const judgePhoneMerApi = get<null, { phone: string, ident: 0 } | { phone: string, ident: 1, mer_intention_id: Id }>('judgePhoneMer')
export const getBusinessLicenseInfoApi = post<BusinessLicense, { image: string }>('h5/merchant/getBusinessLicenseInfo')
export const getIdentityCardInfoApi = post<IdentityCard, { image: string }>('h5/merchant/getIdentityCardInfo')
export const getMerchantRegionApi = get<Record<string, MerchantRegion>>('h5/merchant/getAddressNew')

// A store's information, and payments collected on the spot

interface CloudSpeaker {
  /** 1 WiFi, 2 4G. */
  voice_device_type: 1 | 2
  voice_device_producer: string
  voice_device_id: string
}

export interface OfflineCollectionSettings extends CloudSpeaker {
  mer_id: Id
  has_physical_store: Flag
  offline_pay_enabled: Flag
  payment_qr_img: string
  mer_no: string
  discounts_json: AdDiscountSetting
  ad_exec_type: ('wx_channels' | 'douyin' | 'xiaohongshu')[]
  wx_qrcode_url?: string
  /** An id in spite of the name. */
  mt_group_url?: string
  mt_group_text?: string
  mt_group_image?: string[]
}

export interface MerchantInfo {
  /** 1 open. */
  mer_state: number
  mer_name: string
  mer_phone: string
  is_trader: Flag
  merchantType?: { type_name: string }
  merchantCategory?: { category_name: string }
  real_name: string
  create_time: string
  offline_info: Partial<Omit<OfflineCollectionSettings, 'mer_id'>> & { mt_group_url_example?: string }
  merchantExtra: CloudSpeaker | null
}

export const getMerchantInfoApi = post<MerchantInfo, { mer_id: Id }>('h5/merchant/get_merchant_info')
export const setOfflineInfoApi = post<null, Partial<OfflineCollectionSettings> & { mer_id: Id }>('h5/merchant/set_offline_info')
export const offlineAggcodeQrApi = post<{ offline_payment_url?: string }, { mer_id: Id }>('h5/merchant/get_offline_aggcode_qr')

// Goods of a store

/** One SKU as its seller sees it. */
export interface MerchantSku {
  value_id: number
  /** The values of all specifications, joined by commas. */
  sku: string
  /** The same by the name of the specification; empty without any. */
  detail: Record<string, string> | ''
  image: string
  stock: Amount
  price: Amount
  cost: Amount
  ot_price: Amount
  /** Award for those who share in the sale. */
  share_benefit_price?: Amount
  sell_commission?: Amount
  min_payment_amount?: Amount
  consume_points?: Amount
  post_price?: Amount
  direct_thrust_price?: Amount
  welfare_post_commission?: Amount
  total_cost?: Amount
  gross_profit?: Amount
  bar_code?: string
  weight?: Amount
  volume?: Amount
}

export interface MerchantProductRow {
  product_id: number
  mer_id: number
  image: string
  store_name: string
  stock: number
  sales: number
  price: Amount
  ot_price: Amount
  /** 1 several specifications. */
  spec_type: Flag
  /** On the shelf. */
  is_show: Flag
  /** Reviewed; only with 1 it can go on or off the shelf. */
  status: number
  /** Lies in the recycle bin. */
  is_del: Flag
  is_good: Flag
  is_gift_bag?: Flag
  /** Why it was refused. */
  refusal: string
  is_share_benefit: Flag
  is_expert_sell: Flag
  zone_type: ZoneType
  welfare_type_id: number
  attrValue: MerchantSku[]
}

export interface SpecTemplate {
  attr_template_id: number
  template_name: string
  /** Name and values of each specification. */
  template_value: { value: string, detail: string[] }[]
  mer_id?: number
  welfare_post_id?: number
}

/** The whole record, as its editor loads it. */
export interface MerchantProduct extends MerchantProductRow {
  slider_image: string[]
  video_link: string
  video_cover_image: string
  store_info: string
  keyword: string
  unit_name: string
  brand?: { brand_id: number, brand_name: string }
  cate_id: number
  storeCategory?: { store_category_id: number, cate_name: string }
  mer_cate_id: number[]
  merCateId?: { category: { cate_name: string } }[]
  attr: { attr_name: string, attr_values: string[] }[]
  attrTemplateInfo?: Pick<SpecTemplate, 'attr_template_id' | 'template_name'>
  /** "1" pickup, "2" express. */
  delivery_way: string[]
  delivery_free: Flag
  temp_id: number
  temp?: { name: string }
  /** 1 rice grains, 2 exchange coupons. */
  sell_type: 1 | 2
  whether_auto_delivery: Flag
  sort: number
  once_min_count: number
  refund_switch: Flag
  /** 0 rich text, else an album. */
  type: number
  content: string | { title: string, image: string[] }
  detail_text: string
  detail_images: string[]
}

export interface MerchantGoodsQuery extends Paging {
  /** The tab. */
  type?: Id
  keyword?: string
  cate_id?: '' | Id
  cate_name?: string
  mer_cate_id?: '' | Id[]
  mer_cate_name?: string
}

export interface CategoryOption {
  value: number
  label: string
  parent_id?: number
  children?: CategoryOption[]
}

/** `type`: 1 adds to the stock, 2 takes away. */
export interface StockChange { value_id: number, stock: number, type: 1 | 2 }
export type PriceChange = Pick<MerchantSku, 'value_id'> & Partial<MerchantSku>

export const merProductListApi = (merId: Id, query: MerchantGoodsQuery) =>
  get<MallList<MerchantProductRow>, MerchantGoodsQuery>(at`server/${merId}/product/lst`)(query)
export const getMerchantProductDetailApi = (merId: Id, id: Id) => get<MerchantProduct>(at`server/${merId}/product/detail/${id}`)()
/** Into the recycle bin. */
export const merProductDeleteApi = (merId: Id, id: Id) => post<null>(at`server/${merId}/product/delete/${id}`)()
export const merProductStatusApi = (merId: Id, id: Id, data: { status: Flag }) =>
  post<null, typeof data>(at`server/${merId}/product/status/${id}`)(data)
export const merProductGoodApi = (merId: Id, id: Id, data: { is_good: Flag }) =>
  post<null, typeof data>(at`server/${merId}/product/good/${id}`)(data)
export const merProductStockApi = (merId: Id, id: Id, data: { attr_value: StockChange[] }) =>
  post<null, typeof data>(at`server/${merId}/product/stock/${id}`)(data)
export const merProductPriceApi = (merId: Id, id: Id, data: { attr_value: PriceChange[] }) =>
  post<null, typeof data>(at`server/${merId}/product/price/${id}`)(data)
/** The store's own categories. */
export const merCategorySelectApi = get<CategoryOption[], Id>((merId) => at`server/${merId}/category/select`)
/** The platform's categories, three levels deep. */
export const merCategoryListApi = get<CategoryOption[], Id>((merId) => at`server/${merId}/category/list`)
export const merAttrListApi = (merId: Id, query: Paging) => get<MallList<SpecTemplate>, Paging>(at`server/${merId}/attr/lst`)(query)
export const merTemplateListApi = (merId: Id, query: Paging & { name?: string }) =>
  get<MallList<{ shipping_template_id: number, name: string }>, typeof query>(at`server/${merId}/template/lst`)(query)

// Goods of a post station

type StationProductRow = Omit<MerchantProductRow, 'attrValue'>
interface StationProduct { welfare_post_id: Id, product_id: Id }

export const getWelfareProductListApi =
  get<MallList<StationProductRow>, Paging & { welfare_post_id: Id, type: Id, keyword?: string }>('welfare/product/list')
export const getWelfareAttrListApi =
  get<{ data: SpecTemplate[] }, Paging & { welfare_post_id: Id, keyword?: string }>('welfare/product/attr/list')
export const setWelfareProductShowApi = post<null, StationProduct & { is_show: Flag }>('welfare/product/setIsShow')
export const recycleWelfareProductApi = post<null, StationProduct>('welfare/product/recycle')
