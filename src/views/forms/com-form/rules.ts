// What a form's rows and rules look like, and the test of a value against a rule.
import type { FieldRule as VantRule, FieldValidateTrigger } from 'vant'

export interface FormField {
  /** Key of the value in the record and of its rules. */
  name: string
  /** "picker" chooses a region, "picker1" a bank, anything else is a line of text. */
  type?: string
  label?: string
  attr?: {
    /** "number" shows the keypad for digits. */
    type?: string
    placeholder?: string
    maxlength?: number | string
    suffixConfig?: {
      showSuffix?: boolean
      suffixText?: string | number
      suffixHandle?: () => unknown
      /** The field hides its text until the eye is tapped. */
      suffixIcon?: boolean
    }
  }
}

export interface FieldRule {
  required?: boolean
  message?: string
  /** When the rule is tested besides the whole form's test. */
  trigger?: readonly ('change' | 'blur')[] | 'change' | 'blur'
  /** Ends with `done()`, or with an error; the rule itself stands for its message. */
  validator?: (rule: FieldRule, value: never, done: (failure?: unknown) => void) => unknown
  /** Bounds of the length in characters. */
  min?: number
  max?: number
  pattern?: RegExp
  /** What the pattern is tested on. */
  transform?: (value: never) => string
  type?: 'number' | 'string'
}

/** The rule of a row that must not stay empty. */
export const filled = (message: string): FieldRule => ({ required: true, message, trigger: ['change', 'blur'] })

const isEmpty = (value: unknown) => value === undefined || value === null || (Array.isArray(value) ? !value.length : String(value).trim() === '')

function keeps({ min = 0, max = Infinity, pattern, transform, type }: FieldRule, value: unknown) {
  const { length } = String(value)
  return length >= min && length <= max
    && (type !== 'number' || !Number.isNaN(Number(value)))
    && (!pattern || new RegExp(pattern.source, pattern.flags.replace('g', '')).test(transform ? transform(value as never) : String(value)))
}

/** The message of a rule that the value breaks, nothing when it keeps it. */
export function brokenRule(rule: FieldRule, value: unknown): Promise<string | undefined> {
  const message = rule.message ?? '请检查填写内容'
  const empty = isEmpty(value)
  if (empty ? rule.required : !keeps(rule, value)) return Promise.resolve(message)
  return new Promise((resolve) => {
    if (!rule.validator) return resolve(undefined)
    rule.validator(rule, value as never, (failure) => {
      resolve(failure ? (failure instanceof Error && failure.message) || message : undefined)
    })
  })
}

/** A rule as Vant's form takes it. The value is read when it is tested: it may be a record that no input holds. */
export function toVantRule(rule: FieldRule, read: () => unknown): VantRule {
  const triggers = [rule.trigger ?? []].flat()
  return {
    trigger: triggers.length ? triggers.map((one): FieldValidateTrigger => one === 'change' ? 'onChange' : 'onBlur') : 'onSubmit',
    validator: async () => await brokenRule(rule, read()) ?? true,
  }
}
