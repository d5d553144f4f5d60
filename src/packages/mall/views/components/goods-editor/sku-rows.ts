// The SKUs of goods as a form holds them: a row for each, with all amounts as they are typed.
import type { MerchantSku } from '@/api/mall/merchant-goods'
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
export type PriceKey = (typeof amounts)[number]

export type SkuRow = Record<PriceKey, string> &
  Pick<MerchantSku, 'sku' | 'detail' | 'image' | 'brokerage' | 'brokerage_two'> & { value_id?: number }

export const blankRow = (): SkuRow => ({
  ...(Object.fromEntries(amounts.map((key) => [key, ''])) as Record<PriceKey, string>),
  sku: '',
  detail: '',
  image: '',
  brokerage: 0,
  brokerage_two: 0,
})

/** Without them no SKU can be saved, so what costs nothing has to say so. */
export const needed = ['price', 'cost', 'ot_price'] as const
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

/** The rows for specifications that have changed: those that are still there keep what they hold. */
export const takeOver = (rows: readonly SkuRow[], groups: Parameters<typeof buildSkuRows>[0]) =>
  rows.length ? buildSkuRows(groups).map((row) => rows.find(({ sku }) => sku === row.sku) ?? row) : []

/** "¥8-¥12.50", as they were typed; nothing before every row has a price. */
export function priceRange(rows: readonly SkuRow[]) {
  const prices = rows.map(({ price }) => price).sort((one, other) => Number(one) - Number(other))
  const [least = '', most = ''] = [prices[0], prices.at(-1)]
  if (!Number(least)) return ''
  return Number(least) === Number(most) ? money(least) : `${money(least)}-${money(most)}`
}
