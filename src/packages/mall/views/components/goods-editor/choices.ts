// The rows of the editor whose value is one of a list: where the list comes from, and what a choice brings with it.
import { merTemplateListApi } from '@/api/mall/merchant-goods'
import type { Way } from '@/platform/pages'
import { waysOf } from './fields'
import type { GoodsForm } from './goods-form'
import type { Shelf, Terms } from './shelves'
import { takeOver } from './sku-rows'

type Value = number | string
interface Option {
  value: Value
  text: string
}

export interface Choice<One extends Option = Option> {
  title: string
  options: () => readonly One[] | Promise<readonly One[]>
  chosen: (form: GoodsForm) => Value | undefined
  choose: (form: GoodsForm, option: One) => void
  /** Where the list is kept. */
  manage?: { text: string; page: Way }
}

const choice = <One extends Option>(description: Choice<One>) => description as unknown as Choice

export const freightTemplates = async (merId: string) =>
  (await merTemplateListApi(merId, { page: 1, limit: 10_000 })).data.list.map(
    ({ shipping_template_id: value, name: text }) => ({ value, text }),
  )

export const choicesOf = (shelf: Shelf, terms: Terms) => ({
  zone_type_text: choice({
    title: '选择商品专区类型',
    options: () => terms.zones,
    chosen: ({ zone_type }) => zone_type,
    choose(form, { value, text }) {
      const [first] = terms.welfareTypes
      Object.assign(form, { zone_type: value, zone_type_text: text })
      if (value === 'welfare')
        Object.assign(form, { welfare_type_id: first?.value ?? 0, welfare_type_text: first?.text ?? '' })
      form.delivery_way = [...waysOf(form, terms)]
    },
  }),
  welfare_type_text: choice({
    title: '选择Nebri驿站身份权益',
    options: () => terms.welfareTypes,
    chosen: ({ welfare_type_id }) => welfare_type_id,
    choose(form, { value, text }) {
      Object.assign(form, { welfare_type_id: value, welfare_type_text: text })
      form.delivery_way = [...waysOf(form, terms)]
    },
  }),
  tempName: choice({
    title: '选择运费模板',
    manage: { text: '管理', page: ['packages/mall/views/pages/product/index', { ...shelf.query, key: 2 }] },
    options: () => freightTemplates(shelf.query.mer_id as string),
    chosen: ({ temp_id }) => temp_id,
    choose: (form, { value, text }) => Object.assign(form, { temp_id: value, tempName: text }),
  }),
  specifica: choice({
    title: '请选择规格',
    manage: { text: '规格模板管理', page: shelf.templates.list },
    options: async () =>
      (await shelf.templates.all()).map((template) => ({
        ...template,
        value: template.attr_template_id,
        text: template.template_name,
      })),
    chosen: ({ attr_template_id }) => attr_template_id,
    choose(form, { value, text, template_value }) {
      // The template may have got another colour: what there was before keeps its price, and what is new has to get one.
      for (const rows of [form.skus, form.unsaved]) rows[1] = takeOver(rows[1], template_value)
      if (form.skus[1].some(({ price }) => !price)) form.skus[1] = []
      Object.assign(form, { attr_template_id: value, specifica: text, attr: template_value })
    },
  }),
})
