// The rows of the form in which a sponsor writes a treasure.
import type { TreasureType } from '@/api/earning/hunt-records'
import type { FormField } from '@/views/forms/com-form/rules'
import { countText, valueText, type TreasureDraft } from './treasure-form'

const describeHints: Partial<Record<TreasureType, string>> = {
  coupon: '宝藏简易说明，套餐可供5-6人使用',
  voucher: '宝藏简易说明，如：1箱24瓶',
}

export const stockFields: FormField[] = [
  { name: 'more', label: '增加（份）', attr: { placeholder: '请输入数量', allow: countText } },
]

const couponFields = (rule: TreasureDraft['rule']): FormField[] => [
  {
    name: 'rule',
    label: '优惠券类型',
    type: 'choice',
    attr: {
      options: [
        { value: 1, text: '满减券' },
        { value: 2, text: '折扣券' },
      ],
    },
  },
  { name: 'full', label: '满（元）', attr: { placeholder: '请输入', allow: valueText } },
  { name: 'discount', label: rule === 1 ? '减（元）' : '打（折）', attr: { placeholder: '请输入', allow: valueText } },
]

/** `packets`: the form is for a person's red packets alone. */
export function draftFields(
  { type, rule }: TreasureDraft,
  kinds: readonly { type: TreasureType; name: string }[],
  packets = false,
): FormField[] {
  const options = kinds.map(({ type: value, name: text }) => ({ value, text }))
  const describe = {
    name: 'describe',
    label: '描述',
    attr: { placeholder: describeHints[type] ?? '宝藏简易说明，如：必须本人到店领取', maxlength: 50 },
  }
  const remark = { name: 'remark', label: '兑换说明', attr: { placeholder: '请输入兑换说明', rows: 3, maxlength: 150 } }
  const isPacket = type === 'red_packet'
  return [
    { name: 'type', label: '类型', type: 'choice', attr: { options } },
    { name: 'name', label: '名称', attr: { placeholder: '请输入名称', maxlength: 50 } },
    ...(isPacket ? [] : [describe]),
    ...(type === 'coupon' ? couponFields(rule) : []),
    {
      name: 'unit_price',
      label: '单个价值（元）',
      attr: { placeholder: packets ? '请输入赞助的红包单个价值，最少0.1' : '请输入单个价值', allow: valueText },
    },
    {
      name: 'amount',
      label: '宝藏总数',
      attr: { placeholder: packets ? '请输入赞助的红包总数量' : '请输入宝藏总数', allow: countText },
    },
    ...(isPacket ? [] : [remark]),
  ]
}
