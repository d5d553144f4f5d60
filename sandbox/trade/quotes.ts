// What a choice of goods costs. The sum that the buyer has seen is the sum that is paid: an order is made from a quote.
import { randomUUID } from 'node:crypto'
import type { ProductKind } from '@/api/mall/shared'
import type { MallAddress } from '@/api/mall/user'
import { amountOf, cents, spread, sum } from '../core/amounts'
import type { World } from '../core/world'
import { covers, isMember, isUsable } from './coupons'
import { freightPrice, reaches } from './freights'
import { checkOpen, isForSale, skuOf } from './products'
import {
  deny,
  offerBy,
  productBy,
  storeBy,
  trade,
  type Activity,
  type CartLine,
  type Coupon,
  type Product,
  type Reductions,
  type Sku,
  type Store,
  type Way,
} from './records'
import { balanceOf } from './wallets'

/** What the buyer asks for. */
export interface Wish {
  lines: Pick<CartLine, 'id' | 'product' | 'sku' | 'number' | 'activity'>[]
  address?: MallAddress
  /** Stores whose goods the buyer fetches. */
  pickup?: number[]
  /** Ids of coupons by store, those of the platform under 0. Where a store is missing the best one is taken. */
  coupons?: Record<number, number[]>
  points?: boolean
  exchange_points?: number
  /** The post station that buys stock. */
  buys_for?: number
}

export interface QuotedLine {
  cart: number
  product: Product
  sku: Sku
  number: number
  /** Of one piece. */
  price: number
  terms: Terms
  off: Reductions
  /** For all pieces, with everything taken off. */
  left: number
  /** Of `left`, what is paid later. */
  later: number
  activity?: Activity
  /** The goods don't get to the address. */
  unreachable: boolean
}

/** The part of one seller. It becomes an order of its own. */
export interface QuotedOrder {
  store: Store
  station: number
  lines: QuotedLine[]
  way: Way
  ways: Way[]
  freight: number
  /** To pay now. */
  amount: number
  balance?: { amount: number; from: number; until: number }
}

export interface Price {
  orders: QuotedOrder[]
  /** 'apart': one store's goods have no way in common, and can't be one order. */
  status: 'ready' | 'apart' | 'no address' | 'unreachable'
  /** Coupons that are applied, and those that could be; the others don't fit. */
  chosen: Coupon[]
  fitting: Coupon[]
  amount: number
  /** Points that it takes, and the most exchange points that it could take. */
  points: number
  exchange_points: number
  most_exchange_points: number
}

export interface Quote extends Price {
  key: string
  buyer: string
  wish: Wish
  /** The payment group that was made from it. */
  group?: number
}

// Activities

/** How goods are sold in an activity, for one piece. */
export interface Terms {
  price: number
  /** Pieces that the activity has left. */
  stock: number
  /** Most that one buyer may take. */
  most?: number
  /** Paid first; the rest in a window of its own. */
  deposit?: { price: number; from: number; until: number }
}

type TermsOf = (world: World, activity: Activity, sku: Sku, buyer: string) => Terms
type GoodsOf = (world: World, id: number) => number
const activities = new Map<ProductKind, { terms: TermsOf; goods: GoodsOf }>()

/** Registers how a kind of activity sells: `terms` refuses what it doesn't allow, `goods` finds the product behind an activity's id. */
export const sellBy = (kind: ProductKind, terms: TermsOf, goods: GoodsOf = (_, id) => id) => {
  activities.set(kind, { terms, goods })
}
export const goodsBehind = (world: World, { kind, id }: Activity) => activities.get(kind)?.goods(world, id) ?? id

export const takesCoupons = ({ buys_for }: Wish, activity?: Activity) => !buys_for && (!activity || activity.kind === 2)

// Prices

/** 100 points are worth 1 元, and pay for a tenth of ordinary goods. */
export const pointsPerYuan = 100
export const mostPaidByPoints = (price: number) => cents(price * 0.1)
export const memberPrice = (price: number) => cents(price * 0.95)
/** What post stations pay for the goods of their store. */
export const stationPrice = (price: number) => cents(price * 0.8)

function termsOf(world: World, buyer: string, activity: Activity | undefined, product: Product, sku: Sku): Terms {
  const terms = activity && activities.get(activity.kind)?.terms(world, activity, sku, buyer)
  if (terms) return { ...terms, stock: Math.min(terms.stock, sku.stock) }
  return { price: sku.price, stock: sku.stock, most: product.most || undefined }
}

/** A line that can be bought as it stands, or the reason why not. */
export function checkLine(world: World, buyer: string, line: Wish['lines'][number]) {
  const product = productBy(world, line.product)
  const sku = skuOf(product, line.sku)
  checkOpen(world, product)
  if (!isForSale(world, product) || !sku) throw deny(`${product.name}已下架`)
  const terms = termsOf(world, buyer, line.activity, product, sku)
  if (!Number.isInteger(line.number) || line.number < 1) throw deny('购买个数不能为0！')
  if (line.number > terms.stock) throw deny(`${product.name}库存不足`)
  if (line.number < product.least) throw deny(`单次购买件数不能少于${product.least}件！`)
  if (terms.most && line.number > terms.most) throw deny(`单次购买件数不能超过${terms.most}件！`)
  return { product, sku, terms }
}

const worth = ({ price, number, off }: QuotedLine) => cents(price * number - sum(Object.values(off)))

/** Takes an amount off lines, by their worth, and never more than they have left. */
function takeOff(lines: QuotedLine[], what: keyof Reductions, amount: number) {
  const worths = lines.map(worth)
  const parts = spread(Math.min(amount, sum(worths)), worths)
  lines.forEach((line, at) => {
    line.off[what] = cents(line.off[what] + parts[at]!)
  })
  return sum(parts)
}

/** One coupon for each store and one of the platform, each on the goods that it covers. */
function applyCoupons(world: World, buyer: string, wish: Wish, lines: QuotedLine[]) {
  const offerOf = (coupon: Coupon) => offerBy(world, coupon.offer)
  const covered = (coupon: Coupon) => lines.filter((line) => covers(offerOf(coupon), line.product))
  const fitting = trade(world).coupons.filter((coupon) => {
    if (coupon.holder !== buyer || !isUsable(world, coupon)) return false
    const goods = covered(coupon)
    return goods.length > 0 && sum(goods.map(({ price, number }) => price * number)) >= offerOf(coupon).from
  })
  const stores = [...new Set(fitting.map((coupon) => offerOf(coupon).store))].sort((one, other) => other - one)
  const chosen = stores.flatMap((store) => {
    const choice = fitting.filter((coupon) => offerOf(coupon).store === store)
    const wanted = wish.coupons?.[store]
    const coupon = wanted
      ? // The one that was tapped last.
        wanted.flatMap((id) => choice.find((coupon) => coupon.id === Number(id)) ?? []).at(-1)
      : choice.reduce((best, other) => (offerOf(other).amount > offerOf(best).amount ? other : best))
    if (coupon) takeOff(covered(coupon), store ? 'coupon' : 'platform_coupon', offerOf(coupon).amount)
    return coupon ?? []
  })
  return { chosen, fitting }
}

function toOrder(wish: Wish, store: Store, station: number, lines: QuotedLine[]): QuotedOrder {
  const ways = store.ways.filter((way) => lines.every(({ product }) => product.ways.includes(way)))
  const wants = wish.pickup?.map(Number).includes(store.id) ? 'pickup' : 'express'
  const way = ways.includes(wants) ? wants : (ways[0] ?? 'express')
  const goods = sum(lines.map(({ price, number }) => price * number))
  const place = wish.address?.area.map(({ id }) => id) ?? []
  // One parcel takes it all, so the dearest freight counts.
  let freight = 0
  for (const template of way === 'express' ? store.freights : []) {
    const sent = lines.filter(({ product }) => product.kind === 'goods' && product.freight === template.id)
    for (const line of sent) line.unreachable = !reaches(template, place)
    const total = (of: (line: QuotedLine) => unknown) =>
      sent.reduce((all, line) => all + line.number * (Number(of(line)) || 0), 0)
    const measures = {
      pieces: total(() => 1),
      weight: total(({ sku }) => sku.more?.weight),
      volume: total(({ sku }) => sku.more?.volume),
    }
    if (sent.length) freight = Math.max(freight, freightPrice(template, { place, amount: goods, ...measures }))
  }
  const later = sum(lines.map((line) => line.later))
  const amount = cents(sum(lines.map(({ left }) => left)) - later)
  const { deposit } = lines.find(({ terms }) => terms.deposit)?.terms ?? {}
  // What is paid in two parts carries its freight in the second.
  const balance = deposit && { amount: cents(later + freight), from: deposit.from, until: deposit.until }
  return { store, station, lines, way, ways, freight, balance, amount: balance ? amount : cents(amount + freight) }
}

/** What a choice costs by now. */
export function price(world: World, buyer: string, wish: Wish): Price {
  if (!wish.lines.length) throw deny('请选择要购买的商品')
  const lines = wish.lines.map((line): QuotedLine => {
    const { product, sku, terms } = checkLine(world, buyer, line)
    const price = wish.buys_for ? stationPrice(terms.price) : terms.price
    const isCheaper = !line.activity && !wish.buys_for && isMember(world, buyer)
    const member = isCheaper ? cents((price - memberPrice(price)) * line.number) : 0
    return {
      cart: line.id,
      product,
      sku,
      number: line.number,
      price,
      terms,
      activity: line.activity,
      unreachable: false,
      off: { member, coupon: 0, platform_coupon: 0, points: 0, exchange_points: 0, seller: 0 },
      left: 0,
      later: 0,
    }
  })
  // The same goods in two lines share one stock.
  for (const { sku, product } of lines) {
    if (sum(lines.filter((line) => line.sku === sku).map(({ number }) => number)) > sku.stock)
      throw deny(`${product.name}库存不足`)
  }

  // Activities and whoever buys for a post station have prices without anything taken off. Coupons hold for presells all the same.
  const ordinary = lines.filter(({ activity }) => !activity && !wish.buys_for)
  const { chosen, fitting } = applyCoupons(
    world,
    buyer,
    wish,
    lines.filter(({ activity }) => takesCoupons(wish, activity)),
  )

  const mostPoints = sum(ordinary.map((line) => Math.min(worth(line), mostPaidByPoints(line.price) * line.number)))
  const byPoints = wish.points ? Math.min(mostPoints, Math.floor(balanceOf(world, buyer, 'points')) / pointsPerYuan) : 0
  const points = Math.round(takeOff(ordinary, 'points', cents(byPoints)) * pointsPerYuan)

  const exchangeable = ordinary.filter(({ sku }) => sku.exchange_points)
  const most_exchange_points = Math.floor(
    sum(exchangeable.map((line) => Math.min(worth(line), line.sku.exchange_points * line.number))),
  )
  const wanted = Math.floor(
    Math.min(wish.exchange_points ?? 0, most_exchange_points, balanceOf(world, buyer, 'exchange points')),
  )
  const exchange_points = takeOff(exchangeable, 'exchange_points', Math.max(0, wanted))

  for (const line of lines) {
    line.left = worth(line)
    if (line.terms.deposit) line.later = Math.max(0, cents(line.left - line.terms.deposit.price * line.number))
  }
  const sellers = new Map<string, QuotedLine[]>()
  for (const line of lines) {
    const seller = `${line.product.store} ${line.product.station}`
    sellers.set(seller, [...(sellers.get(seller) ?? []), line])
  }
  const orders = [...sellers.values()].map((own) => {
    const { store, station } = own[0]!.product
    return toOrder(wish, storeBy(world, store), station, own)
  })

  const needsAddress = orders.some(
    ({ way, lines: own }) => way === 'express' && own.some(({ product }) => product.kind === 'goods'),
  )
  const statuses = [
    [orders.some(({ ways }) => !ways.length), 'apart'],
    [needsAddress && !wish.address, 'no address'],
    [lines.some(({ unreachable }) => unreachable), 'unreachable'],
  ] as const
  return {
    orders,
    chosen,
    fitting,
    points,
    exchange_points,
    most_exchange_points,
    status: statuses.find(([holds]) => holds)?.[1] ?? 'ready',
    amount: amountOf(orders),
  }
}

/** Prices a choice and remembers it under its key, so that it can be ordered. */
export function quote(world: World, buyer: string, wish: Wish): Quote {
  const made = { ...price(world, buyer, wish), key: randomUUID(), buyer, wish }
  trade(world).quotes.set(made.key, made)
  return made
}
