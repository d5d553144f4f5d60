// What a salesman does for the stores that they have brought in: looks at their goods, and proposes who gets what of their payments.
import type { AllotContent } from '@/api/mall/merchant-payments'
import type {
  AuditCategory,
  auditGoodsApi,
  getAuditGoodsApi,
  getAuditGoodsDetailApi,
  getAuditMerchantApi,
  getMerchantAllotApi,
  saveMerchantAllotApi,
} from '@/api/mall/salesman'
import { cents, sum } from '../../core/amounts'
import { answer, operations, saying, type Call } from '../../core/server'
import { hour } from '../../core/world'
import { agreeToShares } from '../../trade/counter-money'
import { isPlayed } from '../../trade/history'
import { decide, waitsForSalesman } from '../../trade/products'
import { deny, productBy, trade } from '../../trade/records'
import { broughtStore } from '../../trade/rights'
import { toRow } from '../selling/as-sent'
import { middleOf } from '../shopping/categories'

function auditedProduct(call: Call) {
  const store = broughtStore(call)
  const product = productBy(call.world, call.data.product_id)
  if (product.store !== store.id) throw deny('商品不存在')
  return { store, product }
}

/** The agents' part is the mall's. */
const fixed = { province_agent_ratio: '3.00', city_agent_ratio: '5.00', area_agent_ratio: '7.00' }

const ratiosOf = (content: Partial<AllotContent>) =>
  Object.entries(content).filter(([key]) => key.endsWith('_ratio') && key !== 'total_ratio')

export default operations({
  'POST h5/salesman/getMerInfo': answer<typeof getAuditMerchantApi>((call) => {
    const { picture, logo, name, address } = broughtStore(call)
    return { mer_banner: picture, mer_avatar: logo, mer_name: name, mer_address: address }
  }),
  'POST h5/salesman/audit_goods_list': answer<typeof getAuditGoodsApi>((call) => {
    const store = broughtStore(call)
    return trade(call.world)
      .products.filter((product) => product.store === store.id && waitsForSalesman(call.world, product))
      .map(toRow)
  }),
  'POST h5/salesman/audit_goods_details': answer<typeof getAuditGoodsDetailApi>((call) => {
    const { store, product } = auditedProduct(call)
    const { category, shelf, pictures, video, more, unit, freight } = product
    const row = toRow(product)
    const [store_info = '', ...paragraphs] = product.about
    const storeCategoryInfo: AuditCategory = {
      cate_name: shelf,
      pCategory: { cate_name: middleOf(category), pCategory: { cate_name: category } },
    }
    const temp = store.freights.find(({ id }) => id === freight)
    return {
      store_name: row.store_name,
      merchantInfo: { mer_name: store.name },
      storeCategoryInfo,
      keyword: more?.keyword ?? product.tags.join('，'),
      unit_name: unit,
      temp: temp && { name: temp.name },
      merCateId: (more?.merCateId?.map(({ category }) => category?.cate_name ?? '') ?? [shelf]).map((cate_name) => ({
        categoryInfo: { cate_name, p_cate_name: '' },
      })),
      store_info,
      image: row.image,
      slider_image: pictures,
      video_link: video,
      video_cover_image: video && (more?.video_cover_image || row.image),
      detail_images: more?.detail_images ?? (pictures.length > 1 ? pictures : []),
      detail_text: paragraphs.join('\n'),
      spec_type: row.spec_type,
      extension_type: 0,
      attrValue: row.attrValue.map((sku) => ({
        ...sku,
        stock: Number(sku.stock),
        bar_code: sku.bar_code ?? '',
        detail: sku.detail || {},
      })),
    }
  }),
  'POST h5/salesman/audit_goods': answer<typeof auditGoodsApi>((call) => {
    const { product } = auditedProduct(call)
    decide(product, Number(call.data.status) === 1, call.data.refusal)
    return saying('审核成功')
  }),

  'POST h5/salesman/merOfflineAllot': answer<typeof getMerchantAllotApi>((call) => {
    const { name, settings } = broughtStore(call)
    const { allot, allotted, counter } = settings
    return {
      mer_info: { mer_name: name },
      customize: allot,
      fixed,
      active: counter.offline_pay_enabled ? allotted : undefined,
    }
  }),
  'POST h5/salesman/saveMerOfflineAllot': answer<typeof saveMerchantAllotApi>((call) => {
    const store = broughtStore(call)
    const { name, ...content } = call.data
    if (!name) throw deny('请输入名称')
    delete content.mer_id
    const allot_content = { ...content, ...fixed } as AllotContent
    if (cents(sum(ratiosOf(allot_content).map(([, ratio]) => Number(ratio)))) !== 100)
      throw deny('各角色返佣之和需为 100')
    const proposed = { name, status: 1, allot_content } as const
    store.settings.allot = proposed
    // Owners that nobody plays read it the same day.
    if (!isPlayed(call.world, store.id))
      call.world.plan(call.world.now() + 5 * hour, () => {
        if (store.settings.allot === proposed) agreeToShares(store)
      })
    return saying('提交成功，请等待商户确认')
  }),
})
