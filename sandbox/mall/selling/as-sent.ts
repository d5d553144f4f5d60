// Goods, orders and refunds as those who sell them get them.
import type { MerchantProductRow, MerchantSku } from '@/api/mall/merchant-goods'
import type { MerchantOrder, MerchantRefund } from '@/api/mall/merchant-orders'
import { cents, yuan } from '../../core/amounts'
import { timeText, type World } from '../../core/world'
import { priceOf, stockOf } from '../../trade/products'
import { isPaid, orderBy, piecesIn, type Order, type Product, type Refund, type Sku } from '../../trade/records'
import { paidFor } from '../../trade/orders'
import { addressOf, paidBackIn } from '../../trade/refunds'
import { personBy } from '../../world/people'
import { offOf, refundMark, refundStatusOf, toLine, toShared } from '../orders/as-sent'

const userOf = (world: World, buyer: string) => ({
  nickname: personBy(world, 'user_code', buyer)?.nickname ?? '已注销用户',
})

export function toSold(world: World, order: Order): MerchantOrder {
  const { lines, parcels } = order
  const marks = lines.map((line) => refundMark(world, order, line))
  return {
    ...toShared(world, order),
    paid: isPaid(order) ? 1 : 0,
    // Of a presell it may be the deposit alone.
    pay_price: yuan(isPaid(order) ? paidFor(order) : order.amount),
    refunding: marks.includes(1) ? 1 : marks.every((mark) => mark === 3) ? 3 : marks.some(Boolean) ? 2 : 0,
    total_num: piecesIn(lines),
    integral_price: yuan(cents(offOf([order], 'points') + offOf([order], 'exchange_points'))),
    user: userOf(world, order.buyer),
    delivery_info: parcels.map(({ name, number, remark }) => ({ delivery_name: name, delivery_id: number, remark })),
    orderProduct: lines.map((line) => ({
      ...toLine(world, order, line),
      // More can be refunded than is still waiting at the counter.
      refund_num: order.way === 'pickup' ? Math.max(0, line.open - line.delivered) : line.open,
    })),
  }
}

export function toAsked(world: World, refund: Refund) {
  const order = orderBy(world, refund.order)
  const address = addressOf(world, order)
  const shares = paidBackIn(refund)
  return {
    refund_order_id: refund.id,
    refund_order_sn: refund.sn,
    order_id: order.id,
    status: refundStatusOf[refund.state],
    refund_type: refund.goods_back ? 2 : 1,
    refund_price: yuan(refund.amount),
    refund_num: piecesIn(refund.lines),
    total_price: yuan(cents(order.amount - order.freight)),
    total_postage: yuan(order.freight),
    total_num: piecesIn(order.lines),
    refund_message: refund.reason,
    mark: refund.note,
    pics: refund.pictures,
    mer_mark: refund.remark,
    create_time: timeText(refund.history[0]!.at),
    user: userOf(world, refund.buyer),
    mer_delivery_user: refund.return_to?.name ?? '',
    phone: refund.return_to?.phone ?? '',
    mer_delivery_address: refund.return_to?.address ?? '',
    refund_info: { mer_delivery_user: address.name, mer_delivery_address: address.address, phone: address.phone },
    delivery_type: refund.parcel?.company ?? '',
    delivery_id: refund.parcel?.number ?? '',
    refundProduct: refund.lines.map((part, at) => {
      const line = order.lines.find(({ id }) => id === part.line)!
      const product = toLine(world, order, line)
      return { refund_price: yuan(shares[at]!), refund_num: part.number, is_refund: product.is_refund, product }
    }),
  } satisfies MerchantRefund
}

export const valueId = ({ unique }: Sku) => Number(unique.replace('-', ''))

const toKeptSku = (product: Product, sku: Sku): MerchantSku => ({
  ...sku.more,
  value_id: valueId(sku),
  sku: sku.values.join(','),
  image: sku.picture,
  stock: sku.stock,
  price: yuan(sku.price),
  cost: yuan(sku.cost),
  ot_price: yuan(sku.original_price),
  consume_points: sku.points,
  detail: product.specs.length ? Object.fromEntries(product.specs.map(({ name }, at) => [name, sku.values[at]!])) : '',
})

const reviewCodes = { waiting: 0, approved: 1, refused: -1 }

export const toRow = (product: Product): MerchantProductRow => ({
  product_id: product.id,
  mer_id: product.store,
  image: product.pictures[0]!,
  store_name: product.name,
  stock: stockOf(product),
  sales: product.sales,
  price: yuan(priceOf(product)),
  ot_price: yuan(product.skus[0]!.original_price),
  spec_type: product.specs.length ? 1 : 0,
  is_show: product.shown ? 1 : 0,
  status: reviewCodes[product.review],
  is_del: product.recycled ? 1 : 0,
  is_good: product.good ? 1 : 0,
  refusal: product.refusal,
  is_share_benefit: product.more?.is_share_benefit ?? 0,
  is_expert_sell: product.more?.is_expert_sell ?? 0,
  zone_type: product.zone,
  welfare_type_id: product.more?.welfare_type_id ?? 0,
  attrValue: product.skus.map((sku) => toKeptSku(product, sku)),
})
