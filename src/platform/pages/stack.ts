// The page stack: which pages are open, and every way to change that.
import { computed, markRaw, nextTick, shallowReactive, shallowRef, type Component } from 'vue'
import { entryPage, pageRow, type PageRoute, type PageRow } from '@/app/page-table'
import { createLife, type Life } from './life'

/** Values are written as they are and read as texts. Missing ones are left out. */
export type QueryRecord = Record<string, string | number | boolean | null | undefined>
export type Query = Readonly<Record<string, string>>
/** Where something leads: `page.open(...way)`. */
export type Way = readonly [route: PageRoute, query?: QueryRecord]

export interface PageEntry {
  readonly id: number
  readonly route: PageRoute
  readonly query: Query
  readonly row: PageRow
  readonly component: Component
  readonly life: Life
  /** The number of the user who sees it, see `passPages`. */
  user: number
  /** What the page changes about its frame while it runs. */
  title: string
  /** White status-bar text. */
  light: boolean
  /** Its work is done: it takes no tap any more, and this ends the wait before it goes. */
  leaving?: () => void
}

export interface PageTarget {
  route: PageRoute
  query: Query
}

interface Host {
  /** The page's component, loaded when it is first asked for. */
  load: (route: PageRoute) => Promise<Component>
  /** Hears of every change to another page before it shows. The first page of all is no change. */
  beforeEach: (to: PageTarget, change: Change) => void
  /** The page to open first when the user may not see this one yet, such as the login. */
  gate?: (to: PageTarget) => Promise<PageTarget | undefined>
}

export type Change = 'open' | 'replace' | 'tab' | 'relaunch' | 'back'

let host: Host
let nextId = 1

/** Tab pages live as long as the app, the others while they are on the stack. */
const tabs = shallowReactive(new Map<PageRoute, PageEntry>())
const stack = shallowRef<readonly PageEntry[]>([])

/** Who uses the app, and who may come back to pages that are left as they are for them. */
const users = shallowRef({ now: 0, waiting: undefined as number | undefined })

export const livePages = computed(() => {
  const { now, waiting } = users.value
  return [...new Set([...tabs.values(), ...stack.value])].filter(
    (entry) => isTop(entry) || entry.user === now || entry.user === waiting,
  )
})
export const topPage = () => stack.value.at(-1)
export const isTop = (entry: PageEntry) => entry === stack.value.at(-1)
/** The open pages from the bottom to the top. */
export const openPages = () => stack.value

/** The page that going back would show, if it can be seen already. */
export const pageBelow = () => stack.value.slice(-2, -1).find((entry) => entry.user === users.value.now)

interface Heir {
  /** A guest has logged in: the pages opened since the last change become those of the new user. */
  takesOpen?: boolean
  /** The number of a user whose pages are kept, hidden, in case they come back. */
  waiting?: number
}

/** Another user takes over. Pages of the others, kept tabs too, begin anew when they are next shown. */
export function passPages(to: number, { takesOpen, waiting }: Heir = {}) {
  if (takesOpen) for (const entry of stack.value) if (entry.user === users.value.now) entry.user = to
  users.value = { now: to, waiting }
}

/** The page itself, or a new one in its place when it belongs to another user. */
function ownPage(entry: PageEntry) {
  const user = users.value.now
  if (entry.user === user) return entry
  const own: PageEntry = shallowReactive({
    ...entry,
    id: nextId++,
    life: markRaw(createLife()),
    user,
    title: entry.row.bar ?? '',
    light: entry.row.light ?? false,
    leaving: undefined,
  })
  if (tabs.get(entry.route) === entry) tabs.set(entry.route, own)
  return own
}

/** When no page is on its way any more. */
export const pagesSettled = () => last

export function startPages(options: Host) {
  host = options
  tabs.clear()
  stack.value = []
}

export function toQuery(record: QueryRecord = {}): Query {
  return Object.fromEntries(
    Object.entries(record)
      .filter(([, value]) => value !== undefined && value !== null)
      .map(([key, value]) => [key, String(value)]),
  )
}

/** Changes run one after another, so that none of them meets a half-changed stack. */
let last: Promise<unknown> = Promise.resolve()
const pending = new Map<string, Promise<void>>()

function inTurn(name: string, change: () => Promise<void>) {
  // A second tap while the page is still on its way is the same wish.
  const running = pending.get(name)
  if (running) return running
  const result = last.then(change).finally(() => pending.delete(name))
  pending.set(name, result)
  last = result.catch(() => {})
  return result
}

function rowOf(route: string, asTab: boolean) {
  const row = pageRow(route)
  if (!row) throw new Error(`no such page: ${route}`)
  if (asTab !== (row.tab !== undefined))
    throw new Error(asTab ? `no tab page: ${route}` : `a tab page opens by switchTab: ${route}`)
  return row
}

async function create(target: PageTarget): Promise<PageEntry> {
  const kept = tabs.get(target.route)
  if (kept) return Object.assign(kept, { query: target.query })
  const row = pageRow(target.route)!
  const component = await host.load(target.route)
  const entry: PageEntry = shallowReactive({
    ...target,
    id: nextId++,
    row,
    component: markRaw(component),
    life: markRaw(createLife()),
    user: users.value.now,
    title: row.bar ?? '',
    light: row.light ?? false,
  })
  if (row.tab !== undefined) tabs.set(target.route, entry)
  return entry
}

/** While a page is on its way: it is asked whether the user may see it, and its file is loaded. */
const arrival = shallowRef<{ callOff?: () => void }>()
export const isPageComing = () => arrival.value !== undefined

/** Whoever goes back before a page lies on top of theirs doesn't want it any more. Other changes can't be called off. */
export function callOffPage() {
  const { callOff } = arrival.value ?? {}
  callOff?.()
  return callOff !== undefined
}

/** The page, or the one that the user has to pass first. Nothing when it has been called off. */
const arrive = (target: PageTarget, how: Change) =>
  new Promise<{ entry: PageEntry; isGate: boolean } | undefined>((resolve, reject) => {
    const callOff = () => resolve(undefined)
    const coming: { callOff?: () => void } = how === 'open' ? { callOff } : {}
    arrival.value = coming
    async function find() {
      const gate = await host.gate?.(target)
      // It lies on top of the page below, however that was to change.
      if (gate) coming.callOff = callOff
      return { entry: await create(gate ?? target), isGate: gate !== undefined }
    }
    find().then(resolve, reject)
  }).finally(() => {
    arrival.value = undefined
  })

/** Announced, then hide, then teardown of the leaving pages, then show: each step is finished before the next. */
async function settle(next: readonly PageEntry[], how: Change) {
  const from = topPage()
  const to = ownPage(next.at(-1)!)
  try {
    if (from) host.beforeEach(to, how)
  } catch (error) {
    console.error(`what runs before ${to.route} failed`, error)
  }
  if (from && from !== to) from.life.hide()
  stack.value = [...next.slice(0, -1), to]
  await nextTick()
  to.life.show()
}

type Arrange = (entry: PageEntry) => readonly PageEntry[]

function enter(
  how: Change,
  route: string,
  query: QueryRecord | undefined,
  asTab: boolean,
  arrange: Arrange,
  from?: PageEntry,
) {
  const plain = route.replace(/^\//, '')
  try {
    rowOf(plain, asTab)
  } catch (error) {
    return Promise.reject(error)
  }
  const target = { route: plain as PageRoute, query: toQuery(query) }
  return inTurn(`${how} ${plain} ${JSON.stringify(target.query)}`, async () => {
    if (from && !isTop(from)) return
    const { entry, isGate } = (await arrive(target, how)) ?? {}
    if (!entry) return
    if (isGate) await settle([...stack.value, entry], 'open')
    else await settle(arrange(entry), how)
  })
}

// With `from`, the last argument of these, a change is that page's own: it is dropped when another page is on top by then.

export const openPage = (route: PageRoute, query?: QueryRecord, from?: PageEntry) =>
  enter('open', route, query, false, (entry) => [...stack.value, entry], from)

/** Whether both show the same, wherever they begin. */
export const isAlike = (one: PageEntry, other: PageTarget) =>
  one.route === other.route &&
  (one.row.about ?? Object.keys({ ...one.query, ...other.query })).every((key) => one.query[key] === other.query[key])

/**
 * The page on top makes room for another one. Is that open already, the way leads back to it, so that nobody meets it twice; where
 * a query chooses how it begins it is made anew there. A tab page of the app stays below it.
 */
export const replacePage = (route: PageRoute, query?: QueryRecord, from?: PageEntry) =>
  enter(
    'replace',
    route,
    query,
    false,
    (entry) => {
      const below = topPage()?.row.tab === undefined ? stack.value.slice(0, -1) : stack.value
      const at = below.findLastIndex((open) => isAlike(open, entry))
      return at < 0 ? [...below, entry] : [...below.slice(0, at), entry.row.about ? entry : below[at]!]
    },
    from,
  )

/** A tab page is made once. Each switch to it brings a query of its own. */
export const switchTab = (route: PageRoute, query?: QueryRecord) => enter('tab', route, query, true, (entry) => [entry])

/** Closes everything but the tab pages. */
export const relaunch = (route: PageRoute, query?: QueryRecord) =>
  enter('relaunch', route, query, pageRow(route.replace(/^\//, ''))?.tab !== undefined, (entry) => [entry])

/** Resolves when the page below shows again. With a single page open nothing happens. */
export function goBack(count = 1, from?: PageEntry) {
  return inTurn(`back ${topPage()?.id}`, async () => {
    // A count may come from a query, and no number at all would leave no page.
    let next = stack.value.slice(0, Math.max(1, stack.value.length - (count || 1)))
    if (next.length === stack.value.length || (from && !isTop(from))) return
    // Pages that need a login are skipped on the way back once the session is lost.
    while (next.length && (await host.gate?.(next.at(-1)!))) next = next.slice(0, -1)
    await settle(next.length ? next : [await create({ route: entryPage, query: {} })], 'back')
  })
}
