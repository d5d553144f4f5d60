// Goods, stores and marketing activities of the mall, as buyers see them.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type {
  Amount, CouponRecord, MallList, Paging, ProductAttribute, ProductCard, ProductDetail, ProductKind, ProductSku, StoreCard, StoreDetail,
  StoreName,
} from './mall-shared'
import type { Flag, Id } from './shared'

const { get, post } = MallHttp
const open = { noAuth: true }

// Goods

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
export const getPriceRuleApi =
  get<{ rule_name: string, content: string }, Id>((categoryId) => at`store/product/price_rule/${categoryId}`, open)
export const getProductQrcodeApi = (id: Id, query: { type: string, product_type: ProductKind }) =>
  get<{ url: string }, typeof query>(at`store/product/qrcode/${id}`)(query)
export const getShareCommandApi = get<{ str: string }, { id: Id, product_type: ProductKind }>('product/spu/copy', open)
export const getDiscountsListApi = get<MallList<DiscountPackage>, { product_id: Id }>('discounts/lst', open)
export const getBrandListApi =
  get<{ list: Brand[] }, { cate_id?: Id, cate_pid?: Id, mer_cate_id?: Id, mer_id?: Id, keyword?: string }>('store/product/brand/lst', open)
export const getRecommendListApi = (page = 1, limit = 10) =>
  get<{ list: ProductCard[] }, Paging>('product/spu/recommend', open)({ page, limit })

/** Brands travel as their ids joined by commas. */
const goodsList = (path: string) => (query: GoodsListQuery) =>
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

// Stores

export interface StoreListQuery extends Paging {
  keyword?: string
  order?: '' | 'sales' | 'sales_asc' | 'sales_desc' | 'rate' | 'location'
  /** Ids joined by commas. */
  category_id?: string
  type_id?: string
  is_rural?: Id
  area_id?: Id
  /** Latitude and longitude, joined by a comma. */
  location?: string
}

export interface StoreListEntry extends StoreCard {
  mini_banner: string
  district_name: string
  /** As text to show, empty when unknown. */
  distance: string
  recommend: Pick<ProductCard, 'product_id' | 'image' | 'border_pic' | 'price'>[]
}

export interface StoreGoodsCategory {
  store_category_id: number
  cate_name: string
  pic?: string
  children?: StoreGoodsCategory[]
}

export const getStoreListApi = get<MallList<StoreListEntry>, StoreListQuery>('store/merchant/lst', open)
export const getStoreDetailApi = (id: Id, query?: { welfare_post_id?: Id }) =>
  get<StoreDetail, typeof query>(at`store/merchant/detail/${id}`, open)(query)
export const getStoreGoodsApi = (id: Id, query: GoodsListQuery) => goodsList(at`product/spu/merchant/${id}`)(query)
export const getLocalSpuApi = (id: Id, query: GoodsListQuery) => goodsList(at`product/spu/local/${id}`)(query)
export const getStoreCategoryApi = get<StoreGoodsCategory[], Id>((id) => at`store/merchant/category/lst/${id}`, open)
/** The store's goods that its post stations sell. */
export const getWelfareGoodsListApi = get<MallList<ProductCard>, Paging & { mer_id: Id }>('product/getWelfareProductList')
export const getActivityListApi = (storeId: Id, query: Paging) =>
  get<{ group_data_id: number, pic: string }[], Paging>(at`activity/lst/${storeId}`, open)(query)
export const followStoreApi = (id: Id) => createRelationApi({ type: 10, type_id: id })
export const unfollowStoreApi = (id: Id) => deleteRelationApi({ type: 10, type_id: id })

// Places near by

export interface Place {
  address: string
  formatted_addresses: { recommend: string }
  address_component: { province: string, city: string, district: string }
  address_reference: { town?: { title: string } }
}

interface LocalListQuery extends Paging {
  keyword: string
  order: '' | 'location' | 'sales' | 'rate'
  /** Latitude and longitude joined by a comma, or empty. */
  location: string
}

interface Ratings {
  postage_score: Amount
  product_score: Amount
  service_score: Amount
  mer_reply_count: number
  last_reply?: { comment: string }
}

interface Nearby {
  mer_id: number
  /** As text to show, empty when unknown. */
  distance: string
  lat: Amount
  long: Amount
  mer_address: string
  recommend: (Pick<ProductCard, 'product_id' | 'image' | 'price' | 'store_name' | 'rate' | 'reply_count'>
    & { merCateId: { category: { cate_name: string } }[] })[]
}

export interface LocalStore extends Nearby, StoreName, Ratings {
  id: number
  mer_avatar: string
  care_count: number
}

export interface LocalPostStation extends Nearby {
  welfare_post_id: number
  name: string
  logo: string
  merchant: Ratings
}

export interface ShootMerchant {
  name: string
  images: string[]
  distance: string
  open_phone: string
  /** Pairs of opening and closing time, "HH:MM". */
  open_time: { time: [string, string][] }[]
  address: string
  lat: Amount
  long: Amount
}

export interface LocalIndustry {
  id: number
  name: string
  sublevel?: { id: number, name: string }[]
}

interface ShootMerchantQuery extends Paging {
  u_long: Amount
  u_lat: Amount
  city: string
  industry_id: '' | Id
  manage_id: '' | Id
  order: '' | 'distance_desc' | 'distance_asc'
}

export const getGeocoderApi = get<Place, { lat: Amount, long: Amount }>(({ lat, long }) => at`lbs/geocoder?location=${lat},${long}`, open)
export const getLocalStoreListApi = get<MallList<LocalStore>, LocalListQuery>('store/merchant/local', open)
export const getLocalPostListApi = get<MallList<LocalPostStation>, LocalListQuery>('welfare/post/local', open)
/** An empty list when the user has pinned none. */
export const getTopMerchantApi = get<LocalStore | never[]>('local/merchant/getTopMerchant', open)
export const setTopMerchantApi = post<null, { mer_id: Id }>('local/merchant/setTop', open)
export const cancelTopMerchantApi = post<null, { mer_id: Id }>('local/merchant/cancelTop', open)
export const getShootMerchantListApi = get<MallList<ShootMerchant>, ShootMerchantQuery>('local/merchant/getShootMerchantList', open)
export const getLocalIndustryListApi = get<LocalIndustry[]>('local/merchant/getIndustryList', open)

// Group buy, presell, assist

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

export const getGroupBuyListApi =
  get<MallList<GroupBuyListItem>, Paging & { store_category_id: '' | Id }>('store/product/group/lst', open)
export const getGroupBuyDetailApi = get<GroupBuyProduct, Id>((id) => at`store/product/group/detail/${id}`, open)
export const cancelGroupBuyApi = post<null, { group_buying_id: Id }>('store/product/group/cancel')
export const getPresellDetailApi = get<PresellProduct, Id>((id) => at`store/product/presell/detail/${id}`, open)
export const getPresellAgreeApi = get<{ sys_product_presell_agree: string }>('store/product/presell/agree')
export const createAssistApi = post<{ product_assist_set_id: number }, Id>((activityId) => at`store/product/assist/create/${activityId}`)

// Pages that the operators design

interface Colours { color: { item: string }[] }

export interface MallFooterConfig {
  status: { status: boolean }
  /** Two pictures each: selected, normal. */
  menuList: { name: string, link: string, imgList: [string, string] }[]
  bgColor: Colours
  activeTxtColor: Colours
  txtColor: Colours
}

type Settings<Names extends string, Value> = Partial<Record<Names, Value>>

/** One block of a page. Lengths are half design units. */
export type DiyBlockConfig = {
  name: string
  /** The block's key within the design. */
  timestamp: Id
  /** Id of the design; set by the page. */
  did?: number
  tabConfig?: { tabVal: number }
  goodsList?: { ids: number[] }
  selectConfig?: { activeValue: Id | Id[] }
  picStyle?: { picList: { image: string, link: string }[] }
  hotWords?: { list: { val: string }[] }
  richText?: { val: string }
}
& Settings<'mbConfig' | 'prConfig' | 'mbCongfig' | 'lrConfig' | 'udConfig' | 'lrEdge' | 'heightConfig' | 'numConfig' | 'printConfig' | 'fontSize',
  { val: number }>
& Settings<'isShow' | 'titleShow' | 'priceShow' | 'bntShow' | 'pinkShow' | 'couponShow' | 'progressShow' | 'presellShow' | 'barginShow'
  | 'joinShow' | 'colorShow', { val: boolean }>
& Settings<'bgStyle' | 'conStyle' | 'boxStyle' | 'menuStyle' | 'itemStyle' | 'lineStyle' | 'textStyle' | 'txtStyle' | 'pointerStyle'
  | 'textPosition' | 'goodsSort' | 'bgConfig' | 'imgConfig' | 'docConfig' | 'number', { type: number }>
& Settings<'bgColor' | 'themeColor' | 'txtColor' | 'moreColor' | 'boxColor' | 'countDownColor' | 'fontColor' | 'labelColor' | 'titleColor'
  | 'priceColor' | 'lineColor' | 'pointerColor', Colours>
& Settings<'logoConfig' | 'rImgConfig', { url: string }>
& Settings<'titleConfig' | 'linkConfig', { value: string }>
& Settings<'swiperConfig' | 'menuConfig' | 'listConfig', { list: { img: string, info: { value: string }[] }[] }>

export interface DiyPageDesign {
  id: number
  title: string
  /** Theme colour of a store. */
  style_color?: string
  is_bg_color?: Flag
  color_picker?: string
  is_bg_pic?: Flag
  bg_pic?: string
  /** 1 repeated, 2 full size, else drawn once. */
  bg_tab_val?: number
  head_background_image?: {
    is_hd_bg_color: Flag
    hd_color_picker1: string
    hd_color_picker2: string
    is_hd_bg_pic: Flag
    hd_bg_pic: string
  }
  /** The blocks; their keys give the order. */
  value: Record<string, DiyBlockConfig>
}

export const getNavigationApi = get<MallFooterConfig>('navigation', open)
/** `id`: the store, or 0 for the mall's home, where `did` may name a design. */
export const getDiyApi = get<{ data: DiyPageDesign }, { id: Id, did?: Id }>('diy', { fixed: { version: '221' }, noAuth: true })
