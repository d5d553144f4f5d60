// The goods of the sample world as their stores sell them.
import type { ZoneType } from '@/api/mall/shared'
import { cents } from '../core/amounts'
import { chance } from '../core/world'
import { sampleGoods, type Goods } from '../world/goods'
import { media, picture } from '../world/pictures'
import { sampleShops } from '../world/shops'
import type { Product } from './records'
import { freightOf, ownStation } from './sample-stores'

const day = 86_400_000

/** A few of every store lie in the zones, where buying earns more than the goods. */
function zoneOf(name: string): ZoneType {
  const at = chance(`${name} zone`)
  return at < .08 ? 'hot' : at < .16 ? 'premium' : at < .22 ? 'exchange' : 'general'
}

/** Clips of goods that are better seen in motion. */
const clips: Record<string, string> = { '招牌红烧牛肉面 大块牛腱': 'steaming-bowl.mp4', '三分钟速开帐篷 双人': 'camping.mp4', '牛骨磨牙棒 大中小': 'dog-face.mp4' }

function toProduct({ product_id: id, mer_id: store, price, original_price, stock, skus, ...goods }: Goods, now: number): Product {
  const zone = zoneOf(goods.name)
  const single = { values: [], price, original_price, stock, picture: goods.pictures[0]! }
  return {
    ...goods, id, store, station: 0, origin: 0, zone, kind: 'goods', asks: [], freight: freightOf(goods.category, price),
    ways: goods.category === '本地美食' ? ['pickup', 'express'] : ['express', 'pickup'],
    least: 0, most: 0, refundable: true, video: clips[goods.name] ? media(clips[goods.name]!) : '', shown: true, review: 'approved', refusal: '', recycled: false, deleted: false, good: goods.sales > 1500,
    created_at: now - Math.round(20 + 400 * chance(`${goods.name} since`)) * day,
    skus: (skus.length ? skus : [single]).map((sku, at) => {
      const cost = cents(sku.price * .6)
      const exchange_points = zone === 'exchange' ? Math.floor(sku.price / 2) : 0
      const points = { hot: sku.price, premium: cents(sku.price - cost), exchange: cents(sku.price - exchange_points) }[zone as string] ?? 0
      return { ...sku, unique: `${id}-${at}`, cost, points, tickets: zone === 'general' ? cents(sku.price * .02) : 0, exchange_points }
    }),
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

/** What no parcel brings: made from the goods of a store that it goes with. */
function special(id: number, from: Product, image: string, price: number, more: Partial<Product>): Product {
  const [sku] = from.skus as [Product['skus'][number]]
  const pictures = ['', '-2', '-3'].map((shot) => picture(`goods/${image}${shot}.svg`))
  return {
    ...from, id, specs: [], zone: 'general', ways: ['express'], freight: 1, tags: ['售后无忧'], pictures, sales: 86, ...more,
    skus: [{ ...sku, unique: `${id}-0`, values: [], price, original_price: cents(price * 1.3), stock: 99, picture: pictures[0]!, points: 0, tickets: 0, exchange_points: 0 }],
  }
}

/** Goods that can't be bought, so that each of a merchant's lists holds some. */
const unsold: [name: string, state: Partial<Product>, stock?: number][] = [
  ['下一季的新货', { review: 'waiting' }], ['礼盒装 年节限定', { review: 'waiting' }],
  ['试用装 三小份', { review: 'refused', refusal: '主图有联系方式，请更换后再提交。' }],
  ['去年的老款', { shown: false }], ['展厅样品 九成新', { shown: false }], ['已停产的颜色', { shown: false, recycled: true }],
  ['最后一批', {}, 0],
]

const offSale = (shelf: Product[], from: number) => unsold.map(([name, state, stock], at): Product => {
  const product = shelf[at + 1]!
  return {
    ...structuredClone(product), id: from + at, name: `${product.name.split(' ')[0]} ${name}`, sales: 0, good: false, ...state,
    skus: product.skus.map((sku, n) => ({ ...sku, unique: `${from + at}-${n}`, stock: stock ?? sku.stock })),
  }
})

export function sampleProducts(now: number) {
  const products = sampleGoods.map((goods) => toProduct(goods, now))
  const shelfOf = (name: string) => products.filter(({ store }) => store === sampleShops.find((shop) => shop.name === name)!.mer_id)
  return [
    ...products,
    ...shelfOf('禾木生活馆').slice(0, 6).map(atStation),
    ...offSale(shelfOf('禾木生活馆'), 9101), ...offSale(shelfOf('山行者户外'), 9201), ...offSale(shelfOf('禾木生活馆').slice(0, 8).map(atStation), 9301),
    special(8001, shelfOf('风车单车行')[0]!, 'wrench', 68, {
      name: '全车保养 一次 约四十分钟', kind: 'service', unit: '次',
      about: ['洗车、调变速、上油、检查刹车。老梁亲手做，做完骑一圈再还给你。', '下单以后我们打电话约时间，也可以直接推过来。'],
      asks: [
        { title: '联系手机', key: 'mobile', require: true }, { title: '预约日期', key: 'date', require: true }, { title: '车子的样子', key: 'image', require: false },
      ],
    }),
    special(8002, shelfOf('拾光书屋')[0]!, 'ticket', 19.9, {
      name: '深夜读书会 电子票 周五晚八点', kind: 'secret', unit: '张', refundable: false,
      about: ['一张长桌，十二个座位，每人带一段想念给别人听的话。', '付款以后马上给出入场码，到门口报给阿青就好。'],
    }),
  ]
}
