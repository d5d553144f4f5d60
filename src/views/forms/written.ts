// Tells apart which fields of a form the user has filled in, and which hold given values.
import { reactive } from 'vue'

export type Fields = Record<string, unknown>

export function createFields(empty: object) {
  const blank = JSON.stringify(empty)
  const data = reactive(JSON.parse(blank)) as Fields
  /** What was given, as texts. */
  let given: Record<string, string | undefined> = {}
  const settle = () => {
    given = Object.fromEntries(Object.entries(data).map(([name, value]) => [name, JSON.stringify(value)]))
  }
  const isWritten = (name: string) => JSON.stringify(data[name]) !== given[name]
  settle()
  return {
    data,
    written: () => Object.fromEntries(Object.entries(data).filter(([name]) => isWritten(name))),
    /** Brings back what the user had typed before. Fields that they have emptied stay empty. */
    restore(values: Fields) {
      Object.assign(data, values)
      for (const name of Object.keys(values)) given[name] = undefined
    },
    /** Fills in values, except where the user has typed. */
    give(values: Fields) {
      for (const [name, value] of Object.entries(values)) {
        const isOwn = isWritten(name)
        given[name] = JSON.stringify(value)
        if (!isOwn) data[name] = value
      }
    },
    /** Takes the present values as given ones. */
    settle,
    empty() {
      const fresh = JSON.parse(blank) as Fields
      Object.assign(data, fresh)
      for (const name of Object.keys(data)) if (!(name in fresh)) delete data[name]
      settle()
    },
  }
}
