// Pages of the mall that operators and stores design.
import { MallHttp } from '@/infrastructure/request/mall'
import type { GroupBuyListItem, PresellListItem, SeckillListItem } from './activities'
import type { CouponRecord, CouponWorth, MallList } from './shared'
import type { Amount, Flag, Id } from '../shared'

const { get } = MallHttp
const open = { noAuth: true }

interface Colours {
  color: { item: string }[]
}

export interface MallFooterConfig {
  status: { status: boolean }
  /** Two pictures each: selected, normal. */
  menuList: { name: string; link: string; imgList: string[] }[]
  bgColor: Colours
  activeTxtColor: Colours
  txtColor: Colours
}

type Settings<Names extends string, Value> = Partial<Record<Names, Value>>

/** One block of a page. Lengths are half design units. The mall's own tab bar is one, too. */
export type DiyBlockConfig = Partial<Pick<MallFooterConfig, 'status' | 'menuList' | 'activeTxtColor'>> & {
  name: string
  /** The block's key within the design. */
  timestamp: Id
  /** Id of the design; set by the page. */
  did?: number
  tabConfig?: { tabVal: number }
  goodsList?: { ids: number[] }
  selectConfig?: { activeValue: Id | Id[] }
  picStyle?: { picList: { image: string; link: string }[] }
  hotWords?: { list: { val: string }[] }
  richText?: { val: string }
} & Settings<
    | 'mbConfig'
    | 'prConfig'
    | 'mbCongfig'
    | 'lrConfig'
    | 'udConfig'
    | 'lrEdge'
    | 'heightConfig'
    | 'numConfig'
    | 'printConfig'
    | 'fontSize',
    { val: number }
  > &
  Settings<
    | 'isShow'
    | 'titleShow'
    | 'priceShow'
    | 'bntShow'
    | 'pinkShow'
    | 'couponShow'
    | 'progressShow'
    | 'presellShow'
    | 'barginShow'
    | 'joinShow'
    | 'colorShow',
    { val: boolean }
  > &
  Settings<
    | 'bgStyle'
    | 'conStyle'
    | 'boxStyle'
    | 'menuStyle'
    | 'itemStyle'
    | 'lineStyle'
    | 'textStyle'
    | 'txtStyle'
    | 'pointerStyle'
    | 'textPosition'
    | 'goodsSort'
    | 'bgConfig'
    | 'imgConfig'
    | 'docConfig'
    | 'number',
    { type: number }
  > &
  Settings<
    | 'bgColor'
    | 'themeColor'
    | 'txtColor'
    | 'moreColor'
    | 'boxColor'
    | 'countDownColor'
    | 'fontColor'
    | 'labelColor'
    | 'titleColor'
    | 'priceColor'
    | 'lineColor'
    | 'pointerColor',
    Colours
  > &
  Settings<'logoConfig' | 'rImgConfig', { url: string }> &
  Settings<'titleConfig' | 'linkConfig', { value: string }> &
  Settings<'swiperConfig' | 'menuConfig' | 'listConfig', { list: { img: string; info: { value: string }[] }[] }>

export interface DiyPageDesign {
  id?: number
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
    is_hd_bg_color?: Flag
    hd_color_picker1: string
    hd_color_picker2: string
    is_hd_bg_pic?: Flag
    hd_bg_pic: string
  }
  /** The blocks; their keys give the order. */
  value: Record<string, DiyBlockConfig>
}

export const getNavigationApi = get<MallFooterConfig>('navigation', open)
/** `id`: the store, or 0 for the mall's home, where `did` may name a design. */
export const getDiyApi = get<{ data?: DiyPageDesign }, { id: Id; did?: Id }>('diy', {
  fixed: { version: '221' },
  noAuth: true,
})
/** Further pages of the mall's home, below the same header. */
export const getMicroApi = get<{ data?: DiyPageDesign }, { id: Id }>('micro', {
  fixed: { version: '221' },
  noAuth: true,
})

// What blocks show. Each asks by its own key.

interface BlockQuery {
  diy_id: Id
  unique: Id
  mer_id: Id
  limit: number
}

/** `stop` in Unix seconds. */
export type SeckillBlockItem = Omit<SeckillListItem, 'unit_name' | 'skill_status'> & { stop: number }

export type GroupBuyBlockItem = Pick<GroupBuyListItem, 'product_group_id' | 'price' | 'buying_count_num'> & {
  product: { image: string; store_name: string }
}

export type PresellBlockItem = Pick<PresellListItem, 'product_presell_id' | 'store_name' | 'price'> & {
  product: { image: string }
}

/** Goods that get cheap when friends help. The first SKU counts. */
export interface AssistBlockItem {
  product_assist_id: number
  store_name: string
  product: { image: string; store_name: string }
  assistSku: { assist_price: Amount }[]
  /** Who takes part. */
  user_count: number
}

export type CouponOffer = CouponWorth & Pick<CouponRecord, 'coupon_id' | 'issue'>

/** `stop`: the end of the present round. */
export const getSeckillBlockApi = get<{ stop: number; list: SeckillBlockItem[] }, BlockQuery>('diy/seckill', open)
export const getGroupBuyBlockApi = get<MallList<GroupBuyBlockItem>, BlockQuery & { page: 1 }>('diy/group', open)
export const getPresellBlockApi = get<MallList<PresellBlockItem>, BlockQuery>('diy/presell', open)
export const getCouponBlockApi = get<MallList<CouponOffer>, BlockQuery & { page: 1 }>('diy/coupon', open)
export const getAssistBlockApi = get<MallList<AssistBlockItem>, BlockQuery>('diy/assist', open)
/** How many assists have succeeded at a store, and some of those who helped. */
export const getAssistCountApi = get<{ count: number; list: { avatar_img: string }[] }, { mer_id: Id }>(
  'store/product/assist/count',
  open,
)
