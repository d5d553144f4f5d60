// Post stations: what they buy from their store comes onto their own shelf.
import type { World } from '../core/world'
import { noGains } from './gains'
import { when } from './hooks'
import {
  newId,
  orderBy,
  productBy,
  reachedAt,
  stationBy,
  storeBy,
  trade,
  type Order,
  type OrderLine,
  type Product,
  type Station,
} from './records'
import { partsOf } from './refunds'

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
      ...noGains,
    })),
    created_at: world.now(),
  }
  products.push(product)
  return product
}

/** The station's own pieces of what a line has bought. */
function shelved(world: World, order: Order, line: OrderLine) {
  const { skus } = onShelf(world, order.buys_for, productBy(world, line.product))
  return skus.find(({ values }) => values.join() === line.values.join())
}

when('received', (world, order) => {
  if (!order.buys_for) return
  for (const line of order.lines) {
    const sku = shelved(world, order, line)
    if (sku) sku.stock += line.delivered
  }
})
when('refund on its way back', (world, refund) => {
  const order = orderBy(world, refund.order)
  if (!order.buys_for || !reachedAt(order, 'received')) return
  for (const { line, number } of partsOf(order, refund)) {
    const sku = shelved(world, order, line)
    if (sku) sku.stock = Math.max(0, sku.stock - number)
  }
})
