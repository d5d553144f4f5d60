// Rows of a form for how long papers are valid: between two days, or from one on for good.
import { filled, type FieldRule, type FormField } from '@/views/forms/com-form/rules'

interface Validity<Name extends string> {
  label: string
  /** 0 between two days, 1 for good; the first day; the last. */
  names: readonly [choice: Name, start: Name, end: Name]
  hints?: [start: string, end: string]
}

const options = [
  { value: 0, text: '有效日期' },
  { value: 1, text: '长期有效' },
]
/** A card may say "长期" where a day is expected. */
const dayIn = (text: unknown) => (/^\d/.test(String(text)) ? String(text) : undefined)

export function validityRows<Name extends string>(
  form: Record<Name, unknown>,
  { label, names: [choice, start, end], hints = ['选择开始时间', '选择结束时间'] }: Validity<Name>,
): FormField[] {
  const rows: FormField[] = [
    { name: choice, label, type: 'choice', attr: { options } },
    { name: start, type: 'date', attr: { placeholder: hints[0], max: form[choice] ? undefined : dayIn(form[end]) } },
  ]
  return form[choice]
    ? rows
    : [
        ...rows,
        { name: end, type: 'date', attr: { placeholder: hints[1], min: dayIn(form[start]), max: '2099-12-31' } },
      ]
}

/** Their rules, with what is said when a day is missing. */
export const validityRules = <Name extends string>(
  names: readonly [Name, Name, Name],
  [start, end]: [string, string],
): Record<string, FieldRule[]> => ({
  [names[0]]: [filled(start)],
  [names[1]]: [filled(start)],
  [names[2]]: [filled(end)],
})
