// What a form's rows and rules look like, and the test of a value against a rule.
import type { FieldRule as VantRule } from 'vant'
import type { Option } from '../choice-pills.vue'
import type { Level } from '../level-picker.vue'
import type { Send } from '../uploads'

export interface FormField {
  /** Key of the value in the record and of its rules. */
  name: string
  /**
   * What the row is, anything else a line of text:
   * "picker" region, list of `Region`; "picker1" bank, its id; "levels" one of many levels, the way to it; "date" as "2024-03-10"; "time" as "08:30";
   * "choice" one or several of `options`; "switch" 1 or 0; "pictures" list of `MediaTile`; "papers" an address for each of `places`;
   * "tap" a text that a tap on the row brings, by `open`.
   */
  type?: string
  label?: string
  /** Below the label: what the user should know first. */
  note?: string
  attr?: {
    /** "number" shows the keypad for digits, "email" drops the space that keyboards put behind a suggestion. */
    type?: string
    placeholder?: string
    /** Of the sheet, when it says more than the placeholder. */
    title?: string
    maxlength?: number | string
    /** More than one line of text, with room for so many. */
    rows?: number
    /** Whatever doesn't fit puts the last valid text back: `moneyText`, `wholeText` of `checks.ts`. */
    allow?: RegExp
    /** A few stand in the row, many on a sheet. */
    options?: readonly Option[]
    /** Several can be chosen; the value is a list. */
    many?: boolean
    /** What is chosen from in levels, see `level-picker.vue`. */
    load?: (parentId: number) => Promise<readonly Level[]>
    /** The first and the last day, as the value is written. */
    min?: string
    max?: string
    /** The most pictures, and where they go: `sendMallPicture` for the mall. */
    count?: number
    send?: Send
    /** The most that each may have; 5 MB unless told otherwise. */
    megabytes?: number
    /** Names of the pictures that each have a place of their own, such as both sides of a card. */
    places?: readonly string[]
    /** Brings a picture on another way than straight from the album, to be cut for example. The page then writes it into the record. */
    bring?: (at: number) => unknown
    /** A picture has been stored, in the place that it is counted by. */
    stored?: (address: string, at: number) => unknown
    /** Of a "tap" row: what the tap does, and what stands there if not the value. */
    open?: () => unknown
    text?: string
    /** The user has filled in, or chosen, something else. */
    changed?: () => unknown
    suffixConfig?: {
      showSuffix?: boolean
      suffixText?: string | number
      suffixHandle?: () => unknown
      /** Takes no taps now. */
      suffixOff?: boolean
      /** The field hides its text until the eye is tapped. */
      suffixIcon?: boolean
    }
  }
}

/** What each kind of row is given. Its rules are for Vant by then. */
export interface FieldProps<Value = unknown> {
  field: FormField
  value: Value
  rules?: VantRule[]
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

/** The rule of a text that has to be right once its field is left. */
export const right = (message: string, test: (text: string) => unknown): FieldRule => ({
  message,
  trigger: 'blur',
  validator: (rule, text: string, done) => done(test(text) ? undefined : rule),
})

/** The rule of a row of "papers": a picture in every place. Each place may have a message of its own. */
export const allPapers = (...messages: string[]): FieldRule => ({
  required: true,
  message: messages[0],
  trigger: 'change',
  validator(_, papers: string[], done) {
    const missing = papers.findIndex((address) => !address)
    done(missing < 0 ? undefined : new Error(messages[missing] ?? messages[0]))
  },
})

const isEmpty = (value: unknown) =>
  value === undefined || value === null || (Array.isArray(value) ? !value.length : String(value).trim() === '')

function keeps({ min = 0, max = Infinity, pattern, transform, type }: FieldRule, value: unknown) {
  const { length } = String(value)
  return (
    length >= min &&
    length <= max &&
    (type !== 'number' || !Number.isNaN(Number(value))) &&
    (!pattern ||
      new RegExp(pattern.source, pattern.flags.replace('g', '')).test(
        transform ? transform(value as never) : String(value),
      ))
  )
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

/**
 * A rule as Vant's form takes it. The value is read when it is tested: it may be a record that no input holds. A change that the user
 * hasn't made says nothing yet, such as a form that begins anew.
 */
export function toVantRules(rule: FieldRule, read: () => unknown, isWritten: () => boolean): VantRule[] {
  const triggers = [rule.trigger ?? []].flat()
  const test = async () => (await brokenRule(rule, read())) ?? true
  return [
    ...(triggers.includes('change')
      ? [{ trigger: 'onChange' as const, validator: async () => !isWritten() || test() }]
      : []),
    { trigger: triggers.includes('blur') ? 'onBlur' : 'onSubmit', validator: test },
  ]
}
