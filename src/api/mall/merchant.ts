// What merchants do in the mall: open a store, keep its information, collect payments on the spot.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, OfStore, Paging, PickupPoint } from './shared'
import type { Amount, Degrees, Flag, Id } from '../shared'

const { get, ask, post } = MallHttp
const open = { noAuth: true }

// The stores that the user serves

export interface ServedStore {
  mer_id: number
  mer_name: string
  mer_avatar: string
  /** 1: may share out awards. */
  is_authorization_share_benefit?: number
  is_enable_explosive_integral: boolean
  is_enable_auto_delivery: boolean
  is_expert_sell: boolean
  /** In percent; above 0 it sets the cost of ordinary goods. */
  channel_ratio?: number
}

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
  /** Missing when it has closed. */
  merchant?: ServedStore
}

export const getUserServicesApi = get<MerchantServiceEntry[], { is_sys?: Id } | void>('user/services')
/** Rejects while a store lacks what it needs in order to sell. */
export const checkStoreReadyApi = ask<null, OfStore>('h5/merchant/is_begin')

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
  legal_image: string[]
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
  result?: {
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

/** What an applicant sends: the application with its one licence picture, the SMS code, and the values as the form shows them. */
export interface SentApplication extends Omit<
  SettlementApplication,
  'mer_intention_id' | 'mer_id' | 'status' | 'fail_msg' | 'create_time' | 'login_url' | 'images' | 'legal_image'
> {
  images: string
  legal_image: [string, string]
  code: string
  /** Dates as "2024-03-10". */
  social_start: string
  social_end: string
  legal_start: string
  legal_end: string
  sfz_z: string
  sfz_f: string
  /** Names of province and city in one. */
  addred_text: string
  citys: never[]
}

export interface ApplicationRegion {
  title: string
  value: string
  cities: ApplicationRegion[]
}

export const getMerchantCategoryApi = get<{ merchant_category_id: number; category_name: string }[]>(
  'intention/cate',
  open,
)
export const getStoreTypeApi = get<{ mer_type_id: number; type_name: string }[]>('intention/type', open)
export const getIntentionDetailApi = get<SettlementApplication, Id>((id) => at`intention/detail/${id}`)
export const getIntentionListApi = get<MallList<SettlementApplication>, Paging>('intention/lst')
/** Provinces with their cities. */
export const getApplicationRegionsApi = ask<ApplicationRegion[]>('h5/merchant/get_address')
export const applySubmitApi = post<null, SentApplication>('h5/merchant/applySubmit')
export const applyUpdateApi = post<null, SentApplication & { mer_intention_id: Id }>('h5/merchant/applyUpdate')
export const sendIntentionSmsApi = post<
  null,
  { phone: string; type: 'intention'; captchaType: 'blockPuzzle'; captchaVerification: string }
>('auth/verify')
/** Rejects a phone number that another store uses. `ident`: 0 a new application, 1 the one named. */
export const judgePhoneMerApi = get<
  null,
  { phone: string; ident: 0 } | { phone: string; ident: 1; mer_intention_id: Id }
>('judgePhoneMer')
export const getBusinessLicenseInfoApi = ask<BusinessLicense, { image: string }>('h5/merchant/getBusinessLicenseInfo')
export const getIdentityCardInfoApi = ask<IdentityCard, { image: string }>('h5/merchant/getIdentityCardInfo')
export const getMerchantRegionApi = get<Record<string, MerchantRegion>>('h5/merchant/getAddressNew')

// A store's information, and payments collected on the spot

export interface CloudSpeaker {
  /** 1 WiFi, 2 4G. */
  voice_device_type: 1 | 2
  voice_device_producer: string
  voice_device_id: string
}

/** What a buyer gains by watching the store's advertisement; empty when nothing is set. */
export interface AdDiscountSetting {
  /** "desc" an amount with a text of one's own, "full" less from a threshold on, "off" a percentage. */
  type?: 'desc' | 'full' | 'off'
  full_price?: Amount
  reduce_price?: Amount
  rate?: Amount
  content?: string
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
  is_trader?: Flag
  merchantType?: { type_name: string }
  merchantCategory?: { category_name: string }
  real_name: string
  create_time: string
  /** Missing while nothing is set. */
  offline_info?: Partial<Omit<OfflineCollectionSettings, 'mer_id'>> & { mt_group_url_example?: string }
  merchantExtra?: Partial<CloudSpeaker>
}

export const getMerchantInfoApi = ask<MerchantInfo, OfStore>('h5/merchant/get_merchant_info')
export const switchShopApi = post<null, { mer_id: Id; switch: Flag }>('h5/merchant/switch_shop')
export const setOfflineInfoApi = post<null, Partial<OfflineCollectionSettings> & OfStore>(
  'h5/merchant/set_offline_info',
)
/** Without an address while there is no code. */
export const offlineAggcodeQrApi = ask<{ offline_payment_url: string }, OfStore>('h5/merchant/get_offline_aggcode_qr')

// What buyers see of a store

/** What a store tells of itself, as it is loaded and sent. */
export interface ShopProfile extends PickupPoint {
  /** "1" pickup, "2" express. */
  delivery_way: string[]
  mer_info: string
  mer_keyword: string
  service_phone: string
  mer_address: string
  lat: Degrees
  long: Degrees
  mer_banner: string
  mer_avatar: string
  /** For the street of shops; without one `mer_banner` stands there. */
  mini_banner: string
  /** Pictures, joined by commas. */
  other_qualifications: string
}

export interface ShopInfo extends Omit<ShopProfile, 'lat' | 'long'> {
  // Not before a place was chosen
  lat?: Degrees
  long?: Degrees
  merCertificate?: { value: string[] }
  /** 0 chat in the app, 1 telephone. */
  servicesType?: { value: Flag }
}

export interface SentShopInfo extends ShopProfile, OfStore {
  merCertificate: string[]
  servicesType: Flag
  /** The position of the pickup point in one text. */
  mer_take_location_val: string
}

export const getShopInfoApi = ask<ShopInfo, OfStore>('h5/merchant/get_shop_info')
export const setShopInfoApi = post<null, SentShopInfo>('h5/merchant/set_shop_info')
