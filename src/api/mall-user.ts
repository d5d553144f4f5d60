// The buyer's own things in the mall: account, addresses, invoice titles, wallet, team rooms, post-station remark.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { Amount, InvoiceTitle, MallAddress, MallGlobalConfig, MallList, MallUserInfo, Paging, RegionNode } from './mall-shared'
import type { Flag, Id } from './shared'

const { get, post } = MallHttp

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
  /** The inviter. */
  spread_uid: number
  /** Membership grade. */
  v_level: number
  /** Whether a pay password is set. */
  is_pwd: Flag
  is_pay_pwd: Flag
  sediment_price: Amount
  sediment_expend_limit: Amount
  /** The credit line, and how much of it is in use. */
  total_expend_limit: Amount
  expend_limit: Amount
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
  spread?: string
  mer_id?: Id
  user_type: 'app'
}

/** With `step` 1 the user has confirmed to take the number over from another account. */
type PhoneBinding = { phone: string, sms_code: string } | { phone: string, captcha: string, step: 1 }

/** Turns a session of the content server into one of the mall. */
export const middleLoginApi = post<MallLoginResult, { middle_token: string }>('auth/middle/login', { noAuth: true })
export const getMallUserApi = get<MallUserInfo>('user')
export const getUserProfileApi = get<MallUserProfile>('user/profile')
export const getUserPerformanceApi = get<{ list: TeamPerformanceRow[] }>('user/yeji')
export const sendLoginSmsApi = post<null, LoginSms>('auth/send_login_sms', { noAuth: true })
export const mallRegisterApi = post<MallLoginResult, Registration>('auth/register', { noAuth: true })
/** Rejects when the number has an account. */
export const existPhoneApi = post<null, { phone: string }>('auth/existphone', { noAuth: true })
export const appAuthLoginApi = post<AppAuthLoginReply, { auth: AppIdentity }>('auth', { noAuth: true })
export const bindPhoneApi = post<{ is_bind?: boolean }, PhoneBinding>('user/binding')

// Words to tap in a picture, as a proof that a person is there

export interface CaptchaPicture {
  originalImageBase64: string
  token: string
  /** Enciphers the answer; without one it goes as plain text. */
  secretKey: string
  wordList: string[]
}

export const getCaptchaApi = get<CaptchaPicture, { captchaType: string, clientUid?: string, ts: number }>('ajcaptcha', { noAuth: true })
/** Rejects a wrong answer. */
export const checkCaptchaApi = post<null, { captchaType: string, pointJson: string, token: string }>('ajcheck', { noAuth: true })

// Addresses and invoice titles

export const getAddressListApi = get<MallList<MallAddress>, Paging | void>('user/address/lst')
export const getAddressDetailApi = get<MallAddress, Id>((id) => at`user/address/detail/${id}`)
/** The regions right below one; 0 gives the provinces. */
export const getCityListApi = get<RegionNode[], Id>((parentId) => at`v2/system/city/lst/${parentId}`, { noAuth: true })
export const getReceiptListApi = get<InvoiceTitle[], { is_default: 1 } | void>('user/receipt/lst')
export const getReceiptDetailApi = get<InvoiceTitle, Id>((id) => at`user/receipt/detail/${id}`)

// Texts, notices, service

export type AgreementKey = 'sys_coupon_agree' | 'sys_receipt_agree' | 'sys_integral_rule' | 'sys_svip' | 'sys_user_agree'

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

export const getMallConfigApi = get<MallGlobalConfig>('config', { noAuth: true })
/** Names the user's inviter. */
export const spreadApi = post<null, { spread_spid: Id }>('user/spread')
/** The rich text lies under the key that was asked for. */
export const getMallAgreementApi = get<Record<AgreementKey, string>, AgreementKey>((key) => at`agreement/${key}`, { noAuth: true })
export const getNoticeListApi = get<MallList<MallNotice>, { page: number, page_size: number }>('user/notice/list', { noAuth: true })
export const getMallMenusApi =
  get<{ menu: MallMenuEntry[], banner: { url: string, pic: string }[] }, { group_type: 'my_wallet' } | void>('common/menus')
/** Rejects when the store (0: the platform) has no customer service. */
export const hasServiceApi = get<null, Id>((merchantId) => at`has_service/${merchantId}`)

// Alliances

export interface Alliance {
  union_id: number
  union_name: string
  user: { uid: number, nickname: string, avatar: string }
  create_time: string
}

export interface AllianceInfo {
  /** The one that the user has founded. */
  union?: Alliance
  /** The one that the user has joined; empty without one. */
  join_union: { userUnion?: Alliance, create_time?: string }
}

export const getMyUnionApi = get<AllianceInfo>('union/my_union')

// Team rooms

export interface MerchantRoomType {
  mer_room_id: number
  name: string
  /** Points that one seat costs. */
  integral: Amount
  /** With no room yet, joining makes the first. */
  team_num: number
  join_team: boolean
}

export interface MerchantRooms {
  team: MerchantRoomType[]
  /** The user's consumption points and exit points at the store. */
  order_integral: Amount
  out_integral: Amount
  user_integral: Amount
  total_integral: Amount
}

/** Joins a store's rooms by itself as points come in. */
export interface AutoTeam {
  id: number
  /** 1 running, 2 ended. */
  status: 0 | 1 | 2
  mer_room_id: number
  integral: Amount
  /** Joins asked for, 0 for no limit, and made so far. */
  auto_num: number
  join_num: number
}

export const getMerchantRoomListApi = get<MerchantRooms, { mer_id: Id }>('explosive/merchantRoom/list')
export const createJoinRoomApi = post<{ room_id: number }, { mer_room_id: Id }>('explosive/userRoom/createJoin')
export const getAutoTeamDetailApi = get<{ auto_team?: AutoTeam }, { mer_id: Id }>('explosive/autoTeam/detail')
/** Says that the notice about exits or about rewards has been read. */
export const roomPromptApi = post<null, { type: 'out' | 'reward' }>('explosive/room/prompt')

// Wallet: settlement account and exchange coupons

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
  /** The card as the provider knows it; where they differ it holds. */
  card_info: { card_name: string, card_no: string, bank_code: string }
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
  remain_ticket_num: Amount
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
  user_rank: TicketHolder & { rank?: number }
  /** The board starts at place 1, or else at 50. */
  ident: boolean
}

/** One record in spite of the name, and an empty one while no account is bound. */
export const getSettleAccountListApi = get<Partial<SettleAccount>>('user/hf/list')
export const getMemberBankListApi = get<MemberBank[], { keyword?: string, bank_code?: string } | void>('user/member/get_bank_list')
/** Read as coupon records and as movements of rice grains, with the number of rows in two places. */
export const getTicketOutDetailApi =
  get<MallList<TicketUserRecord & LedgerRow> & { paging_info: { count: number } }, Paging & { date?: string }>('ticket/user/out/detail')
export const getTicketRateApi = post<TicketRate, { type: 'day' | 'week' | 'month' | 'year' }>('ticket/rate/change')
export const getTicketPriceExpectApi = get<TicketExpect, { rate: Amount }>('ticket/user/price/expect')
/** Empty while there is no board. */
export const getTicketRankingApi = get<Partial<TicketRanking>, Paging>('ticket/ranking/list')

export const markWelfareOrderApi = post<null, { remark: string, order_id: Id, welfare_post_id: Id }>('welfare/order/mark')
