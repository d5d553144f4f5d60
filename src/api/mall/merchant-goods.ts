// The goods of a store or a post station, as those who sell them see them.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging, ZoneType } from './shared'
import type { RegionNode } from './user'
import type { Amount, Flag, Id } from '../shared'

const { get, post } = MallHttp

/** One SKU as its seller sees it. */
export interface MerchantSku {
  value_id: number
  /** The values of all specifications, joined by commas. */
  sku: string
  /** The same by the name of the specification; empty without any. */
  detail: Record<string, string> | ''
  image: string
  stock: Amount
  price: Amount
  cost: Amount
  ot_price: Amount
  /** Award for those who share in the sale. */
  share_benefit_price?: Amount
  sell_commission?: Amount
  min_payment_amount?: Amount
  consume_points?: Amount
  post_price?: Amount
  direct_thrust_price?: Amount
  welfare_post_commission?: Amount
  total_cost?: Amount
  gross_profit?: Amount
  bar_code?: string
  weight?: Amount
  volume?: Amount
  // Sent with every SKU, never edited
  benefit_ratio?: number
  brokerage?: Amount
  brokerage_two?: Amount
  extension_one?: Amount
  extension_two?: Amount
}

/** What lists of goods show to whoever sells them. */
export interface KeptProduct {
  product_id: number
  image: string
  store_name: string
  stock: number
  sales: number
  price: Amount
  ot_price: Amount
  /** 1 several specifications. */
  spec_type: Flag
  /** On the shelf. */
  is_show: Flag
  /** Reviewed; only with 1 it can go on or off the shelf. */
  status: number
  is_good: Flag
}

/** Stores also learn what their forms for stock and prices need. */
export interface MerchantProductRow extends KeptProduct {
  mer_id: number
  /** Lies in the recycle bin. */
  is_del: Flag
  is_gift_bag?: Flag
  /** Why it was refused. */
  refusal: string
  is_share_benefit: Flag
  is_expert_sell: Flag
  zone_type: ZoneType
  welfare_type_id: number
  attrValue: MerchantSku[]
}

export interface SpecTemplate {
  attr_template_id: number
  template_name: string
  /** Name and values of each specification. */
  template_value: { value: string; detail: string[] }[]
  mer_id?: number
  welfare_post_id?: number
}

export type NewTemplate = Pick<SpecTemplate, 'template_name' | 'template_value'>

type Unset = 'is_share_benefit' | 'is_expert_sell' | 'welfare_type_id' | 'is_good' | 'sales'

/** The whole record, as its editor loads it. A number that it lacks has never been set. */
export interface MerchantProduct extends Omit<MerchantProductRow, Unset>, Partial<Pick<MerchantProductRow, Unset>> {
  slider_image: string[]
  video_link: string
  video_cover_image: string
  store_info: string
  keyword: string
  unit_name: string
  brand?: { brand_id: number; brand_name: string }
  cate_id?: number
  storeCategory?: { store_category_id: number; cate_name: string }
  mer_cate_id: number[]
  merCateId: { category?: { cate_name: string } }[]
  attr: { attr_name: string; attr_values: string[] }[]
  attrTemplateInfo?: Pick<SpecTemplate, 'attr_template_id' | 'template_name'>
  /** "1" pickup, "2" express. */
  delivery_way: string[]
  delivery_free?: Flag
  temp_id?: number
  temp?: { name: string }
  /** 1 rice grains, 2 exchange coupons. */
  sell_type?: 1 | 2
  whether_auto_delivery?: Flag
  sort?: number
  once_min_count?: number
  refund_switch?: Flag
  /** 0 rich text, else an album. */
  type?: number
  content?: string | { title: string; image: string[] }
  detail_text: string
  detail_images: string[]
}

export interface MerchantGoodsQuery extends Paging {
  /** The tab. */
  type?: Id
  keyword?: string
  cate_id?: '' | Id
  cate_name?: string
  mer_cate_id?: '' | Id[]
  mer_cate_name?: string
}

export interface CategoryOption {
  value: number
  label: string
  parent_id?: number
  children?: CategoryOption[]
}

/** A shelf of the store itself, in two levels. */
export interface StoreCategory {
  store_category_id: number
  cate_name: string
  pic: string
  /** 0 at the top. */
  pid?: number
  is_show?: Flag
  sort?: number
  children?: StoreCategory[]
}

export type NewStoreCategory = Pick<StoreCategory, 'cate_name' | 'pic' | 'pid' | 'is_show' | 'sort'>

/** By their ids; 0 alone is the whole country. */
export interface Regions {
  city_id: number[]
  city_name: RegionNode[]
}

/** What sending costs somewhere: so much for the first pieces, so much for each further step. */
export interface FreightRate extends Regions {
  first: Amount
  first_price: Amount
  continue: Amount
  continue_price: Amount
}

/** Where sending costs nothing from so many pieces and so much money on. */
export interface FreeFreight extends Regions {
  number: Amount
  price: Amount
}

export interface FreightTemplate {
  name: string
  info: string
  /** Counted by 0 pieces, 1 weight, 2 volume. */
  type: 0 | 1 | 2
  /** `free` counts. */
  appoint: Flag
  /** 1 not sent to `undelives`, 2 only to the regions of the rates, 0 sent everywhere. */
  undelivery: 0 | 1 | 2
  sort: Amount
  /** The first one holds wherever no other does. */
  region: FreightRate[]
  free: FreeFreight[]
  undelives: Regions
}

/** Older ones name their regions in one text, and lack what has never been set. What is no list of ids says nothing. */
export interface StoredRegions {
  city_id?: unknown
  city_name?: RegionNode[] | string
}
export type StoredFreightTemplate = Omit<FreightTemplate, 'region' | 'free' | 'undelives'> & {
  region: (Omit<FreightRate, keyof Regions> & StoredRegions)[]
  free: (Omit<FreeFreight, keyof Regions> & StoredRegions)[]
  undelives?: StoredRegions
}

/** `type`: 1 adds to the stock, 2 takes away. */
export interface StockChange {
  value_id: number
  stock: number
  type: 1 | 2
}
export type PriceChange = Pick<MerchantSku, 'value_id'> & Partial<MerchantSku>

/** What the editor of a product sends. Amounts and switches may be texts. */
export interface ProductForm extends Partial<
  Omit<MerchantProduct, 'attr' | 'attrValue' | 'delivery_free' | 'once_min_count' | 'sort'>
> {
  imageList: string[]
  cover_image?: string
  /** 0 for goods without one. */
  brand_id?: Id
  /** Of the template that the specifications came from. */
  attr_template_id?: number
  specifica?: string
  mer_cate_name?: string | []
  attr: SpecTemplate['template_value']
  attrValue: Partial<MerchantSku>[]
  delivery_free: Id
  once_min_count: Id
  sort: Id
}

interface Several {
  ids: number[]
}

/** The tabs of the list, in the order that its rules go by: on sale, off, sold out, few left, under review, refused, recycle bin. */
export const getProductTabsApi = get<{ name: string; type: number }[], Id>((merId) => at`server/${merId}/product/title`)
export const getProductConfigApi = get<{ delivery_way: string[] }, Id>((merId) => at`server/${merId}/product/config`)
export const getZoneOptionsApi = get<{ title: string; category: ZoneType }[], Id>(
  (merId) => at`server/${merId}/category/product_zone_options`,
)
export const getWelfareTypesApi = get<{ id: number; title: string }[]>('h5/product/getWelfareList')
export const createProductApi = (merId: Id, form: ProductForm & { postData: ProductForm }) =>
  post<null, typeof form>(at`server/${merId}/product/create`)(form)
export const updateProductApi = (merId: Id, id: Id, form: ProductForm) =>
  post<null, ProductForm>(at`server/${merId}/product/update/${id}`)(form)
/** From the recycle bin: back to the shelf's list, or deleted for good. */
export const merProductRestoreApi = (merId: Id, id: Id) => post<null>(at`server/${merId}/product/restore/${id}`)()
export const merProductDestroyApi = (merId: Id, id: Id) => post<null>(at`server/${merId}/product/destory/${id}`)()
export const merProductsStatusApi = (merId: Id, data: Several & { status: Flag }) =>
  post<null, typeof data>(at`server/${merId}/product/batch/status`)(data)
export const merProductsDeleteApi = (merId: Id, data: Several) =>
  post<null, Several>(at`server/${merId}/product/batch/delete`)(data)
export const merProductsRestoreApi = (merId: Id, data: Several) =>
  post<null, Several>(at`server/${merId}/product/batch/restore`)(data)
export const merProductsDestroyApi = (merId: Id, data: Several) =>
  post<null, Several>(at`server/${merId}/product/batch/destory`)(data)

export const merProductListApi = (merId: Id, query: MerchantGoodsQuery) =>
  get<MallList<MerchantProductRow>, MerchantGoodsQuery>(at`server/${merId}/product/lst`)(query)
export const getMerchantProductDetailApi = (merId: Id, id: Id) =>
  get<MerchantProduct>(at`server/${merId}/product/detail/${id}`)()
/** Into the recycle bin. */
export const merProductDeleteApi = (merId: Id, id: Id) => post<null>(at`server/${merId}/product/delete/${id}`)()
export const merProductStatusApi = (merId: Id, id: Id, data: { status: Flag }) =>
  post<null, typeof data>(at`server/${merId}/product/status/${id}`)(data)
export const merProductGoodApi = (merId: Id, id: Id, data: { is_good: Flag }) =>
  post<null, typeof data>(at`server/${merId}/product/good/${id}`)(data)
export const merProductStockApi = (merId: Id, id: Id, data: { attr_value: StockChange[] }) =>
  post<null, typeof data>(at`server/${merId}/product/stock/${id}`)(data)
export const merProductPriceApi = (merId: Id, id: Id, data: { attr_value: PriceChange[] }) =>
  post<null, typeof data>(at`server/${merId}/product/price/${id}`)(data)
/** The store's own categories. */
export const merCategorySelectApi = get<CategoryOption[], Id>((merId) => at`server/${merId}/category/select`)
/** The platform's categories, three levels deep. */
export const merCategoryListApi = get<CategoryOption[], Id>((merId) => at`server/${merId}/category/list`)
export const getStoreCategoriesApi = get<StoreCategory[], Id>((merId) => at`server/${merId}/category/lst`)
/** Those that it can lie in; 0 for a new one. */
export const getParentCategoriesApi = (merId: Id, id: Id) =>
  get<StoreCategory[]>(at`server/${merId}/category/getPCategory/${id}`)()
export const getMerchantCategoryApi = (merId: Id, id: Id) =>
  get<StoreCategory>(at`server/${merId}/category/detail/${id}`)()
export const createStoreCategoryApi = (merId: Id, form: NewStoreCategory) =>
  post<null, NewStoreCategory>(at`server/${merId}/category/create`)(form)
export const updateStoreCategoryApi = (merId: Id, id: Id, form: NewStoreCategory) =>
  post<null, NewStoreCategory>(at`server/${merId}/category/update/${id}`)(form)
export const deleteStoreCategoryApi = (merId: Id, id: Id) => post<null>(at`server/${merId}/category/delete/${id}`)()
export const merAttrListApi = (merId: Id, query: Paging & { keyword?: string }) =>
  get<MallList<SpecTemplate>, typeof query>(at`server/${merId}/attr/lst`)(query)
export const getAttrApi = (merId: Id, id: Id) => get<SpecTemplate>(at`server/${merId}/attr/detail/${id}`)()
export const createAttrApi = (merId: Id, template: NewTemplate) =>
  post<null, NewTemplate>(at`server/${merId}/attr/create`)(template)
export const updateAttrApi = (merId: Id, id: Id, template: NewTemplate) =>
  post<null, NewTemplate>(at`server/${merId}/attr/update/${id}`)(template)
export const deleteAttrsApi = (merId: Id, data: Several) => post<null, Several>(at`server/${merId}/attr/delete`)(data)
export const merTemplateListApi = (merId: Id, query: Paging & { name?: string }) =>
  get<MallList<{ shipping_template_id: number; name: string }>, typeof query>(at`server/${merId}/template/lst`)(query)
export const getFreightTemplateApi = (merId: Id, id: Id) =>
  get<StoredFreightTemplate>(at`server/${merId}/template/detail/${id}`)()
export const createFreightTemplateApi = (merId: Id, template: FreightTemplate) =>
  post<null, FreightTemplate>(at`server/${merId}/template/create`)(template)
export const updateFreightTemplateApi = (merId: Id, id: Id, template: FreightTemplate) =>
  post<null, FreightTemplate>(at`server/${merId}/template/update/${id}`)(template)
export const deleteFreightTemplatesApi = (merId: Id, data: Several) =>
  post<null, Several>(at`server/${merId}/template/delete`)(data)

// Goods of a post station

interface StationProduct {
  welfare_post_id: Id
  product_id: Id
}

export const getWelfareProductListApi = get<
  MallList<KeptProduct>,
  Paging & { welfare_post_id: Id; type: Id; keyword?: string }
>('welfare/product/list')
export const getWelfareAttrListApi = get<{ data: SpecTemplate[] }, Paging & { welfare_post_id: Id; keyword?: string }>(
  'welfare/product/attr/list',
)
export const setWelfareProductShowApi = post<null, StationProduct & { is_show: Flag }>('welfare/product/setIsShow')
export const recycleWelfareProductApi = post<null, StationProduct>('welfare/product/recycle')
export const setWelfareProductGoodApi = post<null, StationProduct & { is_good: Flag }>('welfare/product/setGood')
