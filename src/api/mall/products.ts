// Goods and coupons of the mall, as buyers see them.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type {
  CouponRecord, MallList, Paging, ProductAttribute, ProductCard, ProductDetail, ProductKind, ProductSku, StoreCard,
} from './shared'
import type { Amount, Flag, Id } from '../shared'

const { get, post } = MallHttp
const open = { noAuth: true }

export type GoodsOrder =
  | '' | 'price_asc' | 'price_desc' | 'sales' | 'sales_asc' | 'sales_desc' | 'rate' | 'is_new' | 'contribution_desc' | 'incubation_sort_desc'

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

/** Pictures with text; any other type is an album with a title. */
export interface ProductDescription {
  type: number
  content: string | { title: string, image: string[] }
  detail_text: string
  detail_images: string[]
}

export interface Guarantee {
  guarantee_name: string
  guarantee_info: string
  image: string
}

export interface ProductStore extends StoreCard {
  services_type: number
  service_phone: string
  welfare_post_id?: number
  recommend: { product_id: number, image: string, store_name: string, price: Amount }[]
}

/** What a goods page shows below the price. */
export interface ProductShow {
  content: ProductDescription
  guarantee?: Guarantee[]
  /** Freight. */
  temp?: { name: string, info: string }
  params: { name: string, value: string }[]
  merchant: ProductStore
  spu_id: number
  /** Posts of buyers: 1 pictures, 2 a video. */
  community: { community_id: number, is_type: 1 | 2, image: string[] }[]
  /** Background of a campaign's price bar. */
  atmosphere_pic: string
  /** Place in the hot ranking. */
  top_pid: number
  top_num: number
  top_name: string
}

export interface DiscountPackage {
  discount_id: number
  title: string
  /** 0 all goods together, 1 all but the first can be left out. */
  type: Flag
  count: number
  is_time: Flag
  /** In Unix seconds. */
  stop_time: number
  is_limit: Flag
  limit_num: number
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
      ot_price: Amount
      attr: ProductAttribute[]
      sku: Record<string, ProductSku>
    }
  }[]
}

export interface Brand {
  brand_id: number
  brand_name: string
}

interface CartRequest {
  /** 0 into the cart, 1 buys at once. */
  is_new: Flag
  product_id: Id
  cart_num: number
  /** Empty for goods without specifications. */
  product_attr_unique: string
  product_type: ProductKind
  group_buying_id?: Id
  spread_id?: Id
  source?: string
}

/** 0 goods, 1 seckill, 2 presell, 4 group buy, 10 store. */
export type RelationType = 0 | 1 | 2 | 4 | 10
interface Relation { type: RelationType, type_id: Id }

export const getProductDetailApi = get<ProductDetail, Id>((id) => at`store/product/detail/${id}`, open)
export const getProductShowApi = get<ProductShow, Id>((id) => at`store/product/show/${id}`, open)
export const getPriceRuleApi
  = get<{ rule_name: string, content: string }, Id>((categoryId) => at`store/product/price_rule/${categoryId}`, open)
export const getProductQrcodeApi = (id: Id, query: { type: string, product_type: ProductKind }) =>
  get<{ url: string }, typeof query>(at`store/product/qrcode/${id}`)(query)
export const getShareCommandApi = get<{ str: string }, { id: Id, product_type: ProductKind }>('product/spu/copy', open)
export const getDiscountsListApi = get<MallList<DiscountPackage>, { product_id: Id }>('discounts/lst', open)
export const getBrandListApi
  = get<{ list: Brand[] }, { cate_id?: Id, cate_pid?: Id, mer_cate_id?: Id, mer_id?: Id, keyword?: string }>('store/product/brand/lst', open)
export const getRecommendListApi = (page = 1, limit = 10) =>
  get<{ list: ProductCard[] }, Paging>('product/spu/recommend', open)({ page, limit })

/** Brands travel as their ids joined by commas. */
export const goodsList = (path: string) => (query: GoodsListQuery) =>
  get<MallList<ProductCard>, object>(path, open)({ ...query, brand_id: query.brand_id?.toString() })

export const getSpuListApi = goodsList('product/spu/lst')
export const getExplosiveZoneApi = goodsList('product/spu/explosive/zone')
export const getPriorityZoneApi = goodsList('product/spu/priority/zone')
export const getExchangeZoneApi = goodsList('product/spu/exchange/zone')

export const addCartApi = post<{ cart_id: number }, CartRequest>('user/cart/create')
export const createRelationApi = post<null, Relation>('user/relation/create')
export const deleteRelationApi = post<null, Relation>('user/relation/delete')
export const batchDeleteRelationApi = post<null, { type: RelationType, type_id: Id[] }>('user/relation/batch/delete')
export const logVisitApi = post<null, { page: string }>('common/visit')

// Coupons

export const getStoreCouponsApi = get<CouponRecord[], Id>((merchantId) => at`coupon/store/${merchantId}`, open)
/** `ids`: the goods, joined by commas. */
export const getProductCouponsApi = get<CouponRecord[], { ids: string }>('coupon/product', open)
export const receiveCouponApi = post<null, Id>((id) => at`coupon/receive/${id}`)
