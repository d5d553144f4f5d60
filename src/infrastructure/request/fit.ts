// Servers write one thing in many ways: 5 or "5", yes as 1, an empty list as [], null or {}. Here a reply becomes what its type
// promises. The shapes are read from the types of the catalogues while the app is built (scripts/reply-shapes.ts).

/**
 * "n" a number, "t" a text, "b" yes or no, 0 anything; a list around the shape of its rows; a record by its fields.
 * Names end in "?" where the type allows that there is nothing. A "?" as the only name says so of the whole reply, and "*" stands for any
 * name.
 */
export type Shape = 'n' | 't' | 'b' | 0 | readonly [Shape] | RecordShape | (() => Shape)
interface RecordShape {
  readonly [name: string]: Shape
}
type Fields = Record<string, unknown>

const isNothing = (value: unknown) => !value || typeof value !== 'object' || !Object.keys(value).length

/** A number that nobody has said stays missing: 0 would be a lie. */
function numberIn(value: unknown) {
  if (typeof value === 'boolean') return Number(value)
  if (typeof value === 'object') return undefined
  if (typeof value !== 'string') return value
  return /^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(value) ? Number(value) : value || undefined
}

/** A moment that isn't set: what databases keep for it, and the first second of all, as it reads in China. */
const noMoment = /^(0000-00-00|1970-01-01 08:00:00)/
/** Many leave "https:" out. The pages of an iPhone's app have a scheme of their own, and would look there. */
const noScheme = /^(?=\/\/[\w-]+\.)/

/** Geocoders, for example, write an empty list for a name that there isn't. */
function textIn(value: unknown) {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'string') return noMoment.test(value) ? '' : value.replace(noScheme, 'https:')
  return isNothing(value) ? undefined : value
}

/** Some name what there is in place of a yes. */
const isYes = (value: unknown) =>
  typeof value === 'object' ? !isNothing(value) : Boolean(value) && value !== '0' && value !== 'false'

function rowsIn(value: unknown, shape: Shape) {
  const rows = typeof value === 'object' ? Object.values(value ?? {}) : value ? [value] : []
  return rows.filter((row) => row !== null && row !== undefined).map((row) => fitted(row, shape, true))
}

function fill(record: Fields, shape: RecordShape) {
  for (const name in record) if (record[name] === null) delete record[name]
  if (shape['*']) {
    for (const name in record) record[name] = fitted(record[name], shape['*'], true)
    return record
  }
  for (const name in shape) {
    const may = name.endsWith('?')
    const at = may ? name.slice(0, -1) : name
    const value = fitted(record[at], shape[name]!, !may)
    if (value !== undefined) record[at] = value
    else if (at in record) delete record[at]
  }
  return record
}

function fitted(value: unknown, shape: Shape, must: boolean): unknown {
  if (typeof shape === 'function') return fitted(value, shape(), must)
  if (shape === 0) return value ?? undefined
  if (shape === 'n') return numberIn(value)
  if (!must && (value === null || value === undefined)) return undefined
  if (shape === 't') return textIn(value) ?? (must ? '' : undefined)
  if (shape === 'b') return isYes(value)
  if (shape instanceof Array) return rowsIn(value, shape[0])
  if (isNothing(value)) return must ? fill({}, shape) : undefined
  return fill(value as Fields, shape)
}

/** No page is an empty page. Other records stay empty: that is how servers say that there is none. */
function nothingOf(shape: RecordShape) {
  if (!['items', 'list', 'data'].some((rows) => shape[rows] instanceof Array)) return {}
  const page = fill({}, shape)
  if ('pageInfo' in shape) page.pageInfo = { total: 0, totalPage: 0 }
  if ('count' in shape) page.count = 0
  return page
}

/** What an operation answers with. It is never null. */
export function fit(data: unknown, shape: Shape): unknown {
  if (typeof shape === 'function') return fit(data, shape())
  if (!shape) return data === null ? {} : data
  if (typeof shape !== 'object' || shape instanceof Array) return fitted(data, shape, true)
  if (shape['?']) return fitted(data, shape['?'], false)
  return isNothing(data) ? nothingOf(shape) : fill(data as Fields, shape)
}

/** For what comes by other ways than replies, such as sockets. In a catalogue: `const readNews = reader<News>()`. */
export const reader =
  <Data>(shape: Shape = 0) =>
  (data: unknown) =>
    fit(data, shape) as Data
