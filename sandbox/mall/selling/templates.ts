// The specifications that stores and post stations keep for their next goods: a name, and what there is to choose from.
import type {
  createAttrApi,
  deleteAttrsApi,
  getAttrApi,
  getWelfareAttrListApi,
  merAttrListApi,
  SpecTemplate,
  updateAttrApi,
} from '@/api/mall/merchant-goods'
import type {
  addStationAttrApi,
  deleteStationAttrsApi,
  getStationAttrApi,
  updateStationAttrApi,
} from '@/api/mall/stations'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { drop, slice } from '../../core/world'
import { deny, newId, type Product } from '../../trade/records'
import { keptGoods, sellerIn } from '../../trade/rights'

/** By "store 1" or "station 1". */
const kept = slice(() => new Map<string, SpecTemplate[]>())

/**
 * Compared as JSON text, so order matters: red, blue is not the same as blue, red. Only names and
 * values take part; how a template is called makes no difference.
 */
const sameSpecs = ({ specs }: Pick<Product, 'specs'>, { template_value }: Pick<SpecTemplate, 'template_value'>) =>
  JSON.stringify(specs.map(({ name, values }) => [name, values])) ===
  JSON.stringify(template_value.map(({ value, detail }) => [value, detail]))

/** Whoever has goods already has written their specifications down. */
function samples(call: Call) {
  const templates: SpecTemplate[] = []
  for (const product of keptGoods(call)) {
    // Goods without specifications give nothing, and those with the same ones as earlier goods
    // don't give a second template.
    if (!product.specs.length || templates.some((template) => sameSpecs(product, template))) continue
    // Named after the first word of the goods and their specifications: "T恤 夏季" with 颜色 and 尺码
    // becomes "T恤 颜色/尺码". The values are copied, so the template doesn't share its lists with the
    // product.
    templates.push({
      attr_template_id: newId(call.world),
      template_name: `${product.name.split(' ')[0]} ${product.specs.map(({ name }) => name).join('/')}`,
      template_value: product.specs.map(({ name, values }) => ({ value: name, detail: [...values] })),
    })
  }
  return templates
}

/**
 * A station comes first wherever the seller has one; only otherwise does the template belong to
 * the store. templatesOf chooses its key by the same rule, and the two must agree.
 */
function owner(call: Call) {
  const { store, station } = sellerIn(call, 'goods')
  return station ? { welfare_post_id: station } : { mer_id: store }
}

/**
 * The word in the key keeps store 1 and station 1 apart. The list that comes back is the stored
 * one, which save and remove change directly.
 */
function templatesOf(call: Call) {
  const { store, station } = sellerIn(call, 'goods')
  const seller = station ? `station ${station}` : `store ${store}`
  const all = kept(call.world)
  // Samples are made once, when a seller's templates are first asked for. The test is for the key
  // and not for an empty list, so templates don't come back after the seller has deleted the last
  // one.
  if (!all.has(seller)) {
    all.set(
      seller,
      samples(call).map((template) => ({ ...template, ...owner(call) })),
    )
  }
  return all.get(seller)!
}

/** What the specifications of some goods were chosen from. */
export const templateOf = (call: Call, product: Product) =>
  product.specs.length ? templatesOf(call).find((template) => sameSpecs(product, template)) : undefined

/**
 * No keyword becomes an empty text, which every name includes, so the whole list is returned. The
 * filter also makes a copy, so paging never handles the stored list.
 */
const found = (call: Call) =>
  templatesOf(call).filter(({ template_name }) => template_name.includes(String(call.data.keyword ?? '').trim()))

/**
 * Stores send the number in the path, stations in the data; the default covers both. It is sought
 * only among the caller's own templates, so another seller's number is refused like an unknown
 * one.
 */
function templateIn(call: Call, id: unknown = call.params.id ?? call.data.attr_template_id) {
  const template = templatesOf(call).find(({ attr_template_id }) => attr_template_id === Number(id))
  if (!template) throw deny('规格模板不存在')
  return template
}

function save(call: Call, template?: SpecTemplate) {
  const { template_name = '', template_value = [] } = call.data as Partial<SpecTemplate>
  if (!template_name.trim()) throw deny('请输入规格名称')
  // One specification with a value is enough; others may still be empty.
  if (!template_value.some(({ detail }) => detail.length)) throw deny('请添加规格属性')
  // An edit keeps the number and the owner and swaps the name and the values. New templates go to
  // the front, so they head the list.
  if (template) Object.assign(template, { template_name, template_value })
  else templatesOf(call).unshift({ attr_template_id: newId(call.world), template_name, template_value, ...owner(call) })
  return saying(template ? '编辑成功' : '添加成功')
}

/** Goods keep the specifications that they were made with. */
function remove(call: Call, ids: unknown) {
  const templates = templatesOf(call)
  // Takes one number, a list or nothing: 5 becomes [5], [5, 6] stays as it is, and nothing becomes
  // an empty list that is refused below. Each number is looked up before anything is dropped, so a
  // single unknown one stops the whole removal.
  const gone = [ids ?? []].flat().map((id) => templateIn(call, id))
  if (!gone.length) throw deny('请选择规格')
  drop(templates, ...gone)
  return saying('删除成功')
}

export default operations({
  'GET server/:mer_id/attr/lst': answer<typeof merAttrListApi>((call) => mallPaged(found(call), call.data)),
  'GET server/:mer_id/attr/detail/:id': answer<typeof getAttrApi>((call) => templateIn(call)),
  'POST server/:mer_id/attr/create': answer<typeof createAttrApi>((call) => save(call)),
  'POST server/:mer_id/attr/update/:id': answer<typeof updateAttrApi>((call) => save(call, templateIn(call))),
  'POST server/:mer_id/attr/delete': answer<typeof deleteAttrsApi>((call) => remove(call, call.data.ids)),

  // A post station's
  'GET welfare/product/attr/list': answer<typeof getWelfareAttrListApi>((call) => ({
    data: mallPaged(found(call), call.data).list,
  })),
  'GET welfare/product/attr/get': answer<typeof getStationAttrApi>((call) => templateIn(call)),
  'POST welfare/product/attr/add': answer<typeof addStationAttrApi>((call) => save(call)),
  'POST welfare/product/attr/update': answer<typeof updateStationAttrApi>((call) => save(call, templateIn(call))),
  'DELETE welfare/product/attr/del': answer<typeof deleteStationAttrsApi>((call) =>
    remove(call, call.data.attr_template_id),
  ),
})
