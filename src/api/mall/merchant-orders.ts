// The orders and refunds of a store, as its staff sees them. Post stations have the same records, under "welfare/".
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { OrderLine, RefundStatus, SharedOrder, TraceStep } from './orders'
import type { MallList, Paging } from './shared'
import type { Amount, Flag, Id } from '../shared'

const { get, ask, post } = MallHttp

export interface MerchantParcel {
  delivery_name: string
  delivery_id: string
  remark: string
}

/** `refund_num` counts the pieces that are neither refunded nor handed over. */
export type SoldLine = Pick<OrderLine, 'order_product_id' | 'product_num' | 'refund_num' | 'cart_info'> &
  Partial<Pick<OrderLine, 'product_id' | 'product_type' | 'is_refund'>>

export interface MerchantOrder extends SharedOrder {
  paid: Flag
  /** 0 no refund, 1 under way, 2 in part, 3 all. */
  refunding: 0 | 1 | 2 | 3
  total_num: number
  user: { nickname: string }
  delivery_info: MerchantParcel[]
  orderProduct: SoldLine[]
}

export interface MerchantRefund extends ReturnAddress {
  refund_order_id: number
  refund_order_sn: string
  order_id: number
  status: RefundStatus
  /** 1 money only, 2 the goods go back. */
  refund_type: 1 | 2
  refund_price: Amount
  refund_num: number
  // What the buyer has paid for the whole order
  total_price: Amount
  total_postage: Amount
  total_num: number
  refund_message: string
  mark: string
  pics: string[]
  mer_mark: string
  create_time: string
  user: { nickname: string }
  /** With the rows of the list only. */
  order?: Pick<MerchantOrder, 'activity_type'>
  /** The store's usual address for what goes back. */
  refund_info: ReturnAddress
  // The parcel that brings them, as the buyer has named it
  delivery_type: string
  delivery_id: string
  refundProduct: { refund_price: Amount; refund_num: number; is_refund?: number; product?: OrderLine }[]
}

/** Where the goods go back to. */
export interface ReturnAddress {
  mer_delivery_user: string
  mer_delivery_address: string
  phone: string
}

export interface MerchantOrderQuery extends Paging {
  /** 1 unpaid, 2 to ship, 3 on its way, 4 to be reviewed, 5 finished; empty for all. */
  status?: Id
  store_name?: string
  /** To be handed over at the store. */
  is_verify?: 1
}

/** The fields of a shipment depend on its `delivery_type`. */
export interface Shipment {
  delivery_type: 1 | 2 | 3 | 4 | 5
  delivery_name?: string
  delivery_id?: string
  delivery_info?: MerchantParcel[]
  remark?: string
  // An electronic waybill: who sends it, and its template
  from_name?: string
  from_tel?: string
  from_addr?: string
  temp_id?: string
  // A courier of the city: where he fetches it, and what it weighs
  station_id?: string
  cargo_weight?: string
  mark?: string
  is_split: 0
  split: []
}

interface PriceChange {
  pay_postage: Amount
  coupon_price: Amount
  total_price: number
}
export interface DayRow {
  day: string
  total: number
  pay_price: Amount
}
interface Period {
  payPrice: Amount
  orderNum: number
}

export interface MerchantStatistics {
  order?: { unpaid: number; unshipped: number; untake: number; unevaluate: number; refund: number }
  data?: { today: Period; yesterday: Period; month: Period }
}

/** `start` and `stop` in Unix seconds; `month` 1 compares with the whole month before. */
export interface PeriodQuery {
  start: number
  stop: number
  type: 1 | 2
  month: Flag
}
export interface PeriodFigures {
  /** Turnover or number of orders. */
  time: Amount
  // Against the period before, without a sign; `increase_time_status` 1 is up.
  growth_rate?: Amount
  increase_time?: Amount
  increase_time_status: Flag
}

/** What a seller gives back by lines, and what that is worth. */
export interface RefundCheck {
  product: SoldLine[]
  postage_price: Amount
  total_refund_price: Amount
}
export interface RefundChoice {
  order_id: Id
  refund: Record<number, number>
}
export interface RefundCreation extends RefundChoice {
  refund_message: string
  refund_price: string
  mer_mark: string
}
export interface RefundAudit extends Partial<ReturnAddress> {
  status: 1 | -1
  fail_message: string
}

// Orders

export const getMerchantStatisticsApi = get<MerchantStatistics, Id>((merId) => at`admin/${merId}/statistics`)
export const getMerchantOrdersApi = (merId: Id, query: MerchantOrderQuery) =>
  get<MallList<MerchantOrder>, MerchantOrderQuery>(at`admin/${merId}/order_list`)(query)
export const orderDetailAdminApi = (merId: Id, id: Id) => get<MerchantOrder>(at`admin/${merId}/order/${id}`)()
export const orderPriceApi = (merId: Id, id: Id, data: PriceChange) =>
  post<null, PriceChange>(at`admin/${merId}/price/${id}`)(data)
export const orderMarkApi = (merId: Id, id: Id, data: { remark: string }) =>
  post<null, typeof data>(at`admin/${merId}/mark/${id}`)(data)
export const orderOfflinePayApi = (merId: Id, data: { order_id: Id }) =>
  post<null, typeof data>(at`admin/${merId}/order/offline`)(data)
/** Orders and turnover by day; `start` and `stop` in Unix seconds. */
export const orderPriceListApi = (query: Paging & { start?: number; stop?: number }, merId: Id) =>
  get<DayRow[], typeof query>(at`admin/${merId}/order_price`)(query)
export const getTurnoverApi = (merId: Id, query: PeriodQuery) =>
  get<PeriodFigures, PeriodQuery>(at`admin/${merId}/pay_price`)(query)
export const getOrderNumberApi = (merId: Id, query: PeriodQuery) =>
  get<PeriodFigures, PeriodQuery>(at`admin/${merId}/pay_number`)(query)
/** Electronic waybills, couriers of the city: 1 where the store has them. */
export const getDeliveryConfigApi = get<{ tovex_serve_dump: Flag; delivery_status: Flag }, Id>(
  (merId) => at`admin/${merId}/delivery_config`,
)
export const getWaybillSenderApi = get<Record<'mer_from_name' | 'mer_from_tel' | 'mer_from_addr', string>, Id>(
  (merId) => at`admin/${merId}/mer_form`,
)
/** Templates of electronic waybills, by the code of the express company. */
export const exprTempsApi = get<{ data: { temp_id: string; title: string; pic: string }[] }, { com: string }>(
  'store/expr/temps',
)
/** Where couriers of the city fetch what the store sends. */
export const getDeliveryPointsApi = get<{ label: string; value: string }[], Id>(
  (merId) => at`admin/${merId}/delivery_options`,
)
export const shipOrderApi = (merId: Id, id: Id, data: Shipment) =>
  post<null, Shipment>(at`admin/${merId}/delivery/${id}`)(data)
export const addParcelsApi = (merId: Id, id: Id, data: { delivery_info: MerchantParcel[] }) =>
  post<null, typeof data>(at`admin/${merId}/addReissue/${id}`)(data)
export const changeParcelApi = (merId: Id, id: Id, data: MerchantParcel & { old_delivery_id: string }) =>
  post<null, typeof data>(at`admin/${merId}/update/express/${id}`)(data)

// Handing over at the store

export const getOrderByCodeApi = (merId: Id, code: string) => get<MerchantOrder>(at`verifier/${merId}/order/${code}`)()
export const writeOffApi = (merId: Id, id: Id, data: { verify_code: string; data: { id: number; num: number }[] }) =>
  post<null, typeof data>(at`verifier/${merId}/${id}`)(data)

// Refunds

export const getMerchantRefundsApi = (merId: Id, query: MerchantOrderQuery) =>
  get<MallList<MerchantRefund>, MerchantOrderQuery>(at`server/${merId}/refund/lst`)(query)
/** For the review, and for its own page. */
export const getMerchantRefundApi = (merId: Id, id: Id) => get<MerchantRefund>(at`server/${merId}/refund/get/${id}`)()
export const getMerchantRefundDetailApi = (merId: Id, id: Id) =>
  get<MerchantRefund>(at`server/${merId}/refund/detail/${id}`)()
export const answerRefundApi = (merId: Id, id: Id, data: RefundAudit) =>
  post<null, RefundAudit>(at`server/${merId}/refund/status/${id}`)(data)
export const refundConfirmApi = (merId: Id, id: Id) => post<null>(at`server/${merId}/refund/confirm/${id}`)()
export const refundMarkApi = (merId: Id, id: Id, data: { mer_mark: string }) =>
  post<null, typeof data>(at`server/${merId}/refund/mark/${id}`)(data)
export const getMerchantRefundExpressApi = (merId: Id, id: Id) =>
  get<{ refund: MerchantRefund; express: TraceStep[] }>(at`server/${merId}/refund/express/${id}`)()
export const checkRefundApi = (merId: Id, orderId: Id) =>
  get<RefundCheck>(at`server/${merId}/refund/check/${orderId}`)()
export const computeRefundApi = (merId: Id, data: RefundChoice) =>
  ask<{ totalRefundPrice: Amount }, RefundChoice>(at`server/${merId}/refund/compute`)(data)
export const createRefundApi = (merId: Id, data: RefundCreation) =>
  post<{ refund_order_id: number }, RefundCreation>(at`server/${merId}/refund/create`)(data)
