// The rows of the editor from top to bottom, in the groups that they stand in, and what the zone of the goods decides.
import type { FormField } from '@/views/forms/com-form/rules'
import { sendMallPicture } from '@/views/forms/uploads'
import type { GoodsForm } from './goods-form'
import { countText, type PriceContext } from './sku-fields'
import { priceRange } from './sku-rows'
import type { Granted, Shelf, Terms } from './shelves'

type Zoned = Pick<GoodsForm, 'zone_type' | 'welfare_type_id' | 'is_share_benefit' | 'is_expert_sell'>

/** What the price forms of a store go by. */
export function priceContextOf(
  { zone_type, welfare_type_id, is_share_benefit, is_expert_sell }: Zoned,
  { is_authorization_share_benefit, is_expert_sell: sellsOn, channel_ratio }: Granted,
): PriceContext {
  const general = !zone_type || zone_type === 'general'
  const shares = is_authorization_share_benefit === 1
  return {
    award: shares && is_share_benefit && zone_type !== 'welfare' ? 1 : 0,
    zone_type: general ? '' : zone_type,
    ...(zone_type === 'welfare' && { welfare_type_id: shares ? welfare_type_id : 0 }),
    ...(general && (channel_ratio > 0 ? { channel_ratio } : { share_commission: sellsOn && is_expert_sell ? 1 : 0 })),
  }
}

const wayNames: Record<string, string> = { 1: '到店核销', 2: '快递配送' }

/** Who hands goods over is rewarded for it: such goods are only picked up. */
export const waysOf = (
  { zone_type, welfare_type_id }: Pick<Zoned, 'zone_type' | 'welfare_type_id'>,
  { ways }: Pick<Terms, 'ways'>,
) => (zone_type === 'welfare' && !welfare_type_id ? ['1'] : ways)

/** Rows that carry the mark of what must be filled in; the editor tells in its own order what is missing. */
export const marks = Object.fromEntries(
  [
    'store_name',
    'store_info',
    'cate_name',
    'unit_name',
    'sell_type',
    'spec_type',
    'skus',
    'delivery_way',
    'tempName',
  ].map((name) => [name, [{ required: true }]]),
)

/** A row that opens a sheet of the same name. */
export type Sheet =
  'cate_name' | 'mer_cate_name' | 'zone_type_text' | 'welfare_type_text' | 'specifica' | 'tempName' | 'skus'

export function fieldsOf(
  form: GoodsForm,
  terms: Terms,
  { lacks, detailPictures }: Pick<Shelf, 'lacks' | 'detailPictures'>,
  open: (sheet: Sheet) => unknown,
): FormField[][] {
  const { zone_type, spec_type, delivery_way, delivery_free } = form
  const general = !zone_type || zone_type === 'general'
  const welfare = zone_type === 'welfare'
  const shares = terms.is_authorization_share_benefit === 1
  const ratio = terms.channel_ratio > 0
  const sheet = (name: Sheet, label: string, placeholder: string, more: Partial<FormField> = {}): FormField => ({
    name,
    label,
    type: 'tap',
    ...more,
    attr: { placeholder, open: () => open(name), ...more.attr },
  })
  const count = (name: keyof GoodsForm, label: string): FormField => ({
    name,
    label,
    attr: { placeholder: '0', allow: countText },
  })
  const prices = priceRange(form.skus[spec_type])

  const groups: (FormField | false)[][] = [
    [
      {
        name: 'store_name',
        label: `商品标题（${form.store_name.length}/60）`,
        attr: { placeholder: '最多输入60个汉字', maxlength: 60 },
      },
      {
        name: 'store_info',
        label: `商品简介（${form.store_info.length}/200）`,
        attr: { placeholder: '请填写商品简介', maxlength: 200, rows: 2 },
      },
      { name: 'keyword', label: '关键字', attr: { placeholder: '填写关键字' } },
    ],
    [
      sheet('cate_name', '平台商品分类', '请选择平台分类'),
      sheet('mer_cate_name', '店铺商品分类', '请选择店铺分类'),
      { name: 'unit_name', label: '商品单位', attr: { placeholder: '请填写商品单位' } },
    ],
    [
      (terms.is_enable_explosive_integral || shares) && sheet('zone_type_text', '商品专区类型', '请选择商品专区类型'),
      terms.is_enable_auto_delivery &&
        !(shares && welfare) && { name: 'whether_auto_delivery', label: '是否自动发货', type: 'switch' },
      welfare &&
        shares &&
        sheet('welfare_type_text', '赠送权益', '请选择Nebri驿站身份权益', {
          note: '文案说明:驿站专区商品不能参与奖励分配设置!',
        }),
      shares &&
        !welfare &&
        !(general && ratio) && {
          name: 'is_share_benefit',
          label: '是否启用奖励分配',
          type: 'switch',
          note: '(启用后，该商品需要填写奖励总额，分配给店铺商品的推广者)',
        },
      general &&
        terms.is_expert_sell &&
        !ratio && {
          name: 'is_expert_sell',
          label: '是否启用带货佣金分配',
          type: 'switch',
          note: '(启用后，该商品需要填写带货佣金，分配给店铺商品的带货达人)',
        },
      general &&
        terms.is_expert_sell &&
        !ratio &&
        form.is_expert_sell === 1 && {
          name: 'sell_type',
          label: '佣金类型',
          type: 'choice',
          attr: {
            options: [
              { text: '兑换券', value: 2 },
              { text: '米粒', value: 1 },
            ],
          },
        },
    ],
    [
      {
        name: 'spec_type',
        label: '规格',
        type: 'choice',
        attr: {
          options: [
            { text: '单规格', value: 0 },
            { text: '多规格', value: 1 },
          ],
        },
      },
      spec_type === 1 && sheet('specifica', '选择规格', '去选择'),
      sheet('skus', '价格', '请设置价格', { attr: { text: prices && `${prices} 修改价格` } }),
    ],
    [
      {
        name: 'delivery_way',
        label: '送货方式',
        type: 'choice',
        attr: {
          many: true,
          options: waysOf(form, terms).map((value) => ({ value, text: wayNames[value] ?? '快递配送' })),
        },
      },
      delivery_way.includes('2') && { name: 'delivery_free', label: '是否包邮', type: 'switch' },
      delivery_way.includes('2') && !delivery_free && sheet('tempName', '运费模板', '请选择运费模板'),
      count('once_min_count', '最少购买件数'),
      count('sort', '商品排序'),
    ],
    [
      {
        name: 'detail_text',
        label: '商品图文描述',
        attr: { placeholder: '在这里输入关于商品的详细描述', maxlength: 200, rows: 3 },
      },
      { name: 'detail_images', type: 'pictures', attr: { count: detailPictures, send: sendMallPicture } },
    ],
    [
      { name: 'is_good', label: '是否推荐', type: 'switch' },
      { name: 'refund_switch', label: '是否支持退款', type: 'switch' },
    ],
  ]
  return groups
    .map((rows) => rows.filter((row) => row !== false).filter(({ name }) => !lacks.includes(name as keyof GoodsForm)))
    .filter(({ length }) => length)
}
