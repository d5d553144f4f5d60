// What the stores of an order want to know besides: the rows of a form, and the answers as the server takes them.
import { reactive, watch } from 'vue'
import type { CheckoutExtendField } from '@/api/mall/checkout'
import type { MediaTile } from '@/app/storage-keys'
import type { FormField } from '@/views/forms/com-form/rules'
import { sendMallPicture } from '@/views/forms/uploads'

const rows: Record<CheckoutExtendField['key'], (title: string) => Omit<FormField, 'name' | 'label'>> = {
  mobile: () => ({ attr: { placeholder: '请填写手机号' } }),
  email: () => ({ attr: { type: 'email', placeholder: '请填写邮箱' } }),
  idCard: () => ({ attr: { placeholder: '请填写身份证号' } }),
  text: (title) => ({ attr: { placeholder: `请填写${title}` } }),
  number: (title) => ({ attr: { type: 'number', placeholder: `请填写${title}` } }),
  date: () => ({ type: 'date', attr: { placeholder: '请选择日期', min: '1970-01-01' } }),
  time: () => ({ type: 'time', attr: { placeholder: '请选择时间' } }),
  image: () => ({ type: 'pictures', attr: { count: 5, send: sendMallPicture } }),
}

/** The rows are made once, from the first price that has questions, so that later prices keep the answers. */
export function useExtras(asked: () => readonly CheckoutExtendField[] | undefined) {
  const extras = reactive({
    fields: [] as readonly CheckoutExtendField[],
    rows: [] as FormField[],
    values: {} as Record<string, unknown>,
    answers: () =>
      extras.fields.map((field, at): CheckoutExtendField => {
        const value = extras.values[at]
        return {
          ...field,
          value: field.key === 'image' ? (value as MediaTile[]).flatMap(({ sendUrl }) => sendUrl ?? []) : String(value),
        }
      }),
  })
  watch(
    asked,
    (fields = []) => {
      if (extras.fields.length || !fields.length) return
      extras.fields = fields
      // A kind that is new here is a text.
      extras.rows = fields.map(({ title, key, require }, at) => ({
        name: String(at),
        label: require ? `* ${title}` : title,
        ...(rows[key] ?? rows.text)(title),
      }))
      extras.values = Object.fromEntries(fields.map(({ key }, at) => [at, key === 'image' ? [] : '']))
    },
    { immediate: true },
  )
  return extras
}
