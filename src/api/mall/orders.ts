// The buyer's orders up to the receipt, and refunds.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging, PickupPoint, ProductKind, ZoneType } from './shared'
import type { InvoiceTitle } from './user'
import type { Amount, Flag, Id } from '../shared'

const { get, ask, post } = MallHttp
const open = { noAuth: true }

// What was bought

/** The goods of an order line as they were at the checkout. */
export interface CartSnapshot {
  product_type?: ProductKind
  product: { product_id?: number; image: string; store_name: string }
  productAttr: { image: string; sku: string; price: Amount; ot_price?: Amount; show_svip_price: boolean }
  productPresell?: PresellTerms
  productPresellAttr?: { image: string; presell_price: Amount; down_price?: Amount; final_price?: Amount }
  productAssistAttr?: { assist_price: Amount; product_assist_id?: number }
  activeSku?: { active_price: Amount; product_group_id?: number }
}

export interface PresellTerms {
  store_name: string
  /** 1 paid at once, 2 deposit first. */
  presell_type: 1 | 2
  /** Shipped within `delivery_day` days from 1 the payment, 2 the end of the presell. */
  delivery_type: 1 | 2
  delivery_day?: number
  // Window in which the balance can be paid
  final_start_time: string
  final_end_time: string
}

export interface OrderLine {
  order_product_id: number
  order_id?: number
  product_id: number
  /** `unique` of the SKU, for buying it again. */
  product_sku: string
  product_type: ProductKind
  /** Of a group buy: the group. */
  activity_id: number
  product_num: number
  /** Units that are in no refund yet. */
  refund_num: number
  /** 0 none, 1 under way, 2 in part, 3 all. */
  is_refund: 0 | 1 | 2 | 3
  refund_switch: Flag
  is_reply: Flag
  cart_info: CartSnapshot
}

export interface OrderStore {
  mer_id: number
  mer_name: string
  /** 0 chat in the app, anything else by phone. */
  services_type: number
  service_phone: string
}

/** Sells goods of a store in its neighbourhood. */
interface PostStation {
  id: number
  mer_id: number
  name: string
  mobile: string
}

interface Receiver {
  real_name: string
  user_phone: string
  user_address: string
}

interface Amounts {
  total_price: Amount
  pay_price: Amount
  pay_postage: Amount
  coupon_price: Amount
  integral: Amount
  integral_price: Amount
  super_integral: Amount
  super_integral_price: Amount
  /** What paid membership takes off. */
  svip_discount?: Amount
}

/** -1 refunded, 0 to be shipped or picked up, 1 to be received, 2 to be reviewed, 3 finished, 9 group not full, 10 balance due, 11 presell closed. */
export type OrderStatus = -1 | 0 | 1 | 2 | 3 | 9 | 10 | 11

/** The number of a way to pay, which `paymentName` knows, or "offline": what the seller has to confirm. Compared by value. */
export type PayType = number | string

/** What both sides of an order read: who has bought, and who has sold. */
export interface SharedOrder extends Receiver, Omit<Amounts, 'integral' | 'super_integral' | 'super_integral_price'> {
  order_id: number
  order_sn: string
  mer_id: number
  /** Above 0: sold by a post station. */
  welfare_post_id: number
  status: OrderStatus
  /** 0 sent to the buyer, 1 picked up at the store. */
  order_type: number
  activity_type: ProductKind
  /** 1 a service, 2 handed over at payment. */
  is_virtual: 0 | 1 | 2
  create_time: string
  pay_type: PayType
  /** The buyer's note, the seller's note. */
  mark: string
  remark: string
  /** What the store wanted to know of the buyer of a service, and the answers. A list is pictures. */
  order_extend: Record<string, string | string[]>

  /** 1 parcel, 2 courier, 3 nothing to send, 4 parcel with electronic waybill, 5 same city, 6 card secret. */
  delivery_type?: 1 | 2 | 3 | 4 | 5 | 6
  /** Company and number; courier and phone; or the secret as the id. */
  delivery_name: string
  delivery_id: string
  /** Shown at the store to get the goods. */
  verify_code: string
}

/** The order of one store. */
export interface MallOrder extends SharedOrder, Amounts {
  /** The payment that it was part of. */
  group_order_id?: number
  orderProduct: OrderLine[]
  zone_type: ZoneType
  pay_time: string
  /** Not told about what post stations have bought. */
  pay_type_text: string
  merchant?: OrderStore
  welfarePost?: PostStation

  /** The balance of a presell: 0 not yet, 1 payable, 2 closed. */
  presellOrder?: { activeStatus: 0 | 1 | 2; pay_price: Amount; final_start_time: string }
  presell_price?: Amount

  // Pickup
  take?: PickupPoint
  verify_time: string
  takeOrderCount?: number
  takeOrderList: MallOrder[]

  refund_status: boolean
  refund_switch: Flag
  refundOrder: { refund_order_id: number }[]
  open_receipt: Flag
  /** An invoice has been asked for. */
  receipt: boolean
  /** Holds a trade certificate. */
  antChainStatus: boolean
  community_id?: number

  // What the order earns
  explosiveIntegral?: Amount
  orderContribution?: { status?: Flag; status_name: string; complete_time: string; contribution?: Amount }
  ticketUser?: { actual_bonus_price: Amount; create_time: string }
  forecastTicket?: Amount
}

/** What one checkout has left to pay. */
export interface GroupOrder extends Receiver, Amounts {
  group_order_id: number
  group_order_sn: string
  orderList: MallOrder[]
  status: number
  total_num?: number
  /** When it lapses: in Unix seconds, and as text. */
  close_order_str: number
  cancel_time: string
  /** When it was made, and that day. */
  create_time: string
  add_time_y: string
}

export interface MallOrderCounts {
  noPay: number
  noPostage: number
  noDeliver: number
  noComment: number
  refund: number
  orderCount?: number
  orderPrice?: Amount
}

/** Proof of a finished order on a chain. */
export interface TradeCertificate {
  product_name: string
  merchant_name: string
  amount: Amount
  uid: number
  create_time: string
  tx_hash: string
  /** QR code that opens it in Alipay. */
  image_url: string
}

/** What has become of an invoice that was asked for. */
export interface InvoiceApplication {
  order_receipt_id: number
  /** 0 not yet, 1 issued, 10 written but not posted yet. */
  status: number
  create_time: string
  /** When it was issued. */
  status_time: string
  order_price: Amount
  /** Where it can be read. */
  invoice_url: string
  /** The title as it was then. */
  receipt_info: Pick<InvoiceTitle, 'receipt_type' | 'receipt_title_type' | 'receipt_title' | 'duty_paragraph'>
  storeOrder: InvoicedOrder
  merchant?: Pick<OrderStore, 'services_type' | 'service_phone'>
}

type InvoicedOrder = Pick<
  MallOrder,
  | 'order_id'
  | 'order_sn'
  | 'mer_id'
  | 'status'
  | 'activity_type'
  | 'create_time'
  | 'pay_time'
  | 'pay_type'
  | 'total_price'
  | 'pay_price'
  | 'coupon_price'
  | 'integral_price'
  | 'svip_discount'
  | 'mark'
  | 'is_virtual'
  | 'order_extend'
> & { group_order_id: number; paid: Flag; orderProduct: Pick<OrderLine, 'product_id' | 'product_num' | 'cart_info'>[] }

/** Where a parcel has been, the newest first. */
export interface TraceStep {
  status: string
  time: string
}

export interface Package {
  delivery_name: string
  delivery_id: string
  express: TraceStep[]
}

interface Rebuy {
  product_id: Id
  product_attr_unique: string
  cart_num: number
}

export interface OrderReview {
  comment: string
  // 1 to 5, or empty without a choice
  product_score: number | ''
  service_score: number | ''
  postage_score: number | ''
  pics: string[]
  /** Latitude and longitude, joined by a comma. */
  location: string
}

// Orders

/** Orders that nobody has paid yet, as their payment groups. */
export const getUnpaidGroupsApi = get<MallList<GroupOrder>, Paging>('order/group_order_list', open)
/** `status`: -2 all, 10 presells whose balance is due; unpaid orders are listed as groups elsewhere. */
export const getOrderListApi = get<MallList<MallOrder>, Paging & { status?: number; store_name?: string }>('order/list')
export const getOrderCountsApi = get<MallOrderCounts>('order/number')
export const getOrderDetailApi = get<MallOrder, Id>((id) => at`order/detail/${id}`)
export const getGroupOrderDetailApi = get<GroupOrder, Id>((groupId) => at`order/group_order_detail/${groupId}`)
export const cancelOrderApi = post<null, Id>((groupId) => at`order/cancel/${groupId}`)
export const deleteOrderApi = post<null, Id>((id) => at`order/del/${id}`)
/** The goods have arrived. */
export const takeOrderApi = post<null, Id>((id) => at`order/take/${id}`)
/** Picture of the code that is shown at the store. */
export const getOrderVerifyCodeApi = get<{ qrcode: string }, Id>((id) => at`order/verify_code/${id}`)
export const getOrderExpressApi = ask<{ order: Pick<MallOrder, 'delivery_type'>; express: Package[] }, Id>(
  (id) => at`order/express/${id}`,
)
export const getTradeCertificateApi = get<TradeCertificate, { order_sn: string }>('order/antChainDetail')
/** Puts the goods of an order into a checkout again. */
export const buyAgainApi = ask<{ cart_id: number[] }, { data: Rebuy[] }>('user/cart/again')
export const getReviewedLineApi = get<Pick<OrderLine, 'cart_info' | 'product_num'>, Id>(
  (lineId) => at`reply/product/${lineId}`,
)
export const reviewOrderApi = (lineId: Id, review: OrderReview) => post<null, OrderReview>(at`reply/${lineId}`)(review)
/** The same words for every line. */
export const reviewAtOnceApi = post<null, { order_id: Id; content?: string }>('product/oneClickEvaluation')
export const getInvoiceListApi = get<MallList<InvoiceApplication>, Paging>('user/receipt/order')
export const getInvoiceApi = get<InvoiceApplication, Id>((id) => at`user/receipt/order/${id}`)
export const applyOrderReceiptApi = (id: Id, title: InvoiceTitle) =>
  post<null, InvoiceTitle>(at`order/receipt/${id}`)(title)
/** The note of the post station that sold it. */
export const markWelfareOrderApi = post<null, { remark: string; order_id: Id; welfare_post_id: Id }>(
  'welfare/order/mark',
)

// Refunds and parcels

/** -2 cancelled, -1 refused, 0 under review, 1 to be sent back, 2 on its way back, 3 refunded. */
export type RefundStatus = -2 | -1 | 0 | 1 | 2 | 3

export interface RefundOrder {
  refund_order_id: number
  refund_order_sn: string
  order_id: number
  uid: number
  status: RefundStatus
  status_time: string
  create_time: string
  /** When the money comes by itself, in Unix seconds. */
  auto_refund_time?: number
  refund_price: Amount
  refund_num: number
  /** `product` is missing once nothing is known of the goods any more. */
  refundProduct: { order_product_id: number; refund_price: Amount; refund_num: number; product?: OrderLine }[]
  mark: string
  pics: string[]
  fail_message: string
  // Where the goods go back to
  mer_delivery_user: string
  phone: string
  mer_delivery_address: string
  /** Name of the company, and number of the parcel. */
  delivery_type: string
  delivery_id: string
  mer_id: number
  merchant?: OrderStore
  welfare_post_id: number
  welfarePost?: Pick<PostStation, 'name' | 'mobile'> & Partial<PostStation>
}

/** What a refund would bring. */
export interface RefundApplyInfo {
  product: Pick<OrderLine, 'refund_num' | 'cart_info'>[]
  total_refund_price: Amount
  postage_price: Amount
  /** 0: the sum holds the freight. */
  status: number
  activity_type: ProductKind
}

export interface RefundApplyRequest {
  /** 1 some pieces of one line, 2 all that the lines have left. */
  type: 1 | 2 | string
  /** 1 money only, 2 the goods go back. */
  refund_type: 1 | 2 | string
  num: number | ''
  /** Lines, joined by commas. */
  ids: string
  refund_message?: string
  mark: string
  refund_price: string
  pics: string[]
}

export interface ReturnedGoods {
  delivery_type: string
  delivery_id: string
  delivery_phone: string
  delivery_mark: string
  delivery_pics: string[]
}

export interface ExpressCompany {
  label: string
  /** Its code. */
  value: string
}

/** Lines that can still be refunded, sometimes just their ids. */
export type RefundableLine = Pick<OrderLine, 'order_product_id'> & Partial<OrderLine>
export const getRefundBatchProductApi = get<RefundableLine[], Id>(
  (orderId) => at`refund/batch_product/${orderId}`,
  open,
)
/** Reasons that a seller may give. */
export const getRefundReasonListApi = get<string[]>('common/refund_message', open)
/** Reasons that the buyer may give. */
export const getRefundMessageApi = ask<string[], { order_id: Id }>('refund/refund_message')
export const getRefundDetailApi = get<RefundOrder, Id>((id) => at`refund/detail/${id}`, open)
/** `type`: 0 all, 1 under way, 2 done. */
export const getRefundListApi = get<MallList<RefundOrder>, Paging & { type: 0 | 1 | 2 }>('refund/list', open)
export const getRefundApplyInfoApi = (orderId: Id, query: { ids: string; type: Id }) =>
  get<RefundApplyInfo, typeof query>(at`refund/product/${orderId}`, open)(query)
export const applyRefundApi = (orderId: Id, request: RefundApplyRequest) =>
  post<{ refund_order_id: number }, RefundApplyRequest>(at`refund/apply/${orderId}`, open)(request)
export const cancelRefundApi = post<null, Id>((id) => at`refund/cancel/${id}`)
export const deleteRefundApi = post<null, Id>((id) => at`refund/del/${id}`, open)
export const returnGoodsApi = (id: Id, parcel: ReturnedGoods) =>
  post<null, ReturnedGoods>(at`refund/back_goods/${id}`, open)(parcel)
export const getRefundExpressApi = get<{ refund?: RefundOrder; express: TraceStep[] }, Id>(
  (id) => at`refund/express/${id}`,
)
export const getExpressCompaniesApi = get<ExpressCompany[]>('common/express')
export const getExpressListApi = get<MallList<ExpressCompany>, Paging & { keyword?: string }>(
  'common/expressList',
  open,
)
