// Goods and coupons of the mall, as buyers see them.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type {
  CouponKind,
  CouponRecord,
  CouponWorth,
  MallList,
  Paging,
  ProductAttribute,
  ProductCard,
  ProductDetail,
  ProductKind,
  ProductReply,
  ProductSku,
  StoreCard,
  StoreScores,
} from './shared'
import type { Amount, Flag, Id } from '../shared'

const { get, ask, post } = MallHttp
const open = { noAuth: true }

export type GoodsOrder =
  | ''
  | 'price_asc'
  | 'price_desc'
  | 'sales'
  | 'sales_asc'
  | 'sales_desc'
  | 'rate'
  | 'is_new'
  | 'contribution_asc'
  | 'contribution_desc'
  | 'incubation_sort_desc'

/** Texts are empty where nothing is set. */
export interface GoodsListQuery extends Paging {
  keyword?: string
  order?: GoodsOrder
  price_on?: string
  price_off?: string
  brand_id?: '' | Id[]
  /** 1 the platform's own stores, 0 the others. */
  is_trader?: '' | 0 | 1
  // Categories of the platform, or of a store
  cate_id?: Id
  cate_pid?: Id
  mer_cate_id?: Id
  mer_id?: Id
  is_zone?: 1
  welfare_post_id?: Id
  action?: '' | 1
  // Goods that a page design has picked
  diy_id?: Id
  unique?: Id
  product_ids?: string
}

/** A text with pictures below it; with any `type` above 0 an album with a title. */
export interface ProductDescription {
  type?: number
  content?: string | { title?: string; image?: string[] }
  detail_text: string
  detail_images: string[]
}

export interface Guarantee {
  guarantee_name: string
  guarantee_info: string
  image: string
}

export interface ProductStore extends StoreCard, StoreScores {
  services_type: number
  service_phone: string
  welfare_post_id?: number
  recommend: { product_id: number; image: string; store_name: string; price: Amount }[]
}

/** What a goods page shows below the price. */
export interface ProductShow {
  content?: ProductDescription
  guarantee: Guarantee[]
  /** Freight. */
  temp?: { name: string; info: string }
  params: { name: string; value: string }[]
  merchant?: ProductStore
  spu_id: number
  /** Posts of buyers: 1 pictures, 2 a video. */
  community: { community_id: number; is_type: 1 | 2; image: string[] }[]
  /** Background of a campaign's price bar. */
  atmosphere_pic: string
  /** Place in the hot ranking, if they have one. */
  top_pid?: number
  top_num?: number
  top_name: string
}

export interface DiscountPackage {
  discount_id: number
  title: string
  /** 0 all goods together, 1 all but the first can be left out. */
  type: Flag
  count: number
  /** 1: ends at `stop_time`, in Unix seconds. */
  is_time: Flag
  stop_time?: number
  /** 1: `limit_num` are left. */
  is_limit: Flag
  limit_num?: number
  /** What it saves. */
  max_price: Amount
  discountsProduct: {
    discount_product_id: number
    product_id: number
    image: string
    store_name: string
    product: {
      image: string
      store_name: string
      price: Amount
      ot_price?: Amount
      attr: ProductAttribute[]
      sku: Record<string, ProductSku>
    }
  }[]
}

export interface Brand {
  brand_id: number
  brand_name: string
}

/** Searched for by many. */
interface HotKeyword {
  keyword: string
}

/** What a pasted command leads to, and who has sent it. */
export interface ShareCommand {
  user?: { uid: number; user_code: string; nickname: string; avatar: string }
  /** The command as the server names it. */
  com: string
  data: ProductCard
  // What was shared, where the card doesn't say it
  activity_id?: number
  product_type?: ProductKind
}

export interface GoodsCategory {
  store_category_id: number
  cate_name: string
  pic: string
  children: GoodsCategory[]
}

export interface HotRankingItem {
  spu_id: number
  product_id: number
  image: string
  store_name: string
  sales: number
  price: Amount
  ot_price?: Amount
}

export interface ProductReplyList extends MallList<ProductReply> {
  /** Width of the filled part of five stars, such as "96%". */
  star: string
  /** Share of good reviews, as text to show. */
  rate: string
  stat?: { sales?: number; middle?: number; negative?: number; is_end_page: boolean }
}

interface CartRequest {
  product_id: Id
  cart_num: number
  /** Empty for goods without specifications. */
  product_attr_unique: string
  product_type: ProductKind
  group_buying_id?: Id
  spread_id?: Id
  source?: string
}

interface PackageRequest {
  is_new: 1
  discount_id: Id
  data: Pick<CartRequest, 'product_id' | 'cart_num' | 'product_attr_unique'>[]
}

/** 0 goods, 1 goods by their `spu_id`, 2 presell, 4 group buy, 10 store. */
export type RelationType = 0 | 1 | 2 | 4 | 10
interface Relation {
  type: RelationType
  type_id: Id
}

/** Goods that the user has looked at or likes, as they are now. */
type KnownGoods = Pick<
  ProductCard,
  'product_id' | 'product_type' | 'activity_id' | 'stop_time' | 'store_name' | 'image' | 'price'
> & {
  /** 1 on sale. */
  status: Flag
}

/** `spu` is missing once the goods are deleted. */
export interface FavouriteGoods {
  type_id: number
  spu?: KnownGoods
}

export interface FollowedStore {
  type_id: number
  merchant: Pick<StoreCard, 'mer_id' | 'mer_name' | 'mer_avatar' | 'type_name' | 'is_trader'> & {
    is_del?: Flag
    /** With 0 closed, or banned. */
    mer_state?: Flag
    status?: Flag
    showProduct: Pick<ProductCard, 'product_id' | 'image' | 'border_pic'>[]
  }
}

export interface HistoryDay {
  date: string
  /** The same holds for `spu`. */
  list: { user_history_id: number; spu?: KnownGoods & { spu_id: number } }[]
}

export const getProductDetailApi = get<ProductDetail, Id>((id) => at`store/product/detail/${id}`, open)
export const getProductShowApi = get<ProductShow, Id>((id) => at`store/product/show/${id}`, open)
export const getPriceRuleApi = get<{ rule_name: string; content: string }, Id>(
  (categoryId) => at`store/product/price_rule/${categoryId}`,
  open,
)
export const getProductQrcodeApi = (id: Id, query: { type: string; product_type: ProductKind }) =>
  get<{ url: string }, typeof query>(at`store/product/qrcode/${id}`)(query)
export const getShareCommandApi = get<{ str: string }, { id: Id; product_type: ProductKind }>('product/spu/copy', open)
export const getDiscountsListApi = get<MallList<DiscountPackage>, { product_id: Id }>('discounts/lst', open)
export const getBrandListApi = get<
  { list: Brand[] },
  { cate_id?: Id; cate_pid?: Id; mer_cate_id?: Id; mer_id?: Id; keyword?: string }
>('store/product/brand/lst', open)
export const getRecommendListApi = (page = 1, limit = 10) =>
  get<{ list: ProductCard[] }, Paging>('product/spu/recommend', open)({ page, limit })

/** Brands travel as their ids joined by commas. */
export const goodsList = (path: string) => (query: GoodsListQuery) =>
  get<MallList<ProductCard>, object>(path, open)({ ...query, brand_id: query.brand_id?.toString() })

export const getSpuListApi = goodsList('product/spu/lst')
/** Goods of several stores, `ids` joined by commas. */
export const getStoresGoodsApi = (query: GoodsListQuery & { ids: string }) =>
  goodsList('product/spu/multi/merchant')(query)
export const getExplosiveZoneApi = goodsList('product/spu/explosive/zone')
export const getPriorityZoneApi = goodsList('product/spu/priority/zone')
export const getExchangeZoneApi = goodsList('product/spu/exchange/zone')

/** Goods that a coupon is for, and the coupon. */
export const getCouponGoodsApi = (query: GoodsListQuery & { coupon_id: Id }) =>
  get<MallList<ProductCard> & { coupon?: CouponWorth }, object>(
    'product/spu/coupon_product',
    open,
  )({ ...query, brand_id: query.brand_id?.toString() })
export const getCategoriesApi = get<{ list: GoodsCategory[]; hot: GoodsCategory[] }>('store/product/category/lst', open)
export const getRankingCategoriesApi = get<GoodsCategory[]>('store/product/category/hotranking', open)
/** 0 for all categories. Only the first element counts. */
export const getHotRankingApi = get<{ list: HotRankingItem[] }[], { cate_pid: Id }>('product/spu/get_hot_ranking', open)
export const getProductRepliesApi = (id: Id, query: Paging & { type: 'count' | 'best' | 'middle' | 'negative' }) =>
  get<ProductReplyList, typeof query>(at`store/product/reply/lst/${id}`, open)(query)
export const getHotKeywordsApi = get<HotKeyword[]>('common/hot_keyword', open)
export const readShareCommandApi = get<ShareCommand, { key: string }>('command/copy', open)

export const addCartApi = post<{ cart_id: number }, CartRequest>('user/cart/create', { fixed: { is_new: 0 } })
/** The same for a checkout of their own. Nothing is ordered yet. */
export const buyNowApi = ask<{ cart_id: number }, CartRequest>('user/cart/create', { fixed: { is_new: 1 } })
/** A discount package, bought at once. */
export const addPackageApi = ask<{ cart_id: number[] }, PackageRequest>('user/cart/batchCreate')
/** Tells the user when a SKU is there again. */
export const noticeArrivalApi = post<null, { unique: string; type: 0; product_id: Id }>('store/product/increase_take')
export const createRelationApi = post<null, Relation>('user/relation/create')
export const deleteRelationApi = post<null, Relation>('user/relation/delete')
export const batchDeleteRelationApi = post<null, { type: RelationType; type_id: Id[] }>('user/relation/batch/delete')
export const batchCreateRelationApi = post<null, { type: RelationType; type_id: Id[] }>('user/relation/batch/create')
export const getFavouriteGoodsApi = get<MallList<FavouriteGoods>, Paging>('user/relation/product/lst')
export const getFollowedStoresApi = get<MallList<FollowedStore>, Paging>('user/relation/merchant/lst', open)
export const getHistoryApi = get<MallList<HistoryDay>, Paging>('user/history')
export const deleteHistoryApi = post<null, { history_id: Id[] }>('user/history/batch/delete')
export const logVisitApi = post<null, { page: string }>('common/visit')

// Coupons

export interface MyCoupon extends CouponWorth {
  coupon_user_id: number
  coupon_id: number
  coupon_title: string
  start_time: string
  end_time: string
  /** 0 free, 1 used, 2 expired. */
  status: 0 | 1 | 2
  /** 0 for the platform. */
  mer_id: number
  merchant?: Pick<StoreCard, 'mer_avatar' | 'mer_name'>
  coupon?: Pick<CouponRecord, 'type' | 'send_type'>
}

export const getStoreCouponsApi = get<CouponRecord[], Id>((merchantId) => at`coupon/store/${merchantId}`, open)
/** `ids`: the goods, joined by commas. */
export const getProductCouponsApi = get<CouponRecord[], { ids: string }>('coupon/product', open)
/** All coupons on offer; `type` empty for every kind. */
export const getCouponCentreApi = get<MallList<CouponRecord>, Paging & { product: 1; type: '' | CouponKind }>(
  'coupon/getlst',
  open,
)
/** 1 to be used, 2 used or expired. */
export const getMyCouponsApi = get<MallList<MyCoupon>, Paging & { statusTag: 1 | 2 }>('coupon/list')
export const receiveCouponApi = post<null, Id>((id) => at`coupon/receive/${id}`)
