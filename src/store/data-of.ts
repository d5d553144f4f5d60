import type { Ref } from 'vue'
import type { PagedList } from '@/api/shared'

/** A store action that calls one operation and resolves with its data, which it may also keep: in a field, or in a way of its own. */
export const dataOf =
  <Values extends unknown[], Data extends Kept, Kept>(
    operation: (...values: Values) => Promise<{ data: Data }>,
    keep?: Ref<Kept> | ((data: Data) => void),
  ) =>
  async (...values: Values) => {
    const { data } = await operation(...values)
    if (typeof keep === 'function') keep(data)
    else if (keep) keep.value = data
    return data
  }

/** What a field for a list of the content server holds until it is loaded. */
export const emptyPage = <Item>(): PagedList<Item> => ({ items: [], pageInfo: { total: 0, totalPage: 0 } })
