// Lists that a store collects page by page. Who shows them empties them before a new query.
import type { Ref } from 'vue'
import type { PagedList } from '@/api/shared'

export const emptyPage = <Item>(): PagedList<Item> => ({ items: [], pageInfo: { total: 0, totalPage: 0 } })

/** For `dataOf`. Some lists come as a bare `[]` when there is nothing: that changes nothing here. */
export const appendTo = <Item>(list: Ref<PagedList<Item>>) => (page: PagedList<Item> | never[] | null) => {
  if (!page || !('items' in page)) return
  list.value = { items: [...list.value.items, ...page.items], pageInfo: page.pageInfo }
}

/** Pages of 15 rows follow each other. A longer one brings all rows anew that a page showed before it was covered. */
export const joinRows = <Item>(held: readonly Item[], rows: readonly Item[], pageSize: number) => pageSize > 15 ? [...rows] : [...held, ...rows]
