// Coupons and rebate links of outside platforms: Taobao, Meituan, JD. Spelling and result fields are theirs.
import { CouponHttp } from '@/infrastructure/request/coupon'
import type { Amount } from './shared'

/**
 * Taken off its object, so `ask` is called without `CouponHttp` as its `this`. Of its type
 * arguments the first is the answer and the second the parameters. Both vanish at run time, so the
 * compiler can't notice when a platform changes its fields.
 */
const { ask } = CouponHttp

export interface TaobaoGoods {
  item_basic_info: { pict_url: string; title: string; annual_vol: string }
  price_promotion_info: { final_promotion_price: Amount; zk_final_price: Amount; reserve_price: Amount }
  /**
   * Just `click_url` is promised, so code that prefers the coupon link needs it as a fallback.
   */
  publish_info: { coupon_share_url?: string; click_url: string }
}

interface TaobaoQuery {
  page_no: number
  page_size: number
  /**
   * The key has to be there even without a search word: `null` compiles, leaving it out does not.
   */
  q: string | null
  sort?: 'total_sales_des'
}

/** Degrees times a million, as whole numbers in text. */
interface Position {
  /**
   * A longitude of 116.404 degrees becomes '116404000'. Both fields are optional, so a query
   * without a position compiles too.
   */
  longitude?: string
  latitude?: string
}

interface MeituanLink {
  skuViewId?: string
  bizLine?: number
  platform?: number
}

export interface MeituanCoupon {
  couponPackDetail: MeituanLink & { headUrl: string; name: string; sellPrice: Amount; originalPrice: Amount }
  brandInfo: { brandLogoUrl?: string; brandName: string }
}

/**
 * The link fields may stand on the entry itself or inside `couponPackDetail`, and each is
 * optional, so a reader has to look in both places before filling a `ReferralRequest`.
 */
export interface MeituanPromoEntry extends MeituanLink {
  headUrl: string
  couponPackDetail?: MeituanLink
}

interface MeituanQuery extends Position {
  pageNo: number
  pageSize: number
  platform: number
  sortField?: 2
  bizLine?: number
  listTopiId?: number
  ascDescOrder?: number
  searchText?: string
  searchId?: string
}

interface ReferralRequest extends MeituanLink {
  /** 4 a page of Meituan's mini program, 5 a text to copy. */
  linkType: 4 | 5
  sid: string
}

export interface JdGoods {
  itemId: string
  skuName: string
  imageInfo: { imageList: { url: string }[] }
  shopInfo: { shopName: string }
  purchasePriceInfo: { purchasePrice: Amount; thresholdPrice: Amount; couponList: { link: string }[] }
}

interface JdQuery {
  pageIndex: number
  pageSize: number
  eliteId: number
  sortName: ''
  sort: ''
}

/**
 * The platforms report the end of a list differently. Taobao and JD give a total: with
 * `totalCount` 45 and a `pageSize` of 20, three pages hold everything. Meituan gives `hasNext`
 * instead.
 */
export const couponApi = {
  getGoodsListApi: ask<{ result_list: { map_data: TaobaoGoods[] }; total_results: number }, TaobaoQuery>(
    'taobao/get_goods_list',
  ),
  /** `model` is the text to copy. */
  changePasswordApi: ask<{ data: { model: string } }, { url: string }>('taobao/change_password'),

  /** `code` 0 is success. */
  getCouponApi: ask<{ code: number; data: MeituanCoupon[]; hasNext: boolean; searchId?: string }, MeituanQuery>(
    'meituan/get_coupon',
  ),
  getBannerApi: ask<MeituanPromoEntry[], Position>('meituan/get_banner'),
  getRecommendApi: ask<MeituanPromoEntry[], Position>('meituan/get_recommend'),
  /** Empty when the coupon is gone. */
  getReferralLinkApi: ask<{ data?: string }, ReferralRequest>('meituan/get_referral_link'),

  getEliteApi: ask<{ id: number; title: string }[]>('jingdong/get_elite'),
  getJdGoodsListApi: ask<{ data: JdGoods[]; totalCount: number }, JdQuery>('jingdong/get_goods_list'),
  getJdBannerApi: ask<{ data: JdGoods[] }>('jingdong/get_banner'),
  getJdRecommendApi: ask<{ data: JdGoods[] }>('jingdong/get_recommend'),
  jdChangePasswordApi: ask<{ clickURL: string }, { itemId: string }>('jingdong/change_password'),
}
