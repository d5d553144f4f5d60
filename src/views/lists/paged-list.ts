// A list that grows page by page. The newest query wins, a failed page is asked for again, no row stands twice.
import { computed, reactive, ref, type Ref } from 'vue'
import { logMistake } from '@/infrastructure/request/failure'

export interface PageRequest<Item> {
  page: number
  pageSize: number
  /** The last row held, for servers that go on from an id. */
  last: Item | undefined
}

export interface PageReply<Item> {
  items: readonly Item[]
  more: boolean
}

interface Options<Item> {
  pageSize?: number
  /** What tells rows apart. Rows without it are never taken for the same. */
  key?: (item: Item) => unknown
}

export interface PagedListState<Item> {
  readonly items: Item[]
  readonly loading: boolean
  readonly more: boolean
  /** The last page could not be loaded; `next` asks for it again. */
  readonly failed: boolean
  readonly empty: boolean
  next: () => Promise<void>
  /** For a new query: the rows go, the first page comes. */
  reset: () => Promise<void>
  /** On return: the first page anew; the rows stay until it is there. */
  refresh: () => Promise<void>
  /** On return: all rows held, in one request. Goes on from there. */
  refreshAll: () => Promise<void>
  /** Takes a row out that the server has dropped too. */
  remove: (item: Item) => void
  putFirst: (item: Item) => void
}

export function usePagedList<Item extends object>(
  load: (request: PageRequest<Item>) => Promise<PageReply<Item>>,
  { pageSize = 15, key = (item) => (item as { id?: unknown }).id }: Options<Item> = {},
): PagedListState<Item> {
  const rows = ref([]) as Ref<Item[]>
  /** The page to ask for next. */
  let page = 1
  let run = 0
  /** No page of the present query has arrived yet: the next one replaces what is held. */
  let fresh = true
  /** Rows that the server's pages have moved up by since the last one came. */
  let removed = 0
  const state = reactive({ loading: false, more: true, failed: false })

  function merge(held: readonly Item[], fresh: readonly Item[]) {
    const known = new Set(held.map(key))
    return [...held, ...fresh.filter((item) => {
      const name = key(item)
      if (name === undefined) return true
      return !known.has(name) && known.add(name)
    })]
  }

  async function request(at: number, size: number, following: number) {
    const mine = run
    Object.assign(state, { loading: true, failed: false })
    try {
      const reply = await load({ page: at, pageSize: size, last: fresh ? undefined : rows.value.at(-1) })
      if (mine !== run) return
      const before = fresh ? 0 : rows.value.length
      rows.value = merge(fresh ? [] : rows.value, reply.items)
      fresh = false
      page = following
      Object.assign(state, { loading: false, more: reply.more })
      // A page that brought nothing new doesn't make the list grow, so nobody would ask for the next one.
      if (reply.more && reply.items.length && rows.value.length === before) await next()
    } catch (error) {
      if (mine !== run) return
      if (error instanceof Error) logMistake('list', error)
      Object.assign(state, { loading: false, failed: true })
    }
  }

  async function next() {
    // A new query may have failed behind a list that had come to its end.
    if (state.loading || !(state.more || state.failed)) return
    const at = Math.max(1, page - Math.ceil(removed / pageSize))
    removed = 0
    await request(at, pageSize, at + 1)
  }

  function restart(size: number, following: number) {
    run += 1
    removed = 0
    fresh = true
    page = 1
    return request(1, size, following)
  }

  return reactive({
    items: rows,
    loading: computed(() => state.loading),
    more: computed(() => state.more),
    failed: computed(() => state.failed),
    empty: computed(() => !state.loading && !state.failed && !state.more && !rows.value.length),
    next,
    reset() {
      rows.value = []
      return restart(pageSize, 2)
    },
    refresh: () => restart(pageSize, 2),
    refreshAll: () => restart(pageSize * Math.max(1, page - 1), Math.max(2, page)),
    remove(item: Item) {
      const left = rows.value.filter((row) => row !== item && (key(item) === undefined || key(row) !== key(item)))
      removed += rows.value.length - left.length
      rows.value = left
    },
    putFirst(item: Item) {
      rows.value = merge([item], rows.value)
    },
  }) as PagedListState<Item>
}

type PageNumber = Pick<PageRequest<unknown>, 'page' | 'pageSize'>

/** Where there is nothing, the servers also write an empty array or null for the whole page. */
type Nothing = readonly never[] | null

/** A page as the content server writes it. */
export function contentPage<Item>(
  data: { items: readonly Item[], pageInfo: { total: number } } | Nothing, { page, pageSize }: PageNumber,
): PageReply<Item> {
  const { items, pageInfo } = { ...data } as Partial<{ items: readonly Item[], pageInfo: { total: number } }>
  return { items: items ?? [], more: page * pageSize < (pageInfo?.total ?? 0) }
}

/** A page as the mall writes it. Not all of its lists are counted: there a full page means that more may come. */
export function mallPage<Item>(data: { list: readonly Item[], count?: number } | Nothing, { page, pageSize }: PageNumber): PageReply<Item> {
  const { list, count } = { ...data } as Partial<{ list: readonly Item[], count: number }>
  const items = list ?? []
  return { items, more: count === undefined ? items.length >= pageSize : page * pageSize < count }
}
