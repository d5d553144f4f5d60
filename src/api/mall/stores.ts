// Stores of the mall as buyers see them, and what lies near by.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import { createRelationApi, deleteRelationApi, goodsList, type GoodsListQuery } from './products'
import type { MallList, Paging, ProductCard, StoreCard, StoreDetail, StorePlace, StoreScores } from './shared'
import type { Degrees, Flag, Id, Named } from '../shared'

const { get, ask, post } = MallHttp
const open = { noAuth: true }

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

export interface StoreListEntry extends StoreCard, StoreScores, StorePlace {
  mer_banner: string
  mini_banner: string
  is_rural?: Flag
  district_name: string
  /** As text to show, empty when unknown. */
  distance: string
  recommend: Pick<ProductCard, 'product_id' | 'image' | 'border_pic' | 'price'>[]
}

interface StoreShelf {
  store_category_id: number
  cate_name: string
  pic: string
}
export interface StoreGoodsCategory extends StoreShelf {
  children: StoreShelf[]
}

export const getStoreListApi = get<MallList<StoreListEntry>, StoreListQuery>('store/merchant/lst', open)
export const getStoreDetailApi = (id: Id, query?: { welfare_post_id?: Id }) =>
  get<StoreDetail, typeof query>(at`store/merchant/detail/${id}`, open)(query)
export const getStoreGoodsApi = (id: Id, query: GoodsListQuery) => goodsList(at`product/spu/merchant/${id}`)(query)
export const getLocalSpuApi = (id: Id, query: GoodsListQuery) => goodsList(at`product/spu/local/${id}`)(query)
export const getStoreCategoryApi = get<StoreGoodsCategory[], Id>((id) => at`store/merchant/category/lst/${id}`, open)
/** The store's goods that its post stations sell. */
export const getWelfareGoodsListApi = get<MallList<ProductCard>, Paging & { mer_id: Id }>(
  'product/getWelfareProductList',
)
export const getActivityListApi = (storeId: Id, query: Paging) =>
  get<{ group_data_id: number; pic: string }[], Paging>(at`activity/lst/${storeId}`, open)(query)
export const getStoreQrcodeApi = get<{ url: string }, Id>((id) => at`store/merchant/qrcode/${id}`, open)
/** `captcha` is the source of the picture. */
export const getImageCaptchaApi = get<{ key: string; captcha: string }>('captcha')
/** Pictures of the store's licences, for whoever has read the captcha. */
export const getStoreCertificatesApi = (merId: Id, proof: { key: string; code: string }) =>
  ask<string[], { merId: Id; key: string; code: string }>(at`store/certificate/${merId}`)({ merId, ...proof })
export const followStoreApi = (id: Id) => createRelationApi({ type: 10, type_id: id })
export const unfollowStoreApi = (id: Id) => deleteRelationApi({ type: 10, type_id: id })

// Places near by

export interface Place {
  address: string
  formatted_addresses: { recommend: string }
  address_component: { province: string; city: string; district: string }
  address_reference: { town?: { title: string } }
}

interface LocalListQuery extends Paging {
  keyword: string
  order: '' | 'location' | 'sales' | 'rate'
  /** Latitude and longitude joined by a comma, or empty. */
  location: string
}

interface Ratings extends StoreScores {
  mer_reply_count?: number
  last_reply?: { comment: string }
}

interface Nearby extends StorePlace {
  mer_id: number
  /** As text to show, empty when unknown. */
  distance: string
  recommend: (Pick<ProductCard, 'product_id' | 'image' | 'price' | 'store_name'> & {
    // Not told of what post stations sell.
    rate?: ProductCard['rate']
    reply_count?: number
    merCateId: { category: { cate_name: string } }[]
  })[]
}

export interface LocalStore extends Nearby, StoreCard, Ratings {
  id: number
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
  open_phone: string[]
  /** Pairs of opening and closing time, "HH:MM". */
  open_time: { time: string[][] }[]
  address: string
  lat?: Degrees
  long?: Degrees
}

export interface LocalIndustry extends Named {
  sublevel: Named[]
}

interface ShootMerchantQuery extends Paging {
  u_long: Degrees
  u_lat: Degrees
  city: string
  industry_id: '' | Id
  manage_id: '' | Id
  order: '' | 'distance_desc' | 'distance_asc'
}

export const getGeocoderApi = get<Place, { lat: Degrees; long: Degrees }>(
  ({ lat, long }) => at`lbs/geocoder?location=${lat},${long}`,
  open,
)
export const getLocalStoreListApi = get<MallList<LocalStore>, LocalListQuery>('store/merchant/local', open)
export const getLocalPostListApi = get<MallList<LocalPostStation>, LocalListQuery>('welfare/post/local', open)
/** Nothing when the user has pinned none. */
export const getTopMerchantApi = get<LocalStore | undefined>('local/merchant/getTopMerchant', open)
/** The same store with all that its head on the mall's home shows. */
export const getHomeTopMerchantApi = get<StoreDetail | undefined>('local/merchant/getHomeTopMerchant', open)
export const setTopMerchantApi = post<null, { mer_id: Id }>('local/merchant/setTop', open)
export const cancelTopMerchantApi = post<null, { mer_id: Id }>('local/merchant/cancelTop', open)
export const getShootMerchantListApi = get<MallList<ShootMerchant>, ShootMerchantQuery>(
  'local/merchant/getShootMerchantList',
  open,
)
export const getLocalIndustryListApi = get<LocalIndustry[]>('local/merchant/getIndustryList', open)
