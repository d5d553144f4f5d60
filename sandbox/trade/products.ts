// What can be bought, and the stock behind it.
import { day, type World } from '../core/world'
import { tell, when } from './hooks'
import { deny, stationBy, storeBy, trade, type Product, type Sku } from './records'

export const priceOf = ({ skus }: Pick<Product, 'skus'>) => Math.min(...skus.map(({ price }) => price))
export const stockOf = ({ skus }: Pick<Product, 'skus'>) => skus.reduce((all, { stock }) => all + stock, 0)

const closedSeller = (world: World, { store, station }: Product) =>
  [storeBy(world, store), ...(station ? [stationBy(world, station)] : [])].find(({ open }) => !open)

export const isOnShelf = ({ shown, review, recycled }: Product) => shown && review === 'approved' && !recycled
/** Whether buyers can see and buy it. */
export const isForSale = (world: World, product: Product) => isOnShelf(product) && !closedSeller(world, product)

/** Whoever closes for the holidays still has their goods: buyers are told to come back. */
export function checkOpen(world: World, product: Product) {
  const closed = closedSeller(world, product)
  if (closed) throw deny(`${closed.name}暂停营业，请稍后再来`)
}

/** Whoever has brought the store in looks at its goods; a post station's are the mall's. */
export const waitsForSalesman = (world: World, { review, store, station, recycled, deleted }: Product) =>
  review === 'waiting' && !station && !recycled && !deleted && storeBy(world, store).salesman !== undefined

export const productsForSale = (world: World) => trade(world).products.filter((product) => isForSale(world, product))
/** What a store sells itself, or at one of its post stations. */
export const shelfOf = (world: World, store: number, station = 0) =>
  productsForSale(world).filter((product) => product.store === store && product.station === station)

/** A SKU by its `unique`. Goods with nothing to choose need none. */
export const skuOf = (product: Product, unique?: string): Sku | undefined =>
  unique ? product.skus.find((sku) => sku.unique === unique) : product.specs.length ? undefined : product.skus[0]

/** Adds pieces, or takes them away below 0. The stock never falls below 0. */
export function changeStock(product: Product, unique: string, pieces: number) {
  const sku = skuOf(product, unique)
  // The seller may have removed this SKU meanwhile.
  if (!sku) return
  if (sku.stock + pieces < 0) throw deny('商品库存不足')
  sku.stock += pieces
}

/** Goods are looked at before buyers see them, again after every change of what they are. */
export function submit(world: World, product: Product, changes: Partial<Product>) {
  const next = { ...product, ...changes }
  if (!next.name.trim()) throw deny('请输入商品标题')
  if (!next.pictures.length) throw deny('请上传商品图片')
  if (!next.skus.length || next.skus.some(({ price }) => !(price > 0))) throw deny('商品价格不能为空')
  if (!next.ways.length) throw deny('请选择送货方式')
  Object.assign(product, changes, { shown: true, review: 'waiting', refusal: '' })
  const { products } = trade(world)
  if (!products.includes(product)) products.push(product)
  tell('submitted', world, product)
}

/** Approved goods are on sale at once. */
export function decide(product: Product, approved: boolean, reason = '') {
  if (product.review !== 'waiting') throw deny('商品已审核')
  if (!approved && !reason) throw deny('请填写驳回原因')
  Object.assign(product, { review: approved ? 'approved' : 'refused', refusal: reason })
}

// The mall looks at once; a salesman has a day.
when('submitted', (world, product) => {
  const wait = waitsForSalesman(world, product) ? day : 20_000
  world.plan(world.now() + wait, () => {
    if (product.review === 'waiting') decide(product, true)
  })
})

export function show(product: Product, shown: boolean) {
  if (product.review !== 'approved') throw deny('商品还未通过审核')
  if (product.recycled) throw deny('请先恢复商品')
  product.shown = shown
}

/** Into the recycle bin; from there for good. */
export const discard = (product: Product) =>
  Object.assign(product, product.recycled ? { deleted: true } : { recycled: true, shown: false })

export const restore = (product: Product) => Object.assign(product, { recycled: false, shown: false })
