// A product as its auditor reads it.
import type { AuditCategory, AuditGoodsDetail, AuditSku } from '@/api/mall/salesman'
import type { AuditRow } from '../components/audit-rows.vue'

/** From the top category down to the product's own. */
function wayTo(category: AuditCategory | undefined): string {
  if (!category) return ''
  const above = wayTo(category.pCategory)
  return above ? `${above}/${category.cate_name}` : category.cate_name
}

export function informationRows(goods: AuditGoodsDetail, play: () => unknown): AuditRow[] {
  const shelves = goods.merCateId
    .map(({ categoryInfo }) => [categoryInfo.p_cate_name, categoryInfo.cate_name].filter(Boolean).join('/'))
    .filter(Boolean)
  return [
    ...(goods.store_name ? [{ name: '商品名称', value: goods.store_name }] : []),
    { name: '商户名称', value: goods.merchantInfo.mer_name },
    { name: '平台分类', value: wayTo(goods.storeCategoryInfo) },
    { name: '品牌', value: goods.brand?.brand_name || '其他' },
    { name: '商品关键字', value: goods.keyword },
    { name: '商品单位', value: goods.unit_name },
    { name: '运费模板', value: goods.temp?.name || '默认模版' },
    { name: '商品分类', value: shelves.join('，') },
    { name: '商品简介', value: goods.store_info, long: true },
    { name: '商品封面图', pictures: [goods.image] },
    { name: '商品轮播图', pictures: goods.slider_image },
    ...(goods.video_link ? [{ name: '商品视频', pictures: [goods.video_cover_image], play }] : []),
  ]
}

const priceRows = ({ price, cost, ot_price, stock, bar_code, weight, volume }: AuditSku): AuditRow[] => [
  { name: '售价', value: price },
  { name: '成本价', value: cost },
  { name: '市场价', value: ot_price },
  { name: '库存', value: stock },
  { name: '商品编号', value: bar_code },
  { name: '重量（kg）', value: weight || '0.00' },
  { name: '体积（m³）', value: volume || '0.00' },
]

export function specRows({ spec_type, extension_type, attrValue: [only] }: AuditGoodsDetail): AuditRow[] {
  return [
    { name: '商品规格', value: spec_type === 0 ? '单规格' : '多规格' },
    { name: '佣金设置', value: extension_type === 0 ? '默认设置' : '自定义' },
    ...(spec_type === 0 && only ? [{ name: '图片', pictures: [only.image] }, ...priceRows(only)] : []),
  ]
}

const digits = ['', ...'一二三四五六七八九']
/** As people count: 十, 十一, 二十一, 一百. */
export function countText(number: number) {
  if (number >= 100) return number === 100 ? '一百' : String(number)
  const tens = Math.floor(number / 10)
  return `${tens > 1 ? digits[tens] : ''}${tens ? '十' : ''}${digits[number % 10]}`
}

export const skuPanels = ({ attrValue }: AuditGoodsDetail) =>
  attrValue.map((sku, at) => ({
    title: `规格${countText(at + 1)}【${Object.values(sku.detail).join('，')}】`,
    rows: [
      { name: '图片', pictures: [sku.image] },
      ...Object.entries(sku.detail).map(([name, value]) => ({ name, value })),
      ...priceRows(sku),
    ] as AuditRow[],
  }))
