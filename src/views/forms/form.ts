// What stands in the fields of a form:
//
//     const form = createForm(emptyStation())
//     const station = useRecord(() => form.read(async () => (await getStationApi(id)).data, toForm))
//     await form.send(() => editStationApi(id, toSent(form.data)))
//
// Before it is sent, the record is read once more: what the user has left alone goes out as it is by then. So `send` is given a
// function that takes the fields only when it runs. `useDraft` is the same for what is worth keeping while it is written.
import { reactive } from 'vue'
import { allUploaded } from './uploads'

type Fields = Record<string, unknown>
/** Fields that were written on, and what they held before. */
export interface Changes {
  values: Fields
  was: Fields
}

export interface Form<Data> {
  readonly data: Data
  /** Puts in what is known, or proposed. Whatever the user has written stays, also when this comes late. */
  fill: (values: Partial<Data>) => void
  /** Fills it with a record that is to be changed, and returns that. */
  read: <Stored>(
    ask: () => Promise<Stored>,
    toForm: (stored: Stored) => Partial<Data> | Promise<Partial<Data>>,
  ) => Promise<Stored>
  /** Sends it with all its pictures. */
  send: <Answer>(work: () => Promise<Answer>) => Promise<Answer>
}

const copy = <Value>(value: Value) => (value === undefined ? value : JSON.parse(JSON.stringify(value))) as Value
const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** What tells the rows of a list apart: a SKU, the regions of a rate, a group of specifications. Other lists are one value. */
const names = ['sku', 'city_id', 'value']
const nameOf = (row: unknown) => isRecord(row) && JSON.stringify(names.map((name) => row[name]))
const areRows = (list: unknown): list is Fields[] =>
  Array.isArray(list) && list.every((row) => isRecord(row) && names.some((name) => name in row))
/** Several lists that each have their place. */
const areLists = (value: unknown): value is unknown[][] => Array.isArray(value) && value.every(Array.isArray)

/**
 * What a field holds when `now` has come in place of `before`, and the user has made `mine` of that: what they have changed is theirs, the
 * rest is new. Where both have changed the same, it is theirs too, unless they did it on an `earlier` visit.
 */
function merge(before: unknown, mine: unknown, now: unknown, earlier = false): unknown {
  if (same(mine, before)) return now
  if (same(now, before)) return mine
  if (isRecord(before) && isRecord(mine) && isRecord(now))
    return Object.fromEntries(
      Object.keys({ ...now, ...mine }).map((name) => [name, merge(before[name], mine[name], now[name], earlier)]),
    )
  if (areRows(before) && areRows(mine) && areRows(now)) {
    const find = (rows: Fields[], row: Fields) => rows.find((other) => nameOf(other) === nameOf(row))
    const left = mine.filter((row) => find(now, row) || !same(find(before, row), row))
    const added = now.filter((row) => !find(before, row) && !find(mine, row))
    return [...left.map((row) => merge(find(before, row), row, find(now, row) ?? find(before, row), earlier)), ...added]
  }
  if (areLists(before) && areLists(mine) && areLists(now) && mine.length === now.length)
    return now.map((list, at) => merge(before[at], mine[at], list, earlier))
  return earlier ? now : mine
}

export function createForm<Data extends object>(empty: Data) {
  const data = reactive(copy(empty)) as Fields
  /** What was given, or is saved. */
  let given = copy(empty) as Fields
  /** Something new begins with what was proposed, also after the last one has been sent. */
  let first = copy(empty) as Fields
  /** What the server had before each save. As long as it still shows one of these, what was saved last stands. */
  let replaced: Fields[] = []
  let renew: (() => Promise<unknown>) | undefined

  function fill(values: Fields) {
    for (const [name, value] of Object.entries(values)) {
      const isOld = !same(value, given[name]) && replaced.some((old) => name in old && same(value, old[name]))
      if (isOld) continue
      for (const old of replaced) delete old[name]
      const merged = merge(given[name], data[name], copy(value))
      // What stays as it is keeps its rows: one of them may be open in a sheet.
      if (!same(merged, data[name])) data[name] = merged
      given[name] = copy(value)
      first[name] = copy(value)
    }
  }
  return {
    data: data as Data,
    fill: fill as Form<Data>['fill'],
    read(ask, toForm) {
      const bring = async () => {
        const stored = await ask()
        fill(await toForm(stored))
        return stored
      }
      renew = bring
      return bring()
    },
    async send(work) {
      const [complete, otherwise] = allUploaded(data)
      if (!complete) throw otherwise
      if (renew) await renew()
      const sent = copy(data)
      const answer = await work()
      // What was written since is still to be sent.
      replaced = renew ? [...replaced, given] : []
      given = sent
      if (renew) first = copy(sent)
      return answer
    },

    // For drafts
    changes(): Changes {
      const changed = Object.keys(data).filter((name) => !same(data[name], given[name]))
      const pick = (from: Fields) => Object.fromEntries(changed.map((name) => [name, from[name]]))
      return { values: pick(data), was: pick(given) }
    },
    /** Brings back what was typed. Fields that were emptied stay empty, whatever is proposed for them. */
    restore(values: Fields) {
      Object.assign(data, values)
      for (const name of Object.keys(values)) delete given[name]
    },
    /** What there is to bring back of changes to a record: what has changed there since is left out. */
    stillNew({ values, was }: Changes) {
      const merged = Object.entries(values).map(([name, value]) => [
        name,
        name in was ? merge(was[name], value, data[name], true) : value,
      ])
      return Object.fromEntries(merged.filter(([name, value]) => !same(value, data[name as string]))) as Fields
    },
    /** Takes back what was written. */
    clear() {
      replaced = []
      for (const name of Object.keys(data)) if (!(name in first)) delete data[name]
      given = copy(first)
      Object.assign(data, copy(first))
    },
  } satisfies Form<Data> & Record<string, unknown>
}
