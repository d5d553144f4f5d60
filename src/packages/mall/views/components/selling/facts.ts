// What the pages of sellers say about an order, row by row.
import type { MerchantOrder } from '@/api/mall/merchant-orders'
import { money } from '@/infrastructure/utils/numbers'
import { factRows, type Fact } from '@/views/orders/fact-rows.vue'
import { isPickup } from '@/views/orders/states'
import { wishesOf } from '@/views/orders/wishes'
import { paymentName } from '@/views/paying/pay-methods'

/** To be pasted into the form of an express company. */
export const consigneeText = ({ real_name, user_phone, user_address }: MerchantOrder) =>
  [`收货人姓名: ${real_name}`, `收货人电话: ${user_phone}`, `收货人地址: ${user_address}`].join('\n')

export const factsOf = (order: MerchantOrder): Fact[] => [
  { name: '订单编号：', value: order.order_sn, copies: true },
  ...factRows(
    ['下单时间', order.create_time],
    ['支付状态', order.paid ? '已支付' : '未支付'],
    ['支付方式', paymentName(order.pay_type), order.paid || order.pay_type === 'offline'],
  ),
  ...wishesOf(order),
]

export const amountsOf = ({
  total_price,
  coupon_price,
  integral_price,
  svip_discount,
  pay_postage,
  pay_price,
  paid,
}: MerchantOrder) =>
  factRows(
    ['商品总额', money(total_price)],
    ['优惠券抵扣', `-${money(coupon_price)}`, Number(coupon_price) > 0],
    ['积分抵扣', `-${money(integral_price)}`, Number(integral_price) > 0],
    ['会员优惠', `-${money(svip_discount)}`, Number(svip_discount) > 0],
    ['运费', money(pay_postage), Number(pay_postage) > 0],
    [paid ? '实付款' : '应付款', money(pay_price)],
  )

/** By `delivery_type`: the way, and what the name and the number of a shipment are called. */
const ways: Partial<
  Record<NonNullable<MerchantOrder['delivery_type']>, readonly [way: string, name: string, number: string]>
> = {
  1: ['快递', '快递公司', '快递单号'],
  2: ['送货', '送货人', '送货人电话'],
  4: ['快递', '快递公司', '快递单号'],
  5: ['同城配送', '配送员', '配送单号'],
  6: ['', '发货方式', '卡密信息'],
}

/** How an order was sent. What is picked up, or needs no sending, has nothing to say. */
export function shippingOf(order: MerchantOrder): Fact[] {
  const { delivery_type, delivery_name, delivery_id } = order
  const names = delivery_type && ways[delivery_type]
  if (!names || isPickup(order)) return []
  const [way, name, number] = names
  return [
    ...factRows(['配送方式', way, way], [name, delivery_name, delivery_name]),
    { name: `${number}：`, value: delivery_id, copies: true },
  ]
}
