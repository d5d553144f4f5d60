// From the cart to the payment of an order.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { CartSnapshot, MallOrder, PayType } from './orders'
import type {
  CouponRecord,
  CouponWorth,
  PickupPoint,
  ProductAttribute,
  ProductDetail,
  ProductKind,
  ProductSku,
} from './shared'
import type { InvoiceTitle } from './user'
import type { Amount, Flag, Id } from '../shared'

const { get, ask, post } = MallHttp

// Cart

/** What somebody has put into the cart, with all that the choice of another SKU needs. */
export interface CartLine {
  cart_id: number
  cart_num: number
  product_id: number
  product: Pick<
    ProductDetail,
    'product_id' | 'store_name' | 'image' | 'price' | 'stock' | 'unique' | 'once_min_count' | 'once_max_count'
  >
  productAttr: Omit<ProductSku, 'svip_price'> & { show_svip_price: boolean }
  attr: ProductAttribute[]
  attrValue: ProductSku[]
  spu: { spu_id: number }
}

/** What can't be bought any more, or not even named. */
export interface GoneLine extends Pick<CartLine, 'cart_id' | 'product_id'> {
  product?: Pick<CartLine['product'], 'store_name' | 'image'>
  productAttr?: Pick<ProductSku, 'image'>
}

export interface CartStore {
  mer_id: number
  mer_name: string
  /** Above 0 there are coupons to take. */
  hasCoupon: number
  list: CartLine[]
}

export const getCartListApi = get<{ list: CartStore[]; fail: GoneLine[] }>('user/cart/lst')
export const getCartCountApi = get<{ count: number }[]>('user/cart/count')
export const changeCartApi = (cartId: Id, data: { cart_num: number; product_attr_unique?: string }) =>
  post<null, typeof data>(at`user/cart/change/${cartId}`)(data)
export const deleteCartApi = post<null, { cart_id: Id[] }>('user/cart/delete')

// Checkout

/** A coupon of the user, offered for an order. */
export interface CheckoutCoupon extends CouponWorth {
  coupon_user_id: number
  coupon_title: string
  start_time: string
  end_time: string
  /** 0 for the platform. */
  mer_id: number
  checked: boolean
  disabled: boolean
  coupon: Pick<CouponRecord, 'type' | 'send_type'>
}

export interface CheckoutLine extends CartSnapshot {
  cart_num: number
  allow_delivery: boolean
  allow_take: boolean
  /** Cannot be sent to the address. */
  undelivered: boolean
}

export interface CheckoutStore {
  mer_id: number
  mer_name: string
  /** Above 0: sold by this post station of the store. */
  welfare_post_id: number
  list: CheckoutLine[]
  /** "1" pickup, "2" express. */
  delivery_way: string[]
  coupon: CheckoutCoupon[]
  take: Pick<PickupPoint, 'mer_take_name' | 'mer_take_address' | 'mer_take_location'>
  /** 1: writes invoices. */
  openReceipt?: Flag
  order: {
    isTake: Flag
    allow_delivery: boolean
    allow_take: boolean
    enabledCoupon: boolean
    useCouponIds: number[]
    coupon_price: Amount
    postage_price: Amount
    pay_price: Amount
    total_num: number
    welfare_post_id?: number
  }
}

/** Something more that the merchant wants to know. */
export interface CheckoutExtendField {
  title: string
  key: 'mobile' | 'email' | 'idCard' | 'text' | 'number' | 'date' | 'time' | 'image'
  require: boolean
  value: string | string[]
}

/** Ids of the chosen coupons by store; those of the platform lie under 0. */
export type CouponChoice = Record<number, number[]>

export interface OrderCheckRequest {
  cart_id: string[]
  address_id: Id
  /** Stores whose goods are picked up. */
  takes: Id[]
  use_coupon: CouponChoice
  use_integral: boolean
  use_super_integral?: number
}

export interface OrderCheckResult {
  /** Names this check when the order is made. */
  key: string
  status: 'finish' | 'noAddress' | 'noDeliver'
  order: CheckoutStore[]
  order_type: ProductKind
  /** 0 goods, 1 a service. */
  order_model: number
  order_extend: CheckoutExtendField[]
  allow_address: boolean
  platformCoupon: CheckoutCoupon[]
  enabledPlatformCoupon: boolean
  openIntegral: boolean
  useIntegral: boolean
  openSuperIntegral: boolean
  order_can_use_super_integral: Amount
  order_total_integral: Amount
  /** To pay. */
  order_price: Amount
  total_price: Amount
  order_total_postage: Amount
  // What is taken off
  total_coupon: Amount
  total_platform_coupon_price: Amount
  order_coupon_price: Amount
  order_total_integral_price: Amount
  order_svip_discount: Amount
}

export interface OrderCreateRequest extends Omit<OrderCheckRequest, 'use_super_integral'> {
  key: string
  pay_type: string
  order_type: ProductKind
  /** Notes by store. */
  mark: Record<number, string>
  receipt_data: Record<number, InvoiceTitle>
  extend: Pick<CheckoutExtendField, 'title' | 'value'>[]
  /** Who picks the goods up. */
  post: { real_name: string; phone: string }
  return_url: string
}

/** What the app has to do to get an order paid; `config` belongs to the channel that `status` names. */
export interface PayResult {
  status: string
  result: {
    order_id: number
    pay_key?: string
    /** Names the mini program that takes the payment. */
    mini_appid?: string
    config?: unknown
  }
}

export interface PayStatusRecord {
  paid: Flag
  pay_type: PayType
  pay_price: Amount
  create_time: string
  group_order_sn: string
  integral: Amount
  give_integral: Amount
  give_coupon: (CouponWorth &
    Pick<CouponRecord, 'title' | 'coupon_type' | 'use_start_time' | 'use_end_time' | 'coupon_time'>)[]
  activity_type: ProductKind
  activity_id: number
  orderList: Pick<MallOrder, 'order_id' | 'is_virtual'>[]
}

export const checkOrderApi = ask<OrderCheckResult, OrderCheckRequest>('v2/order/check')
export const createOrderApi = post<PayResult, OrderCreateRequest>('v2/order/create')

interface Payment {
  type: string
}
export const payOrderApi = (id: Id, data: Payment) => post<PayResult, Payment>(at`order/pay/${id}`)(data)
export const payPointsOrderApi = (id: Id, data: Payment) => post<PayResult, Payment>(at`order/points/pay/${id}`)(data)
/** Pays the balance of a presell. */
export const payPresellOrderApi = (id: Id, data: Payment) => post<PayResult, Payment>(at`presell/pay/${id}`)(data)
export const getOrderPayStatusApi = get<PayStatusRecord, Id>((id) => at`order/status/${id}`)

/** Goods that a post station is about to buy. */
export interface PurchaseLine {
  product_id: number
  cart_num: number
  product_attr_unique: string
  product_type: number
}

type PurchaseCheckRequest = Pick<OrderCheckRequest, 'address_id' | 'takes'> &
  Partial<OrderCheckRequest> & { welfare_post_id: Id; product: PurchaseLine[] }
export const checkPurchaseApi = ask<OrderCheckResult, PurchaseCheckRequest>('welfare/order/purchase/check')
export const createPurchaseApi = post<PayResult, Omit<OrderCreateRequest, 'cart_id'> & { product: PurchaseLine[] }>(
  'welfare/order/purchase/create',
)
