// Post stations: what they buy from their store comes onto their own shelf.
import type { World } from '../core/world'
import { when } from './hooks'
import { newId, productBy, trade, type Product, type Station } from './records'

/** Post stations buy from their store, and from each other what they offer. */
export const isInLibrary = (station: Station, product: Product) =>
  product.kind === 'goods' && (product.station ? !!product.offered && product.station !== station.id : product.store === station.store)

/** The station's own goods that were bought as these; made, and kept back at first, when it is the first time. */
export function onShelf(world: World, station: number, bought: Product): Product {
  const { products } = trade(world)
  const known = products.find((product) => product.station === station && product.origin === bought.id)
  if (known) return known
  const id = newId(world)
  const product: Product = {
    ...structuredClone(bought), id, station, origin: bought.id, zone: 'welfare', ways: ['pickup', 'express'], shown: false, sales: 0,
    skus: bought.skus.map((sku, at) => ({ ...sku, unique: `${id}-${at}`, stock: 0, points: 0, tickets: 0, exchange_points: 0 })), created_at: world.now(),
  }
  products.push(product)
  return product
}

when('received', (world, order) => {
  if (!order.buys_for) return
  for (const { product, values, open } of order.lines) {
    const sku = onShelf(world, order.buys_for, productBy(world, product)).skus.find((one) => one.values.join() === values.join())
    if (sku) sku.stock += open
  }
})
