// How many pieces somebody may take in an activity.
import type { SkuChoice, SkuGoods } from '@/views/goods/skus'

export interface Limits {
  /** Of one purchase, and of one buyer as long as the activity runs; 0 for none. */
  least?: number
  most?: number
  /** The highest number that may be typed. */
  allowance?: number
}

interface Words {
  period?: string
  noMore?: string
}

/** One more or one less. Says why when a limit holds it back. */
export function stepQuantity(
  up: boolean,
  goods: SkuGoods,
  choice: SkuChoice,
  { least = 0, most = 0 }: Limits,
  { period, noMore }: Words,
): string | undefined {
  const select = choice.productSelect
  const row = goods.sku[choice.key] ?? (goods.attr.length ? undefined : select)
  if (!row) return
  const wanted = Number(select.cart_num) + (up ? 1 : -1)
  if (!up) {
    select.cart_num = Math.max(wanted, least, 1)
    return wanted < least ? `单次购买件数不能少于${least}件！` : undefined
  }
  const { stock = 0 } = row
  select.cart_num = Math.min(wanted, stock, most || Infinity)
  if (most && wanted > most) return `${period}时间段内最多购买${most}件！`
  return wanted > stock ? noMore : undefined
}

/** What a typed number becomes. An emptied field begins anew. */
export function typedQuantity(typed: number | string, stock: number, { least, most, allowance }: Limits) {
  const wanted = Math.trunc(Number(typed))
  return wanted >= 1 ? Math.min(wanted, stock, most || Infinity, allowance || Infinity) : least || 1
}
