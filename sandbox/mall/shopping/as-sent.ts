// Goods and coupons as buyers' pages get them.
import type { ProductShow, ProductStore } from '@/api/mall/products'
import type {
  CouponKind,
  CouponRecord,
  ProductAttribute,
  ProductCard,
  ProductDetail,
  ProductSku,
} from '@/api/mall/shared'
import { cents, yuan } from '../../core/amounts'
import { chance, timeText, type World } from '../../core/world'
import { covers, hasTaken, isMember } from '../../trade/coupons'
import { isFavourite } from '../../trade/favourites'
import { isAlwaysFree } from '../../trade/freights'
import { priceOf, productsForSale, shelfOf, stockOf } from '../../trade/products'
import { memberPrice, mostPaidByPoints } from '../../trade/quotes'
import { offerBy, storeBy, trade, type Coupon, type Offer, type Product, type Sku } from '../../trade/records'
import { goodShare, reviewsOf, type Review } from '../../trade/reviews'
import { promises, type Promised } from '../../world/goods/promises'
import { storeCard } from '../stores/as-sent'
import { postsAbout } from '../community/posts'
import { userOf } from '../users'
import { categoryOf, topOf } from './categories'

/**
 * Turns goods, reviews and coupons from the trade records into the shapes that buyers' pages read,
 * without changing a record. The shapes build on each other: the brief one goes into the card, the
 * card into the detail, and the show page adds the store, the ranking and the posts. Goods are
 * expected to have at least one picture and one SKU, as the first of each is read without a check.
 * Sorting is done on filtered copies, so the order of the records themselves stays as it is. A
 * missing viewer is a guest.
 */
export const wayCodes = { pickup: '1', express: '2' }
export const kindCodes = { goods: 0, service: 1, secret: 2 } as const

/**
 * The joined values, such as "红,L", are also the keys of the `sku` map in `productDetail`, so both
 * have to be joined in the same way.
 */
export const toSku = (sku: Sku): ProductSku => ({
  unique: sku.unique,
  sku: sku.values.join(','),
  image: sku.picture,
  stock: sku.stock,
  price: yuan(sku.price),
  ot_price: yuan(sku.original_price),
  svip_price: yuan(memberPrice(sku.price)),
  ticket: sku.tickets,
  consume_points: sku.points,
  super_integral: sku.exchange_points,
})

/**
 * The same values go out twice, once as plain text and once wrapped in objects.
 */
export const toAttributes = ({ specs }: Product): ProductAttribute[] =>
  specs.map(({ name, values }) => ({
    attr_name: name,
    attr_values: values,
    attr_value: values.map((attr) => ({ attr })),
  }))

/** As small pictures show goods. */
export const toBrief = (product: Product) => ({
  product_id: product.id,
  image: product.pictures[0]!,
  store_name: product.name,
  price: yuan(priceOf(product)),
})

/** What sending it costs. Services and tickets aren't sent, whatever ways to buy them there are. */
const freightOf = (world: World, { store, freight, kind, ways }: Product) =>
  kind === 'goods' && ways.includes('express')
    ? storeBy(world, store).freights.find(({ id }) => id === freight)
    : undefined
/**
 * Goods without a freight, such as services or those without the express way, give 0 and not 1:
 * nothing is sent, so nothing is sent for free.
 */
function isFree(world: World, product: Product) {
  const freight = freightOf(world, product)
  return freight && isAlwaysFree(freight) ? 1 : 0
}
/**
 * Free delivery is told by `delivery_free`, which goes by the freight's terms and not by this tag.
 */
const labelsOf = ({ tags }: Product) => tags.filter((tag) => tag !== '包邮')
/**
 * The mean with one decimal, as text: 5, 4 and 4 stars give 13 / 3, so "4.3". Without reviews it
 * is "5.0", which also avoids dividing by zero.
 */
export const starsOf = (all: Review[]) =>
  all.length ? (all.reduce((sum, { stars }) => sum + stars, 0) / all.length).toFixed(1) : '5.0'

export function productCard(world: World, product: Product): ProductCard {
  const store = storeCard(world, storeBy(world, product.store))
  const reviews = reviewsOf(world, product.id)
  // This has to be exactly the price of one of the SKUs, as the search below compares with `===`
  // and its result is used without a check.
  const price = priceOf(product)
  /** What buyers gain goes with the price that they read. */
  const cheapest = product.skus.find((sku) => sku.price === price)!
  const station = trade(world).stations.find(({ id }) => id === product.station)
  // `issetCoupon` looks only at offers of this very store that have some left; offers that belong
  // to no store don't count.
  return {
    ...toBrief(product),
    product_type: 0,
    activity_id: 0,
    stop_time: 0,
    border_pic: '',
    svip_price: yuan(memberPrice(price)),
    show_svip_info: { show_svip: true, show_svip_price: false },
    stock: stockOf(product),
    rate: starsOf(reviews),
    reply_count: reviews.length,
    issetCoupon: trade(world).offers.some((offer) => offer.store === product.store && offer.left > 0),
    delivery_free: isFree(world, product),
    sc_product_type: 0,
    ticket: cheapest.tickets,
    contribution: 0,
    max_extension: 0,
    zone_type: product.zone,
    mer_id: product.store,
    merchant: store,
    mer_labels_data: labelsOf(product),
    product: {
      max_share_benefit_price: '',
      productAttrValue: { consume_points: cheapest.points, super_integral: cheapest.exchange_points },
    },
    welfare_post_id: product.station,
    welfare_post: station && { id: station.id, mer_id: station.store, name: station.name },
  }
}

export const toReply = (world: World, { person, stars, at, sku, text, pictures, answer }: Review) => ({
  ...userOf(world, person),
  rate: stars,
  create_time: timeText(at),
  sku,
  comment: text,
  pics: pictures,
  merchant_reply_content: answer,
})

export function productDetail(world: World, product: Product, viewer: string | undefined): ProductDetail {
  // The detail is the card with more fields. `show_svip_info` is in both, and the fuller one below
  // replaces the card's because it comes after the spread.
  const card = productCard(world, product)
  const reviews = reviewsOf(world, product.id)
  const price = priceOf(product)
  const is_svip = !!viewer && isMember(world, viewer)
  // With specs, `unique` stays empty because the buyer has yet to choose; without them it is the
  // first SKU's. A `most` of 0 sends a `pay_limit` of 0. `topReply` prefers the first review with
  // pictures, then the first of all, and is undefined when there are none.
  return {
    ...card,
    ot_price: yuan(product.skus[0]!.original_price),
    sales: product.sales,
    unit_name: product.unit,
    cate_id: categoryOf(product),
    slider_image: product.pictures,
    video_link: product.video,
    show_svip_info: {
      show_svip: true,
      show_svip_price: true,
      is_svip,
      save_money: yuan(cents(price - memberPrice(price))),
    },
    unique: product.specs.length ? '' : product.skus[0]!.unique,
    attr: toAttributes(product),
    sku: Object.fromEntries(product.skus.map((sku) => [sku.values.join(','), toSku(sku)])),
    once_min_count: product.least,
    once_max_count: product.most,
    pay_limit: product.most ? 1 : 0,
    type: kindCodes[product.kind],
    sc_product_id: 0,
    delivery_way: product.ways.map((way) => wayCodes[way]),
    isRelation: isFavourite(world, viewer, 'goods', product.id),
    max_integral: mostPaidByPoints(price),
    max_share_benefit_price: '',
    topReply: reviews[0] && toReply(world, reviews.find(({ pictures }) => pictures.length) ?? reviews[0]),
    replayData: { sales: reviews.length, rate: `${goodShare(reviews)}%` },
  }
}

export function storeOf(world: World, product: Pick<Product, 'id' | 'store' | 'station'>): ProductStore {
  const store = storeBy(world, product.store)
  // Leaves out the goods being looked at. The filter also makes a new array, so the sort below
  // can't reorder the one that `shelfOf` gave.
  const others = shelfOf(world, store.id, product.station).filter(({ id }) => id !== product.id)
  return {
    ...storeCard(world, store),
    services_type: store.settings.by_phone ? 1 : 0,
    service_phone: store.phone,
    welfare_post_id: product.station,
    recommend: others
      .sort((one, other) => other.sales - one.sales)
      .slice(0, 6)
      .map(toBrief),
  }
}

/** The best sellers of a category, 0 for all. */
export const ranking = (world: World, top: number) =>
  productsForSale(world)
    .filter((product) => !product.station && (!top || topOf(product) === top))
    .sort((one, other) => other.sales - one.sales)

export function productShow(world: World, product: Product, viewer: string | undefined): ProductShow {
  const store = storeBy(world, product.store)
  const freight = freightOf(world, product)
  const top_pid = topOf(product)
  // `indexOf` compares identity, so `product` has to be the record itself and not a copy. Goods
  // that the ranking leaves out, such as those of a station, give -1 + 1 = 0.
  const place = ranking(world, top_pid).indexOf(product) + 1
  // Place 10 still gets a title and 11 doesn't. The lower bound keeps goods without a place, which
  // have 0, from counting as ranked.
  const isRanked = place > 0 && place <= 10
  return {
    content: {
      type: 0,
      content: '',
      detail_text: product.about.join('\n'),
      detail_images: product.more?.detail_images ?? product.pictures,
    },
    guarantee: product.tags.flatMap((name) => {
      // The cast only quiets the type checker: a tag may have no promise, and then the empty array
      // makes `flatMap` drop it.
      const guarantee_info = promises[name as Promised]
      return guarantee_info ? { guarantee_name: name, guarantee_info, image: store.logo } : []
    }),
    temp: freight && { name: freight.name, info: freight.info },
    params: [
      { name: '品牌', value: store.name },
      { name: '分类', value: `${product.category} / ${product.shelf}` },
      { name: '发货地', value: `深圳市${store.district}` },
      { name: '单位', value: product.unit },
    ],
    merchant: storeOf(world, product),
    spu_id: product.id,
    atmosphere_pic: '',
    community: postsAbout(world, viewer, product.id).map(({ id: community_id, video, pictures: image }) => ({
      community_id,
      is_type: video ? 2 : 1,
      image,
    })),
    top_pid: isRanked ? top_pid : 0,
    top_num: place,
    top_name: isRanked ? `${product.category}热卖榜` : '',
  }
}

/**
 * The order decides when several are set: an offer of a store for certain products is 1 and not 0.
 * The coupon centre filters by these numbers too.
 */
export const kindOf = ({ store, products, category, stores }: Offer): CouponKind =>
  products ? 1 : category ? 11 : stores ? 12 : store ? 0 : 10

/** One that somebody has taken. */
export function toHeld(world: World, coupon: Coupon) {
  // Title, amount and minimum are read from the offer each time; only the id and the dates belong
  // to the taken coupon.
  const offer = offerBy(world, coupon.offer)
  return {
    coupon_user_id: coupon.id,
    coupon_title: offer.title,
    mer_id: offer.store,
    coupon_price: yuan(offer.amount),
    use_min_price: yuan(offer.from),
    start_time: timeText(coupon.from),
    end_time: timeText(coupon.until),
    coupon: { type: kindOf(offer), send_type: offer.members_only ? 5 : 0 },
  }
}

export function toCoupon(world: World, offer: Offer, viewer: string | undefined): CouponRecord {
  // Only goods that could be bought now are shown: for sale, covered by the offer, in stock and
  // not tied to a station.
  const goods = productsForSale(world).filter(
    (product) => !product.station && covers(offer, product) && stockOf(product) > 0,
  )
  // Coupons for the same goods show different ones.
  const first = goods.length > 3 ? Math.floor(chance(offer.title) * (goods.length - 3)) : 0
  // For 13 goods and a chance of 0.55, `first` is floor(0.55 * 10) = 5, so the goods at 5, 6 and 7
  // are shown. Subtracting 3 leaves room for three; with three or fewer it starts at 0.
  return {
    coupon_id: offer.id,
    title: offer.title,
    coupon_price: yuan(offer.amount),
    use_min_price: String(offer.from),
    type: kindOf(offer),
    coupon_type: 0,
    use_start_time: '',
    use_end_time: '',
    coupon_time: offer.days,
    mer_id: offer.store,
    send_type: offer.members_only ? 5 : 0,
    issue: hasTaken(world, viewer, offer),
    create_time: timeText(offer.created_at),
    ProductLst: goods.slice(first, first + 3).map(toBrief),
  }
}
