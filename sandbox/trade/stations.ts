// Post stations: what they buy from their store comes onto their own shelf.
import type { World } from '../core/world'
import { when } from './hooks'
import { newId, productBy, stationBy, storeBy, trade, type Product, type Station } from './records'

/** Post stations buy from their store and from those of the mall, and from each other what they offer. */
export function isInLibrary(world: World, station: Station, product: Product) {
  if (product.kind !== 'goods') return false
  if (product.station) return !!product.offered && product.station !== station.id
  return product.store === station.store || storeBy(world, product.store).own
}

/** The station's own goods that were bought as these; made, and put on sale, when it is the first time. */
export function onShelf(world: World, station: number, bought: Product): Product {
  const { products } = trade(world)
  const known = products.find((product) => product.station === station && product.origin === bought.id)
  if (known) return known
  const id = newId(world)
  const product: Product = {
    ...structuredClone(bought),
    id,
    store: stationBy(world, station).store,
    station,
    origin: bought.id,
    offered: false,
    zone: 'welfare',
    ways: ['pickup', 'express'],
    shown: true,
    sales: 0,
    skus: bought.skus.map((sku, at) => ({
      ...sku,
      unique: `${id}-${at}`,
      stock: 0,
      points: 0,
      tickets: 0,
      exchange_points: 0,
    })),
    created_at: world.now(),
  }
  products.push(product)
  return product
}

when('received', (world, order) => {
  if (!order.buys_for) return
  for (const { product, values, open } of order.lines) {
    const sku = onShelf(world, order.buys_for, productBy(world, product)).skus.find(
      (one) => one.values.join() === values.join(),
    )
    if (sku) sku.stock += open
  }
})
