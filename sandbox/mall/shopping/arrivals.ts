// Who waits for goods that are sold out, and is told when there are some again.
import { notify } from '../../content/chats/news'
import { between, hour, slice, type World } from '../../core/world'
import { isPlayed } from '../../trade/history'
import { changeStock, isForSale } from '../../trade/products'
import { deny, type Product, type Sku } from '../../trade/records'

/** Such as "A10001 1203". */
const waiting = slice(() => new Set<string>())

/** Looks in every hour, for as long as it takes. */
function lookLater(world: World, person: string, product: Product, isWanted: (sku: Sku) => boolean) {
  world.plan(world.now() + hour, () => {
    const isThere = isForSale(world, product) && product.skus.some((sku) => isWanted(sku) && sku.stock > 0)
    if (!isThere && !product.deleted) return lookLater(world, person, product, isWanted)
    waiting(world).delete(`${person} ${product.id}`)
    if (isThere) notify(world, person, '您等的商品到货了', `“${product.name}”又有现货了，想要的话早点下单。`)
  })
}

/** Without a SKU it is any of those that are sold out. */
export function awaitArrival(world: World, person: string, product: Product, unique = '') {
  const missing = product.skus.filter((sku) => !sku.stock && (!unique || sku.unique === unique))
  if (!missing.length) throw deny('商品有货，可以直接购买')
  const name = `${person} ${product.id}`
  if (waiting(world).has(name)) return
  waiting(world).add(name)
  lookLater(world, person, product, ({ unique: one }) => missing.some((sku) => sku.unique === one))
  // Stores get more within two days, unless their owner has to see to it.
  if (isPlayed(world, product.store)) return
  world.plan(world.now() + between(10, 40, `${product.name} arrives`) * hour, () => {
    for (const { unique: one, stock } of missing) if (!stock) changeStock(product, one, 20)
  })
}
