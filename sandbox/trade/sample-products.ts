// The goods of the sample world as their stores sell them.
import type { ZoneType } from '@/api/mall/shared'
import { cents } from '../core/amounts'
import { chance } from '../core/world'
import { sampleGoods, type Goods } from '../world/goods'
import { sampleShops } from '../world/shops'
import type { Product } from './records'
import { freightOf, ownStation } from './sample-stores'

const day = 86_400_000

/** A few of every store lie in the zones, where buying earns more than the goods. */
function zoneOf(name: string): ZoneType {
  const at = chance(`${name} zone`)
  return at < .08 ? 'hot' : at < .16 ? 'premium' : at < .22 ? 'exchange' : 'general'
}

function toProduct({ product_id: id, mer_id: store, price, original_price, stock, skus, ...goods }: Goods, now: number): Product {
  const zone = zoneOf(goods.name)
  const single = { values: [], price, original_price, stock, picture: goods.pictures[0]! }
  return {
    ...goods, id, store, station: 0, origin: 0, zone, kind: 'goods', freight: freightOf(goods.category, price),
    ways: goods.category === '本地美食' ? ['pickup', 'express'] : ['express', 'pickup'],
    least: 0, most: 0, refundable: true, shown: true, review: 'approved', refusal: '', recycled: false,
    created_at: now - Math.round(20 + 400 * chance(`${goods.name} since`)) * day,
    skus: (skus.length ? skus : [single]).map((sku, at) => ({
      ...sku, unique: `${id}-${at}`, cost: cents(sku.price * .6),
      points: zone === 'general' ? 0 : Math.floor(sku.price), tickets: zone === 'general' ? cents(sku.price * .02) : 0,
      exchange_points: zone === 'exchange' ? Math.floor(sku.price / 2) : 0,
    })),
  }
}

/** What the post station keeps on its own shelf. */
const atStation = (product: Product, at: number): Product => {
  const id = 9001 + at
  return {
    ...structuredClone(product), id, station: ownStation, origin: product.id, zone: 'welfare', ways: ['pickup', 'express'],
    skus: product.skus.map((sku, n) => ({ ...sku, unique: `${id}-${n}`, stock: Math.min(sku.stock, 24), points: 0, tickets: 0, exchange_points: 0 })),
  }
}

export function sampleProducts(now: number) {
  const products = sampleGoods.map((goods) => toProduct(goods, now))
  const [first] = sampleShops
  return [...products, ...products.filter(({ store }) => store === first!.mer_id).slice(0, 6).map(atStation)]
}
