// The buyer's own things in the mall: account, addresses, invoice titles; and the mall's configuration and texts.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, MallUserInfo, Paging } from './shared'
import type { Amount, Flag, Id, SizedPage } from '../shared'

const { get, ask, post } = MallHttp
const open = { noAuth: true }

// Account

export interface MallLoginResult {
  /** Token of the mall session. */
  token: string
  /** Its end, in Unix seconds. */
  exp: number
  user: MallUserInfo
}

/** With status 200 a session, else the key with which the next login binds the WeChat or Apple identity. */
export interface AppAuthLoginReply {
  status: number
  result: Partial<MallLoginResult> & { key?: string }
}

export interface AppIdentity {
  type: 'apple' | 'app_wechat'
  /** What the provider told the phone. */
  auth: Record<string, unknown>
}

export interface MallUserProfile extends MallUserInfo {
  /** The inviter, if there is one. */
  spread_uid?: number
  /** Membership grade. */
  v_level?: number
  /** Whether a pay password is set. */
  is_pwd: boolean
  is_pay_pwd: boolean
  sediment_price?: Amount
  sediment_expend_limit?: Amount
  /** The credit line, and how much of it is in use. */
  total_expend_limit?: Amount
  expend_limit?: Amount
}

export interface TeamPerformanceRow {
  time: string
  self_yeji: Amount
  group_yeji: Amount
  group_order_num: number
}

interface LoginSms {
  phone: string
  type?: 'binding' | 'autonym'
  /** Proof of the slider, with its kind. */
  captchaType?: string
  captchaVerification?: string
  key?: string
  code?: string
}

interface Registration {
  phone: string
  sms_code: string
  pwd: string
  /** Binds a pending WeChat or Apple identity. */
  auth_token?: string
  spread?: Id
  mer_id?: Id
  user_type: 'app'
}

interface SmsLogin {
  phone: string
  sms_code: string
  /** Who has invited somebody new. */
  user_code: Id
}

interface AccountLogin {
  account: string
  password: string
  /** Binds a pending WeChat or Apple identity. */
  auth_token?: string
  spread?: Id
}

/** With `step` 1 the user has confirmed to take the number over from another account. */
type PhoneBinding = { phone: string; sms_code: string } | { phone: string; captcha: string; step: 1 }

/** Turns a session of the content server into one of the mall. */
export const middleLoginApi = ask<MallLoginResult, { middle_token: string }>('auth/middle/login', {
  noAuth: true,
  logsIn: true,
})
export const getMallUserApi = get<MallUserInfo>('user')
export const getUserPerformanceApi = get<{ list: TeamPerformanceRow[] }>('user/yeji')
export const sendLoginSmsApi = post<null, LoginSms>('auth/send_login_sms', open)
/** Opens an account for a number that has none. */
export const mallSmsLoginApi = ask<MallLoginResult, SmsLogin>('auth/mall_sms_login', open)
export const mallLoginApi = ask<MallLoginResult, AccountLogin>('auth/login', open)
export const verifyUserCodeApi = ask<{ is_exist: boolean }, { user_code: Id }>('auth/user_code_verify', open)
export const mallRegisterApi = post<MallLoginResult, Registration>('auth/register', open)
/** Rejects when the number has an account. */
export const existPhoneApi = ask<null, { phone: string }>('auth/existphone', open)
export const appAuthLoginApi = post<AppAuthLoginReply, { auth: AppIdentity }>('auth', open)
export const bindPhoneApi = post<{ is_bind?: boolean }, PhoneBinding>('user/binding')

// Proof of the name

export interface NameProof {
  name: string
  /** 1 male, 2 female. */
  sex: Id
  nation: string
  phone: string
  id_number: string
  // Pictures of both sides of the identity card
  identity_card_front: string
  identity_card_reverse: string
}

export interface SentNameProof extends NameProof {
  /** -1 refused, 0 under review, 1 passed. */
  status: -1 | 0 | 1
  refuse_msg: string
}

/** Opens the session of whoever a partner's link was made for. */
export const autoLoginApi = post<null, { auth_token: string }>('auth/auto_login', open)
/** Nothing for who hasn't sent any. */
export const getNameProofApi = get<SentNameProof | undefined>('user/certification/detail')
export const sendNameProofApi = post<null, NameProof & { code: string }>('user/certification')

// Pay password

interface NewPassword {
  account: string
  pwd: string
  re_pwd: string
}

export const getUserProfileApi = get<MallUserProfile>('user/profile')
export const sendPayPasswordSmsApi = post<
  null,
  { phone: string; type: 'pay_pwd'; captchaType: 'blockPuzzle'; captchaVerification: string }
>('auth/verify', open)
export const setPayPasswordBySmsApi = post<null, NewPassword & { sms_code: string }>('user/pay_pwd_by_sms')
/** The first one, which a setting of the app allows in place of a message. */
export const setFirstPayPasswordApi = post<null, NewPassword & { type: 0; sms_code: string }>('user/edit_pay_pwd')
/** Returns the code that allows a new one. */
export const checkOldPayPasswordApi = ask<{ old_check_code: string }, { account: string; old_pwd: string }>(
  'user/pay_pwd_old_check',
)
export const changePayPasswordApi = post<null, NewPassword & { old_check_code: string }>('user/pay_pwd_change_check')

// Words to tap in a picture, as a proof that a person is there

export interface CaptchaPicture {
  originalImageBase64: string
  token: string
  /** Enciphers the answer; without one it goes as plain text. */
  secretKey: string
  wordList: string[]
}

export const getCaptchaApi = get<CaptchaPicture, { captchaType: string; clientUid?: string; ts: number }>(
  'ajcaptcha',
  open,
)
/** Rejects a wrong answer. */
export const checkCaptchaApi = ask<null, { captchaType: string; pointJson: string; token: string }>('ajcheck', open)

// Addresses and invoice titles

/** A region of the mall's own tree. */
export interface RegionNode {
  id: number
  name: string
  /** 0 for a province. */
  parent_id: number
  /** How many regions lie below it. */
  snum: number
}

export interface MallAddress {
  address_id: number
  real_name: string
  phone: string
  // Names that the server takes from `area`
  province: string
  city: string
  district: string
  street: string
  /** Street, building, room. */
  detail: string
  is_default: Flag
  /** The chosen region, province first. */
  area: RegionNode[]
}

export interface InvoiceTitle {
  user_receipt_id?: number
  /** 1 ordinary electronic invoice, 2 special VAT invoice. */
  receipt_type: 1 | 2
  /** 1 a person, 2 a company. */
  receipt_title_type: 1 | 2
  receipt_title: string
  duty_paragraph: string
  email: string
  bank_name: string
  bank_code: string
  address: string
  tel: string
  is_default?: Flag
  /** The store whose order it is meant for, while an order is being made. */
  mer_id?: Id
}

export const getAddressListApi = get<MallList<MallAddress>, Paging | void>('user/address/lst')
export const getAddressDetailApi = get<MallAddress, Id>((id) => at`user/address/detail/${id}`)
/** With `address_id` 0 it is a new one. */
export const saveAddressApi = post<null, Omit<MallAddress, 'province' | 'city' | 'district' | 'street'>>(
  'user/address/create',
)
export const setDefaultAddressApi = post<null, Id>((id) => at`user/address/update/${id}`)
export const deleteAddressApi = post<null, Id>((id) => at`user/address/delete/${id}`)
/** The regions right below one; 0 gives the provinces. */
export const getCityListApi = get<RegionNode[], Id>((parentId) => at`v2/system/city/lst/${parentId}`, open)
/** The regions that an address names, joined by "/". */
export const getCityPathApi = get<RegionNode[], { address: string }>('v2/system/city', open)
export const getReceiptListApi = get<InvoiceTitle[], { is_default: 1 } | void>('user/receipt/lst')
export const getReceiptDetailApi = get<InvoiceTitle, Id>((id) => at`user/receipt/detail/${id}`)
export const createReceiptApi = post<null, InvoiceTitle>('user/receipt/create')
export const updateReceiptApi = (id: Id, title: InvoiceTitle) =>
  post<null, InvoiceTitle>(at`user/receipt/update/${id}`)(title)
export const deleteReceiptApi = post<null, Id>((id) => at`user/receipt/delete/${id}`)

// Configuration, texts, notices, service

type ConfigSwitch =
  // Ways to pay
  | 'wxpay_open'
  | 'alipay_open'
  | 'yue_pay_status'
  | 'balance_func_status'
  | 'sandpay_status'
  | 'adapay_weixin_status'
  | 'adapay_alipay_status'
  | 'yipay_alipay_status'
  | 'shengpay_alipay_status'
  | 'shengpay_wxlite_status'
  | 'huifu_weixin_status'
  | 'huifu_alipay_status'
  | 'joinpay_wxlite_status'
  | 'joinpay_alipay_status'
  | 'recharge_switch'
  // What pages show
  | 'hide_mer_status'
  | 'recommend_switch'
  | 'hot_ranking_switch'
  | 'margin_ico_switch'
  | 'svip_switch_status'
  | 'member_status'
  | 'integral_status'
  | 'community_status'
  | 'community_reply_status'
  | 'community_reply_auth'
  | 'first_avatar_switch'
  | 'wechat_phone_switch'
  | 'is_open_service'
  | 'mer_intention_open'
  | 'mer_location'
  | 'procudt_increase_status'
  | 'sys_extension_type'
type ConfigText =
  | 'site_name'
  | 'site_logo'
  | 'login_logo'
  | 'routine_logo'
  | 'share_title'
  | 'share_pic'
  | 'beian_sn'
  | 'sys_intention_agree'
  | 'margin_ico'

/** Switches are on with 1, which may come as text. Before the first start with a network all of it is missing. */
export interface MallGlobalConfig
  extends Partial<Record<ConfigSwitch, number | string>>, Partial<Record<ConfigText, string>> {
  /** Style variables, and the suffix of the pictures that go with them. */
  global_theme?: { theme: string; type: string }
  /** Layout of the shop street, 1 to 3. */
  store_street_theme?: number | string
  /** Kinds of posts about goods: 1 pictures, 2 a video. Without any: pictures. */
  community_app_switch?: Id[]
  /** Ways to withdraw: 1 bank card, 2 WeChat, 3 Alipay, 4 settlement account. */
  withdraw_type?: Id[]
  navigation?: unknown
  /** Inviter that a shared link has brought; set by pages. */
  spid?: Id
  code?: Id
}

export type AgreementKey =
  | 'sys_coupon_agree'
  | 'sys_receipt_agree'
  | 'sys_integral_rule'
  | 'sys_svip'
  | 'sys_member'
  | 'sys_user_agree'
  | 'sys_userr_privacy'

export interface MallNotice {
  id: number
  title: string
  send_time: string
  /** Rich text. */
  content: string
}

export interface MallMenuEntry {
  name: string
  pic: string
  /** Page of the mall, from "/pages/" on, or a web address. */
  url: string
}

export const getMallConfigApi = get<MallGlobalConfig>('config', open)
/** Names the user's inviter. */
export const spreadApi = post<null, { spread_spid: Id }>('user/spread')
/** The rich text lies under the key that was asked for. */
export const getMallAgreementApi = get<Record<AgreementKey, string>, AgreementKey>((key) => at`agreement/${key}`, open)
export const getNoticeListApi = get<MallList<MallNotice>, SizedPage>('user/notice/list', open)
/** Empty without any. */
export const getMallMenusApi = get<
  { menu?: MallMenuEntry[]; banner?: { url: string; pic: string }[] },
  { group_type: 'my_wallet' } | void
>('common/menus')
/** Rejects when the store (0: the platform) has no customer service. */
export const hasServiceApi = get<null, Id>((merchantId) => at`has_service/${merchantId}`)
