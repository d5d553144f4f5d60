// Records that several catalogues of the mall share: people, goods, stores, coupons.
import type { Amount, Degrees, Flag, Id } from '../shared'

export interface MallList<Row> {
  list: Row[]
  /** Rows in all pages. Not all lists are counted. */
  count?: number
}

export interface Paging {
  page: number
  limit: number
}

/** What concerns one store names it so. */
export interface OfStore {
  mer_id: Id
}

// People

export interface MallUserInfo {
  uid: number
  user_code: string
  nickname: string
  avatar: string
  /** Empty while no phone is bound. */
  phone: string
  real_name: string
  /** 1: the real name is certified. */
  authentication_status?: number
  /** Only on the reply of a login: the account has just been made. */
  isNew?: boolean
  is_merchant: boolean
  /** Staff of a store. */
  service: boolean
  /** Customer service of the platform. */
  topService: boolean
  is_promoter?: Flag
  extension_status?: Flag
  is_union: boolean
  /** Paid membership: 0 or below none, 3 for life. */
  is_svip?: number
  svip_save_money?: Amount
  /** Picture of the member grade. */
  member_icon: string
  /** Has signed in today. */
  sign_status: boolean
  is_allow_exchange?: Flag
  is_lp_user: boolean
  is_auth_view_incub_stats?: Flag
  /** Identity-card number. */
  auth_id_number: string

  /** Balance in yuan. */
  now_money?: Amount
  total_recharge?: Amount
  total_consume?: Amount
  integral?: Amount
  /** Exchange points. */
  super_integral?: Amount
  /** Rice grains. */
  boss_price?: Amount
  green_integral?: Amount
  /** How many rice grains may still become money. */
  discount_amount?: Amount
  total_coupon?: number
  total_collect_store?: number
  total_visit_product?: number
  total_unread?: number

  // Contribution value, by where it came from
  contribution?: Amount
  person_contribution?: Amount
  team_contribution?: Amount
  merchant_contribution?: Amount
  destroy_contribution?: Amount
  freeze_contribution?: Amount
  country_bonus_boss_price_limit?: Amount
  bonus_boss_price_limit?: Amount
}

// Goods

/** 0 normal, 1 seckill, 2 presell, 3 assist, 4 group buy, 10 normal under a welfare title, 30 a shared assist, 40 a group being filled. */
export type ProductKind = 0 | 1 | 2 | 3 | 4 | 10 | 30 | 40
export type ZoneType = '' | 'general' | 'hot' | 'premium' | 'exchange' | 'welfare' | 'welfare_self'

/** Group of specifications, such as the colour. */
export interface ProductAttribute {
  attr_name: string
  attr_values: string[]
  /** The same texts in the same order. */
  attr_value: { attr: string }[]
  /** What the buyer has chosen; set by the page. */
  index?: string
}

export interface ProductSku {
  /** Sent as `product_attr_unique`. */
  unique: string
  /** The values of all groups, in their order, joined by commas. Only rows of lists say them. */
  sku: string
  image: string
  /** None is told of what has run out. */
  stock?: number
  price: Amount
  ot_price?: Amount
  svip_price?: Amount
  /** Exchange coupons that come with it. */
  ticket?: Amount
  consume_points?: Amount
  /** The most exchange points that can pay for it. */
  super_integral?: Amount
  /** Quantities go in such steps. */
  step_num?: number
  /** Deposit of a presell. */
  down_price?: Amount
}

interface SvipOffer {
  show_svip: boolean
  show_svip_price: boolean
}

/** A row of a goods list. */
export interface ProductCard {
  product_id: number
  product_type: ProductKind
  /** Goods in no activity have none. */
  activity_id?: number
  /** End of a seckill, in Unix seconds. */
  stop_time?: number
  store_name: string
  image: string
  /** Frame laid over the picture. */
  border_pic: string
  price: Amount
  svip_price?: Amount
  show_svip_info?: SvipOffer
  /** Only 0 means sold out. */
  stock?: number
  rate: Amount
  reply_count: number
  /** There are coupons to take. */
  issetCoupon: boolean
  delivery_free?: Flag
  /** With 1 the goods never count as delivered free. */
  sc_product_type?: number
  ticket?: Amount
  contribution?: Amount
  /** The most that sharing can earn. */
  max_extension?: Amount
  zone_type: ZoneType
  mer_id: number
  merchant?: StoreName
  mer_labels_data: string[]
  product?: {
    max_share_benefit_price?: Amount
    productAttrValue?: { consume_points?: Amount; super_integral?: Amount }
  }
  welfareType?: { title: string }
  welfare_post_id?: number
  welfare_post?: { id: number; mer_id: number; name: string }
  activity?: { type: '1' | '2' | '3' }
}

export interface ProductReply {
  avatar: string
  nickname: string
  /** 0 to 5. */
  rate: number
  create_time: string
  sku: string
  comment: string
  pics: string[]
  merchant_reply_content: string
}

/** Goods as the page that sells them needs them, be it at their ordinary price or in an activity. */
export interface SoldGoods {
  product_id: number
  mer_id: number
  /** Category of the platform. */
  cate_id: number
  store_name: string
  image: string
  slider_image: string[]
  video_link: string
  price: Amount
  ot_price?: Amount
  stock?: number
  unit_name: string
  /** The one SKU of goods without specifications. */
  unique: string
  attr: ProductAttribute[]
  /** By the text of the chosen values. */
  sku: Record<string, ProductSku>
  /** The least that one purchase takes. */
  once_min_count?: number
  isRelation: boolean
  topReply?: ProductReply
  /** Activities tell the number of reviews by either name. */
  replayData?: { sales?: number; count?: number; rate: string }
}

export interface ProductDetail extends SoldGoods {
  svip_price?: Amount
  show_svip_info?: SvipOffer & { is_svip: boolean; save_money?: Amount }
  sales?: number
  /** The most that one purchase takes. */
  once_max_count?: number
  /** With 0 that limit does not hold. */
  pay_limit?: number
  /** 1 and 2 cannot be put into the cart. */
  type?: number
  /** Above 0: can be bought, but not put into the cart. */
  sc_product_id?: number
  sc_product_type?: number
  /** "1" pickup, "2" express. */
  delivery_way: string[]
  delivery_free?: Flag
  zone_type: ZoneType
  ticket?: Amount
  max_integral?: Amount
  contribution?: Amount
  max_share_benefit_price?: Amount
  mer_labels_data: string[]
}

// Stores

export interface StoreName {
  mer_id: number
  mer_name: string
  type_name: string
  /** The platform's own store. */
  is_trader: Flag
}

/** 0 to 5; nobody has rated a store without them. */
export interface StoreScores {
  postage_score?: Amount
  product_score?: Amount
  service_score?: Amount
}

/** Where a store lies. Not all have said it. */
export interface StorePlace {
  mer_address: string
  lat?: Degrees
  long?: Degrees
}

/** Where buyers pick their goods up, and when. */
export interface PickupPoint {
  mer_take_name: string
  mer_take_phone: string
  mer_take_address: string
  /** Latitude and longitude. */
  mer_take_location: Degrees[]
  /** 1 Monday to 7 Sunday. */
  mer_take_day: number[]
  /** From and until, as "08:30:00". */
  mer_take_time: string[]
}

/** What lists and pages show of a store. */
export interface StoreCard extends StoreName {
  mer_avatar: string
  /** 10: has paid its deposit. */
  is_margin?: number
  care_count: number
}

export interface StoreDetail extends StoreCard, StoreScores, StorePlace {
  mer_banner: string
  mer_info: string
  create_time: string
  is_rural?: Flag
  service_phone: string
  /** 0 chat in the app, anything else by phone. */
  services_type: number
  /** The viewer follows the store. */
  care: boolean
  isset_certificate: boolean
  /** "1" pickup, "2" express. */
  delivery_way: string[]
  /** Above 0 when the record was asked for a post station. */
  welfare_post_id: number
}

// Coupons

/** 0 store, 1 goods, 10 whole platform, 11 category, 12 several stores. */
export type CouponKind = 0 | 1 | 10 | 11 | 12

/** What a coupon takes off. */
export interface CouponWorth {
  coupon_price: Amount
  /** 0 for no threshold. */
  use_min_price: Amount
}

/** A coupon on offer. */
export interface CouponRecord extends CouponWorth {
  coupon_id: number
  title: string
  type: CouponKind
  /** 1 valid from `use_start_time` to `use_end_time`, 0 for `coupon_time` days from its taking. */
  coupon_type: Flag
  use_start_time: string
  use_end_time: string
  coupon_time?: number
  /** 0 for the platform. */
  mer_id: number
  /** 5 for members. */
  send_type: number
  /** The user has taken it. */
  issue: boolean
  ProductLst: { image: string; price: Amount }[]
  create_time: string
}
