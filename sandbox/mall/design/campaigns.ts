// Goods that sell for less for a while: seckills, group buys and presells, each from goods of the stores.
import { cents } from '../../core/amounts'
import { chance, type World } from '../../core/world'
import { priceOf, productsForSale, stockOf } from '../../trade/products'
import type { Product } from '../../trade/records'

export interface Campaign {
  id: number
  product: Product
  price: number
  stock: number
  sold: number
}

const round = 2 * 3_600_000
/** A round of seckills lasts two hours; one that is nearly over makes way for the next. */
export const roundEnd = (world: World) => Math.ceil((world.now() + 10 * 60_000) / round) * round

/** One or two of each store, the same every day, best sellers first. */
function campaigns(world: World, kind: string, count: number, from: number, part: number): Campaign[] {
  const goods = productsForSale(world).filter((product) => !product.station && product.kind === 'goods' && stockOf(product) > 12)
  return goods.map((product) => ({ product, at: chance(`${product.name} ${kind}`) })).sort((one, other) => one.at - other.at).slice(0, count)
    .map(({ product, at }) => {
      const stock = 20 + Math.floor(chance(`${product.name} left`) * 80)
      const price = priceOf(product) * (part + at)
      return {
        id: from + product.id, product, stock, sold: Math.floor(stock * chance(`${product.name} sold`)), price: price < 20 ? cents(Math.floor(price) + .9) : Math.floor(price),
      }
    })
}

export const seckills = (world: World) => campaigns(world, 'seckill', 16, 0, .5)
export const groupBuys = (world: World) => campaigns(world, 'group', 12, 40_000, .7)
export const presells = (world: World) => campaigns(world, 'presell', 8, 50_000, .8)
/** People that a group needs. */
export const groupSize = ({ id }: Campaign) => 2 + id % 3
