// Goods, orders and refunds as those who sell them get them.
import type { MerchantProductRow, MerchantSku } from '@/api/mall/merchant-goods'
import type { MerchantOrder, MerchantRefund } from '@/api/mall/merchant-orders'
import { cents, yuan } from '../../core/amounts'
import type { World } from '../../core/world'
import { stockOf } from '../../trade/products'
import { isPaid, orderBy, piecesIn, type Order, type Product, type Refund, type Sku } from '../../trade/records'
import { paidFor } from '../../trade/orders'
import { addressOf } from '../../trade/refunds'
import { offOf, refundMark, toLine, toShared, toSharedRefund } from '../orders/as-sent'
import { toBrief } from '../shopping/as-sent'
import { userOf } from '../users'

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
  const { name, phone, address } = addressOf(world, order)
  return {
    ...toSharedRefund(world, refund),
    refund_type: refund.goods_back ? 2 : 1,
    total_price: yuan(cents(order.amount - order.freight)),
    total_postage: yuan(order.freight),
    total_num: piecesIn(order.lines),
    refund_message: refund.reason,
    mer_mark: refund.remark,
    user: userOf(world, refund.buyer),
    refund_info: { mer_delivery_user: name, mer_delivery_address: address, phone },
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
  ...toBrief(product),
  mer_id: product.store,
  stock: stockOf(product),
  sales: product.sales,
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
