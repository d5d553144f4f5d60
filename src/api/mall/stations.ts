// A post station, for whoever manages it: its record, its goods, what it buys from its store. What it has sold is answered like the
// orders of a store, see `merchant-orders.ts`.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { KeptProduct, MerchantProduct, NewTemplate, ProductForm, SpecTemplate } from './merchant-goods'
import type {
  MerchantOrder,
  MerchantRefund,
  RefundAudit,
  RefundCheck,
  RefundChoice,
  RefundCreation,
} from './merchant-orders'
import type { GroupOrder, MallOrder, OrderLine, RefundOrder, TraceStep } from './orders'
import type { MallList, Paging } from './shared'
import type { Amount, Flag, Id, PageQuery } from '../shared'

const { get, ask, post, delete: remove } = MallHttp

interface Station {
  welfare_post_id: Id
}

export interface WelfarePost {
  id: number
  mer_id: number
  mer_name: string
  name: string
  logo: string
  /** Who is in charge. */
  user_name: string
  mobile: string
  /** 2 closed: buyers don't see it. */
  is_open?: 1 | 2
  /** Longitude and latitude, joined by a comma. */
  location: string
  address: string
  /** 1 Monday to 7 Sunday. */
  open_day: number[]
  /** "08:30:00-22:00:00" */
  open_time: string
}

export interface StationPerformance {
  performance: { total_order_price: Amount; total_order_num: number; total_verify_commission: Amount }
  list: { order_sn: string; total_price: Amount; verify_time: string }[]
}

export const getStationsApi = get<{ list: WelfarePost[] }>('welfare/post/list')
export const getStationApi = get<WelfarePost, Id>((id) => at`welfare/post/detail/${id}`)
interface StationRecord extends Omit<WelfarePost, 'id' | 'mer_id' | 'mer_name' | 'open_day'> {
  /** As JSON text. */
  open_day: string
  /** No longer in use, and always empty. */
  charge: ''
  phone: ''
}
export const editStationApi = (id: Id, form: StationRecord) =>
  post<null, typeof form>(at`welfare/post/edit/${id}`)(form)
export const getStationPerformanceApi = get<
  StationPerformance,
  Paging & Station & { start_time: string; end_time: string }
>('welfare/post/performance')

// Its own goods

type StationGoods = Station & { product_id: Id }
export const getStationProductApi = get<
  Omit<MerchantProduct, 'type' | 'content'> & { content: Pick<MerchantProduct, 'detail_images' | 'detail_text'> },
  StationGoods
>('welfare/product/details')
export type StationForm = Omit<ProductForm, 'attr' | 'attrValue' | 'imageList' | 'once_min_count' | 'refund_switch'> &
  Pick<MerchantProduct, 'attr'> & { attr_value: ProductForm['attrValue']; image_list: string[] }
export const addStationProductApi = post<null, Station & StationForm & { postData: StationForm }>('welfare/product/add')
export const updateStationProductApi = post<null, StationForm & StationGoods>('welfare/product/update')

type StationTemplate = Station & { attr_template_id: Id }
export const getStationAttrApi = get<SpecTemplate, StationTemplate>('welfare/product/attr/get')
export const addStationAttrApi = post<null, Station & NewTemplate>('welfare/product/attr/add')
export const updateStationAttrApi = post<null, StationTemplate & NewTemplate>('welfare/product/attr/update')
export const deleteStationAttrsApi = remove<null, Station & { attr_template_id: number[] }>('welfare/product/attr/del')

export const deleteStationProductApi = remove<null, StationGoods>('welfare/product/del')
export const recoverStationProductApi = post<null, StationGoods>('welfare/product/recover')

type Sold = Pick<KeptProduct, 'product_id' | 'image' | 'store_name' | 'stock' | 'sales' | 'price' | 'ot_price'>

/** Goods that the station can offer to others. */
export interface OfferedProduct extends Sold {
  is_shelved_welfare: Flag
}

export const getOfferedProductsApi = get<MallList<OfferedProduct>, Paging & Station>('welfare/product/selfProduct/list')
export const offerProductApi = (id: Id, data: Station & { id: Id; status: Flag }) =>
  post<null, typeof data>(at`welfare/product/change/${id}`)(data)

// What it buys

export interface LibraryProduct extends Sold {
  supplier_name: string
  attrValue: { unique: string; sku: string; stock: number; image: string; product_id: number; type: number }[]
}

export const getLibraryApi = get<MallList<LibraryProduct>, Paging & Station & { keyword?: string }>(
  'welfare/product/welfareProductLibrary/list',
)
export const getPurchaseOrderListApi = get<MallList<MallOrder>, PageQuery & Station & { status: number; date: string }>(
  'welfare/order/purchase/list',
)
export const getUnpaidPurchaseGroupListApi = get<MallList<GroupOrder>, PageQuery & Station>(
  'welfare/order/purchase/groupList',
)
export const getPurchaseRefundListApi = get<MallList<RefundOrder>, PageQuery & Station>(
  'welfare/order/purchase/refundList',
)
export const getPurchaseDetailApi = (id: Id, query: Station) =>
  get<MallOrder, Station>(at`welfare/order/purchase/detail/${id}`)(query)

// What it sells

interface StationOrder extends Station {
  order_id: Id
}
interface StationRefund extends Station {
  id: Id
}
interface ReturnedOrder extends Pick<MerchantOrder, 'activity_type' | 'delivery_name' | 'delivery_id'> {
  orderProduct: (Pick<OrderLine, 'cart_info' | 'product_num'> & { product_price: Amount })[]
}
interface StationShipment extends StationOrder {
  delivery_type: 1 | 2
  delivery_name: string
  delivery_id: string
  remark?: string
  is_split: 0
  split: []
}

/** All of them, found by what is searched for. */
export const getStationOrdersApi = get<MallList<MerchantOrder>, Paging & Station & { store_name: string }>(
  'welfare/order/list',
)
/** `status`: 1 unpaid, 7 to be handed over, 2 to ship, 3 on its way, 4 to be reviewed, 5 finished, 0 all. */
export const getStationSalesApi = get<MallList<MerchantOrder>, Paging & Station & { status: number; is_verify?: 1 }>(
  'welfare/order/sell/list',
)
export const getStationRefundsApi = get<MallList<MerchantRefund>, Paging & Station & { status: 6 }>(
  'welfare/order/sell/refund',
)
export const getStationSaleApi = get<MerchantOrder, StationRefund>('welfare/order/sell/detail')
export const welfareOrderDetailApi = get<MerchantOrder, StationOrder>('welfare/order/detail')
export const shipStationOrderApi = post<null, StationShipment>('welfare/order/sell/delivery')
export const getStationOrderByCodeApi = get<MerchantOrder, Station & { verify_code: string }>(
  'welfare/post/orderDetail',
)
export const verifyStationOrderApi = post<null, StationOrder & { verify_code: string }>('welfare/post/verifyOrder')
export const welfareRefundDetailApi = get<MerchantRefund, StationRefund>('welfare/order/refund/detail')
export const answerStationRefundApi = post<null, StationRefund & RefundAudit>('welfare/order/refund/status')
export const confirmStationRefundApi = post<null, StationRefund>('welfare/order/refund/confirm')
/** `id` is the order's. */
export const checkStationRefundApi = get<RefundCheck, StationRefund>('welfare/order/refund/check')
export const computeStationRefundApi = ask<{ totalRefundPrice: Amount }, Station & RefundChoice>(
  'welfare/order/refund/compute',
)
export const createStationRefundApi = post<{ refund_order_id: number }, Station & RefundCreation>(
  'welfare/order/refund/create',
)
/** A parcel that a buyer sends back. */
export const getStationReturnApi = get<{ order: ReturnedOrder; express: TraceStep[] }, StationRefund>(
  'welfare/order/refund/express',
)
