// The rows and checks of an advertising discount. New ones have a text of the store's own; older kinds can still be changed.
import type { AdDiscountSetting } from '@/api/mall/merchant'
import type { Check } from '@/views/forms/checks'
import type { FormField } from '@/views/forms/com-form/rules'

export function discountRows({ type }: AdDiscountSetting): FormField[] {
  // `desc` is the one choice on offer, also for the older kinds, which can thus be turned into it
  // but not chosen again.
  const kind: FormField = {
    name: 'type',
    label: '优惠类型',
    type: 'choice',
    attr: { options: [{ value: 'desc', text: '自定义文案' }] },
  }
  // Lets through digits with at most one point, also a lone point or nothing at all;
  // `discountChecks` deals with those.
  const money = { placeholder: '请输入金额', allow: /^\d*\.?\d*$/ }
  if (type === 'full')
    return [
      kind,
      { name: 'full_price', label: '满减金额：满（元）', attr: money },
      { name: 'reduce_price', label: '减（元）', attr: money },
    ]
  if (type === 'off')
    return [kind, { name: 'rate', label: '折扣率', attr: { ...money, placeholder: '请输入折扣优惠数值，如填写1=1%' } }]
  // Whatever is neither `full` nor `off` gets these rows, a missing type included.
  return [
    kind,
    { name: 'content', label: '设置优惠文案', attr: { placeholder: '请输入优惠文案，不超过20个汉字', maxlength: 20 } },
    { name: 'reduce_price', label: '设置优惠金额', attr: { placeholder: '请输入优惠优惠奖励金额', maxlength: 20 } },
  ]
}

export const discountNotes = ({ type }: AdDiscountSetting) =>
  type === 'desc'
    ? ['示例：帮我视频号点赞，获得优惠奖励；']
    : [
        '备注：满减最低设置支付金额为0.01元；',
        '满减设置可保留2位小数，例如设置“满1元减0.55元”；',
        '折扣率直接填写数值，可保留2位小数，例如设置0.25，那么就是优惠0.25%；',
        '填写优惠金额后，用户扫码付款，完成广告任务后，可直接抵扣支付金额！',
      ]

export function discountChecks({ type, full_price, reduce_price, rate, content }: AdDiscountSetting): Check[] {
  // An empty text becomes 0 and a missing value NaN. Both fail the comparisons below, so neither
  // needs a check of its own.
  const [full, less, part] = [Number(full_price), Number(reduce_price), Number(rate)]
  if (type === 'full')
    return [
      [full > 0 && less > 0, '请填写正确的满减金额'],
      [full > less, '满减金额必须大于减免金额'],
    ]
  // Both ends are shut out: 99.99 passes, 0 and 100 don't.
  if (type === 'off') return [[part > 0 && part < 100, '请填写正确的折扣率']]
  // Only these two fields count here; a `rate` left over from another kind is ignored.
  return [
    [content, '请输入优惠文案'],
    [reduce_price, '请输入优惠优惠奖励金额'],
  ]
}
