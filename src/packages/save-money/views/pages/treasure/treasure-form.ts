// What a sponsor writes about a treasure, and what is tested before it goes to the server.
import type { Treasure, TreasureType } from '@/api/earning/hunt-records'
import type { Id } from '@/api/shared'
import type { Check } from '@/views/forms/checks'

/** All fields as they are typed. */
export interface TreasureDraft extends Record<string, unknown> {
  type: TreasureType
  name: string
  describe: string
  unit_price: string
  amount: string
  remark: string
  /** Of a coupon: 1 so many 元 less, 2 so many tenths of the price. */
  rule: 1 | 2
  full: string
  discount: string
  /** Pieces that are added to the stock of an old one. */
  more: string
  /** Red packets that are not paid for yet. */
  order?: { order_id: Id; is_whitelist?: boolean }
}

declare module '@/platform/storage' {
  interface StorageValues {
    treasure: TreasureDraft
  }
}

export const emptyDraft = (type: TreasureType): TreasureDraft => ({
  type,
  name: '',
  describe: '',
  unit_price: '',
  amount: '',
  remark: '',
  rule: 1,
  full: '',
  discount: '',
  more: '',
})

export function draftOf({ type, name, describe, unit_price, amount, remark, discount }: Treasure): TreasureDraft {
  const [rule] = discount
  return {
    type,
    name,
    describe,
    unit_price: String(unit_price),
    amount: String(amount),
    remark,
    more: '',
    rule: rule?.type ?? 1,
    full: String(rule?.full ?? ''),
    discount: String(rule?.discount ?? ''),
  }
}

/** What may stand in the fields: up to four digits and a tenth; up to five digits. */
export const valueText = /^(?:|(?:0|[1-9]\d{0,3})(?:\.\d?)?)$/
export const countText = /^(?:|[1-9]\d{0,4})$/

const inRange = (value: string) => Number(value) >= 0.1 && Number(value) <= 5000

/** Of the settings, where stores write all kinds. */
export function settingChecks(draft: TreasureDraft, adding: boolean): Check[] {
  const { type, name, describe, unit_price, amount, remark, rule, full, discount, more } = draft
  if (adding)
    return [
      [more, '请填写增加宝藏数量'],
      [Number(more) >= 1, '增加宝藏数量不能小于1'],
    ]
  const isPacket = type === 'red_packet'
  const isCoupon = type === 'coupon'
  return [
    [name.trim(), '请填写名称'],
    [isPacket || describe.trim(), '请填写描述'],
    [unit_price, '请填写单个价值'],
    [inRange(unit_price), '单个价值应该在0.1-5000元之间'],
    [amount, '请填写宝藏总数'],
    [Number(amount) >= 1, '宝藏总数不能小于1'],
    [isPacket || remark.trim(), '请填写兑换说明'],
    [!isCoupon || (full && discount), '请填写折扣'],
    [!isCoupon || rule !== 1 || Number(full) > Number(discount), '满减金额设置错误：折扣金额不能大于或等于满减门槛'],
    [!isCoupon || rule !== 2 || (Number(discount) > 0 && Number(discount) < 10), '折扣设置错误：折扣范围应为0-10之间'],
  ]
}

/** Of the short form for a person's red packets. */
export function packetChecks(
  { name, unit_price, amount, more }: TreasureDraft,
  adding: boolean,
  stock: number,
): Check[] {
  return adding
    ? [
        [more, '请填写宝藏增加的总数'],
        [stock + Number(more) <= 10_000, '宝藏总数不能超过10000'],
      ]
    : [
        [name.trim(), '请填写名称'],
        [unit_price, '请填写单个价值'],
        [inRange(unit_price), '单个价值范围0.1-5000元'],
        [amount, '请填写宝藏总数'],
        [Number(amount) >= 1 && Number(amount) <= 10_000, '宝藏总数范围1-10000'],
      ]
}
