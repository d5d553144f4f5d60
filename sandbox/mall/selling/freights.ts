// The freight templates that a store writes for its goods.
import type {
  createFreightTemplateApi,
  deleteFreightTemplatesApi,
  FreightTemplate,
  getFreightTemplateApi,
  merTemplateListApi,
  updateFreightTemplateApi,
} from '@/api/mall/merchant-goods'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { byId, deny, newId, trade, type Freight } from '../../trade/records'
import { staffedStore } from '../../trade/rights'

/**
 * The editor writes this same number into goods with free delivery, so the two have to stay alike.
 */
const free = 1
/** Goods that cost nothing to send need no template of the merchant's. */
const written = (call: Call) => staffedStore(call, 'goods').freights.filter(({ id }) => id !== free)

/**
 * Searches the written templates alone, so the free one can't be opened, changed or deleted
 * through these operations.
 */
const templateIn = (call: Call, id: unknown = call.params.id) => byId(written(call), id, '运费模板不存在')

/**
 * Turns what the form sends into a number that is never negative: '2.5' gives 2.5, while '', 'abc'
 * and -3 give 0.
 */
const amount = (value: unknown) => Math.max(0, Number(value) || 0)

function save(call: Call, known?: Freight) {
  const { name = '', info = '', type, appoint, undelivery, sort = 0, ...sent } = call.data as Partial<FreightTemplate>
  const { region = [], free: rows = [], undelives } = sent
  if (!name.trim()) throw deny('请输入模板名称')
  // At least one region is needed, and the first step of each has to be 1 or more. Text that is no
  // number counts as 0 here and is refused too.
  if (!region.length || region.some(({ first }) => amount(first) < 1)) throw deny('请编辑配送区域及运费')
  // Put together field by field, so other fields that are sent don't get into the store's records,
  // except within a region, where rate carries them along.
  const template: FreightTemplate = {
    name,
    info,
    sort,
    type: Number(type) as 0 | 1 | 2,
    appoint: Number(appoint) ? 1 : 0,
    undelivery: Number(undelivery) as 0 | 1 | 2,
    free: rows,
    undelives: undelives ?? { city_id: [0], city_name: [] },
    region: region.map(({ first, first_price, continue: next, continue_price, ...rate }) => ({
      ...rate,
      first: amount(first),
      first_price: amount(first_price),
      continue: amount(next),
      continue_price: amount(continue_price),
    })),
  }
  // A known template is changed in place and keeps its id, by which the goods refer to it.
  if (known) Object.assign(known, template)
  else staffedStore(call, 'goods').freights.push({ id: newId(call.world), ...template })
  return saying(known ? '编辑成功' : '添加成功')
}

export default operations({
  'GET server/:mer_id/template/lst': answer<typeof merTemplateListApi>((call) => {
    const found = written(call).filter(({ name }) => name.includes(String(call.data.name ?? '').trim()))
    return mallPaged(found, call.data, ({ id, name }) => ({ shipping_template_id: id, name }))
  }),
  'GET server/:mer_id/template/detail/:id': answer<typeof getFreightTemplateApi>((call) => {
    const { free: rows, undelives, ...template } = templateIn(call)
    // Without a named city there is nothing to show, so the filler that save puts in for missing
    // undelives isn't sent back.
    return { ...template, free: rows, undelives: undelives.city_name.length ? undelives : undefined }
  }),
  'POST server/:mer_id/template/create': answer<typeof createFreightTemplateApi>((call) => save(call)),
  'POST server/:mer_id/template/update/:id': answer<typeof updateFreightTemplateApi>((call) =>
    save(call, templateIn(call)),
  ),
  'POST server/:mer_id/template/delete': answer<typeof deleteFreightTemplatesApi>((call) => {
    const store = staffedStore(call, 'goods')
    // One id or a list will do. All are looked up before anything is removed, so one unknown id
    // stops the whole request.
    const gone = [call.data.ids ?? []].flat().map((id) => templateIn(call, id))
    // Goods in the recycle bin still count as users of a template, because they can be restored;
    // deleted ones don't.
    const goods = trade(call.world).products.filter((product) => product.store === store.id && !product.deleted)
    const used = gone.find(({ id }) => goods.some(({ freight }) => freight === id))
    if (used) throw deny(`还有商品在使用“${used.name}”，请先为它们更换运费模板`)
    // Compares by identity, which works because the templates found above are the store's own
    // objects.
    store.freights = store.freights.filter((one) => !gone.includes(one))
    return saying('删除成功')
  }),
})
