// What can be bought, and the stock behind it.
import type { World } from '../core/world'
import { deny, storeBy, trade, type Product, type Sku } from './records'

export const priceOf = ({ skus }: Product) => Math.min(...skus.map(({ price }) => price))
export const stockOf = ({ skus }: Product) => skus.reduce((all, { stock }) => all + stock, 0)

/** Whether buyers can see and buy it. */
export const isForSale = (world: World, product: Product) =>
  product.shown && product.review === 'approved' && !product.recycled && storeBy(world, product.store).open

export const productsForSale = (world: World) => trade(world).products.filter((product) => isForSale(world, product))

/** A SKU by its `unique`. Goods with nothing to choose need none. */
export const skuOf = (product: Product, unique?: string): Sku | undefined =>
  unique ? product.skus.find((sku) => sku.unique === unique) : product.specs.length ? undefined : product.skus[0]

/** What a seller adds or, below 0, takes away. Never less than nothing. */
export function changeStock(product: Product, unique: string, pieces: number) {
  const sku = skuOf(product, unique)
  // Sellers change their specifications; what is gone needs no stock.
  if (!sku) return
  if (sku.stock + pieces < 0) throw deny('商品库存不足')
  sku.stock += pieces
}
