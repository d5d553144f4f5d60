// What a SKU costs, brings in and must not exceed. Every form that sets prices takes its sums and its checks from here.
import type { ZoneType } from '@/api/mall/shared'
import type { Amount } from '@/api/shared'
import { add, div, mul, sub } from '@/infrastructure/utils/decimals'
import { priceFieldsOfContext, ratioOf, type PriceContext } from './sku-fields'
import { needed, type SkuRow } from './sku-rows'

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
