// Goods, orders and refunds that are shown to the other side: what their cards say and where they lead.
import type { ServiceMessage } from '@/api/mall/service'
import type { MallOrder, RefundOrder } from '@/api/mall/orders'
import type { Amount, Id } from '@/api/shared'
import type { PageRoute } from '@/app/page-table'
import type { QueryRecord } from '@/platform/pages'

export interface ServiceCard {
  /** "订单号：" and the number, which may be copied. */
  title?: string
  sn?: string
  copies?: boolean
  picture: string
  name: string
  price?: Amount
  /** Pieces, beside the picture. */
  count?: number
  /** In place of the price. */
  total?: { count: number; price: Amount }
  target?: { route: PageRoute; query: QueryRecord }
}

const activity = 'packages/mall/views/pages/activity'
const goodsPage = (route: PageRoute, id: Id) => ({ route, query: { id } })

type Goods = { image: string; store_name: string; price: Amount }
export const goodsCard = (
  { image: picture, store_name: name, price }: Goods,
  target?: ServiceCard['target'],
): ServiceCard => ({
  picture,
  name,
  price,
  target,
})

/** What a card of a message shows, to the buyer or to the staff. Nothing when the server has left out what it is about. */
export function cardOf(message: ServiceMessage, isStaff: boolean): ServiceCard | undefined {
  const { msn_type, send_type, product, presell, productGroup, orderInfo, refundOrder } = message
  if (msn_type === 4 && product)
    return goodsCard(product, goodsPage('packages/mall/views/pages/goods_details/index', product.product_id))
  if (msn_type === 7 && presell) {
    return goodsCard(
      { ...presell, image: presell.product.image },
      goodsPage(`${activity}/presell_details/index`, presell.product_presell_id),
    )
  }
  if (msn_type === 8 && productGroup) {
    return goodsCard(
      productGroup.product,
      goodsPage(`${activity}/combination_details/index`, productGroup.product_group_id),
    )
  }
  if (msn_type === 5 && orderInfo) {
    const { order_id, order_sn, mer_id, total_num, pay_price, orderProduct } = orderInfo
    const first = orderProduct[0]?.cart_info.product
    return {
      title: '订单号：',
      sn: order_sn,
      copies: true,
      picture: first?.image ?? '',
      name: first?.store_name ?? '',
      price: pay_price,
      count: total_num,
      target: isStaff
        ? { route: 'packages/mall/views/pages/admin/orderDetail/index', query: { id: order_id, mer_id } }
        : { route: 'packages/mall/views/pages/order_details/index', query: { order_id } },
    }
  }
  if (msn_type === 6 && refundOrder) {
    const { refund_order_sn: sn, order_id, refund_num, refund_price, refundProduct } = refundOrder
    const line = refundProduct[0]?.product?.cart_info
    const card = { title: '退款单号：', sn, picture: line?.product.image ?? '', name: line?.product.store_name ?? '' }
    const target = { route: 'packages/mall/views/pages/order_details/index' as const, query: { order_id } }
    // Staff handle their own refunds elsewhere; what they need here is the number.
    if (isStaff && send_type === 1)
      return { ...card, title: '订单号：', copies: true, price: refund_price, count: refund_num }
    if (!isStaff && send_type === 0) return { ...card, total: { count: refund_num, price: refund_price }, target }
    return { ...card, price: isStaff ? refund_price : line?.productAttr.price, count: refund_num, target }
  }
  return undefined
}

// What the buyer may show to the staff

export function orderOffer({ order_sn: sn, orderProduct, pay_price: price }: MallOrder): ServiceCard {
  const { product, productAttr } = orderProduct[0]!.cart_info
  return {
    title: '订单号：',
    sn,
    picture: productAttr.image || product.image,
    name: product.store_name,
    total: { count: orderProduct.reduce((sum, { product_num }) => sum + product_num, 0), price },
  }
}

export function refundOffer({
  refund_order_sn: sn,
  refundProduct,
  refund_num: count,
  refund_price: price,
}: RefundOrder): ServiceCard {
  const product = refundProduct[0]?.product?.cart_info.product
  return {
    title: '退款单号：',
    sn,
    picture: product?.image ?? '',
    name: product?.store_name ?? '',
    total: { count, price },
  }
}
