// What the mall's trade knows: one record of each thing, for buyers, stores, post stations and salesmen alike.
//
// Look at records here, change them through the rules in the files beside this one. People are named by their `user_code`,
// amounts are 元, moments are milliseconds.
import type { CheckoutExtendField } from '@/api/mall/checkout'
import type { FreightTemplate, MerchantProduct, MerchantSku } from '@/api/mall/merchant-goods'
import type { ProductKind, ZoneType } from '@/api/mall/shared'
import type { InvoiceTitle } from '@/api/mall/user'
import { refuse } from '../core/server'
import { slice, timeText, type World } from '../core/world'
import type { Goods, Sku as GoodsSku } from '../world/goods'
import type { Shop } from '../world/shops'
import { tell } from './hooks'
import type { Quote } from './quotes'
import { sampleOffers } from './sample-offers'
import { sampleProducts } from './sample-products'
import { sampleStations, sampleStores } from './sample-stores'
import type { StoreSettings } from './store-settings'

// What is sold

export interface Sku extends GoodsSku {
  /** Stays the same when its values are renamed. */
  unique: string
  cost: number
  /** What a buyer gains with each piece: consumption points, exchange coupons. */
  points: number
  tickets: number
  /** The most exchange points that can pay for one piece. */
  exchange_points: number
  /** Awards and measures, as the seller's price forms hold them. */
  more?: Partial<MerchantSku>
}

export interface Product extends Omit<Goods, 'product_id' | 'mer_id' | 'price' | 'original_price' | 'stock' | 'skus'> {
  id: number
  store: number
  /** The post station that sells it, or 0, and the store's product that it was bought as. */
  station: number
  origin: number
  /** One at least; without specifications its values are empty. */
  skus: Sku[]
  zone: ZoneType
  /** 'service' is rendered at the store, 'secret' handed over at the payment. */
  kind: 'goods' | 'service' | 'secret'
  /** What the store wants to know with the order. */
  asks: Omit<CheckoutExtendField, 'value'>[]
  /** One of the store's freight templates. */
  freight: number
  ways: Way[]
  /** Pieces in one purchase; 0 for no limit. */
  least: number
  most: number
  refundable: boolean
  /** The first picture is its cover. */
  video: string
  /** On the shelf. Buyers see it once it is approved, too. */
  shown: boolean
  review: 'waiting' | 'approved' | 'refused'
  refusal: string
  recycled: boolean
  /** For good. Old orders still know it. */
  deleted: boolean
  /** Recommended by its store. */
  good: boolean
  /** Of a post station: others may buy it as their stock. */
  offered?: boolean
  /** What only the seller's editor knows, as it writes it. */
  more?: Partial<MerchantProduct>
  created_at: number
}

/** How goods reach the buyer. */
export type Way = 'express' | 'pickup'

export interface CartLine {
  id: number
  buyer: string
  product: number
  /** `unique` of the SKU. */
  sku: string
  number: number
  /** Bought at once: it is in no cart, but can be ordered. */
  at_once: boolean
  activity?: Activity
}

/** A purchase under the terms of a marketing activity. */
export interface Activity {
  kind: ProductKind
  id: number
  /** Of a group buy: the group that the buyer joins. */
  group?: number
}

// Orders

export interface Receiver {
  name: string
  phone: string
  province: string
  city: string
  /** All of it, as one line. */
  address: string
}

/** What one checkout has to pay: the orders of one or more stores. Its bill is `mall-ID`. */
export interface Group {
  id: number
  sn: string
  buyer: string
  amount: number
  state: 'open' | 'paid' | 'closed'
  made_at: number
  lapses_at: number
  paid_at?: number
}

export type Stage =
  | 'unpaid'
  | 'filling'
  | 'balance due'
  | 'to ship'
  | 'on its way'
  | 'received'
  | 'finished'
  /** Never paid; all pieces refunded; the balance of a presell not paid in time. */
  | 'closed'
  | 'refunded'
  | 'lapsed'

/** What was taken off a price, by what for. */
export interface Reductions {
  member: number
  coupon: number
  platform_coupon: number
  points: number
  exchange_points: number
  /** Changed by hand before the payment; below 0 it became dearer. */
  seller: number
}

export interface OrderLine {
  id: number
  product: number
  sku: string
  /** The goods as they were when they were ordered. */
  name: string
  picture: string
  values: string[]
  price: number
  original_price: number
  number: number
  /** Pieces that are in no refund. */
  open: number
  /** Pieces that have left the seller, at the store or by parcel, and aren't on their way back. */
  delivered: number
  off: Reductions
  /** For all pieces, with everything taken off; without freight. */
  paid: number
  /** What each piece brings its buyer, whatever the goods cost by then. */
  points: number
  tickets: number
  activity?: Activity
  refundable: boolean
  reviewed: boolean
}

export interface Parcel {
  /** 1 parcel, 2 the store's courier, 3 nothing to send, 4 electronic waybill, 5 same city, 6 a secret. */
  type: 1 | 2 | 3 | 4 | 5 | 6
  /** Company and number; courier and phone; or the secret as the number. */
  name: string
  number: string
  remark: string
  sent_at: number
}

export interface Order {
  id: number
  sn: string
  group: number
  buyer: string
  store: number
  /** The post station that sold it, or 0. */
  station: number
  /** The post station that buys stock with it, or 0. */
  buys_for: number
  stage: Stage
  /** When it came to each stage. */
  history: { stage: Stage; at: number }[]
  kind: Product['kind']
  way: Way
  receiver?: Receiver
  zone: ZoneType
  activity?: Activity
  lines: OrderLine[]
  freight: number
  /** All of it, whether paid at once or in two parts. */
  amount: number
  /** The second part of a presell, with its window. Its bill is `mall-ID` of the order. */
  balance?: { amount: number; from: number; until: number; paid_at?: number }
  /** Points spent: ordinary ones, exchange points. */
  points: number
  exchange_points: number
  parcels: Parcel[]
  /** Shown at the store when the goods are picked up, and what was handed over each time. */
  code: string
  pickups: { at: number; lines: { line: number; number: number }[] }[]
  /** Notes of the buyer and of the seller. */
  note: string
  remark: string
  /** Answers to what the store wants to know, by its question. */
  answers: Record<string, string | string[]>
  /** An invoice has been asked for. */
  invoice?: { title: InvoiceTitle; asked_at: number }
  /** The buyer has taken it off the list. */
  hidden: boolean
}

export type RefundState = 'under review' | 'send back' | 'on its way back' | 'paid' | 'refused' | 'withdrawn'

export interface Refund {
  id: number
  sn: string
  order: number
  buyer: string
  state: RefundState
  history: { state: RefundState; at: number }[]
  by: 'buyer' | 'seller'
  /** Goods come back first; else it is money only. */
  goods_back: boolean
  /** Less money than the pieces are worth, such as for a scratch: they stay sold. */
  keeps_goods: boolean
  /** With what the pieces cost; of those that stay sold, once it is paid, only what is given back. */
  lines: { line: number; number: number; worth: number }[]
  amount: number
  reason: string
  note: string
  pictures: string[]
  /** Why it was refused. */
  refusal: string
  /** The seller's own note. */
  remark: string
  /** Where the goods go back to, and the parcel that brings them. */
  return_to?: { name: string; phone: string; address: string }
  parcel?: { company: string; number: string; phone: string; note: string; pictures: string[]; sent_at: number }
  /** The buyer has taken it off the list. */
  hidden: boolean
}

// Money and coupons

export type Money =
  | 'yuan'
  | 'points'
  | 'exchange points'
  | 'rice grains'
  | 'exchange coupons'
  /** What may be exchanged into rice grains, in yuan, and the value of what somebody has bought, sold and recommended. */
  | 'credit'
  | 'contribution'
  | `points of store ${number}`
  | `exit points of store ${number}`

/** People are accounts by their `user_code`; stores and post stations have accounts of their own. */
export type Account = string | `store ${number}` | `station ${number}`

export interface Entry {
  id: number
  account: Account
  money: Money
  /** Below 0: it went out. */
  amount: number
  balance: number
  /** What for, as people read it. */
  title: string
  note: string
  /** Names the cause, such as "order 30012 finished". The same cause counts once. */
  cause: string
  at: number
}

export interface Offer {
  id: number
  title: string
  /** 0 for the platform. */
  store: number
  amount: number
  /** From which price on; 0 for any. */
  from: number
  /** What it is for: everything of the store or platform, some goods, a category or some stores. */
  products?: number[]
  category?: string
  /** Of several stores, bought from together. */
  stores?: number[]
  /** Days from the taking. */
  days: number
  left: number
  members_only: boolean
  created_at: number
}

export interface Coupon {
  id: number
  offer: number
  holder: string
  from: number
  until: number
  /** The payment group that it is held for, and when that was paid. */
  group?: number
  used_at?: number
}

// Sellers

export type StaffRight = 'orders' | 'write-off' | 'goods'

/** Number 1 is always there, and costs nothing. */
export interface Freight extends FreightTemplate {
  id: number
}

export interface Store extends Omit<Shop, 'mer_id' | 'owner'> {
  id: number
  owner: string
  /** The owner has every right without being listed. */
  staff: { person: string; rights: StaffRight[] }[]
  freights: Freight[]
  ways: Way[]
  open: boolean
  /** Run by the mall itself. */
  own: boolean
  /** Shares its gain with those who help to sell. */
  shares: boolean
  /** In percent; above 0 it sets the cost of ordinary goods. */
  channel_ratio: number
  opened_at: number
  /** Who brought the store in. */
  salesman?: string
  /** "旗舰店", "专营店" or "自营". */
  type: string
  settings: StoreSettings
}

export interface Station {
  id: number
  store: number
  name: string
  logo: string
  manager: string
  /** Who is in charge, for buyers to ask for. */
  person: string
  phone: string
  address: string
  longitude: number
  latitude: number
  open: boolean
  /** 1 Monday to 7 Sunday. */
  days: number[]
  /** "08:30:00-22:00:00" */
  hours: string
}

/** All of it. What others want to add to it at the start hooks on by `when('opened', …)`. */
export const trade = slice(
  (world) => ({
    stores: sampleStores(world.now()),
    stations: sampleStations(),
    products: sampleProducts(world.now()),
    cart: [] as CartLine[],
    quotes: new Map<string, Quote>(),
    groups: [] as Group[],
    orders: [] as Order[],
    refunds: [] as Refund[],
    offers: sampleOffers(world.now()),
    coupons: [] as Coupon[],
    ledger: [] as Entry[],
    /** Paid memberships. */
    memberships: [] as { person: string; from: number; until: number }[],
    lastId: 30_000,
  }),
  (world) => {
    tell('opened', world, undefined)
    world.catchUp()
  },
)

/** One counter for whatever can be paid or named by a number alone, so that no two things share one. */
export const newId = (world: World) => (trade(world).lastId += 1)
/** The long number that people read. */
export const newSn = (world: World, id: number) => `${timeText(world.now()).replace(/\D/g, '')}${id}`

/** A refusal, with its reason for the user. */
export const deny = (reason: string) => refuse(400, reason)

/** The record that a request names, or a refusal. */
export function byId<Item extends { id: number }>(all: readonly Item[], id: unknown, missing: string) {
  const wanted = Number(id)
  const found = all.find((one) => one.id === wanted)
  if (!found) throw deny(missing)
  return found
}

export const storeBy = (world: World, id: unknown) => byId(trade(world).stores, id, '店铺不存在')
export const stationBy = (world: World, id: unknown) => byId(trade(world).stations, id, '驿站不存在')
export const productBy = (world: World, id: unknown) => byId(trade(world).products, id, '商品已下架')
export const groupBy = (world: World, id: unknown) => byId(trade(world).groups, id, '订单不存在')
export const orderBy = (world: World, id: unknown) => byId(trade(world).orders, id, '订单不存在')
export const refundBy = (world: World, id: unknown) => byId(trade(world).refunds, id, '售后单不存在')
export const offerBy = (world: World, id: unknown) => byId(trade(world).offers, id, '优惠券不存在')

/** Neither paid nor given up. */
export const isUnderWay = ({ state }: Refund) => ['under review', 'send back', 'on its way back'].includes(state)

/** What an order in each stage counts as. */
const standing: Record<Stage, 'unpaid' | 'paid' | 'sold' | 'given up'> = {
  unpaid: 'unpaid',
  closed: 'unpaid',
  // A group may not fill, and a balance not be paid.
  filling: 'paid',
  'balance due': 'paid',
  'to ship': 'sold',
  'on its way': 'sold',
  received: 'sold',
  finished: 'sold',
  refunded: 'given up',
  lapsed: 'given up',
}

/** Where whatever was paid ends. */
export const lastStages = ['finished', 'refunded', 'lapsed'] as const satisfies Stage[]

/** Pieces in the lines of a cart, an order or a refund. */
export const piecesIn = (lines: readonly { number: number }[]) => lines.reduce((all, { number }) => all + number, 0)

type Staged = Pick<Order, 'stage'>
/** All of it or a deposit, whatever has become of it since. */
export const isPaid = ({ stage }: Staged) => standing[stage] !== 'unpaid'
/** Counts in figures, awards and allowances. */
export const isSold = ({ stage }: Staged) => standing[stage] === 'sold'
/** Given back, or its deposit lost: nothing more comes of it. */
export const isGivenUp = ({ stage }: Staged) => standing[stage] === 'given up'
/** Sold, but what it earns is still to come. */
export const isUnfinished = (order: Staged) => isSold(order) && order.stage !== 'finished'

/** What people have bought and not given back. */
export const boughtBy = (world: World, people: readonly string[]) =>
  trade(world).orders.filter((order) => people.includes(order.buyer) && isSold(order))
export const ordersOf = (world: World, group: Group) => trade(world).orders.filter((order) => order.group === group.id)
export const refundsOf = (world: World, order: Order) =>
  trade(world).refunds.filter((refund) => refund.order === order.id)
/** When an order came to a stage, the last time. */
export const reachedAt = (order: Order, stage: Stage) => order.history.findLast((step) => step.stage === stage)?.at
