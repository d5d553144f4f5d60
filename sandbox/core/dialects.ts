// Servers write one thing in many ways. The sandbox can write in each of them, to see that the app reads them all alike.
import replies from 'virtual:replies'
import type { Shape } from '@/infrastructure/request/fit'
import { slice, type World } from './world'

const isEmpty = (value: unknown) => typeof value === 'object' && !Object.keys(value ?? {}).length

/** Empty, with sums of 0 at the most. */
const saysNothing = (value: unknown): boolean =>
  typeof value === 'object' ? Object.values(value ?? {}).every(saysNothing) : !value

/** From the leaves up, each list, record and value goes through `write`. What becomes undefined is left out. */
function rewrite(value: unknown, write: (value: unknown) => unknown): unknown {
  if (typeof value !== 'object' || !value) return write(value)
  if (Array.isArray(value)) return write(value.map((one) => rewrite(one, write)).filter((one) => one !== undefined))
  return write(Object.fromEntries(Object.entries(value).map(([name, one]) => [name, rewrite(one, write)])))
}

/** Without all that the type allows to be missing. */
function least(value: unknown, shape: Shape | undefined): unknown {
  if (typeof shape === 'function') return least(value, shape())
  if (typeof shape !== 'object' || typeof value !== 'object' || !value) return value
  if (shape instanceof Array) return Object.values(value).map((row) => least(row, shape[0]))
  if (shape['?']) return least(value, shape['?'])
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name]) => !(`${name}?` in shape))
      .map(([name, one]) => [name, least(one, shape[name] ?? shape['*'])]),
  )
}

const promises = Object.entries(replies).map(
  ([operation, shape]) => [new RegExp(`^${operation.replaceAll('*', '[^/]+')}$`), shape] as const,
)

const dialects = {
  /** Numbers as texts, yes as "1", codes of digits as numbers. */
  texts: (data: unknown) =>
    rewrite(data, (value) => {
      if (typeof value === 'number') return String(value)
      if (typeof value === 'boolean') return value ? '1' : '0'
      const isCode = typeof value === 'string' && /^[1-9]\d{0,14}$/.test(value)
      return isCode ? Number(value) : value
    }),
  /** An empty list for an empty page, and for a record without anything in it. */
  lists: (data: unknown) =>
    rewrite(data, (value) => {
      const isPage = 'items' in Object(value) || 'list' in Object(value)
      return isEmpty(value) || (isPage && saysNothing(value)) ? [] : value
    }),
  /** Null for what isn't set. */
  nulls: (data: unknown) => rewrite(data, (value) => (value === '' || isEmpty(value) ? null : value)),
  /** Nothing at all for it. */
  gaps: (data: unknown) => rewrite(data, (value) => (value === '' || isEmpty(value) ? undefined : value)),
  /** Only what the app relies on. */
  least: (data: unknown, operation: string) => least(data, promises.find(([asked]) => asked.test(operation))?.[1]),
}
export type Dialect = keyof typeof dialects

/** `DIALECT=texts npm test` lets all tests meet such servers. */
const inUse = slice(() => ({ dialect: process.env.DIALECT as Dialect | undefined }))

/** All servers write like this from now on; without a name as usual. */
export const writeLike = (world: World, dialect?: Dialect) => {
  inUse(world).dialect = dialect
}

/** An answer in the dialect that is spoken. The operation is named like "mall GET user/address/7". */
export function written(world: World, data: unknown, operation: string) {
  const { dialect } = inUse(world)
  return dialect ? dialects[dialect](data, operation) : data
}
