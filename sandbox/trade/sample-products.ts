// The goods of the sample world as their stores sell them.
import type { ZoneType } from '@/api/mall/shared'
import { cents } from '../core/amounts'
import { chance, day } from '../core/world'
import { sampleGoods, type Goods } from '../world/goods'
import { media, picture } from '../world/pictures'
import { sampleShops } from '../world/shops'
import { gainsIn, noGains } from './gains'
import type { Product } from './records'
import { freightOf, ownStation } from './sample-stores'

/** A few of every store lie in the zones, where buying earns more than the goods. */
function zoneOf(name: string): ZoneType {
  const at = chance(`${name} zone`)
  return at < 0.08 ? 'hot' : at < 0.16 ? 'premium' : at < 0.22 ? 'exchange' : 'general'
}

/** Clips of goods that are better seen in motion. */
const clips: Record<string, string> = {
  '招牌红烧牛肉面 大块牛腱': 'steaming-bowl.mp4',
  '三分钟速开帐篷 双人': 'camping.mp4',
  '牛骨磨牙棒 大中小': 'dog-face.mp4',
}

function toProduct(
  { product_id: id, mer_id: store, price, original_price, stock, skus, ...goods }: Goods,
  now: number,
): Product {
  const zone = zoneOf(goods.name)
  const single = { values: [], price, original_price, stock, picture: goods.pictures[0]! }
  return {
    ...goods,
    id,
    store,
    station: 0,
    origin: 0,
    zone,
    kind: 'goods',
    asks: [],
    freight: freightOf(goods.category, price),
    ways: goods.category === '本地美食' ? ['pickup', 'express'] : ['express', 'pickup'],
    least: 0,
    most: 0,
    refundable: true,
    video: clips[goods.name] ? media(clips[goods.name]!) : '',
    shown: true,
    review: 'approved',
    refusal: '',
    recycled: false,
    deleted: false,
    good: goods.sales > 1500,
    created_at: now - Math.round(20 + 400 * chance(`${goods.name} since`)) * day,
    skus: (skus.length ? skus : [single]).map((sku, at) => {
      const prices = {
        price: sku.price,
        cost: cents(sku.price * 0.6),
        // Points pay for up to half of it.
        more: zone === 'exchange' ? { min_payment_amount: cents(sku.price - Math.floor(sku.price / 2)) } : undefined,
      }
      return { ...sku, unique: `${id}-${at}`, ...prices, ...gainsIn(zone, prices) }
    }),
  }
}

/** What the post station keeps on its own shelf. */
const kept = ['竹浆本色抽纸', '老式洗衣皂', '洗碗海绵', '软毛扫把簸箕', '植物洗衣液', '藤编收纳筐']
const atStation = (product: Product, at: number): Product => {
  const id = 9001 + at
  return {
    ...structuredClone(product),
    id,
    station: ownStation,
    origin: product.id,
    zone: 'welfare',
    ways: ['pickup', 'express'],
    sales: Math.round(product.sales / 100),
    skus: product.skus.map((sku, n) => ({
      ...sku,
      unique: `${id}-${n}`,
      stock: Math.min(sku.stock, 24),
      ...noGains,
    })),
  }
}

/** What no parcel brings: made from the goods of a store that it goes with. */
function special(id: number, from: Product, image: string, price: number, more: Partial<Product>): Product {
  const [sku] = from.skus as [Product['skus'][number]]
  const pictures = ['', '-2', '-3'].map((shot) => picture(`goods/${image}${shot}.svg`))
  return {
    ...from,
    id,
    specs: [],
    zone: 'general',
    ways: ['express'],
    freight: 1,
    tags: ['售后无忧'],
    pictures,
    sales: 86,
    ...more,
    skus: [
      {
        ...sku,
        unique: `${id}-0`,
        values: [],
        price,
        original_price: cents(price * 1.3),
        stock: 99,
        picture: pictures[0]!,
        ...noGains,
      },
    ],
  }
}

/** What stores do for people. */
const services: [store: string, image: string, price: number, name: string, ...about: string[]][] = [
  [
    '风车单车行',
    'wrench',
    68,
    '单车全车保养 约四十分钟',
    '洗车、调变速、上油、检查刹车。老梁亲手做，做完骑一圈再还给你。',
  ],
  [
    '老周皮具',
    'mans-shoe',
    60,
    '修鞋 换底补线 一双',
    '磨平的底、松开的线、掉了的跟，都能修。皮鞋顺便上一遍油。',
    '小毛病当天取，换底要三天。',
  ],
  [
    '晚安家纺',
    'basket',
    45,
    '洗衣 连被子 上门取送 一袋',
    '衣服、床单、被子，装得下的都算一袋。洗净、烘干、叠好，第二天晚上送回来。',
  ],
  ['南风制衣', 'sewing-needle', 25, '改衣 改长短或收腰 一件', '别处买的也改。带上要配的那双鞋来，长短才准。'],
  [
    '光年数码',
    'mobile-phone',
    129,
    '修手机 换屏或换电池',
    '先检测，再报价，修不好不收钱。数据一点不动，你可以坐在旁边看着修。',
  ],
  [
    '毛孩子补给站',
    'bathtub',
    88,
    '猫狗洗澡 小型犬也行 一次',
    '水温三十八度，吹风用静音的那一档。剪指甲、清耳朵都在里面。',
  ],
]

/** Goods that can't be bought, so that each of a merchant's lists holds some. */
const unsold: [name: string, state: Partial<Product>, stock?: number][] = [
  ['下一季的新货', { review: 'waiting' }],
  ['礼盒装 年节限定', { review: 'waiting' }],
  ['试用装 三小份', { review: 'refused', refusal: '主图有联系方式，请更换后再提交。' }],
  ['去年的老款', { shown: false }],
  ['展厅样品 九成新', { shown: false }],
  ['已停产的颜色', { shown: false, recycled: true }],
  ['最后一批', {}, 0],
]

const offSale = (shelf: Product[], from: number) =>
  unsold.map(([name, state, stock], at): Product => {
    const product = shelf[at + 1]!
    return {
      ...structuredClone(product),
      id: from + at,
      name: `${product.name.split(' ')[0]} ${name}`,
      sales: 0,
      good: false,
      ...state,
      skus: product.skus.map((sku, n) => ({ ...sku, unique: `${from + at}-${n}`, stock: stock ?? sku.stock })),
    }
  })

export function sampleProducts(now: number) {
  const products = sampleGoods.map((goods) => toProduct(goods, now))
  const shelfOf = (name: string) =>
    products.filter(({ store }) => store === sampleShops.find((shop) => shop.name === name)!.mer_id)
  return [
    ...products,
    ...kept.map((beginning) => products.find(({ name }) => name.startsWith(beginning))!).map(atStation),
    ...offSale(shelfOf('禾木生活馆'), 9101),
    ...offSale(shelfOf('山行者户外'), 9201),
    ...offSale(shelfOf('禾木生活馆').slice(0, 8).map(atStation), 9301),
    ...services.map(([store, image, price, name, ...about], at) =>
      special(8001 + at, shelfOf(store)[0]!, image, price, {
        name,
        kind: 'service',
        unit: '次',
        ways: ['express', 'pickup'],
        about: [...about, '下单以后我们打电话约时间。'],
        asks: [
          { title: '联系手机', key: 'mobile', require: true },
          { title: '预约日期', key: 'date', require: true },
          { title: '先拍张照片', key: 'image', require: false },
        ],
      }),
    ),
    special(8101, shelfOf('拾光书屋')[0]!, 'ticket', 19.9, {
      name: '深夜读书会 电子票 周五晚八点',
      kind: 'secret',
      unit: '张',
      refundable: false,
      about: ['一张长桌，十二个座位，每人带一段想念给别人听的话。', '付款以后马上给出入场码，到门口报给阿青就好。'],
    }),
  ]
}
