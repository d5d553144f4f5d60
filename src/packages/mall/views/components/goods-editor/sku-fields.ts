// Which prices a SKU has, and what they are called: by the zone of its goods and by what its store shares out.
import type { ZoneType } from '@/api/mall/shared'
import type { PriceKey } from './sku-rows'

/** What decides about a price form. Without a zone the goods are ordinary ones. */
export interface PriceContext {
  /** 1: a total is set aside for those who recommend the store. */
  award?: number
  /** 1: whoever sells the goods on gets a commission. */
  share_commission?: number
  zone_type?: ZoneType
  /** Of the welfare zone: 0 rewards who hands the goods over, others reward station and referrer. */
  welfare_type_id?: number
  /** Percentage that the platform keeps of ordinary goods. Above 0 it fixes their cost. */
  channel_ratio?: number
  /** A post station may sell for what it has paid. */
  at_cost?: boolean
}

/** Only ordinary goods have one. */
export const ratioOf = ({ zone_type, channel_ratio = 0 }: PriceContext) => (zone_type ? 0 : channel_ratio)

/** What may stand in a field while somebody types. */
export const priceText = /^(?:(?:0|[1-9]\d{0,7})(?:\.\d{0,2})?)?$/
export const countText = /^(?:[1-9]\d{0,8})?$/

export interface PriceField {
  model: PriceKey
  label: string
  holder: string
  isRequired: boolean
  /** Money, a whole number, any text, a measure; or what follows from the others. */
  type: 'digit' | 'number' | 'input' | 'measure' | 'onlyread'
}

/** The fields of a form, from top to bottom. With `lettered` labels they show how the sums are made; lists of many SKUs do without. */
export function shapePriceFieldTable(context: PriceContext, lettered = false) {
  const { award, share_commission, zone_type, welfare_type_id } = context
  const ratio = ratioOf(context) > 0
  const of = lettered ? '' : '商品'
  const field = (model: PriceKey, name: string, letters = '', more: Partial<PriceField> = {}): PriceField => ({
    model,
    label: lettered ? name + letters : name,
    holder: `请填写${of}${name}`,
    isRequired: true,
    type: 'digit',
    ...more,
  })
  const sum = (model: PriceKey, name: string, letters = '') =>
    field(model, name, letters, { holder: '', isRequired: false, type: 'onlyread' })

  const shared = (award ? '-JL' : '') + (share_commission ? '-YJ' : '')
  const awards =
    award && !ratio ? [field('share_benefit_price', '奖励分配总额', ' (JL)', { holder: '请填写奖励分配总额' })] : []
  const commission = share_commission
    ? [field('sell_commission', '带货佣金', ' (YJ)', { holder: '请填写带货佣金' })]
    : []
  const total = sum('total_cost', '总成本', `(T=B${ratio ? '' : shared.replaceAll('-', '+')})`)
  const gains: Partial<Record<ZoneType, PriceField[]>> = {
    hot: [sum('consume_points', '消费积分', '(D=A)')],
    premium: [sum('consume_points', '消费积分', `(D=A-B${award ? '-JL' : ''})`)],
    exchange: [
      sum('consume_points', '最低消费积分'),
      field('min_payment_amount', '最低支付金额', '', { holder: '请填写最低支付金额' }),
    ],
  }
  const welfare = welfare_type_id
    ? [
        field('post_price', 'Nebri驿站身份均分数(QX)', '', { holder: '请填写均分数' }),
        field('direct_thrust_price', '直推奖励(D)', '', { holder: '请填写直推奖励' }),
      ]
    : [field('welfare_post_commission', '核销奖励', '', { holder: '请填写核销奖励' })]

  return [
    field('price', '售价', ' (A)'),
    ratio ? sum('cost', '成本价', ' (B)') : field('cost', '成本价', ' (B)'),
    field('ot_price', lettered ? '市场价' : '原价', ' (C)'),
    ...(zone_type === 'welfare'
      ? welfare
      : [
          ...(gains[zone_type || 'general'] ?? [sum('gross_profit', '让利值', ` (D=A-B${shared})`)]),
          ...awards,
          ...commission,
          total,
        ]),
    field('stock', '库存', '', { isRequired: false, type: 'number' }),
  ]
}

/** What few sellers fill in. */
export const moreFields: readonly PriceField[] = [
  { model: 'bar_code', label: '商品编号', holder: '请填写商品编号', isRequired: false, type: 'input' },
  { model: 'weight', label: '重量(kg)', holder: '请填写商品重量', isRequired: false, type: 'measure' },
  { model: 'volume', label: '体积(m³)', holder: '请填写商品体积', isRequired: false, type: 'measure' },
]

/** The amounts that count under a context; the forms edit no others. */
export function priceFieldsOfContext(context: PriceContext): PriceKey[] {
  return shapePriceFieldTable(context)
    .map(({ model }) => model)
    .filter((model) => !['stock', 'gross_profit', 'total_cost', 'consume_points'].includes(model))
}
