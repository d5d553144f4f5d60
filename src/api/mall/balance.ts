// What the buyer has in the mall besides goods: the balance with its bills, points, and a grade that grows.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Amount, Flag } from '../shared'

const { get } = MallHttp

/** 0 all of them, 1 spent, 2 recharged, 3 sent from user to user. */
export type BillType = 0 | 1 | 2 | 3

export interface BillRecord {
  bill_id?: number
  title: string
  mark: string
  create_time: string
  number: Amount
  /** 1 came in. */
  pm: Flag
  /** After it. */
  balance: Amount
}

export const getBillListApi = get<MallList<BillRecord>, Paging & { type: BillType }>('user/bill')

export interface IntegralInfo {
  integral?: Amount
  totalGainIntegral?: Amount
  deductionIntegral?: Amount
  /** Of orders that aren't finished yet. */
  lockIntegral?: Amount
  /** Points that are about to expire. */
  clear?: { status: boolean; nextClearIntegral?: Amount; nextClearDay: string }
}

export interface IntegralRecord extends Pick<BillRecord, 'mark' | 'create_time' | 'number'> {
  integral_id?: number
  /** They came in. */
  pm: boolean
}

export const getIntegralInfoApi = get<IntegralInfo>('user/integral/info')
export const getIntegralListApi = get<MallList<IntegralRecord>, Paging>('user/integral/lst')

export interface MemberGrade {
  brokerage_name: string
  brokerage_icon: string
  /** What it takes, and the picture behind it. */
  brokerage_rule?: { image: string; value?: number }
}

export interface MemberInfo {
  member: MemberGrade
  /** `status` 0: not unlocked yet. */
  interests: { name: string; info: string; pic: string; status?: Flag }[]
  /** None at the top. */
  next_level?: MemberGrade
  /** Growth, today and in all. */
  today?: number
  member_value?: number
  /** Growth for each task. */
  config: Partial<
    Record<
      'member_sign_num' | 'member_pay_num' | 'member_reply_num' | 'member_share_num' | 'member_community_num',
      number
    >
  >
}

export const getMemberInfoApi = get<MemberInfo>('user/member/info')
/** Rejects unless the user has just risen. */
export const getBrokerageNoticeApi = get<{ level: MemberGrade }, { type: 1 }>('user/brokerage/notice')
