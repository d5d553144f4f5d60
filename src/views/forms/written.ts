// The fields of a form, which know what their user has written and what they were given.
import { reactive } from 'vue'

export type Fields = Record<string, unknown>

export function createFields(empty: object) {
  const blank = JSON.stringify(empty)
  const data = reactive(JSON.parse(blank)) as Fields
  /** What was given, as texts. */
  let given: Record<string, string | undefined> = {}
  const settle = () => { given = Object.fromEntries(Object.entries(data).map(([name, value]) => [name, JSON.stringify(value)])) }
  const isWritten = (name: string) => JSON.stringify(data[name]) !== given[name]
  settle()
  return {
    data,
    written: () => Object.fromEntries(Object.entries(data).filter(([name]) => isWritten(name))),
    /** What the user had written before. Even where that is nothing it is theirs: they have taken out what was given. */
    restore(values: Fields) {
      Object.assign(data, values)
      for (const name of Object.keys(values)) given[name] = undefined
    },
    /** What the user has written stays. */
    give(values: Fields) {
      for (const [name, value] of Object.entries(values)) {
        const isOwn = isWritten(name)
        given[name] = JSON.stringify(value)
        if (!isOwn) data[name] = value
      }
    },
    /** Takes what stands there now as given. */
    settle,
    empty() {
      const fresh = JSON.parse(blank) as Fields
      Object.assign(data, fresh)
      for (const name of Object.keys(data)) if (!(name in fresh)) delete data[name]
      settle()
    },
  }
}
