// Who buys at a store, and which of them are its agents: they share in what it sells in their region.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Amount, Id } from '../shared'

const { get, post } = MallHttp

export type CustomerKind = '' | 'wechat' | 'routine' | 'h5' | 'app' | 'pc'

export interface StoreCustomer {
  uid: number
  nickname: string
  avatar: string
  phone: string
  create_time: string
  /** Orders, and what they were worth. */
  pay_num: number
  pay_price: Amount
}

export interface CityArea {
  name: string
  parent?: CityArea
}

export type AgencyCategory = 'province' | 'city' | 'area' | 'post' | 'selection'

export interface ShareBenefitAgency {
  id: number
  uid: number
  category: AgencyCategory
  /** Without one for the two that have no region. */
  cityArea?: CityArea
  user?: { avatar: string; nickname: string }
  vip_name?: string
}

export interface CustomerConsumeRow {
  order_id: number
  /** Who receives the goods. */
  real_name: string
  total_num: number
  total_price: Amount
  pay_price: Amount
  pay_time: string
}

export interface CustomerCouponRow {
  coupon_title: string
  coupon_price: Amount
  use_min_price: Amount
  /** Empty until it is used. */
  use_time: string
  start_time: string
  end_time: string
}

interface OfCustomer {
  mer_id: Id
  uid: Id
}

export const getStoreCustomersApi = get<
  MallList<StoreCustomer>,
  Paging & { mer_id: Id; nickname: string; user_type: CustomerKind }
>('h5/merchant/getUserList')
export const getStoreAgentsApi = get<MallList<ShareBenefitAgency>, Paging & { mer_id: Id; uid?: Id; keyword: string }>(
  'h5/merchant/getshareBenefitAgencyList',
)
export const deleteShareBenefitAgencyApi = post<null, { mer_id: Id; uid: Id; agency_id: number }>(
  'h5/merchant/deleteShareBenefitAgency',
)
export const getCustomerOrdersApi = get<MallList<CustomerConsumeRow>, Paging & OfCustomer>(
  'h5/merchant/getUserConsumeList',
)
export const getCustomerCouponsApi = get<MallList<CustomerCouponRow>, Paging & OfCustomer>(
  'h5/merchant/getUserCouponList',
)
export const getCustomerAgenciesApi = get<ShareBenefitAgency[], OfCustomer>('h5/merchant/getUserShareBenefitAgencyList')
export const setShareBenefitAgencyApi = post<
  null,
  OfCustomer & { category: AgencyCategory; city_area_id: number | '' }
>('h5/merchant/setShareBenefitAgency')
