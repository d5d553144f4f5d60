// Servers write one thing in many ways. The sandbox can write in each of them, to see that the app reads them all alike.
import { slice } from './world'

type Fields = Record<string, unknown>

const isEmpty = (value: unknown) => typeof value === 'object' && !Object.keys(value ?? {}).length
const isPage = (value: Fields) => 'items' in value || 'list' in value

/** From the leaves up: each list, record and value goes through `write`. What becomes undefined is left out. */
function rewrite(value: unknown, write: (value: unknown) => unknown): unknown {
  if (typeof value !== 'object' || !value) return write(value)
  if (Array.isArray(value)) return write(value.map((one) => rewrite(one, write)))
  return write(Object.fromEntries(Object.entries(value).map(([name, one]) => [name, rewrite(one, write)])))
}

const hands = {
  /** Numbers as texts, yes as "1", codes of digits as numbers. */
  texts(value: unknown) {
    if (typeof value === 'number') return String(value)
    if (typeof value === 'boolean') return value ? '1' : '0'
    return typeof value === 'string' && Number.isSafeInteger(Number(value)) && String(Number(value)) === value
      ? Number(value)
      : value
  },
  /** An empty list for an empty page, and for a record without anything in it. */
  lists(value: unknown) {
    const { items, list } = Object(value) as Fields
    return isEmpty(value) || (isPage(Object(value) as Fields) && isEmpty(items ?? list)) ? [] : value
  },
  /** Null for what isn't set. */
  nulls: (value: unknown) => (value === '' || value === undefined || isEmpty(value) ? null : value),
  /** Nothing at all for it. */
  gaps: (value: unknown) => (value === '' || isEmpty(value) ? undefined : value),
}
export type Hand = keyof typeof hands

const inUse = slice(() => ({ hand: undefined as Hand | undefined }))

/** All servers write like this from now on; without a name as usual. */
export const writeLike = (world: Parameters<typeof inUse>[0], hand?: Hand) => {
  inUse(world).hand = hand
}

export function written(world: Parameters<typeof inUse>[0], data: unknown) {
  const { hand } = inUse(world)
  return hand ? rewrite(data, hands[hand]) : data
}
