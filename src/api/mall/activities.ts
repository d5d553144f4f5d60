// Marketing activities of the mall: group buy, seckill, presell, assist.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { PresellTerms } from './orders'
import type { Guarantee, ProductShow } from './products'
import type { CouponWorth, MallList, Paging, ProductKind, SoldGoods } from './shared'
import type { Amount, Flag, Id } from '../shared'

const { get, post } = MallHttp
const open = { noAuth: true }

/** The goods behind an activity come with all that their page shows. */
export interface ActivityGoods extends SoldGoods, Omit<ProductShow, 'guarantee' | 'spu_id' | 'top_name'> {
  guaranteeTemplate: Guarantee[]
  /** The ordinary goods, where there are some. */
  old_product_id?: number
  priceName: string
  max_extension?: Amount
  min_extension?: Amount
}

export interface GroupBuyListItem {
  product_group_id: number
  price: Amount
  /** People that a group needs. */
  buying_count_num: number
  sales?: number
  product: { image: string; store_name: string; unit_name: string }
}

/** People that a group needs, and those whom it has. */
export interface GroupCounts {
  buying_count_num?: number
  yet_buying_num?: number
}

export interface OpenGroup extends GroupCounts {
  group_buying_id: number
  initiator: { avatar: string; nickname: string }
  /** In Unix seconds. */
  end_time: number
}

export interface GroupBuyProduct {
  product_group_id: number
  product: ActivityGoods
  price: Amount
  stock?: number
  sales?: number
  buying_count_num?: number
  /** Most that one buyer may take, 0 for no limit. */
  once_pay_count?: number
  self_count?: number
  pay_count?: number
  groupBuying: OpenGroup[]
  successUser: { nickname: string }[]
  /** "1" pickup, "2" express. */
  delivery_way: string[]
}

export interface PresellProduct extends PresellTerms {
  product_presell_id: number
  product_id: number
  product: ActivityGoods
  price: Amount
  /** 0 not started, 1 running, 2 over. */
  presell_status: 0 | 1 | 2
  /** Units booked. */
  seles?: number
  start_time: string
  end_time: string
  self_count?: number
}

/** A group, as one of its members or somebody who may join sees it. */
export interface GroupBuyStatus extends GroupCounts {
  product: ActivityGoods
  /** 0 filling, 10 full, -1 failed. */
  status: 0 | 10 | -1
  /** 0: the viewer isn't in it. */
  create_status: number
  /** In Unix seconds. */
  end_time: number
  groupUser: { avatar: string }[]
  self?: { order_id?: number }
  product_group_id: number
  group_buying_id: number
}

export interface SeckillTimeSlot {
  /** Full hours of the day. */
  start_time: number
  end_time: number
  /** Status to show. */
  state: string
  pic: string
}

export interface SeckillListItem {
  product_id: number
  image: string
  store_name: string
  price: Amount
  ot_price?: Amount
  /** On offer, and how many of them are sold. */
  stock?: number
  sales?: number
  unit_name: string
  /** 1 on sale, 0 not started, else over. */
  skill_status: number
}

/** Its `product_id` is that of the seckill. */
export interface SeckillProduct extends ActivityGoods {
  /** 1 running, 0 not started, -1 over. */
  seckill_status: number
  /** Its end, in Unix seconds. */
  stop: number
  sales?: number
  /** Most that one buyer may take, 0 for no limit. */
  once_pay_count?: number
  /** "1" pickup, "2" express. */
  delivery_way: string[]
}

export interface PresellListItem extends Pick<
  PresellProduct,
  'product_presell_id' | 'store_name' | 'price' | 'presell_type' | 'seles' | 'start_time'
> {
  coupon?: CouponWorth
  product: { image: string; unit_name: string }
}

export interface AssistRecord {
  product_assist_set_id: number
  /** The activity that it belongs to. */
  product_assist_id: number
  /** 10 the viewer's own, 1 waits for the viewer's help, -2 has it, -1 the viewer has no help left for these goods. */
  relation: number
  view_num?: number
  share_num?: number
  user_count_all?: number
  user_count_product?: number
  /** Helps that it needs and has. */
  assist_count: number
  yet_assist_count: number
  /** Its end, in Unix seconds. */
  stopTime: number
  user: { avatar: string; nickname: string }
  assist: { store_name: string; assistSku: { assist_price: Amount; sku?: { price: Amount } }[] }
  product: Pick<ActivityGoods, 'image' | 'unique' | 'old_product_id' | 'content'>
  /** `paid` 0: ordered, but not paid. */
  order?: { paid?: Flag; order_id?: number; group_order_id?: number }
}

export interface AssistHelper {
  avatar_img: string
  nickname: string
  create_time: string
}

export const getGroupBuyListApi = get<MallList<GroupBuyListItem>, Paging & { store_category_id: '' | Id }>(
  'store/product/group/lst',
  open,
)
export const getGroupBuyDetailApi = get<GroupBuyProduct, Id>((id) => at`store/product/group/detail/${id}`, open)
export const cancelGroupBuyApi = post<null, { group_buying_id: Id }>('store/product/group/cancel')
export const getPresellDetailApi = get<PresellProduct, Id>((id) => at`store/product/presell/detail/${id}`, open)
export const getPresellAgreeApi = get<{ sys_product_presell_agree: string }>('store/product/presell/agree')
export const createAssistApi = post<{ product_assist_set_id: number }, Id>(
  (activityId) => at`store/product/assist/create/${activityId}`,
)

// Seckills
export const getSeckillSlotsApi = get<{ seckillTime: SeckillTimeSlot[]; seckillTimeIndex: number }>(
  'store/product/seckill/select',
  open,
)
export const getSeckillListApi = get<
  MallList<SeckillListItem>,
  Paging & Pick<SeckillTimeSlot, 'start_time' | 'end_time'>
>('store/product/seckill/lst', open)
export const getSeckillDetailApi = get<SeckillProduct, Id>((id) => at`store/product/seckill/detail/${id}`, open)

// Group buys
export const getGroupBuyStatusApi = get<GroupBuyStatus, Id>((groupId) => at`store/product/group/get/${groupId}`)
/** How many have taken part, and some of their faces. */
export const getGroupBuyCountApi = get<{ count: number; list: { avatar: string }[] }, { limit: number }>(
  'store/product/group/count',
  open,
)
/** Categories with goods in a kind of activity; 4 for group buys. */
export const getActivityCategoriesApi = get<{ cate_name: string; store_category_id: number }[], number>(
  (kind) => at`product/spu/active/category/${kind}`,
  open,
)

/** `type`: 0 not started, 1 running, 2 over. */
export const getPresellListApi = get<MallList<PresellListItem>, Paging & { type: 0 | 1 | 2 }>(
  'store/product/presell/lst',
  open,
)

// Assists
export const getAssistApi = (setId: Id) =>
  get<AssistRecord, { type: 2 }>(at`store/product/assist/detail/${setId}`)({ type: 2 })
export const getAssistHelpersApi = (setId: Id, query: { offset: number; limit: number }) =>
  get<MallList<AssistHelper>, typeof query>(at`store/product/assist/user/${setId}`)(query)
export const helpAssistApi = post<null, Id>((setId) => at`store/product/assist/set/${setId}`)

/** Goods as their seller's preview draws them, whatever state they are in. What an activity adds goes by `product_type`. */
export interface PreviewProduct
  extends ActivityGoods, Partial<Omit<PresellProduct, keyof ActivityGoods | 'product' | 'end_time'>> {
  product_type: ProductKind
  sales?: number
  /** End of a seckill, in Unix seconds. */
  stop?: number
  /** End of a presell. */
  p_end_time?: string
  /** People that a group needs. */
  buying_count_num?: number
}
/** By a key that another office has given out, or by the goods. */
export const getProductPreviewApi = get<PreviewProduct, { key: string } | { id: Id; product_type: Id }>(
  'store/product/preview',
  open,
)
