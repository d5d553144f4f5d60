// What a SKU costs, brings in and must not exceed: by the zone of its goods and by what its store shares out. Every form that
// sets prices takes its rows, its sums and its checks from here.
import type { MerchantSku } from '@/api/mall/merchant-goods'
import type { ZoneType } from '@/api/mall/shared'
import type { Amount } from '@/api/shared'
import { add, div, mul, sub } from '@/infrastructure/utils/decimals'
import { money } from '@/infrastructure/utils/numbers'

/** Amounts that are typed or worked out; all of them are texts while they are in a form. */
const amounts = [
  'price',
  'cost',
  'ot_price',
  'stock',
  'share_benefit_price',
  'sell_commission',
  'min_payment_amount',
  'consume_points',
  'post_price',
  'direct_thrust_price',
  'welfare_post_commission',
  'gross_profit',
  'total_cost',
  'bar_code',
  'weight',
  'volume',
] as const
type PriceKey = (typeof amounts)[number]

export type SkuRow = Record<PriceKey, string> &
  Pick<MerchantSku, 'sku' | 'detail' | 'image' | 'brokerage' | 'brokerage_two'> & { value_id?: number }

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

const ratioOf = ({ zone_type, channel_ratio = 0 }: PriceContext) => (zone_type ? 0 : channel_ratio)

// Rows

export const blankRow = (): SkuRow => ({
  ...(Object.fromEntries(amounts.map((key) => [key, ''])) as Record<PriceKey, string>),
  sku: '',
  detail: '',
  image: '',
  brokerage: 0,
  brokerage_two: 0,
})

/** Without them no SKU can be saved, so what costs nothing has to say so. */
const needed = ['price', 'cost', 'ot_price'] as const
const isNeeded = (key: PriceKey) => (needed as readonly PriceKey[]).includes(key)

/** A SKU of the server as a form holds it, with all that no form shows. A 0 that means nothing is an empty field. */
export const toSkuRow = (sku: Partial<MerchantSku>): SkuRow => ({
  sku: '',
  detail: '',
  image: '',
  ...sku,
  ...(Object.fromEntries(
    amounts.map((key) => [key, Number(sku[key]) === 0 && !isNeeded(key) ? '' : String(sku[key] ?? '')]),
  ) as Record<PriceKey, string>),
})

/** One row for each way to choose a value of every group; those of the last group change first. */
export function buildSkuRows(groups: readonly { value: string; detail: readonly string[] }[]): SkuRow[] {
  if (!groups.length) return []
  const choices = groups.reduce<[group: string, value: string][][]>(
    (all, { value: group, detail }) =>
      all.flatMap((chosen) => detail.map((value): [string, string][] => [...chosen, [group, value]])),
    [[]],
  )
  const rows = choices.map((chosen): SkuRow => ({
    ...blankRow(),
    detail: Object.fromEntries(chosen),
    sku: chosen.map(([, value]) => value).join(','),
  }))
  // A value that was written down twice is one: buyers could not choose the other.
  return [...new Map(rows.map((row) => [row.sku, row])).values()]
}

/** "¥8-¥12.50", as they were typed; nothing before every row has a price. */
export function priceRange(rows: readonly SkuRow[]) {
  const prices = rows.map(({ price }) => price).sort((one, other) => Number(one) - Number(other))
  const [least = '', most = ''] = [prices[0], prices.at(-1)]
  if (!Number(least)) return ''
  return Number(least) === Number(most) ? money(least) : `${money(least)}-${money(most)}`
}

// The form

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

// Sums

/** Decimals beyond the second are cut off, never rounded up. */
const cut = (amount: number) => (Math.trunc(mul(amount, 100)) / 100).toFixed(2)

/** Brings what follows from the other fields up to date, in the row itself: when a form opens and after every change. */
export function deriveSkuPriceFields(row: SkuRow, context: PriceContext) {
  const { award, share_commission, zone_type } = context
  const ratio = ratioOf(context)
  if (ratio) row.cost = row.price && cut(div(mul(row.price, sub(100, ratio)), 100))
  const awarded = award && !ratio ? row.share_benefit_price : 0
  const shared = add(awarded, share_commission ? row.sell_commission : 0)
  const margin = sub(sub(row.price, row.cost), shared)
  row.gross_profit = ratio ? margin.toFixed(2) : String(margin)
  row.total_cost = String(add(row.cost, shared))
  const points: Partial<Record<ZoneType, Amount>> = {
    hot: Number(row.price),
    premium: sub(sub(row.price, row.cost), awarded),
    exchange: Number(row.min_payment_amount),
  }
  if (zone_type && zone_type in points) row.consume_points = String(points[zone_type])
  return row
}

// Checks: each gives the sentence for what is wrong first, or nothing

/** The rewards of goods in the welfare zone come out of what is left of the price. */
export function checkWelfareSkuRewards(
  { price, cost, post_price, direct_thrust_price, welfare_post_commission }: SkuRow,
  welfareType = 0,
) {
  if (welfareType) {
    if (!(Number(post_price) > 0 && Number(direct_thrust_price) > 0)) return 'Nebri驿站身份均分数和直推奖励不能小于0'
    return add(add(post_price, direct_thrust_price), cost) > Number(price)
      ? 'Nebri驿站身份均分数+直推奖励+成本价 不能大于商品售价'
      : ''
  }
  if (!(Number(welfare_post_commission) > 0)) return '核销奖励不能小于0'
  return add(welfare_post_commission, cost) > Number(price) ? '核销奖励+成本价不能大于商品售价' : ''
}

/** A post station sets no rewards, but what it earns has to pay for those that its goods carry. */
function coversRewards({ price, cost, post_price, direct_thrust_price, welfare_post_commission }: SkuRow) {
  const rewards = add(add(post_price, direct_thrust_price), welfare_post_commission)
  return !rewards || add(rewards, cost) <= Number(price)
}

const isBetween = (amount: string, price: string) => Number(amount) > 0 && Number(amount) < Number(price)

/** Whether the amounts fit each other. On their way to the server goods that bring nothing in are refused, too. */
function checkSums(rows: readonly SkuRow[], context: PriceContext, isSent = false) {
  const { zone_type, share_commission, welfare_type_id, at_cost } = context
  for (const row of rows) {
    const { price, cost, min_payment_amount, sell_commission, total_cost } = row
    if (Number(cost) > Number(price)) return '成本价不能大于售价'
    if (zone_type === 'exchange' && !isBetween(min_payment_amount, price)) return '最低支付金额需大于零小于售价'
    if (share_commission && !isBetween(sell_commission, price)) return '带货佣金需大于零小于售价'
    if (zone_type === 'welfare' || at_cost) continue
    if ((isSent || Number(total_cost)) && Number(total_cost) >= Number(price)) return '总成本需小于售价'
  }
  if (zone_type !== 'welfare') return ''
  return rows.map((row) => checkWelfareSkuRewards(row, welfare_type_id)).find(Boolean) ?? ''
}

export function validateSkuPrices(rows: readonly SkuRow[], context: PriceContext, lettered = false) {
  const names = { price: '售价', cost: '成本价', ot_price: lettered ? '市场价' : '原价' }
  const missing = needed.find((key) => rows.some((row) => !row[key]))
  return missing ? `请输入${names[missing]}` : checkSums(rows, context)
}

/** Once more before the goods are sent: switches and zone may have changed since the prices were saved. */
export function checkSubmitSkuPrices(rows: readonly SkuRow[], context: PriceContext) {
  if (context.at_cost) return rows.every(coversRewards) ? '' : '核销奖励+成本价不能大于商品售价'
  if (context.share_commission && rows.some(({ sell_commission }) => !(Number(sell_commission) > 0)))
    return '带货佣金不能小于0'
  return checkSums(rows, context, true)
}

// On their way to the server

/** The amounts that count under a context; the forms edit no others. */
export function priceFieldsOfContext(context: PriceContext): PriceKey[] {
  return shapePriceFieldTable(context)
    .map(({ model }) => model)
    .filter((model) => !['stock', 'gross_profit', 'total_cost', 'consume_points'].includes(model))
}

const zoned = [
  'share_benefit_price',
  'sell_commission',
  'min_payment_amount',
  'post_price',
  'direct_thrust_price',
  'welfare_post_commission',
] as const

/**
 * Rows as their goods are sold now: what was typed for another zone, or before an award was switched off, counts as 0. A post station
 * has none of these fields, so its goods keep what others have set.
 */
export function cleanSkuFieldsForZone(rows: readonly SkuRow[], context: PriceContext) {
  if (context.at_cost)
    return rows.map((row) => ({
      ...row,
      ...Object.fromEntries(([...zoned, 'consume_points'] as const).map((key) => [key, row[key] || '0'])),
    }))
  const kept = priceFieldsOfContext(context)
  const others = Object.fromEntries(zoned.filter((key) => !kept.includes(key)).map((key) => [key, '0']))
  return rows.map((row) => deriveSkuPriceFields({ ...row, consume_points: '0', ...others }, context))
}
