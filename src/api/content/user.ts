// Accounts: signing in, people's records, settings, addresses, feedback, orders, and the app's configuration.
import { at } from '@/infrastructure/request/catalogue'
import { SocialHttp } from '@/infrastructure/request/content'
import type { Amount, Flag, Id, PagedList, PageQuery, Person, Post, Switch, TaskReward, User } from '../shared'
import type {
  ConsumptionRecord,
  Feedback,
  Knowledge,
  MerchantFlags,
  MiddleOrder,
  MyServiceEntry,
  NewAddress,
  NValueLogEntry,
  PublicityDetail,
  PublicityShow,
  ReportReasonGroup,
  ReportSubmission,
  UserAddress,
} from './user-records'

const { get, ask, post, delete: remove } = SocialHttp

// Signing in

export interface LoginResult {
  /** A JWT. */
  token: string
  /** Hand-over token for the mall's login. */
  middle_token: string
}

type PasswordLogin = { mobile: string; password: string; type: 'pwd' }
type CodeLogin = { mobile: string; code: string; type: 'code' }
/** `login_token` is the encrypted phone number that the carrier has confirmed. */
type OneKeyLogin = { mobile: string; login_token: string; type: 'one-key' }
/** `u_account_id` names the saved account that is logged in again. */
export type Login = (PasswordLogin | CodeLogin | OneKeyLogin) & { u_account_id?: Id }

export interface Registration {
  mobile: string
  password: string
  code: string
  invite_code: string
}

/** What an SMS code is for; it counts for nothing else. */
export type SmsEvent = 'login' | 'register' | 'destroy' | 'retrieve' | 'password' | 'old_mobile' | 'mobile'

/** An account that was used on this device. */
export interface SavedAccount {
  id: number
  avatar: string
  /** Masked, for showing. */
  mobile: string
  real_mobile: string
  mall_uid: number
  is_login_user: boolean
}

export interface CaptchaPuzzle {
  token: string
  secretKey: string
  /** Pictures as base64 of a PNG; the piece belongs to the slider. */
  originalImageBase64: string
  jigsawImageBase64?: string
  /** The words to tap, in this order. */
  wordList?: string[]
}

interface NewPassword {
  password: string
  confirm_password: string
}

// People

/** 1 male, 2 female, 3 secret. */
export type Gender = 1 | 2 | 3

export type MedalKey = 'expert_teacher' | 'assistant_colonel' | 'colonel' | 'big_colonel' | 'sign_in'

/** The record of the logged-in user; other users' come with less. */
export interface SocialUserInfo extends User {
  mobile: string
  /** Invitation code, and the user's name in group chats. */
  user_code: string
  /** The same person at the mall server. */
  mall_uid: number
  /** 2: a member, whose profile has contacts. */
  user_type: number
  user_name?: string
  bg_img?: string
  signature?: string
  gender?: Gender
  /** YYYY-MM-DD. */
  birthday?: string
  /** Names of province and city with a blank between them; the codes with a comma. */
  home_city?: string
  home_city_code?: string
  qq?: string
  wechat?: string
  email?: string
  /** Others pay to see the phone number, or to read this user's replies. Prices in yuan. */
  paid_view_mobile?: Switch
  view_mobile_price?: Amount
  paid_chat_reply?: Switch
  chat_reply_price?: Amount
  /** 1: the viewer may see the contact, 3: there is none to show, else it is for sale. */
  view_mobile_rights?: number
  masked_mobile?: string
}

/** The viewer's summary. */
export interface MyIndexInfo extends User {
  mall_uid: number
  signature: string
  /** 2: member. */
  user_type: number
  /** 0 no member, 1 to 3 the grades. */
  member_level: number
  member_name: string
  member_expire_time: string
  is_experience: boolean
  is_landlord: boolean
  /** Takes part in the video-account programme as an expert. */
  shop_expert: boolean
  is_mall_merchant: Flag
  favorite_num?: number
  dynamic_num?: number
  attention_num?: number
  fans_num?: number
}

/** What a user's own page shows at its top. */
export interface UserPageProfile extends User {
  is_login_user: boolean
  user_name: string
  bg_img: string
  signature: string
  gender?: Gender
  medals: MedalKey[]
  ip_region: string
  ip_city: string
  /** 1: the viewer has blocked this user. */
  is_blacklist: Flag
  like_num?: number
  favorite_num?: number
  fans_num?: number
  attention_num?: number
  paid_chat_reply_num?: number
}

export interface UserPostQuery extends PageQuery {
  /** Empty for the viewer. */
  user_id: Id
  /** 0 all, 1 videos, 2 favourites, 3 liked. */
  type: number
  /** 0 all, else a post's status. */
  status: number
}

/** The viewer's posts by the state of their review. */
export interface PostStateCount {
  all_nums: number
  pass_nums: number
  audit_nums: number
  not_pass_nums: number
}

export interface ShareInfo {
  user: Partial<User> & { user_code: string; expert_user_code?: string }
  /** Who invited the user. */
  parent_user?: { nickname: string }
  /** Whom the user has invited. */
  list: { avatar: string; nickname: string; created_at: string }[]
  total: number
}

/** What would be lost with the account. */
export interface UserAssets {
  unfinished_order_num: number
  reward_pending_num: number
  landlord_num: number
  grain_amount: number
  ticket: number
}

/** What others may see or do: 1 allowed, 2 not. */
export interface PrivacySwitches {
  view_attention: Switch
  view_fans: Switch
  view_collect: Switch
  chat_me: Switch
  view_ip_position: Switch
}

// Configuration

/** Switches that the operators turn while the app is in use. */
export interface DefaultConfig {
  /** An app of this version or newer is still under review by the stores and hides part of itself. */
  new_version: string
  /** Phone numbers that see the app as the reviewers do, joined by commas. */
  filter_phone: string
  /** Ways to open a link: 1 inside the app, else in the system browser. */
  order_jump_method?: number | string
  ai_jump_method?: number | string
  withdrawal_jump_method?: number | string
  /** The text "true" shows the entry. */
  ai_assistant?: string
  my_order?: string
  my_wallet?: string
  /** Percent that a reward task costs on top. */
  reward_service_charge?: number
  /** Picture of the customer service's QR code. */
  platform_customer_qrcode?: string
}

export const userCenterApi = {
  // Session
  loginApi: ask<LoginResult, Login>('login/login', { fixed: { device_type: 'api' } }),
  logoutApi: post<null, { middle_token: string }>('login/logout'),
  registerApi: post<null, Registration>('login/register', { fixed: { device_type: 'api' } }),
  checkToken: ask<{ valid: boolean }>('login/checkToken', { inPassing: true }),
  refreshTokenApi: post<{ token: string }>('login/refreshToken'),
  forceRefreshTokenApi: post<{ token: string }>('login/forceRefreshToken'),
  check_middle_tokenApi: ask<{ middle_token: string }, { middle_token: string }>('middle/check_middle_token'),
  setPushClientIdApi: post<null, { pm_client_id: string }>('user/setPushClientId', { inPassing: true }),
  /** Who is back before the first answer is online again. */
  setAppLineApi: post<null, { status: 'online' | 'offline' }>('user/setAppLine', { repeats: true, inPassing: true }),

  // Accounts used on this device
  accountListApi: get<PagedList<SavedAccount>, PageQuery & { pm_client_id: string }>('user/account/list'),
  accountAddApi: post<null, (PasswordLogin | CodeLogin) & { pm_client_id: string }>('user/account/add'),
  /** Resolves with code 407 when that account has to log in again. */
  accountSwitchApi: ask<LoginResult, { id: number }>('user/account/switch', { judges: [407] }),
  accountDeleteApi: remove<null, { id: number }>('user/account/delete'),

  // Codes and checks
  /** Rejects with the envelope, code 1000, when somebody registers a known number. */
  sendSmsApi: post<null, { mobile: string; event: SmsEvent; captchaVerification: string }>('login/sendSms'),
  verifySmsCodeApi: ask<{ verify_status: boolean }, { mobile: string; event: SmsEvent; code: string }>(
    'login/verifySmsCode',
  ),
  is_new_mobileApi: ask<{ is_new: boolean }, { mobile: string }>('login/is_new_mobile'),
  check_invite_codeApi: ask<{ valid: boolean }, { invite_code: string }>('login/check_invite_code'),
  getAjcaptcha: get<CaptchaPuzzle, { captchaType: string; clientUid: string; ts: number }>('captcha/generate'),
  ajcaptchaCheck: ask<{ verify_status: boolean }, { captchaType: string; pointJson: string; token: string }>(
    'captcha/check',
  ),

  // Profiles
  /** The logged-in user without `user_id`. */
  baseInfoApi: get<SocialUserInfo, { user_id?: Id } | void>('user/baseInfo'),
  getUserMyInfoApi: get<MyIndexInfo>('my/index'),
  merchantFlagsApi: get<MerchantFlags>('my/merchant'),
  /** An answer without a list: nothing of the mall is to be shown. */
  myServicesApi: get<MyServiceEntry[] | undefined, { middle_token: string }>('my/services'),
  personalApi: get<UserPageProfile, { user_id?: Id } | void>('my/personal'),
  homeUserPostApi: get<PagedList<Post> & { state_count?: PostStateCount }, UserPostQuery>('home/homeUserPost'),
  /** The record is element 0; two of its fields stand beside it. */
  userProfileApi: get<{ 0: SocialUserInfo; user_type?: number; view_mobile_rights?: number }, { uid: Id }>(
    'user/userProfile',
  ),
  editBaseInfoApi: post<TaskReward, Partial<SocialUserInfo>>('user/editBaseInfo'),
  getUserAssets: get<UserAssets>('user/userAssets'),
  /** Deletes the account. */
  securityApi: post<null, { middle_token: string; code: string }>('user/destroyUser'),

  // Passwords, certification and phone number
  whetherSetPassword: get<{ is_set_password: boolean }>('user/whetherSetPassword'),
  setPassword: post<null, NewPassword>('user/setPassword'),
  editPassword: post<null, NewPassword & { old_password: string }>('user/editPassword'),
  editPasswordToCode: post<null, NewPassword & { mobile: string; code: string }>('user/editPasswordToCode'),
  /** Only after `verifySmsCodeApi` for the event "retrieve". */
  retrievePasswordApi: post<null, NewPassword & { mobile: string }>('login/retrievePassword'),
  replaceMobileApi: post<null, { mobile: string; code: string; old_code: string }>('user/resetMobile'),
  realName: post<null, { name: string; identity_card: string }>('user/realName'),
  isRealName: get<{ is_real: boolean }>('user/isRealName'),
  settingInviteCodeApi: post<null, { invite_code: string }>('user/settingInviteCode'),

  // Addresses
  addrList: get<PagedList<UserAddress>, PageQuery>('user/addrList'),
  addrDetail: get<UserAddress, { id: Id }>('user/addrDetail'),
  addAddr: post<null, NewAddress>('user/addAddr'),
  editAddr: post<null, NewAddress & { id: Id }>('user/editAddr'),
  setDefaultAddr: post<null, { id: Id }>('user/setDefaultAddr'),
  delAddr: remove<null, { id: Id }>('user/delAddr'),

  // Blacklist and privacy
  blacklist: get<PagedList<Person>, PageQuery>('user/blacklist'),
  addBlacklistApi: post<null, { black_user_id: Id }>('user/addBlacklist'),
  removeBlacklistApi: post<null, { black_user_id: Id }>('user/removeBlacklist'),
  /** Whether that user has blocked the viewer. */
  is_blacklistApi: get<{ is_user_black: boolean }, { black_user_id: Id }>('user/is_blacklist'),
  getPrivacySet: get<PrivacySwitches, { user_id?: Id } | void>('user/privacySet'),
  privacySet: post<PrivacySwitches, Partial<PrivacySwitches>>('user/privacySet'),

  // Feedback and reports
  /** `media` holds addresses joined by commas. */
  saveFeedbackUggestionApi: post<null, { content: string; media: string; contact_info: string }>('user/submitFeedback'),
  myFeedback: get<PagedList<Feedback>, PageQuery>('user/myFeedback'),
  feedback: get<Feedback, { id: Id }>('user/feedback'),
  reportTypeListApi: get<ReportReasonGroup[]>('report/type_list'),
  reportSubmitApi: post<null, ReportSubmission>('report/submit'),

  // Inviting and publicity
  promotionApi: get<ShareInfo>('user/promotion'),
  /** Poster pictures; only the values count. */
  shareImage: get<Record<string, string>>('config/shareImage'),
  createQrcode: ask<{ qrcode_url: string }, { url: string }>('config/createQrcode'),
  getShareInfo: get<{ info: string }>('config/share_info'),
  get_show_list: get<PublicityShow, Id>((id) => at`publicity/show/${id}`),
  get_detail_list: get<PublicityDetail, Id>((id) => at`publicity/detail/${id}`),
  get_category_list: get<unknown, Id>((id) => at`publicity/category/${id}`),
  get_files_list: get<unknown, Id>((id) => at`publicity/files/${id}`),
  getCozeToken: get<{ access_token: string }>('ai/cozeToken'),

  // Configuration and texts
  getConfigDefaultApi: get<DefaultConfig>('config/default', { inPassing: true }),
  getAgreementApi: get<{ privacy_agreement: string; user_agreement: string }>('knowledge/agreement'),
  /** A text by its tag, such as "about_us". */
  getUserAgreementInfosApi: get<Knowledge, string>('knowledge/detail', { wrap: 'tag' }),

  // Ledger and orders
  /** The user's N value in a city. */
  get_user_n: get<{ n: Amount }, string>('middle/block_n', { wrap: 'area_name' }),
  block_n_detail: get<PagedList<NValueLogEntry>, PageQuery & { area_name: string }>('middle/n_change_log'),
  /** Status -2 asks for all, 3 for after-sales cases, the others as in the order. */
  order_listApi: get<PagedList<MiddleOrder>, PageQuery & { status: number; channel: string }>('middle/order_list'),
  /** `type` is 0 for all, 1 paid contacts, 2 memberships, 3 territories, 4 experience officers. */
  orderListApi: get<PagedList<ConsumptionRecord>, PageQuery & { type: number }>('order/list'),
  /** With `select_all` 1 everything goes, or everything of the `order_type`. */
  orderBatchDelApi: remove<null, { ids: number[]; select_all: Switch; order_type?: string }>('order/batchDel'),
  payTypes: get<{ label: string; value: string }[]>('pay/payTypes'),
}

/** Picture of the AI assistant's icon: the operators keep it in the title of a text. */
export const getAiLogoTitle = async () => (await userCenterApi.getUserAgreementInfosApi('ai-logo')).data.title
