// Stores as buyers find them: the street, one store, what lies near by.
import type {
  getMerchantCategoryApi,
  getStoreTypeApi,
  getUserServicesApi,
  MerchantServiceEntry,
} from '@/api/mall/merchant'
import type { StoreDetail } from '@/api/mall/shared'
import type {
  cancelTopMerchantApi,
  getActivityListApi,
  getHomeTopMerchantApi,
  getLocalIndustryListApi,
  getLocalPostListApi,
  getLocalStoreListApi,
  getShootMerchantListApi,
  getStoreCategoryApi,
  getStoreDetailApi,
  getStoreListApi,
  getStoreQrcodeApi,
  getTopMerchantApi,
  LocalStore,
  setTopMerchantApi,
  ShootMerchant,
} from '@/api/mall/stores'
import { areaName } from '../../content/earning/territories'
import { matches } from '../../core/search'
import { answer, idsIn, mallPaged, operations, type Call, type Fields } from '../../core/server'
import { slice, timeText, type World } from '../../core/world'
import { storeCategories, storeTypes } from '../../trade/applications'
import { isFavourite } from '../../trade/favourites'
import { shelfOf } from '../../trade/products'
import { stationBy, storeBy, trade, type Station, type Store } from '../../trade/records'
import { serves } from '../../trade/rights'
import { reviewsOf } from '../../trade/reviews'
import { operator, secondMerchant, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { farText, metres, placeOfPhone, pointIn } from '../../world/places'
import { artOf, banner } from '../design/parts'
import { pageCode } from '../page-codes'
import { starsOf, toBrief, wayCodes } from '../shopping/as-sent'
import { storeTree } from '../selling/store-categories'
import { liesIn, tree } from '../shopping/categories'
import { storeCard } from './as-sent'

/**
 * Answers the mall's requests about stores from the records of the sample world, reshaped into
 * what the client expects. Lists of stores start in `found`, which filters and ranks them, and go
 * to `mallPaged` together with a function that builds one row. Requests for one store look it up
 * with `storeBy` and shape it with `toDetail` or `toLocal`, both of which build on `storeCard`.
 * The place and filters come with each request; the one thing written here is `pinned`, kept per
 * world, which the set and cancel requests change and the two top-merchant requests read.
 */
interface Placed {
  latitude: number
  longitude: number
}

/** Metres from the place in a request; nothing without one. */
function farFrom({ location, u_long, u_lat }: Fields, { latitude, longitude }: Placed) {
  // Coordinates win over the phone's `location` as soon as `u_lat` is filled in. They are joined
  // longitude first, the same order in which the store's own position goes to `metres`.
  const here = u_lat ? pointIn(`${u_long},${u_lat}`) : placeOfPhone(location)
  return here && metres([longitude, latitude], here)
}
function distance(data: Fields, placed: Placed) {
  const far = farFrom(data, placed)
  // The check is for undefined and not for falsy, because 0 metres is a real distance and must
  // still become a text. Without a place in the request the row carries an empty text.
  return far === undefined ? '' : farText(far)
}

/**
 * Best sellers come first, and callers rely on that: a `slice(0, 3)` of this list is the top
 * three. Station 0, the default, stands for the store's own shelf rather than that of a post
 * station.
 */
const goodsOf = (world: World, store: number, station = 0) =>
  shelfOf(world, store, station).sort((one, other) => other.sales - one.sales)
/**
 * Adds up the sales of the goods on the store's own shelf, so products selling 5, 2 and 1 give 8.
 * A store without goods gives 0.
 */
const salesOf = (world: World, { id }: Store) => goodsOf(world, id).reduce((all, { sales }) => all + sales, 0)

/** Open stores that fit the words of a request, in its order. */
function found({ world, data }: Pick<Call, 'world' | 'data'>, fits: (store: Store) => boolean = () => true) {
  const { keyword = '', order } = data as Fields
  // The keys are the values that `order` may have in a request. The smallest rank comes first, so
  // descending orders negate: sales of 120 and 80 become -120 and -80, which puts 120 ahead. By
  // `location`, a request without a place ranks every store 0, and the stable sort then leaves
  // them in the world's order.
  const ranks: Record<string, (store: Store) => number> = {
    sales: (store) => -salesOf(world, store),
    sales_desc: (store) => -salesOf(world, store),
    sales_asc: (store) => salesOf(world, store),
    rate: ({ score }) => -score,
    location: (store) => farFrom(data, store) ?? 0,
  }
  const rank = ranks[order]
  // One hit is enough, and the names of the goods count too, so a search for a product also finds
  // the stores that sell it.
  const isMeant = ({ id, name, category, about, settings }: Store) =>
    [name, category, about, settings.keywords, ...goodsOf(world, id).map((product) => product.name)].some((text) =>
      matches(text, keyword),
    )
  // The keyword test stands last because it goes through all goods of a store; it is skipped when
  // there is no keyword or the store has already dropped out.
  const stores = trade(world).stores.filter((store) => store.open && fits(store) && (!keyword || isMeant(store)))
  // Each rank is worked out once, before sorting, since `salesOf` reads a whole shelf and the
  // comparison runs many times. `filter` has made a new array, so the world's own list keeps its
  // order.
  return rank
    ? stores
        .map((store) => ({ store, at: rank(store) }))
        .sort((one, other) => one.at - other.at)
        .map(({ store }) => store)
    : stores
}

/** All stores of the sample world lie in 深圳. */
const liesBelow = ({ district }: Store, area: string) =>
  area.length < 6 ? '4403'.startsWith(area) : areaName(area) === district
/**
 * A filter missing from the request lets every store pass; otherwise the id must be among those
 * that `idsIn` reads from it.
 */
const listed = (ids: unknown, id: number) => !ids || idsIn(ids).includes(id)

/**
 * Picks the three best sellers as a preview for a row. With a station given, they come from that
 * station's shelf. The shelf's name is wrapped in a list of categories because the client reads it
 * in that shape.
 */
const nearGoods = (world: World, store: number, station = 0) =>
  goodsOf(world, store, station)
    .slice(0, 3)
    .map((product) => {
      const reviews = reviewsOf(world, product.id)
      return {
        ...toBrief(product),
        rate: starsOf(reviews),
        reply_count: reviews.length,
        merCateId: [{ category: { cate_name: product.shelf } }],
      }
    })

/**
 * Takes the three scores from the store's card and counts reviews across all goods on its own
 * shelf. Without any review the count is 0 and `last_reply` is undefined. Post stations show these
 * figures too, those of the store they belong to.
 */
const ratings = (world: World, store: Store) => {
  const reviews = goodsOf(world, store.id).flatMap(({ id }) => reviewsOf(world, id))
  const { postage_score, product_score, service_score } = storeCard(world, store)
  return {
    postage_score,
    product_score,
    service_score,
    mer_reply_count: reviews.length,
    last_reply: reviews[0] && { comment: reviews[0].text },
  }
}

/**
 * The spreads come first, so the fields written out below them win over fields of the same name.
 */
const toLocal = ({ world, data }: Call, store: Store): LocalStore => ({
  ...storeCard(world, store),
  ...ratings(world, store),
  id: store.id,
  distance: distance(data, store),
  recommend: nearGoods(world, store.id),
})

/**
 * A missing id becomes NaN and "0" becomes 0; both mean no station, and `toDetail` then shows the
 * store's own address and phone with `welfare_post_id` 0.
 */
const stationIn = ({ world, data }: Call) =>
  Number(data.welfare_post_id) ? stationBy(world, data.welfare_post_id) : undefined

/** As the shop of one of its post stations, it is where that is. */
const toDetail = ({ world, viewer }: Call, store: Store, station?: Station): StoreDetail => ({
  ...storeCard(world, store),
  mer_info: store.about,
  create_time: timeText(store.opened_at),
  service_phone: store.phone,
  services_type: store.settings.by_phone ? 1 : 0,
  care: isFavourite(world, viewer?.user_code, 'store', store.id),
  isset_certificate: Boolean(store.settings.certificate),
  delivery_way: store.ways.map((way) => wayCodes[way]),
  welfare_post_id: station?.id ?? 0,
  ...(station && {
    mer_address: station.address,
    lat: station.latitude,
    long: station.longitude,
    service_phone: station.phone,
  }),
})

/** The mall itself, whose customer service is store 0. */
const platform: StoreDetail = {
  mer_id: 0,
  mer_name: '平台客服',
  type_name: '平台',
  is_trader: 1,
  mer_avatar: picture('signs/shopping-cart.svg'),
  mer_banner: '',
  mer_address: '',
  lat: 0,
  long: 0,
  is_rural: 0,
  is_margin: 0,
  care_count: 0,
  postage_score: 5,
  product_score: 5,
  service_score: 5,
  mer_info: '',
  create_time: '',
  service_phone: '4008001234',
  services_type: 0,
  care: false,
  isset_certificate: false,
  delivery_way: [],
  welfare_post_id: 0,
}

/**
 * Turns one store into the user's entry for it. The three flags ask `serves` for one right each,
 * so someone may handle orders but not goods. The single `shares` setting drives four fields, one
 * of them as 1 or 0 and the others as it stands.
 */
const toService = (me: Person, store: Store): MerchantServiceEntry => ({
  mer_id: store.id,
  uid: me.mall_uid,
  status: 1,
  customer: serves(store, me.user_code, 'orders'),
  is_verify: serves(store, me.user_code, 'write-off'),
  is_goods: serves(store, me.user_code, 'goods'),
  merchant: {
    mer_id: store.id,
    mer_name: store.name,
    mer_avatar: store.logo,
    channel_ratio: store.channel_ratio,
    is_authorization_share_benefit: store.shares ? 1 : 0,
    is_enable_explosive_integral: store.shares,
    is_enable_auto_delivery: store.shares,
    is_expert_sell: store.shares,
  },
})

/** For a store that has closed since. */
const closedService = ({ mall_uid }: Person): MerchantServiceEntry => ({
  mer_id: 77,
  uid: mall_uid,
  status: 0,
  customer: true,
  is_verify: false,
  is_goods: false,
})

/**
 * Name and picture are read from `platform`, so that this entry and the detail page of store 0
 * stay alike.
 */
const platformService = (me: Person): MerchantServiceEntry => ({
  uid: me.mall_uid,
  status: 1,
  customer: false,
  is_verify: false,
  is_goods: false,
  merchant: {
    mer_id: 0,
    mer_name: platform.mer_name,
    mer_avatar: platform.mer_avatar,
    is_authorization_share_benefit: 0,
    is_enable_explosive_integral: false,
    is_enable_auto_delivery: false,
    is_expert_sell: false,
    channel_ratio: 0,
  },
})

/** The store that a user wants to see first, by `user_code`. */
const pinned = slice(() => new Map<string, number>())

export default operations({
  'GET store/merchant/lst': answer<typeof getStoreListApi>((call) => {
    const { world, data } = call
    // Category and type ids are places in their lists plus one, the same numbers that
    // `intention/cate` and `intention/type` hand out, so reordering those lists changes what a
    // filter means. An area code shorter than six characters has to be the beginning of 4403: 44
    // lets all stores through, 4401 none. A longer one is compared by the name of its district.
    return mallPaged(
      found(
        call,
        (store) =>
          liesBelow(store, String(data.area_id ?? '')) &&
          listed(data.category_id, storeCategories.indexOf(store.category) + 1) &&
          listed(data.type_id, storeTypes.indexOf(store.type) + 1),
      ),
      data,
      (store) => ({
        ...storeCard(world, store),
        mini_banner: store.settings.street_picture || store.picture,
        district_name: store.district,
        distance: distance(data, store),
        recommend: goodsOf(world, store.id)
          .slice(0, 5)
          .map((product) => ({ ...toBrief(product), border_pic: '' })),
      }),
    )
  }),
  'GET store/merchant/detail/:id': answer<typeof getStoreDetailApi>((call) =>
    Number(call.params.id) === 0 ? platform : toDetail(call, storeBy(call.world, call.params.id), stationIn(call)),
  ),
  'GET store/merchant/qrcode/:id': answer<typeof getStoreQrcodeApi>((call) => ({
    url: pageCode(call, 'store/home/index', storeBy(call.world, call.params.id).id),
  })),
  'GET store/merchant/category/lst/:id': answer<typeof getStoreCategoryApi>(({ world, params }) =>
    storeTree(world, Number(params.id)),
  ),
  'GET activity/lst/:id': answer<typeof getActivityListApi>(({ world, params }) => {
    const store = storeBy(world, params.id)
    const art = artOf(store)
    // Ten ids are set aside per store: store 7 gets 70, 71 and 72, and store 8 starts at 80. More
    // than ten banners would run into the next store's ids.
    return [
      banner(art, store.name, '领券下单更划算'),
      banner(`${art}+sparkles`, '本周上新', '老客先挑'),
      banner(`${art}+party-popper`, '街坊会员日', '每月八号'),
    ].map((pic, at) => ({ group_data_id: store.id * 10 + at, pic }))
  }),

  'GET store/merchant/local': answer<typeof getLocalStoreListApi>((call) =>
    mallPaged(found(call), call.data, (store) => toLocal(call, store)),
  ),
  'GET welfare/post/local': answer<typeof getLocalPostListApi>(({ world, data }) =>
    mallPaged(
      trade(world).stations.filter(
        ({ open, store, name }) => open && storeBy(world, store).open && matches(name, data.keyword),
      ),
      data,
      (station) => ({
        welfare_post_id: station.id,
        name: station.name,
        logo: station.logo,
        mer_id: station.store,
        merchant: ratings(world, storeBy(world, station.store)),
        distance: distance(data, station),
        lat: station.latitude,
        long: station.longitude,
        mer_address: station.address,
        recommend: nearGoods(world, station.store, station.id),
      }),
    ),
  ),
  'GET local/merchant/getTopMerchant': answer<typeof getTopMerchantApi>((call) => {
    // A user who has pinned nothing gets undefined instead of a store.
    const id = pinned(call.world).get(call.viewer?.user_code ?? '')
    return id ? toLocal(call, storeBy(call.world, id)) : undefined
  }),
  'GET local/merchant/getHomeTopMerchant': answer<typeof getHomeTopMerchantApi>((call) => {
    // Reads the same pin as the request above but answers in the shape of the detail page. No
    // station is passed, so the address is the store's own.
    const id = pinned(call.world).get(call.viewer?.user_code ?? '')
    return id ? toDetail(call, storeBy(call.world, id)) : undefined
  }),
  'POST local/merchant/setTop': answer<typeof setTopMerchantApi>(({ world, me, data }) => {
    // Going through `storeBy` puts the record's own numeric id into the map, whatever form
    // `mer_id` came in. There is one entry per user, so a new pin replaces the old one.
    pinned(world).set(me.user_code, storeBy(world, data.mer_id).id)
  }),
  'POST local/merchant/cancelTop': answer<typeof cancelTopMerchantApi>(({ world, me }) => {
    // Deleting a pin that does not exist changes nothing, so cancelling twice does no harm.
    pinned(world).delete(me.user_code)
  }),
  'GET local/merchant/getShootMerchantList': answer<typeof getShootMerchantListApi>(({ world, data }) => {
    // Builds a test for one category id. A missing or zero id accepts every store; otherwise at
    // least one product of the store must lie in that category.
    const sells =
      (id: unknown) =>
      ({ id: store }: Store) =>
        !Number(id) || goodsOf(world, store).some((product) => liesIn(product, Number(id)))
    const [industry, kind] = [sells(data.industry_id), sells(data.manage_id)]
    // The order is overwritten with `location` because `found` knows no distance orders; this
    // gives nearest first. Both tests must hold, though different products may satisfy them.
    const stores = found({ world, data: { ...data, order: 'location' } }, (store) => industry(store) && kind(store))
    // Looks at the order that the client sent, not the one put in above. Turning the list round
    // gives farthest first, and has to happen before paging, or only the rows within a page would
    // change places.
    if (data.order === 'distance_desc') stores.reverse()
    // Opening hours are split at the hyphen into start and end: "09:00-21:00" becomes "09:00" and
    // "21:00".
    return mallPaged(stores, data, (store): ShootMerchant => ({
      name: store.name,
      images: [store.picture],
      distance: distance(data, store),
      open_phone: [store.phone],
      open_time: [{ time: [store.hours.split('-')] }],
      address: store.address,
      lat: store.latitude,
      long: store.longitude,
    }))
  }),
  'GET local/merchant/getIndustryList': answer<typeof getLocalIndustryListApi>(() =>
    tree.map(({ store_category_id: id, cate_name: name, children }) => ({
      id,
      name,
      sublevel: children[0]!.children.map((shelf) => ({ id: shelf.store_category_id, name: shelf.cate_name })),
    })),
  ),

  'GET intention/cate': answer<typeof getMerchantCategoryApi>(() =>
    storeCategories.map((category_name, at) => ({ merchant_category_id: at + 1, category_name })),
  ),
  'GET intention/type': answer<typeof getStoreTypeApi>(() =>
    storeTypes.map((type_name, at) => ({ mer_type_id: at + 1, type_name })),
  ),

  /** The stores that the user works for. With `is_sys` 1 its operators find the mall itself, too. */
  'GET user/services': answer<typeof getUserServicesApi>(({ world, me, data }) => {
    // Asked without a particular right here, while `toService` asks for each right by name.
    const stores = trade(world)
      .stores.filter((store) => serves(store, me.user_code))
      .map((store) => toService(me, store))
    // Put at the front, so this user meets the closed store before the open ones.
    if (me.user_code === secondMerchant.user_code) stores.unshift(closedService(me))
    // The number conversion accepts "1" as well as 1. The mall's entry goes before all stores.
    return Number(data.is_sys) === 1 && me.user_code === operator.user_code ? [platformService(me), ...stores] : stores
  }),
})
