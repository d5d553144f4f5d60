import type { Ref } from 'vue'
import type { PagedList } from '@/api/shared'

/**
 * A store action that calls one operation and resolves with its data, which it may also keep: in a field, or in a way of its own.
 * The answer to an older question doesn't take the place of a newer one.
 */
export const dataOf = <Values extends unknown[], Data extends Kept, Kept>(
  operation: (...values: Values) => Promise<{ data: Data }>,
  keep?: Ref<Kept> | ((data: Data) => void),
) => {
  let kept = 0
  let run = 0
  return async (...values: Values) => {
    const mine = (run += 1)
    const { data } = await operation(...values)
    if (mine < kept) return data
    kept = mine
    if (typeof keep === 'function') keep(data)
    else if (keep) keep.value = data
    return data
  }
}

/** What a field for a list of the content server holds until it is loaded. */
export const emptyPage = <Item>(): PagedList<Item> => ({ items: [], pageInfo: { total: 0, totalPage: 0 } })
