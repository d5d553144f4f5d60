// Marketing activities of the mall: group buy, presell, assist.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { Guarantee, ProductShow } from './products'
import type { MallList, Paging, ProductDetail } from './shared'
import type { Amount, Id } from '../shared'

const { get, post } = MallHttp
const open = { noAuth: true }

/** The goods behind an activity come with all that their page shows. */
export type ActivityGoods = ProductDetail & Partial<Omit<ProductShow, 'guarantee'>> & {
  guaranteeTemplate?: Guarantee[]
  /** The ordinary goods. */
  old_product_id: number
  priceName: string
  max_extension: Amount
  min_extension: Amount
}

export interface GroupBuyListItem {
  product_group_id: number
  price: Amount
  /** People that a group needs. */
  buying_count_num: number
  sales: number
  product: { image: string, store_name: string, unit_name: string }
}

export interface OpenGroup {
  group_buying_id: number
  initiator: { avatar: string, nickname: string }
  buying_count_num: number
  yet_buying_num: number
  /** In Unix seconds. */
  end_time: number
}

export interface GroupBuyProduct {
  product_group_id: number
  product: ActivityGoods
  price: Amount
  stock: number
  sales: number
  buying_count_num: number
  /** Most that one buyer may take, 0 for no limit. */
  once_pay_count: number
  self_count?: number
  pay_count: number
  groupBuying: OpenGroup[]
  successUser: { nickname: string }[]
  delivery_way: string[]
}

export interface PresellProduct {
  product_presell_id: number
  product_id: number
  product: ActivityGoods
  store_name: string
  price: Amount
  /** 1 paid at once, 2 deposit first. */
  presell_type: 1 | 2
  /** 0 not started, 1 running, 2 over. */
  presell_status: 0 | 1 | 2
  /** Units booked. */
  seles: number
  start_time: string
  end_time: string
  final_start_time: string
  final_end_time: string
  /** Shipped within `delivery_day` days from 1 the payment, 2 the end of the presell. */
  delivery_type: 1 | 2
  delivery_day: number
  self_count?: number
}

export const getGroupBuyListApi
  = get<MallList<GroupBuyListItem>, Paging & { store_category_id: '' | Id }>('store/product/group/lst', open)
export const getGroupBuyDetailApi = get<GroupBuyProduct, Id>((id) => at`store/product/group/detail/${id}`, open)
export const cancelGroupBuyApi = post<null, { group_buying_id: Id }>('store/product/group/cancel')
export const getPresellDetailApi = get<PresellProduct, Id>((id) => at`store/product/presell/detail/${id}`, open)
export const getPresellAgreeApi = get<{ sys_product_presell_agree: string }>('store/product/presell/agree')
export const createAssistApi = post<{ product_assist_set_id: number }, Id>((activityId) => at`store/product/assist/create/${activityId}`)
