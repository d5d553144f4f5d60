// Goods are shared as a short text that others paste into the mall's search. Only the server can make and read it.
import type { ShareCommand } from '@/api/mall/products'
import type { ProductCard } from '@/api/mall/shared'

export const isShareCommand = (text: string) => /^\/@[1-9].*\*\//.test(text)

/** Opens like a card of goods. */
export const sharedCard = ({ data, activity_id, product_type }: ShareCommand): ProductCard => ({
  ...data,
  activity_id: activity_id || data.activity_id,
  product_type: product_type ?? data.product_type,
})
