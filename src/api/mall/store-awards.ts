// The award in a store's sales: how the store divides it among those who help to sell, and what each of them has gained.
import { MallHttp } from '@/infrastructure/request/mall'
import type { OfStore, Paging } from './shared'
import type { Amount, Id } from '../shared'

const { get, post } = MallHttp

// What the store sets

/** Paid in rice grains, or in exchange coupons. */
export type PayoutKind = 1 | 2

export type RegularRole =
  | 'province'
  | 'city'
  | 'area'
  | 'superior'
  | 'indirect_superior'
  | 'post'
  | 'selection'
  | 'self'
  | 'merchant'
  | 'salesman'
/** Two of them are written without an ending. */
export type RateField = 'post' | 'selection' | `${Exclude<RegularRole, 'post' | 'selection'>}_rate`
export type ShareholderTier = 'shareholder_one' | 'shareholder_two' | 'shareholder_three'
export type DirectorTier = 'director_one' | 'director_two' | 'director_three'

/** Rates in percent of the award. What none of them takes stays with the store. */
export type ShareBenefitConfig = Record<RateField, Amount> &
  Record<`${RegularRole}_type`, PayoutKind> & {
    /** A share for whoever has bought for `add_amount`; it ends once it has brought `reduce_amount`. */
    merchant_partner: { add_amount: Amount; rate: Amount; type: PayoutKind; reduce_amount: Amount }
  } &
  /** `num` people invited, whose purchases come to `performance`. */
  Record<ShareholderTier, { num: Amount; performance: Amount; rate: Amount; type: PayoutKind }> &
  /** `num` people of the tier below. */
  Record<DirectorTier, { num: Amount; rate: Amount; type: PayoutKind }>

type Tier = ShareholderTier | DirectorTier
/** Tiers that are left out are not in force. */
export type SentShareBenefitConfig = Omit<ShareBenefitConfig, Tier> & Partial<Pick<ShareBenefitConfig, Tier>>

/** Nothing while the store has set none. */
export const getShareBenefitConfigApi = get<SentShareBenefitConfig | undefined, OfStore>(
  'h5/merchant/getShareBenefitConfig',
)
export const setShareBenefitConfigApi = post<null, SentShareBenefitConfig & OfStore>(
  'h5/merchant/setShareBenefitConfig',
)

// What has been given

type Named =
  | 'Province'
  | 'City'
  | 'Area'
  | 'Superior'
  | 'IndirectSuperior'
  | 'ShareholderOne'
  | 'ShareholderTwo'
  | 'ShareholderThree'
  | 'DirectorOne'
  | 'DirectorTwo'
  | 'DirectorThree'
  | 'Self'
  | 'MerchantPartner'
export type AwardedName = Named | 'Post' | 'Selection' | 'Merchant' | 'Salesman'

export interface ShareBenefitStatistics {
  priceData: Partial<Record<'sumPrice' | `sum${AwardedName}Price`, Amount>>
  priceNum: Partial<Record<'countNum' | `count${Named}Num`, number>>
}

/** `date` is "today", "lately7", or two days as "2024/05/01-2024/05/31"; empty for all time. */
interface Period extends OfStore {
  date: string
}

export const getShareBenefitStatisticsApi = get<{ name: string; count: Amount; field: string }[], Period>(
  'h5/merchant/getShareBenefitStatistics',
)
export const getShareBenefitDataApi = get<ShareBenefitStatistics, Period>('h5/merchant/getShareBenefitData')

// For those who gain

export type AwardIdentity = ShareholderTier | DirectorTier | 'province' | 'city' | 'area' | 'post' | 'selection'

export interface ShareBenefitStore {
  id: number
  mer_id: number
  mer_name: string
  mer_avatar: string
}

export interface ShareBenefitUserInfo {
  userInfo: { avatar: string; nickname: string }
  identity: { category: AwardIdentity }[]
  sumEarnings: Amount
  /** People whom the user has invited, and what they have bought. */
  subCount: number
  sumPerformance: Amount
}

export interface ShareBenefitSubUser {
  uid: number
  avatar: string
  nickname: string
  create_time: string
}

export interface ShareBenefitEarning {
  id: number
  remark: string
  price: Amount
  create_time: string
}

interface Rows<Row> {
  data: Row[]
  count: number
}
/** Without `uid` it is about whoever asks. */
type OfUser = Paging & OfStore & { uid?: Id }

export const getShareBenefitStoresApi = get<Rows<ShareBenefitStore>, Paging & { keyword: string }>(
  'user/shareBenefit/getShareBenefitMerchant',
)
export const getShareBenefitUserApi = get<ShareBenefitUserInfo, OfStore>('user/shareBenefit/getShareBenefitUserInfo')
export const getShareBenefitTeamApi = get<Rows<ShareBenefitSubUser>, OfUser>('user/shareBenefit/getSubUserList')
export const getShareBenefitEarningsApi = get<Rows<ShareBenefitEarning>, OfUser>('user/shareBenefit/getEarningsList')

/** Backgrounds of posters that invite people. */
export const getSpreadPostersApi = get<{ poster: { pic: string }[]; nickname: string }, { type: 'h5' }>(
  'user/v2/spread_image',
)
