// What must be right before an order is made, in the order in which the buyer is told.
import type { CheckoutExtendField, OrderCheckResult } from '@/api/mall/checkout'
import type { Amount } from '@/api/shared'
import { sub } from '@/infrastructure/utils/decimals'
import type { Check } from '@/views/forms/checks'
import { hasEmoji, isEmail, isIdCard, isMobile } from '@/views/forms/patterns'

export interface Submission {
  price: OrderCheckResult
  method: string
  /** The deposit of a presell is not paid back. */
  agreed: boolean
  /** By store. */
  notes: Readonly<Record<number, string>>
  /** Who fetches the goods. */
  collector: { real_name: string; phone: string }
  extras: readonly CheckoutExtendField[]
  /** The buyer's balance, when it is to pay. */
  now_money?: Amount
  shortOfMoney: string
}

const patterns: Partial<Record<CheckoutExtendField['key'], (text: string) => boolean>> = {
  mobile: isMobile,
  email: isEmail,
  idCard: isIdCard,
}

const extraChecks = ({ title, key, require, value }: CheckoutExtendField): Check[] => [
  [!require || value.length, `请填写${title}`],
  [!value.length || (patterns[key]?.(String(value)) ?? true), `请输入正确的${title}`],
]

/** A presell with a deposit. */
export const hasDeposit = ({ list }: OrderCheckResult['order'][number]) => list[0]?.productPresell?.presell_type === 2

/** Some goods of a store are only sent, others only fetched. */
export const mustPart = ({ list }: Pick<OrderCheckResult['order'][number], 'list'>) =>
  list.length > 1 && list.some((line) => !line.allow_delivery) && list.some((line) => !line.allow_take)
export const partText = '商品的配送方式不同，请分开下单'

export function submissionChecks({
  price,
  method,
  agreed,
  notes,
  collector,
  extras,
  now_money,
  shortOfMoney,
}: Submission): Check[] {
  const { status, order_model, order_type, order, order_price } = price
  const fetched = order.some(({ order: { isTake } }) => isTake === 1)
  return [
    [method, '请选择支付方式'],
    [!order.some(mustPart), partText],
    [status !== 'noAddress', '请选择收货地址'],
    [status === 'finish' || order_model !== 0, '收货地址不在配送区域'],
    [status !== 'noDeliver', '暂不发货'],
    [order_type !== 2 || agreed || !order[0] || !hasDeposit(order[0]), '请阅读并勾选协议，否则无法进行操作'],
    ...(order_model === 1 ? extras.flatMap(extraChecks) : []),
    ...(fetched
      ? ([
          [collector.real_name, '请填写收货人姓名'],
          [collector.phone, '请填写收货人电话'],
          [isMobile(collector.phone), '收货人电话格式不正确'],
        ] satisfies Check[])
      : []),
    [!Object.values(notes).some(hasEmoji), '备注不允许输入表情！'],
    [now_money === undefined || sub(now_money, order_price) >= 0, shortOfMoney],
  ]
}
