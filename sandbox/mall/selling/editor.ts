// The editor in which stores write their goods, and what it offers.
import type {
  CategoryOption,
  createProductApi,
  getMerchantProductDetailApi,
  getProductConfigApi,
  getWelfareTypesApi,
  getZoneOptionsApi,
  merCategoryListApi,
  MerchantProduct,
  updateProductApi,
} from '@/api/mall/merchant-goods'
import type { GoodsCategory } from '@/api/mall/products'
import type { addStationProductApi, getStationProductApi, updateStationProductApi } from '@/api/mall/stations'
import { cents } from '../../core/amounts'
import { answer, operations, saying, type Call, type Fields } from '../../core/server'
import { gainsIn } from '../../trade/gains'
import { submit } from '../../trade/products'
import { deny, newId, storeBy, type Product, type Sku } from '../../trade/records'
import { keptProduct, sellerIn, staffedStore } from '../../trade/rights'
import { wayCodes } from '../shopping/as-sent'
import { categoryOf, middleOf, placeOf, tree } from '../shopping/categories'
import { toRow, valueId } from './as-sent'
import { shelvesOf } from './store-categories'
import { templateOf } from './templates'

/**
 * Serves the editors of merchants and post stations alike; keptProduct finds the product that the
 * request means.
 */
function toRecord(call: Call): MerchantProduct {
  const { world } = call
  const product = keptProduct(call)
  // The first entry of about is the short description and the rest are the lines of the detail
  // text. The save below puts them together in the same order.
  const [store_info = '', ...paragraphs] = product.about
  // Freight 1 means free delivery, which has no template to show. Otherwise the number is looked
  // up among the freights of the product's store.
  const freight =
    product.freight === 1 ? undefined : storeBy(world, product.store).freights.find(({ id }) => id === product.freight)
  const category = categoryOf(product)
  const shelves = shelvesOf(world, product)
  const detail_text = paragraphs.join('\n')
  // Goods without detail images of their own show their pictures instead.
  const detail_images = product.more?.detail_images ?? product.pictures
  // The order of the spreads matters. The fixed values at the top are defaults that product.more
  // may replace; toRow and the fields after it replace what more holds, so the product's own state
  // wins over what was last sent.
  return {
    attr: product.specs.map(({ name, values }) => ({ attr_name: name, attr_values: values })),
    keyword: '',
    sell_type: 2,
    whether_auto_delivery: 0,
    sort: 0,
    ...product.more,
    ...toRow(product),
    attrTemplateInfo: templateOf(call, product),
    slider_image: product.pictures,
    video_link: product.video,
    video_cover_image: product.video && (product.more?.video_cover_image || product.pictures[0]!),
    store_info,
    unit_name: product.unit,
    cate_id: category,
    storeCategory: {
      store_category_id: category,
      cate_name: [product.category, middleOf(product.category), product.shelf].join('/'),
    },
    mer_cate_id: shelves.map(({ store_category_id }) => store_category_id),
    merCateId: shelves.map(({ cate_name }) => ({ category: { cate_name } })),
    delivery_way: product.ways.map((way) => wayCodes[way]),
    once_min_count: product.least,
    delivery_free: product.freight === 1 ? 1 : 0,
    temp_id: product.freight === 1 ? 0 : product.freight,
    temp: freight && { name: freight.name },
    refund_switch: product.refundable ? 1 : 0,
    type: 1,
    content: { title: detail_text, image: detail_images },
    detail_text,
    detail_images,
  }
}

/** The rows of an editor. A SKU that was there keeps its name. */
function skusOf(
  product: Pick<Product, 'id' | 'skus'>,
  rows: Fields[],
  specs: Product['specs'],
  cover: string,
  zone: Product['zone'],
) {
  // Numbering goes on after the highest number in use, so a new row can't take the name of a
  // present one: after 7-0 and 7-3 comes 7-4. Without SKUs the -1 makes it begin at 0.
  let next = Math.max(-1, ...product.skus.map(({ unique }) => Number(unique.split('-')[1]))) + 1
  // What isn't named here gathers in more and is kept with the SKU; the sku field that was sent is
  // dropped.
  return rows.map(({ value_id, sku: _, detail, image, stock, price, cost, ot_price, ...more }): Sku => {
    const prices = { price: cents(Number(price)), cost: cents(Number(cost)), more }
    // The values follow the order of specs, whatever the order in detail, because they are joined
    // to compare them with known SKUs. A value that is missing becomes the empty text.
    const values = specs.map(({ name }) => String(detail?.[name] ?? ''))
    // Post stations send no ids.
    const known = product.skus.find((one) =>
      value_id ? valueId(one) === Number(value_id) : one.values.join() === values.join(),
    )
    // next goes up only for rows that match no known SKU, so a row that was there uses up no
    // number. Known SKUs which the form no longer sends are missing from the result.
    return {
      unique: known?.unique ?? `${product.id}-${next++}`,
      values,
      ...prices,
      ...gainsIn(zone, prices),
      original_price: cents(Number(ot_price) || prices.price),
      stock: Number(stock) || 0,
      picture: image || cover,
    }
  })
}

/**
 * Creates without a product and updates with one. Both kinds of seller come through here, and
 * station tells them apart.
 */
function save(call: Call, product?: Product) {
  const { world, data } = call
  const { store, station } = sellerIn(call, 'goods')
  // Post stations don't choose: their goods are of their store's kind.
  const place = station
    ? { category: storeBy(world, store).category, shelf: product?.shelf ?? '驿站自营' }
    : placeOf(Number(data.cate_id))
  // Concerns merchants, whose category number may lead nowhere; a post station's place is put
  // together above.
  if (!place) throw deny('请选择平台商品分类')
  const pictures: string[] = data.slider_image ?? []
  // Goods with a single specification have no specs at all. The form may call a spec's fields
  // value and detail or attr_name and attr_values, and both are understood.
  const specs = Number(data.spec_type)
    ? (data.attr as Fields[]).map(({ value, detail, attr_name, attr_values }) => ({
        name: value ?? attr_name,
        values: detail ?? attr_values,
      }))
    : []
  // A new product needs its id before the SKUs are made, since their names begin with it. A known
  // one serves as its own base, so that skusOf can recognise its SKUs. The values here are those
  // that the form doesn't decide.
  const base = product ?? {
    id: newId(world),
    store,
    station,
    origin: 0,
    kind: 'goods' as const,
    asks: [],
    tags: [],
    most: 0,
    sales: 0,
    recycled: false,
    deleted: false,
    refusal: '',
    review: 'waiting' as const,
    shown: true,
    created_at: world.now(),
    skus: [],
  }
  // One code or a list will do. Code 1, as number or text, is pickup and other codes are express;
  // without any code there are no ways.
  const ways = [data.delivery_way ?? []]
    .flat()
    .map((code) => (String(code) === '1' ? ('pickup' as const) : ('express' as const)))
  const {
    keyword,
    sell_type,
    whether_auto_delivery,
    is_share_benefit,
    is_expert_sell,
    welfare_type_id,
    detail_images,
  } = data
  // A post station's goods lie in the welfare zone, whatever was sent. The zone is settled here
  // because the gains of the SKUs depend on it.
  const zone: Product['zone'] = station ? 'welfare' : data.zone_type || 'general'
  // Holds what the form decides. Free delivery is kept as freight 1, otherwise the chosen template
  // counts, or 2 if none was sent. For post stations the form has no say in the least number,
  // which stays as it was or 0, nor in refunds, which are always possible, and they keep no
  // shelves.
  const changes = {
    ...place,
    zone,
    name: data.store_name ?? '',
    unit: data.unit_name ?? '件',
    pictures,
    specs,
    ways,
    skus: skusOf(base, data.attr_value ?? data.attrValue ?? [], specs, pictures[0]!, zone),
    about: [data.store_info, ...String(data.detail_text ?? '').split('\n')].filter(Boolean),
    video: data.video_link ?? '',
    freight: Number(data.delivery_free) ? 1 : Number(data.temp_id) || 2,
    least: station ? (product?.least ?? 0) : Number(data.once_min_count) || 0,
    refundable: station ? true : Number(data.refund_switch) === 1,
    good: Number(data.is_good) === 1,
    more: {
      keyword,
      sell_type,
      whether_auto_delivery,
      is_share_benefit,
      is_expert_sell,
      welfare_type_id,
      detail_images,
      sort: Number(data.sort) || 0,
      ...(!station && { mer_cate_id: [data.mer_cate_id ?? []].flat().map(Number) }),
      video_cover_image: data.cover_image ?? '',
    },
  }
  // A known product goes in unchanged beside its changes, because save itself writes nothing into
  // it. A new one already has them merged in, so that it is complete.
  submit(world, product ?? { ...base, ...changes }, changes)
  return saying('提交成功')
}

/**
 * Works its way down the tree. An entry without children gets no children field, rather than one
 * that is undefined.
 */
const toOption = ({ store_category_id: value, cate_name: label, children }: GoodsCategory): CategoryOption => ({
  value,
  label,
  ...(children && { children: children.map(toOption) }),
})

export default operations({
  'GET server/:mer_id/product/detail/:id': answer<typeof getMerchantProductDetailApi>(toRecord),
  'GET server/:mer_id/product/config': answer<typeof getProductConfigApi>((call) => ({
    delivery_way: staffedStore(call, 'goods').ways.map((way) => wayCodes[way]),
  })),
  'POST server/:mer_id/product/create': answer<typeof createProductApi>((call) => save(call)),
  'POST server/:mer_id/product/update/:id': answer<typeof updateProductApi>((call) => save(call, keptProduct(call))),

  'GET server/:mer_id/category/product_zone_options': answer<typeof getZoneOptionsApi>(() => [
    { title: '普通商品', category: 'general' },
    { title: '爆品专区', category: 'hot' },
    { title: '优选专区', category: 'premium' },
    { title: '兑换专区', category: 'exchange' },
    { title: '驿站专区', category: 'welfare' },
  ]),
  'GET h5/product/getWelfareList': answer<typeof getWelfareTypesApi>(() => [
    { id: 0, title: '核销奖励' },
    { id: 1, title: '驿站身份权益' },
  ]),
  'GET server/:mer_id/category/list': answer<typeof merCategoryListApi>(() => tree.map(toOption)),

  // A post station's
  'GET welfare/product/details': answer<typeof getStationProductApi>((call) => {
    const record = toRecord(call)
    // Post stations read the same record, but their content names its parts detail_images and
    // detail_text where the merchants' has image and title.
    return { ...record, content: { detail_images: record.detail_images, detail_text: record.detail_text } }
  }),
  'POST welfare/product/add': answer<typeof addStationProductApi>((call) => save(call)),
  'POST welfare/product/update': answer<typeof updateStationProductApi>((call) => save(call, keptProduct(call))),
})
