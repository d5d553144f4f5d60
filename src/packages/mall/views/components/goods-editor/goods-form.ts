// What a seller writes about goods, kept as a draft until it is sent: its fields, how it begins, and how the server's record becomes one.
import type { MerchantProduct, MerchantSku, ProductForm, SpecTemplate } from '@/api/mall/merchant-goods'
import type { ZoneType } from '@/api/mall/shared'
import type { Flag, Id } from '@/api/shared'
import type { MediaTile } from '@/app/storage-keys'
import { useDraft } from '@/views/forms/draft'
import { storedTile } from '@/views/forms/uploads'
import type { Terms } from './shelves'
import type { PriceContext } from './sku-fields'
import { deriveSkuPriceFields } from './sku-prices'
import { blankRow, buildSkuRows, toSkuRow, type SkuRow } from './sku-rows'

/** The cover among them. */
export const mostPictures = 5

/** What is chosen on a sheet stands here with its name. */
export interface GoodsForm {
  /** The first is the cover. */
  imageList: string[]
  video_link: string
  cover_image: string
  store_name: string
  store_info: string
  keyword: string
  /** Nobody writes it here; the goods keep theirs. */
  brand_id: Id
  /** The platform's category and the store's own ones. */
  cate_id?: number
  cate_name: string
  mer_cate_id: number[]
  mer_cate_name: string
  unit_name: string
  zone_type: ZoneType
  zone_type_text: string
  welfare_type_id?: number
  welfare_type_text: string
  whether_auto_delivery: Flag
  is_share_benefit?: Flag
  is_expert_sell?: Flag
  sell_type: 1 | 2
  spec_type: Flag
  specifica: string
  attr_template_id: number
  attr: SpecTemplate['template_value']
  /** SKUs with their prices, by `spec_type`: whoever tries out both ways loses neither. */
  skus: [single: SkuRow[], several: SkuRow[]]
  /** The same as they are being written, until they are saved. */
  unsaved: GoodsForm['skus']
  /** "1" pickup, "2" express. */
  delivery_way: string[]
  delivery_free: Flag
  temp_id?: number
  tempName: string
  once_min_count: string
  sort: string
  detail_text: string
  detail_images: MediaTile[]
  is_good?: Flag
  refund_switch?: Flag
}

declare module '@/platform/storage' {
  /** Goods that are being written: one new product and every changed one of each seller. */
  interface StorageValues {
    addGoodsFormData: GoodsForm
  }
}

const emptyForm = (): GoodsForm => ({
  imageList: [],
  video_link: '',
  cover_image: '',
  store_name: '',
  store_info: '',
  keyword: '',
  brand_id: '',
  cate_id: 0,
  cate_name: '',
  mer_cate_id: [],
  mer_cate_name: '',
  unit_name: '',
  zone_type: '',
  zone_type_text: '',
  welfare_type_id: 0,
  welfare_type_text: '',
  whether_auto_delivery: 0,
  is_share_benefit: 0,
  is_expert_sell: 0,
  sell_type: 2,
  spec_type: 0,
  specifica: '',
  attr_template_id: 0,
  attr: [],
  skus: [[], []],
  unsaved: [[], []],
  delivery_way: [],
  delivery_free: 1,
  temp_id: 0,
  tempName: '',
  once_min_count: '',
  sort: '',
  detail_text: '',
  detail_images: [],
  is_good: 0,
  refund_switch: 0,
})

/** `seller` is "store 1" or "station 1". The price pages share the draft of the editor below them. */
export const useGoodsDraft = (seller: string, product_id?: string) =>
  useDraft('addGoodsFormData', emptyForm(), { of: seller, id: product_id })

/** The prices to edit; none yet for specifications that have just been chosen. */
export function pricesToWrite(form: GoodsForm, several: Flag) {
  if (!form.unsaved[several].length) form.unsaved[several] = several ? buildSkuRows(form.attr) : [blankRow()]
  return form.unsaved[several]
}

export function savePrices(form: GoodsForm, several: Flag) {
  form.skus[several] = form.unsaved[several].map((row) => ({ ...row }))
}

const typed = (number?: number) => (number ? String(number) : '')

export type StoredGoods = Omit<MerchantProduct, 'type' | 'content'>

/** Numbers that the record lacks stay missing: whatever the seller doesn't set goes back as it came. */
export function toGoodsForm(product: StoredGoods, context: PriceContext = {}): Partial<GoodsForm> {
  const { attrTemplateInfo, attrValue, storeCategory, merCateId, image, slider_image, temp, is_expert_sell } = product
  const spec_type = product.spec_type === 1 ? 1 : 0
  const rows = attrValue.map((sku) => deriveSkuPriceFields(toSkuRow(sku), context))
  const skus: GoodsForm['skus'] = spec_type ? [[], rows] : [rows, []]
  return {
    imageList: [...new Set([image, ...slider_image].filter(Boolean))],
    video_link: product.video_link,
    cover_image: product.video_cover_image,
    store_name: product.store_name,
    store_info: product.store_info,
    keyword: product.keyword,
    brand_id: product.brand?.brand_id ?? 0,
    unit_name: product.unit_name,
    cate_id: product.cate_id,
    cate_name: storeCategory?.cate_name.replaceAll('/', '-') ?? '',
    mer_cate_id: product.mer_cate_id,
    mer_cate_name: merCateId.flatMap(({ category }) => category?.cate_name ?? []).join(','),
    zone_type: product.zone_type,
    welfare_type_id: product.welfare_type_id,
    whether_auto_delivery: product.whether_auto_delivery === 1 ? 1 : 0,
    is_share_benefit: product.is_share_benefit,
    is_expert_sell,
    // Only goods that bring a commission already have chosen its kind.
    sell_type: (is_expert_sell === 1 && product.sell_type) || 2,
    spec_type,
    specifica: attrTemplateInfo?.template_name ?? '',
    attr_template_id: attrTemplateInfo?.attr_template_id ?? 0,
    attr: product.attr.map(({ attr_name, attr_values }) => ({ value: attr_name, detail: attr_values })),
    skus,
    unsaved: skus,
    delivery_way: product.delivery_way,
    delivery_free: product.delivery_free === 1 ? 1 : 0,
    temp_id: product.temp_id,
    tempName: temp?.name ?? '',
    once_min_count: typed(product.once_min_count),
    sort: typed(product.sort),
    detail_text: product.detail_text,
    detail_images: product.detail_images.map((url) => storedTile(url)),
    is_good: product.is_good,
    refund_switch: product.refund_switch,
  }
}

/** The values of a SKU one by one, as the server wants them beside `detail`. */
const valuesOf = ({ detail }: SkuRow) =>
  Object.fromEntries(Object.values(detail || {}).map((value, at) => [`value${at}`, value]))

/** The record as it is sent, with rows that have been cleaned for the zone. Switches that zone or store don't allow are off. */
export function toProductForm(
  { skus: _, unsaved: __, ...form }: GoodsForm,
  rows: readonly SkuRow[],
  { zone_type }: PriceContext,
  { is_enable_auto_delivery }: Terms,
): ProductForm {
  const { imageList, detail_images, delivery_way, delivery_free, mer_cate_name } = form
  const [image = ''] = imageList
  return {
    ...form,
    image,
    slider_image: imageList,
    delivery_free: delivery_way.includes('2') ? String(delivery_free) : '1',
    ...(zone_type && { is_expert_sell: 0 }),
    ...(zone_type === 'welfare' && { is_share_benefit: 0 }),
    whether_auto_delivery: is_enable_auto_delivery && zone_type !== 'welfare' ? form.whether_auto_delivery : 0,
    mer_cate_name: mer_cate_name || [],
    detail_images: detail_images.flatMap(({ sendUrl }) => sendUrl ?? []),
    attrValue: rows.map((row): Partial<MerchantSku> => ({
      ...row,
      ...valuesOf(row),
      detail: form.spec_type ? row.detail : '',
      // Without specifications nobody can choose another one.
      image: form.spec_type ? row.image : image,
      benefit_ratio: 100,
    })),
  }
}
