// The goods of a store or a post station, as those who sell them keep them.
import type {
  getProductTabsApi,
  getWelfareProductListApi,
  merProductDeleteApi,
  merProductDestroyApi,
  merProductGoodApi,
  merProductListApi,
  merProductPriceApi,
  merProductRestoreApi,
  merProductsDeleteApi,
  merProductsDestroyApi,
  merProductsRestoreApi,
  merProductsStatusApi,
  merProductStatusApi,
  merProductStockApi,
  PriceChange,
  recycleWelfareProductApi,
  setWelfareProductGoodApi,
  setWelfareProductShowApi,
  StockChange,
} from '@/api/mall/merchant-goods'
import type {
  deleteStationProductApi,
  getOfferedProductsApi,
  offerProductApi,
  recoverStationProductApi,
} from '@/api/mall/stations'
import { cents } from '../../core/amounts'
import { matches } from '../../core/search'
import { answer, idsIn, mallPaged, operations, saying, type Call } from '../../core/server'
import { gainsIn } from '../../trade/gains'
import { changeStock, discard, restore, show, stockOf } from '../../trade/products'
import { deny, type Product } from '../../trade/records'
import { keptGoods, keptProduct } from '../../trade/rights'
import { liesIn } from '../shopping/categories'
import { toRow, valueId } from './as-sent'
import { liesOn } from './store-categories'

/**
 * The warning begins below this number: 9 pieces are few, 10 aren't.
 */
const few = 10
const isListed = ({ recycled, review }: Product) => !recycled && review === 'approved'
/**
 * The tabs overlap: goods that are shown and have no stock count as on sale and as sold out. The
 * type, not the position, is what the app sends back, so the recycle bin stands last with a 5. One
 * SKU is enough for the stock warning: stocks of 0 and 50 warn, while 0 and 0 are sold out.
 */
const tabs: [name: string, type: number, holds: (product: Product) => boolean][] = [
  ['出售中', 1, (product) => isListed(product) && product.shown],
  ['仓库中', 2, (product) => isListed(product) && !product.shown],
  ['已售罄', 3, (product) => isListed(product) && stockOf(product) === 0],
  [
    '警戒库存',
    4,
    (product) => isListed(product) && stockOf(product) > 0 && product.skus.some(({ stock }) => stock < few),
  ],
  ['待审核', 6, ({ recycled, review }) => !recycled && review === 'waiting'],
  ['审核未通过', 7, ({ recycled, review }) => !recycled && review === 'refused'],
  ['回收站', 5, ({ recycled }) => recycled],
]

/** Post stations count the last three otherwise. */
const stationTypes: Record<string, number> = { 4: 6, 5: 7, 6: 5 }

function list(call: Call) {
  const { keyword = '', cate_id, mer_cate_id } = call.data
  const wanted = Number(call.data.type)
  // A post station's 6 becomes 5, the recycle bin. Its first three types have no entry in the
  // table and pass as they are.
  const type = Number(call.data.welfare_post_id) ? (stationTypes[wanted] ?? wanted) : wanted
  // Without a tab: whatever could be on the shelf.
  const [, , holds] = tabs.find(([, one]) => one === type) ?? ['', 0, isListed]
  const shelves = idsIn(mer_cate_id)
  // Conditions that weren't sent let everything through. Of several shelves, one that fits is
  // enough.
  const found = keptGoods(call).filter(
    (product) =>
      holds(product) &&
      matches(`${product.name} ${product.id}`, keyword) &&
      (!Number(cate_id) || liesIn(product, Number(cate_id))) &&
      (!shelves.length || shelves.some((id) => liesOn(call.world, product, id))),
  )
  // Sorting in place is harmless here, since filter has made a new array. The newest goods come
  // first.
  return mallPaged(
    found.sort((one, other) => other.created_at - one.created_at),
    call.data,
    toRow,
  )
}

// Changes

function several(change: (product: Product, call: Call) => unknown) {
  // Makes a handler for a list of ids from a change to one product. What the change returns is not
  // used, so the answer is the same for all.
  return (call: Call) => {
    // All products are looked up before the first is changed, so an id that keptProduct refuses
    // leaves the others as they were.
    const goods = [call.data.ids ?? []].flat().map((id) => keptProduct(call, id))
    if (!goods.length) throw deny('请选择商品')
    for (const product of goods) change(product, call)
    return saying('操作成功')
  }
}

/** `change` may say what has come of it. */
const one = (change: (product: Product, call: Call) => unknown) => (call: Call) => {
  // A text that comes back becomes the message; any other outcome gives the general one.
  const outcome = change(keptProduct(call), call)
  return saying(typeof outcome === 'string' ? outcome : '操作成功')
}

function shelve(product: Product, { data }: Call) {
  // Depending on the operation, the wish arrives as status or as is_show. Anything but 1 takes the
  // goods off the shelf.
  const shown = Number(data.status ?? data.is_show) === 1
  show(product, shown)
  return shown ? '上架成功' : '下架成功'
}
function recommend(product: Product, { data }: Call) {
  product.good = Number(data.is_good) === 1
  return product.good ? '推荐成功' : '已取消推荐'
}
const throwAway = (product: Product) => {
  // Goods already in the bin are left alone, because discarding those is what destroy does.
  if (!product.recycled) discard(product)
}
const destroy = (product: Product) => {
  // Goods have to pass through the recycle bin first, which makes destroying them a second,
  // separate step.
  if (!product.recycled) throw deny('请先将商品移入回收站')
  discard(product)
}

const skuBy = (product: Product, value_id: unknown) => {
  const sku = product.skus.find((known) => valueId(known) === Number(value_id))
  // The form may have been opened before the specifications were changed, so its ids can point to
  // SKUs that are gone.
  if (!sku) throw deny('商品规格已变化，请刷新后重试')
  return sku
}

function restock(product: Product, { data }: Call) {
  // The number sent is a difference and not the new stock. Type 2 takes away: 5 becomes -5, and
  // other types add 5.
  const changes = (data.attr_value as StockChange[]).map(({ value_id, stock, type }) => ({
    sku: skuBy(product, value_id),
    pieces: Number(stock) * (Number(type) === 2 ? -1 : 1),
  }))
  // Tested for the whole list before anything changes, so a refusal leaves no SKU half done. With
  // 3 in stock, -5 is refused. Number.isInteger also stops fractions and NaN.
  if (changes.some(({ sku, pieces }) => !Number.isInteger(pieces) || sku.stock + pieces < 0)) throw deny('商品库存不足')
  for (const { sku, pieces } of changes) changeStock(product, sku.unique, pieces)
}

function repriceGoods(product: Product, { data }: Call) {
  // Finds the SKUs of all rows first, so one that is gone stops the request before a price is
  // changed.
  const changes = (data.attr_value as PriceChange[]).map((change) => ({
    ...change,
    known: skuBy(product, change.value_id),
  }))
  // A price that is left out is allowed. One that was sent has to be above 0, which rules out an
  // empty text, 0 and whatever isn't a number.
  if (changes.some(({ price }) => price !== undefined && !(Number(price) > 0))) throw deny('商品价格不能为空')
  changes.forEach(({ known, value_id: _, price, cost, ot_price = known.original_price, ...more }) => {
    const prices = {
      price: cents(Number(price ?? known.price)),
      cost: cents(Number(cost ?? known.cost)),
      more: { ...known.more, ...more },
    }
    // The gains depend on the zone and the prices, so they are worked out anew along with them.
    // Assigning to the known SKU keeps its name, its values and its stock. Further fields are laid
    // over its earlier more, so those that weren't sent stay.
    Object.assign(known, prices, gainsIn(product.zone, prices), { original_price: cents(Number(ot_price)) })
  })
}

/**
 * Merchants and post stations share the handlers. Which goods somebody may touch is left to
 * keptGoods and keptProduct, so a new operation should get its products from them too.
 */
export default operations({
  'GET server/:mer_id/product/title': answer<typeof getProductTabsApi>((call) => {
    const goods = keptGoods(call)
    // The count uses the same test as the list, so the number on a tab agrees with what the tab
    // holds before any search.
    return tabs.map(([name, type, holds]) => ({ name: `${name}(${goods.filter(holds).length})`, type }))
  }),
  'GET server/:mer_id/product/lst': answer<typeof merProductListApi>(list),

  'POST server/:mer_id/product/status/:id': answer<typeof merProductStatusApi>(one(shelve)),
  'POST server/:mer_id/product/good/:id': answer<typeof merProductGoodApi>(one(recommend)),
  'POST server/:mer_id/product/delete/:id': answer<typeof merProductDeleteApi>(one(throwAway)),
  'POST server/:mer_id/product/destory/:id': answer<typeof merProductDestroyApi>(one(destroy)),
  'POST server/:mer_id/product/restore/:id': answer<typeof merProductRestoreApi>(one(restore)),
  'POST server/:mer_id/product/stock/:id': answer<typeof merProductStockApi>(one(restock)),
  'POST server/:mer_id/product/price/:id': answer<typeof merProductPriceApi>(one(repriceGoods)),
  'POST server/:mer_id/product/batch/status': answer<typeof merProductsStatusApi>(several(shelve)),
  'POST server/:mer_id/product/batch/delete': answer<typeof merProductsDeleteApi>(several(throwAway)),
  'POST server/:mer_id/product/batch/destory': answer<typeof merProductsDestroyApi>(several(destroy)),
  'POST server/:mer_id/product/batch/restore': answer<typeof merProductsRestoreApi>(several(restore)),

  // A post station's
  'GET welfare/product/list': answer<typeof getWelfareProductListApi>(list),
  'POST welfare/product/setGood': answer<typeof setWelfareProductGoodApi>(one(recommend)),
  'POST welfare/product/setIsShow': answer<typeof setWelfareProductShowApi>(one(shelve)),
  'POST welfare/product/recycle': answer<typeof recycleWelfareProductApi>(one(throwAway)),
  'POST welfare/product/recover': answer<typeof recoverStationProductApi>(one(restore)),
  'DELETE welfare/product/del': answer<typeof deleteStationProductApi>(one(destroy)),
  'GET welfare/product/selfProduct/list': answer<typeof getOfferedProductsApi>((call) =>
    mallPaged(keptGoods(call).filter(isListed), call.data, (product) => {
      // Takes a few fields out of the full row, so the rest of it isn't sent.
      const { product_id, image, store_name, stock, sales, price, ot_price } = toRow(product)
      const is_shelved_welfare = product.offered ? 1 : 0
      return { product_id, image, store_name, stock, sales, price, ot_price, is_shelved_welfare }
    }),
  ),
  'POST welfare/product/change/:id': answer<typeof offerProductApi>((call) => {
    const offered = Number(call.data.status) === 1
    // Being offered is kept apart from being shown: this touches neither the shelf nor the stock.
    keptProduct(call).offered = offered
    return saying(offered ? '上架成功' : '取消成功')
  }),
})
