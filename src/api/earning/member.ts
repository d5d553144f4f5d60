// Paid membership and the role of experience officer.
import { EarnHttp } from '@/infrastructure/request/content'
import type { EarningOrder } from './shared'
import type { Amount, Id, PagedList, PageQuery } from '../shared'

const { get, ask, post } = EarnHttp

export interface MemberPackage {
  id: number
  title: string
  /** How long it holds. */
  day: number
  price: Amount
  cost_price: Amount
}

/**
 * Two independent fields decide whether the role can be offered: a `stock_num` of 0 means that the
 * district is full, `is_open` that this user needs no second order.
 */
export interface ExperienceOfficeDetail {
  area_code: string
  area_name: string
  /** Places left in the district. */
  stock_num: number
  price: Amount
  cost_price: Amount
  /** The user holds the role here already. */
  is_open: boolean
}

/**
 * Membership and the officer's role follow the same order of calls: create the order, then report
 * the payment with its `order_id`. The orders differ in their input: a membership needs a package
 * id and an area code, the role just the area code.
 */
export const memberApi = {
  memberPackageApi: get<MemberPackage[]>('member/package'),
  memberCreateOrderApi: post<EarningOrder, { id: Id; location_area_code: string }>('member/createOrder'),
  memberFinishPayApi: post<unknown, { order_id: Id }>('member/finishPay'),
  memberListApi: get<PagedList<{ nickname: string; member_title: string }>, PageQuery>('member/paidOrderList'),
  redEnvelopeRewardPoolApi: ask<{ ticket: Amount }>('member/redPacketPool'),

  experienceDetailApi: get<ExperienceOfficeDetail, { area_code: string }>('experience/detail'),
  experienceCreateOrderApi: post<EarningOrder, { area_code: string }>('experience/createOrder'),
  experienceFinishPayApi: post<unknown, { order_id: Id }>('experience/finishPay'),
}
