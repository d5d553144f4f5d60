// Goods: finding them, and all that their page shows.
import type {
  getBrandListApi,
  getCategoriesApi,
  getCouponGoodsApi,
  getExchangeZoneApi,
  getExplosiveZoneApi,
  getHotKeywordsApi,
  getHotRankingApi,
  getPriceRuleApi,
  getPriorityZoneApi,
  getProductDetailApi,
  getProductQrcodeApi,
  getProductRepliesApi,
  getProductShowApi,
  getRankingCategoriesApi,
  getRecommendListApi,
  getShareCommandApi,
  getSpuListApi,
  getStoresGoodsApi,
  noticeArrivalApi,
  readShareCommandApi,
} from '@/api/mall/products'
import type { ProductKind } from '@/api/mall/shared'
import type { getLocalSpuApi, getStoreGoodsApi, getWelfareGoodsListApi } from '@/api/mall/stores'
import { yuan } from '../../core/amounts'
import { matches } from '../../core/search'
import { answer, idsIn, mallPaged, operations, saying, type Call, type Fields } from '../../core/server'
import { chance } from '../../core/world'
import { covers } from '../../trade/coupons'
import { checkOpen, isForSale, priceOf, productsForSale, stockOf } from '../../trade/products'
import { goodsBehind } from '../../trade/quotes'
import { deny, offerBy, productBy, storeBy, trade, type Product, type Store } from '../../trade/records'
import { goodShare, reviewsOf } from '../../trade/reviews'
import { personBy } from '../../world/people'
import { activityCards } from '../activities/cards'
import { goodsShared } from '../activities/shared'
import { pageCode } from '../page-codes'
import { awaitArrival } from './arrivals'
import { productCard, productDetail, productShow, ranking, starsOf, toBrief, toCoupon, toReply } from './as-sent'
import { liesOn } from '../selling/store-categories'
import { liesIn, tree } from './categories'

const orders: Record<string, (product: Product) => number> = {
  price_asc: priceOf,
  price_desc: (product) => -priceOf(product),
  sales: ({ sales }) => -sales,
  sales_desc: ({ sales }) => -sales,
  sales_asc: ({ sales }) => sales,
  is_new: ({ created_at }) => -created_at,
}

/** Goods that are called so. Only where there are none, those of such a category or store. */
function named(goods: Product[], keyword: string, store: (product: Product) => Store) {
  const having = (text: (product: Product) => string) => goods.filter((product) => matches(text(product), keyword))
  const found = having(({ name, shelf }) => `${name} ${shelf}`)
  return found.length
    ? found
    : having((product) => `${product.name} ${product.shelf} ${product.category} ${store(product).name}`)
}

/** What a list of goods holds for a request: the goods that fit, in the order that was asked for. */
export function goodsFor(
  { world, data }: Pick<Call, 'world' | 'data'>,
  fits: (product: Product) => boolean,
): Product[] {
  const {
    keyword = '',
    price_on,
    price_off,
    brand_id,
    is_trader = '',
    cate_id,
    cate_pid,
    mer_cate_id,
    mer_id,
    product_ids,
    order,
  } = data as Fields
  const store = ({ store: id }: Product) => storeBy(world, id)
  const found = named(productsForSale(world).filter(fits), String(keyword), store).filter(
    (product) =>
      (!price_on || priceOf(product) >= Number(price_on)) &&
      (!price_off || priceOf(product) <= Number(price_off)) &&
      (!brand_id || idsIn(brand_id).includes(product.store)) &&
      (is_trader === '' || store(product).own === (Number(is_trader) === 1)) &&
      [cate_id, cate_pid].every((id) => !Number(id) || liesIn(product, Number(id))) &&
      (!Number(mer_cate_id) || liesOn(world, product, Number(mer_cate_id))) &&
      (!Number.parseInt(mer_id) || idsIn(mer_id).includes(product.store)) &&
      (!product_ids || idsIn(product_ids).includes(product.id)),
  )
  const rate = (product: Product) => -Number(starsOf(reviewsOf(world, product.id)))
  const by = order === 'rate' ? rate : (orders[order] ?? (({ name }: Product) => chance(`${name} today`)))
  const ranks = new Map(found.map((product) => [product, by(product)]))
  return found.sort((one, other) => ranks.get(one)! - ranks.get(other)!)
}

/** Nobody counts tens of thousands by the piece. */
const inRound = (sales: number) => (sales > 10_000 ? Math.round(sales / 1000) * 1000 : sales)

const cards = (call: Call, goods: Product[]) =>
  mallPaged(goods, call.data, (product) => productCard(call.world, product))
const listOf = (call: Call, fits: (product: Product) => boolean) => cards(call, goodsFor(call, fits))
const ordinary = ({ station }: Product) => !station
const inZone = (zone: Product['zone']) => (call: Call) => listOf(call, (product) => product.zone === zone)

/** Activities have pages of their own, by their kind. */
const pages: Record<string, string> = {
  1: 'activity/goods_seckill_details',
  2: 'activity/presell_details',
  3: 'activity/assist_detail',
  4: 'activity/combination_details',
  40: 'activity/combination_status',
}

/** Ends in who shares it, the kind of sale and the goods. */
const command = /\/@[1-9].*?(\d+)-(\d+)-(\d+)\*\//

/** Seckills are goods by an id of their own. */
const visible = (call: Call) => {
  const product = productBy(call.world, goodsBehind(call.world, { kind: 1, id: Number(call.params.id) }))
  checkOpen(call.world, product)
  if (!isForSale(call.world, product)) throw deny('商品已下架')
  return product
}

export default operations({
  'GET store/product/detail/:id': answer<typeof getProductDetailApi>((call) =>
    productDetail(call.world, visible(call), call.viewer?.user_code),
  ),
  'GET store/product/show/:id': answer<typeof getProductShowApi>((call) =>
    productShow(call.world, visible(call), call.viewer?.user_code),
  ),
  'GET store/product/price_rule/:id': answer<typeof getPriceRuleApi>(() => ({
    rule_name: '价格说明',
    content:
      '<p>划线价是商品的参考价，不是原价。商品可能因为时段、规格不同而变价，成交价以结算页为准。</p><p>如有疑问，请在下单前联系店铺客服。</p>',
  })),
  'GET store/product/reply/lst/:id': answer<typeof getProductRepliesApi>(({ world, params, data }) => {
    const all = reviewsOf(world, goodsBehind(world, { kind: 1, id: Number(params.id) }))
    const kinds = {
      best: all.filter(({ stars }) => stars > 3),
      middle: all.filter(({ stars }) => stars === 3),
      negative: all.filter(({ stars }) => stars < 3),
    }
    const mean = all.reduce((sum, { stars }) => sum + stars, 0) / (all.length || 1)
    return {
      ...mallPaged(kinds[data.type as keyof typeof kinds] ?? all, data, (review) => toReply(world, review)),
      star: `${all.length ? Math.round(mean * 20) : 100}%`,
      rate: `${goodShare(all)}%`,
      stat: { sales: all.length, middle: kinds.middle.length, negative: kinds.negative.length, is_end_page: false },
    }
  }),
  'POST store/product/increase_take': answer<typeof noticeArrivalApi>(({ world, me, data }) => {
    awaitArrival(world, me.user_code, productBy(world, data.product_id), data.unique)
    return saying('到货后会通知您')
  }),

  'GET product/spu/lst': answer<typeof getSpuListApi>((call) => listOf(call, ordinary)),
  'GET product/spu/explosive/zone': answer<typeof getExplosiveZoneApi>(inZone('hot')),
  'GET product/spu/priority/zone': answer<typeof getPriorityZoneApi>(inZone('premium')),
  'GET product/spu/exchange/zone': answer<typeof getExchangeZoneApi>(inZone('exchange')),
  'GET product/spu/merchant/:id': answer<typeof getStoreGoodsApi>((call) => {
    const id = Number(call.params.id)
    if (Number(call.data.action) === 1) return mallPaged(activityCards(call.world, id, call.data.order), call.data)
    return listOf(call, ({ store, station }) => store === id && station === Number(call.data.welfare_post_id ?? 0))
  }),
  'GET product/spu/multi/merchant': answer<typeof getStoresGoodsApi>((call) => {
    const stores = idsIn(call.data.ids)
    return listOf(call, (product) => ordinary(product) && stores.includes(product.store))
  }),
  'GET product/spu/local/:id': answer<typeof getLocalSpuApi>((call) =>
    listOf(call, ({ store, kind }) => store === Number(call.params.id) && kind === 'service'),
  ),
  'GET product/getWelfareProductList': answer<typeof getWelfareGoodsListApi>((call) =>
    listOf(call, ({ station }) => station > 0),
  ),
  'GET product/spu/recommend': answer<typeof getRecommendListApi>((call) =>
    listOf(call, (product) => ordinary(product) && stockOf(product) > 0),
  ),
  'GET product/spu/coupon_product': answer<typeof getCouponGoodsApi>((call) => {
    const offer = offerBy(call.world, call.data.coupon_id)
    return {
      ...listOf(call, (product) => ordinary(product) && covers(offer, product)),
      coupon: toCoupon(call.world, offer, call.viewer?.user_code),
    }
  }),
  'GET store/product/brand/lst': answer<typeof getBrandListApi>(({ world, data }) => {
    const sellers = new Set(goodsFor({ world, data: { ...data, brand_id: '' } }, ordinary).map(({ store }) => store))
    return {
      list: trade(world)
        .stores.filter(({ id }) => sellers.has(id))
        .map(({ id, name }) => ({ brand_id: id, brand_name: name })),
    }
  }),
  'GET store/product/category/lst': answer<typeof getCategoriesApi>(({ world }) => {
    const leaves = tree.flatMap(({ children }) => children[0]!.children)
    const sold = ranking(world, 0).slice(0, 40)
    return {
      list: tree,
      hot: leaves.filter((leaf) => sold.some((product) => liesIn(product, leaf.store_category_id))).slice(0, 9),
    }
  }),
  'GET store/product/category/hotranking': answer<typeof getRankingCategoriesApi>(() =>
    tree.map((category) => ({ ...category, children: [] })),
  ),
  'GET product/spu/get_hot_ranking': answer<typeof getHotRankingApi>(({ world, data }) => [
    {
      list: ranking(world, Number(data.cate_pid))
        .slice(0, 30)
        .map((product) => ({
          ...toBrief(product),
          spu_id: product.id,
          sales: inRound(product.sales),
          ot_price: yuan(product.skus[0]!.original_price),
        })),
    },
  ]),
  'GET common/hot_keyword': answer<typeof getHotKeywordsApi>(() =>
    [
      '登山鞋',
      '草莓',
      '蛋糕',
      '耳机',
      '牛肉面',
      '茶叶',
      '帐篷',
      '抽纸',
      '鲜花',
      '护肤',
      '台灯',
      '可颂',
      '猕猴桃',
      '拼图',
      '手账',
    ].map((keyword) => ({ keyword })),
  ),

  // Sharing
  'GET store/product/qrcode/:id': answer<typeof getProductQrcodeApi>((call) => ({
    url: pageCode(call, `${pages[call.data.product_type] ?? 'goods_details'}/index`, call.params.id),
  })),
  'GET product/spu/copy': answer<typeof getShareCommandApi>(({ world, data, viewer }) => {
    const kind = Number(data.product_type) as ProductKind
    const product = trade(world).products.find(({ id }) => id === goodsShared(world, kind, Number(data.id)))
    return {
      str: `/@${kind % 10 || 1} ${product?.name ?? '好物'} ${viewer?.mall_uid ?? 0}-${kind}-${data.id}*/ 复制后打开Quvaro商城，搜索即可查看`,
    }
  }),
  'GET command/copy': answer<typeof readShareCommandApi>(({ world, data }) => {
    const [, uid, kind, id] = command.exec(String(data.key)) ?? []
    const product = trade(world).products.find(
      (one) => one.id === goodsShared(world, Number(kind) as ProductKind, Number(id)),
    )
    if (!product) throw deny('口令已失效')
    const { mall_uid = 0, user_code = '', nickname = '', avatar = '' } = personBy(world, 'mall_uid', uid) ?? {}
    const user = { uid: mall_uid, user_code, nickname, avatar }
    return {
      user,
      com: `${uid}-${kind}-${id}`,
      data: { ...productCard(world, product), ...(kind === '1' && { product_id: Number(id) }) },
      activity_id: Number(id),
      product_type: Number(kind) as ProductKind,
    }
  }),
})
