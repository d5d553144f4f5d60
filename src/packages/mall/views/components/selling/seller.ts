// Who sells: a store, or a post station of its own. The pages of what they have sold are the same; what differs stands here.
//
//     const seller = sellerOf(page.query)
//     await seller.remark(order_id, text)
//     await page.open(...seller.pages.ship(order_id))
import {
  answerRefundApi,
  checkRefundApi,
  computeRefundApi,
  createRefundApi,
  getMerchantOrdersApi,
  getMerchantRefundApi,
  getMerchantRefundDetailApi,
  getMerchantRefundsApi,
  getOrderByCodeApi,
  orderDetailAdminApi,
  orderMarkApi,
  refundConfirmApi,
  refundMarkApi,
  shipOrderApi,
  writeOffApi,
  type MerchantOrder,
  type RefundAudit,
  type RefundChoice,
  type RefundCreation,
  type Shipment,
} from '@/api/mall/merchant-orders'
import { getExpressCompaniesApi, markWelfareOrderApi } from '@/api/mall/orders'
import type { Paging } from '@/api/mall/shared'
import {
  answerStationRefundApi,
  checkStationRefundApi,
  computeStationRefundApi,
  confirmStationRefundApi,
  createStationRefundApi,
  getStationOrderByCodeApi,
  getStationOrdersApi,
  getStationRefundsApi,
  getStationSaleApi,
  getStationSalesApi,
  shipStationOrderApi,
  verifyStationOrderApi,
  welfareOrderDetailApi,
  welfareRefundDetailApi,
} from '@/api/mall/stations'
import type { Id } from '@/api/shared'
import type { Query, Way } from '@/platform/pages'
import { loadCompanies } from './parcels'
import type { SalesTab } from './states'

/** Without a tab: all orders, found by `words`. */
interface SalesQuery extends Paging {
  tab?: SalesTab
  words: string
}
/** Pieces of an order's lines. */
export type Pieces = readonly { id: number; number: number }[]

const admin = 'packages/mall/views/pages/admin'
const own = 'packages/mall/views/pages/users/post-station'

const storeSelling = (mer_id: Id) => {
  const list = (types: SalesTab): Way => [`${admin}/orderList/index`, { types, merId: mer_id }]
  return {
    isStation: false,
    orders: ({ tab, words: store_name, ...paging }: SalesQuery) =>
      getMerchantOrdersApi(mer_id, {
        ...paging,
        store_name,
        ...(tab === 7 ? { is_verify: 1 } : { status: tab || '' }),
      }),
    refunds: ({ words: store_name, page, limit }: SalesQuery) =>
      getMerchantRefundsApi(mer_id, { page, limit, store_name, status: 6 }),
    order: (id: Id) => orderDetailAdminApi(mer_id, id),
    remark: (id: Id, remark: string) => orderMarkApi(mer_id, id, { remark }),
    companies: loadCompanies,
    ship: (id: Id, shipment: Shipment) => shipOrderApi(mer_id, id, shipment),

    byCode: (code: string) => getOrderByCodeApi(mer_id, code),
    handOver: (id: Id, verify_code: string, pieces: Pieces) =>
      writeOffApi(mer_id, id, { verify_code, data: pieces.map(({ id: line, number }) => ({ id: line, num: number })) }),

    refund: (id: Id) => getMerchantRefundDetailApi(mer_id, id),
    refundToReview: (id: Id) => getMerchantRefundApi(mer_id, id),
    review: (id: Id, audit: RefundAudit) => answerRefundApi(mer_id, id, audit),
    remarkRefund: (id: Id, mer_mark: string) => refundMarkApi(mer_id, id, { mer_mark }),
    takeBack: (id: Id) => refundConfirmApi(mer_id, id),
    refundable: (id: Id) => checkRefundApi(mer_id, id),
    worth: (choice: RefundChoice) => computeRefundApi(mer_id, choice),
    giveBack: (refund: RefundCreation) => createRefundApi(mer_id, refund),

    pages: {
      list,
      order: (id: Id): Way => [`${admin}/orderDetail/index`, { id, mer_id }],
      ship: (id: Id): Way => [`${admin}/delivery/index`, { id, merId: mer_id }],
      handOver: (code: string): Way => [`${admin}/cancellate_result/index`, { code, mer_id }],
      giveBack: (order_id: Id): Way => [`${admin}/refundList/index`, { order_id, mer_id }],
      refund: (id: Id): Way => [`${admin}/refundDetail/index`, { id, mer_id }],
      review: (id: Id): Way => [`${admin}/orderRefund/index`, { id, merId: mer_id }],
      track: (refundId: Id): Way => [
        'packages/mall/views/pages/users/goods_logistics/index',
        { refundId, merId: mer_id },
      ],
    },
    /** Where a page leads when its work is done; nowhere means back. */
    after: {
      shipping: ({ is_virtual }: Pick<MerchantOrder, 'is_virtual'>): Way | undefined => list(is_virtual ? 4 : 3),
      review: (): Way | undefined => list(6),
    },
  }
}

export type Seller = ReturnType<typeof storeSelling>

const stationSelling = (welfare_post_id: Id): Seller => ({
  isStation: true,
  orders: ({ tab, words: store_name, ...paging }) =>
    tab === undefined
      ? getStationOrdersApi({ ...paging, welfare_post_id, store_name })
      : getStationSalesApi({ ...paging, welfare_post_id, status: tab, ...(tab === 5 && { is_verify: 1 }) }),
  refunds: ({ page, limit }) => getStationRefundsApi({ page, limit, welfare_post_id, status: 6 }),
  order: (id) => getStationSaleApi({ id, welfare_post_id }),
  remark: (order_id, remark) => markWelfareOrderApi({ remark, order_id, welfare_post_id }),
  companies: async () => (await getExpressCompaniesApi()).data,
  // One parcel, or the station's own courier.
  ship: (order_id, { delivery_type, delivery_name = '', delivery_id = '', remark, delivery_info: [parcel] = [] }) =>
    shipStationOrderApi({
      delivery_name,
      delivery_id,
      remark,
      ...parcel,
      delivery_type: delivery_type === 2 ? 2 : 1,
      is_split: 0,
      split: [],
      order_id,
      welfare_post_id,
    }),

  byCode: (verify_code) => getStationOrderByCodeApi({ verify_code, welfare_post_id }),
  handOver: (order_id, verify_code) => verifyStationOrderApi({ order_id, verify_code, welfare_post_id }),

  refund: (id) => welfareRefundDetailApi({ id, welfare_post_id }),
  refundToReview: (id) => welfareRefundDetailApi({ id, welfare_post_id }),
  review: (id, audit) => answerStationRefundApi({ ...audit, id, welfare_post_id }),
  remarkRefund: () => {
    throw '驿站订单不能备注'
  },
  takeBack: (id) => confirmStationRefundApi({ id, welfare_post_id }),
  refundable: (id) => checkStationRefundApi({ id, welfare_post_id }),
  worth: (choice) => computeStationRefundApi({ ...choice, welfare_post_id }),
  giveBack: (refund) => createStationRefundApi({ ...refund, welfare_post_id }),

  pages: {
    list: () => [`${admin}/orderList/index`, { welfare_post_id }],
    order: (id) => [`${own}/orderDetail`, { id, welfare_post_id }],
    ship: (id) => [`${own}/delivery`, { id, welfare_post_id }],
    handOver: (code) => [`${admin}/cancellate_result/index`, { code, welfare_post_id, type: 'back' }],
    giveBack: (order_id) => [`${own}/refundList`, { order_id, welfare_post_id }],
    refund: (id) => [`${own}/refundDetail`, { id, welfare_post_id }],
    review: (id) => [`${own}/orderRefund`, { id, welfare_post_id }],
    track: (refundId) => [`${own}/goods_logistics`, { refundId, welfare_post_id }],
  },
  after: { shipping: () => undefined, review: () => undefined },
})

/** All orders that belong to a post station have a list and a page of their own, apart from its sales. */
function stationOrders(welfare_post_id: Id): Seller {
  const { pages, ...selling } = stationSelling(welfare_post_id)
  return {
    ...selling,
    order: (order_id) => welfareOrderDetailApi({ order_id, welfare_post_id }),
    pages: { ...pages, order: (id) => [`${admin}/orderDetail/index`, { id, welfare_post_id }] },
  }
}

/** Who a page is about. Some pages call the store `merId`. `all`: of a post station not only what it sells. */
export const sellerOf = ({ welfare_post_id, mer_id, merId }: Query, all = false): Seller =>
  Number(welfare_post_id) > 0
    ? (all ? stationOrders : stationSelling)(welfare_post_id!)
    : storeSelling(mer_id ?? merId ?? '')
