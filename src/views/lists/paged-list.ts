// A list that grows page by page. The newest query wins, a failed page is asked for again, no row stands twice.
import { computed, reactive, ref, toRaw, type Ref } from 'vue'
import { isRefusal, logMistake, tellFailure } from '@/infrastructure/request/failure'
import { LoginNeeded } from '@/infrastructure/request/session'
import { on } from '@/platform/events'
import { onRenewal } from '@/platform/pages'

export interface PageRequest<Item, About = unknown> {
  page: number
  pageSize: number
  /** The last row held, for servers that go on from an id. */
  last: Item | undefined
  /** What the page before has told beside its rows, for servers that go on from that. */
  about: About | undefined
}

export interface PageReply<Item, About = undefined> {
  items: readonly Item[]
  more: boolean
  /** What the server tells beside the rows: sums, counts. The list takes it over together with them. */
  about?: About
}

/** 'as a guest': it needs a login, for which the guest has been asked. */
export type Failed = boolean | 'as a guest'

interface Options<Item> {
  pageSize?: number
  /** What tells rows apart. Rows without it are never taken for the same. */
  key?: (item: Item) => unknown
  /** The server has other rows each time: a login must not take away what somebody is looking at. */
  random?: boolean
  /** Each page goes on from the one before (`last`, `about`), so none can be asked for ahead of it. */
  chained?: boolean
}

export interface PagedListState<Item, About = unknown> {
  readonly items: Item[]
  /** Nothing before the first page of a query has come. */
  readonly about: About | undefined
  readonly loading: boolean
  readonly more: boolean
  /** The last page could not be loaded; `next` asks for it again. */
  readonly failed: Failed
  /** Why, as the server says it. */
  readonly reason?: string
  /** There is nothing. That stays, as rows do, while it is brought up to date. */
  readonly empty: boolean
  next: () => Promise<void>
  /** For a new query: the rows go, the first page comes. */
  reset: () => Promise<void>
  /** On return: all pages held, anew. The rows stay until they are there. */
  refresh: () => Promise<void>
  /** Takes a row out that the server has dropped too. */
  remove: (item: Item) => void
  putFirst: (item: Item) => void
}

/** A server that doesn't count its rows may send the last page for ever. */
const mostBarren = 5

/** `load` only asks: its reply may be too late, and is then dropped as a whole. */
export function usePagedList<Item extends object, About = unknown>(
  load: (request: PageRequest<Item, About>) => Promise<PageReply<Item, About>>,
  { pageSize = 15, key = (item) => (item as { id?: unknown }).id, random, chained }: Options<Item> = {},
): PagedListState<Item, About> {
  const rows = ref([]) as Ref<Item[]>
  const about = ref() as Ref<About | undefined>
  /** Pages held. */
  let pages = 0
  /** The next reply replaces what is held. */
  let stale = true
  let run = 0
  /** Keys of removed rows. The server's pages have moved up by as many since the last request. */
  let removed: unknown[] = []
  /** Pages in a row that brought nothing new. */
  let barren = 0
  const state = reactive({ loading: false, more: true, failed: false as Failed, reason: '' })
  const noteRequest = onRenewal(() => {
    if (run && !random) void refresh()
  })

  function merge(held: readonly Item[], fresh: readonly Item[], without: readonly unknown[] = []) {
    const known = new Set([...held.map(key), ...without])
    return [
      ...held,
      ...fresh.filter((item) => {
        const name = key(item)
        if (name === undefined) return true
        return !known.has(name) && known.add(name)
      }),
    ]
  }

  const textOf = (row: object) => JSON.stringify(toRaw(row))

  /**
   * A row that is held already stays the same one: whoever is working on it works on what is shown. One that has been changed since all
   * were `asked` for stays as it is, for the answer may tell how it was before.
   */
  function asHeld(fresh: readonly Item[], asked: ReadonlyMap<unknown, string>) {
    const held = new Map(rows.value.map((row) => [key(row), row as Record<string, unknown>]))
    return fresh.map((item) => {
      const row = key(item) === undefined ? undefined : held.get(key(item))
      if (!row || row === item) return item
      if (textOf(row) !== asked.get(key(item))) return row as Item
      for (const name in row) if (!(name in item)) delete row[name]
      return Object.assign(row, item) as Item
    })
  }

  async function ask(first: number, last: number) {
    let before = stale ? { last: undefined, about: undefined } : { last: rows.value.at(-1), about: about.value }
    const loadPage = (page: number) => load({ page, pageSize, ...before })
    if (!chained) return Promise.all(Array.from({ length: last + 1 - first }, (_, at) => loadPage(first + at)))
    const replies = [await loadPage(first)]
    while (replies.at(-1)!.more && replies.length < last + 1 - first) {
      const { items, about } = replies.at(-1)!
      before = { last: items.at(-1) ?? before.last, about: about ?? before.about }
      replies.push(await loadPage(first + replies.length))
    }
    return replies
  }

  async function request() {
    const mine = (run += 1)
    const { isSilent } = noteRequest()
    const madeUpFor = removed.length
    const first = stale ? 1 : Math.max(1, pages + 1 - Math.ceil(madeUpFor / pageSize))
    const last = stale ? Math.max(1, pages) : first
    const asked = new Map(stale ? rows.value.map((row) => [key(row), textOf(row)]) : [])
    Object.assign(state, { loading: true, failed: false, reason: '' })
    try {
      const replies = await ask(first, last)
      if (mine !== run) return
      // Rows that were taken out meanwhile may still be in the reply.
      removed = removed.slice(madeUpFor)
      const held = stale ? [] : rows.value
      const items = replies.flatMap((reply) => reply.items)
      const merged = merge(held, items, removed)
      rows.value = stale ? asHeld(merged, asked) : merged
      about.value = replies.findLast((reply) => reply.about !== undefined)?.about ?? about.value
      pages = last
      stale = false
      barren = rows.value.length === held.length ? barren + 1 : 0
      const more = replies.at(-1)!.more && barren < mostBarren
      Object.assign(state, { loading: false, more })
      // A page that brought nothing new doesn't make the list grow, so nobody would ask for the next one.
      if (more && items.length && barren) await next()
    } catch (error) {
      if (mine !== run) return
      if (error instanceof Error) logMistake('list', error)
      // A reason says more than that it failed.
      else if (isRefusal(error) && !isSilent) tellFailure(error)
      const failed = error instanceof LoginNeeded ? 'as a guest' : true
      Object.assign(state, {
        loading: false,
        failed,
        reason: isRefusal(error) ? error : '',
        more: state.more || !rows.value.length,
      })
    }
  }

  async function next() {
    // A new query may have failed behind a list that had come to its end.
    if (!state.loading && (state.more || state.failed)) await request()
  }

  function refresh() {
    stale = true
    return request()
  }
  if (!random)
    on('user-came', () => {
      if (run) void refresh()
    })

  return reactive({
    items: rows,
    about,
    loading: computed(() => state.loading),
    more: computed(() => state.more),
    failed: computed(() => state.failed),
    reason: computed(() => state.reason),
    empty: computed(() => !state.failed && !state.more && !rows.value.length),
    next,
    reset() {
      rows.value = []
      about.value = undefined
      pages = 0
      state.more = true
      return refresh()
    },
    refresh,
    remove(item: Item) {
      const goes = (row: Item) => row === item || (key(item) !== undefined && key(row) === key(item))
      removed.push(...rows.value.filter(goes).map(key))
      rows.value = rows.value.filter((row) => !goes(row))
    },
    putFirst(item: Item) {
      rows.value = merge([item], rows.value)
    },
  }) as PagedListState<Item, About>
}

type PageNumber = Pick<PageRequest<unknown>, 'page' | 'pageSize'>

/** A page as the content server writes it. */
export const contentPage = <Item>(
  { items, pageInfo }: { items: readonly Item[]; pageInfo: { total: number } },
  { page, pageSize }: PageNumber,
): PageReply<Item> => ({ items, more: page * pageSize < pageInfo.total })

/** A page as the mall writes it. Not all of its lists are counted: there a full page means that more may come. */
export const mallPage = <Item>(
  { list, count }: { list: readonly Item[]; count?: number },
  { page, pageSize }: PageNumber,
): PageReply<Item> => ({ items: list, more: count === undefined ? list.length >= pageSize : page * pageSize < count })

/**
 * What loads a list from an operation of the mall: `usePagedList(mallRows(getAddressListApi))`. What its reply tells beside the rows is
 * the list's `about`.
 */
export const mallRows =
  <Item, About = unknown>(
    ask: (paging: { page: number; limit: number }) => Promise<{ data: Parameters<typeof mallPage<Item>>[0] & About }>,
  ) =>
  async ({ page, pageSize }: PageNumber): Promise<PageReply<Item, About>> => {
    const { data } = await ask({ page, limit: pageSize })
    return { ...mallPage(data, { page, pageSize }), about: data }
  }

/** The same for the content server. */
export const contentRows =
  <Item>(ask: (paging: PageNumber) => Promise<{ data: Parameters<typeof contentPage<Item>>[0] }>) =>
  async ({ page, pageSize }: PageNumber) =>
    contentPage((await ask({ page, pageSize })).data, { page, pageSize })
