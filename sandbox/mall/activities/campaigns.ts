// Goods that sell for less in an activity. Which ones take part is settled when the world begins; what is left follows from the orders.
import type { ActivityGoods } from '@/api/mall/activities'
import type { ProductDetail, ProductSku } from '@/api/mall/shared'
import { sum, yuan } from '../../core/amounts'
import { chance, shuffled, slice, type World } from '../../core/world'
import { priceOf, productsForSale, stockOf } from '../../trade/products'
import {
  deny,
  isUnderWay,
  piecesIn,
  productBy,
  refundsOf,
  trade,
  type Activity,
  type Product,
  type Sku,
  type Stage,
} from '../../trade/records'
import { productDetail, productShow, toSku } from '../shopping/as-sent'

export type Kind = 1 | 2 | 3 | 4

export interface Campaign {
  id: number
  kind: Kind
  product: number
  /** Of the ordinary price. */
  part: number
  /** Pieces on offer. */
  stock: number
  /** Most that one buyer may take. */
  most: number
}

interface Plan {
  count: number
  from: number
  part: number
  most: number
}

/** Ids of different kinds lie far apart, and far from those of goods. */
const plans: Record<Kind, Plan> = {
  1: { count: 45, from: 20_000, part: 0.5, most: 2 },
  2: { count: 15, from: 50_000, part: 0.75, most: 5 },
  3: { count: 8, from: 60_000, part: 0.3, most: 1 },
  4: { count: 24, from: 40_000, part: 0.65, most: 5 },
}

function choose(world: World, kind: Kind): Campaign[] {
  const { count, from, part, most } = plans[kind]
  const goods = productsForSale(world).filter(
    (product) => !product.station && product.kind === 'goods' && stockOf(product) > 12,
  )
  return shuffled(goods, ({ name }) => `${name} activity ${kind}`)
    .slice(0, count)
    .map(({ id, name }, at) => ({
      id: from + at + 1,
      kind,
      product: id,
      part: part + chance(`${name} cheaper`) * 0.15,
      stock: 20 + Math.floor(chance(`${name} left`) * 80),
      most,
    }))
}

export const campaigns = slice((world) => ([1, 2, 3, 4] as const).flatMap((kind) => choose(world, kind)))
/** Those whose goods can still be seen. */
export const campaignsOf = (world: World, kind: Kind) => {
  const shown = new Set(productsForSale(world).map(({ id }) => id))
  return campaigns(world).filter((one) => one.kind === kind && shown.has(one.product))
}

export function campaignBy(world: World, kind: Kind, id: unknown) {
  const found = campaigns(world).find((one) => one.kind === kind && one.id === Number(id))
  if (!found) throw deny('活动已结束')
  return found
}

/** The goods behind an activity. Whatever is none counts as goods itself. */
export const goodsOf = (world: World, kind: Kind, id: number) =>
  campaigns(world).find((one) => one.kind === kind && one.id === id)?.product ?? id

/** Whole 元, or 9 角 for what is cheap. */
export function priceIn({ part }: Campaign, ordinary: number) {
  const price = ordinary * part
  return price < 20 ? Math.floor(price) + 0.9 : Math.floor(price)
}
export const lowestPrice = (world: World, campaign: Campaign) =>
  priceIn(campaign, priceOf(productBy(world, campaign.product)))

const lost: readonly Stage[] = ['closed', 'refunded', 'lapsed']

/** Pieces that were ordered in an activity, by everybody or one buyer, and not given back: what is asked back may still stay. */
export function ordered(
  world: World,
  { kind, id }: Pick<Activity, 'kind' | 'id'>,
  { since = 0, buyer }: { since?: number; buyer?: string } = {},
) {
  const fits = trade(world).orders.filter(
    ({ activity, stage, history, buyer: by }) =>
      activity?.kind === kind &&
      activity.id === id &&
      !lost.includes(stage) &&
      history[0]!.at >= since &&
      (!buyer || by === buyer),
  )
  const asked = fits.flatMap((order) => refundsOf(world, order).filter(isUnderWay))
  return piecesIn(asked.flatMap(({ lines }) => lines)) + sum(fits.flatMap(({ lines }) => lines.map(({ open }) => open)))
}

/** How many pieces a buyer may still take, and a refusal when there are none. */
export function quotaOf(world: World, campaign: Campaign, buyer: string, since?: number) {
  const left = campaign.most - ordered(world, campaign, { since, buyer })
  if (left <= 0) throw deny(`活动期间最多购买${campaign.most}件，您已买满`)
  return left
}

/** The description as one text. */
export const asText = ({ about, pictures }: Product) => ({
  type: 0,
  detail_text: '',
  detail_images: [],
  content: [...about.map((line) => `<p>${line}</p>`), ...pictures.map((src) => `<img src="${src}">`)].join(''),
})

interface Shown {
  price: (sku: Sku) => number
  /** What the activity has left. */
  left: number
  more?: (sku: Sku) => Partial<ProductSku>
}

/** The goods as the page of their activity gets them. */
export function activityGoods(
  world: World,
  product: Product,
  viewer: string | undefined,
  { price, left, more }: Shown,
): ActivityGoods & Pick<ProductDetail, 'delivery_way'> {
  const { guarantee, ...show } = productShow(world, product, viewer)
  return {
    ...productDetail(world, product, viewer),
    ...show,
    guaranteeTemplate: guarantee,
    old_product_id: product.id,
    sku: Object.fromEntries(
      product.skus.map((sku) => [
        sku.values.join(','),
        { ...toSku(sku), price: yuan(price(sku)), stock: Math.min(sku.stock, left), ...more?.(sku) },
      ]),
    ),
    priceName: '分享赚',
    max_extension: yuan(Math.floor(priceOf(product) * 0.05)),
    min_extension: yuan(Math.floor(priceOf(product) * 0.02)),
  }
}
