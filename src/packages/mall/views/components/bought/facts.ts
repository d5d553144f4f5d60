// The rows that say how an order was made and what it costs, paid or not.
import type { GroupOrder, MallOrder } from '@/api/mall/orders'
import { money } from '@/infrastructure/utils/numbers'
import { factRows as rows, type Fact } from '@/views/orders/fact-rows.vue'
import { earnsPoints } from '@/views/goods/zones'
import { isAt, isPickup, paidFor } from '@/views/orders/states'
import { wishesOf } from '@/views/orders/wishes'
import { paymentName } from '@/views/paying/pay-methods'
import { unlessTold } from '@/views/paying/payments'

const exchanged = ({ super_integral, super_integral_price }: MallOrder | GroupOrder) =>
  [
    ['使用兑换积分', super_integral],
    ['兑换积分抵扣', money(super_integral_price)],
  ] as const

/** Who buys for themselves gains coupons, too. */
export function factsOf(order: MallOrder, gains: boolean): Fact[] {
  const {
    order_sn,
    create_time,
    pay_time,
    total_price,
    orderContribution,
    ticketUser,
    forecastTicket,
    pay_type,
    pay_type_text,
  } = order
  const contribution = orderContribution?.contribution
  return [
    { name: '订单编号：', value: order_sn, copies: true },
    ...rows(
      ['下单时间', create_time],
      ['支付状态', pay_time ? '已支付' : '未支付'],
      ['支付时间', pay_time, pay_time],
      ['商品总额', money(total_price)],
      ...exchanged(order),
      [
        '赠送消费积分',
        order.explosiveIntegral,
        gains && earnsPoints(order.zone_type) && Number(order.explosiveIntegral),
      ],
      ['共献值数量', contribution, Number(contribution)],
      ['共献值状态', orderContribution?.status_name || '无', Number(contribution)],
      ...(!gains
        ? []
        : isAt(order, 'finished')
          ? ([
              ['赠送兑换券', ticketUser?.actual_bonus_price ?? 0],
              ['发放状态', '已发放'],
              ['发放时间', ticketUser?.create_time ?? '无'],
            ] as const)
          : ([
              ['预计赠送兑换券', forecastTicket ?? 0],
              ['发放状态', '无'],
              ['发放时间', '无'],
            ] as const)),
      ['支付方式', pay_type_text || paymentName(pay_type)],
      ['发票', '已申请', order.receipt],
    ),
    ...wishesOf(order),
  ]
}

export const groupFactsOf = (group: GroupOrder): Fact[] => [
  { name: '订单编号：', value: group.group_order_sn, copies: true },
  ...rows(
    ['下单时间', group.create_time || 0],
    ['支付状态', unlessTold(group.group_order_id, '未支付')],
    ['商品总额', money(group.total_price)],
    ...exchanged(group),
  ),
]

export function amountsOf(order: MallOrder | GroupOrder) {
  const { pay_postage, coupon_price, integral, integral_price, svip_discount } = order
  const isOrder = 'order_id' in order
  const isPickedUp = isOrder && isPickup(order)
  // Of a presell whose balance is still due, only the deposit has been paid.
  const paid = isOrder && !isAt(order, 'balance due') ? paidFor(order) : order.pay_price
  return rows(
    ['运费', `+${money(pay_postage)}`, Number(pay_postage) > 0 && !isPickedUp],
    ['优惠券抵扣', `-${money(coupon_price)}`, Number(coupon_price) > 0],
    ['积分抵扣', `-${money(integral_price)}`, Number(integral)],
    ['会员优惠', `-${money(svip_discount)}`, Number(svip_discount) > 0],
    ['实付款', money(paid)],
  )
}

/** Who brings the goods. */
export function deliveryOf({ delivery_type, delivery_name, delivery_id, remark }: MallOrder): Fact[] {
  const ways: Partial<Record<NonNullable<MallOrder['delivery_type']>, Fact[]>> = {
    2: rows(['配送方式', '送货'], ['配送员', delivery_name], ['联系电话', delivery_id]),
    5: rows(['配送员', delivery_id ? `${delivery_name} ${delivery_id}` : '配送员未接单']),
    6: delivery_id
      ? [{ name: '卡密发货：', value: delivery_id, copies: true }, ...rows(['发放状态', '卡密已自动发放'])]
      : [],
  }
  return [...((delivery_type && ways[delivery_type]) ?? []), ...rows(['发货备注', remark, remark])]
}

const days = '一二三四五六日'
/** When a store hands goods over. */
export const hoursOf = ({ mer_take_day, mer_take_time }: NonNullable<MallOrder['take']>) =>
  (mer_take_day.length === 7 ? '周一至周日：' : mer_take_day.map((day) => `周${days[day - 1]},`).join('')) +
  mer_take_time.join('-')
