// Messages above every page: toast, loading indicator, dialog, choice sheet and the box that shows a gained reward.
import { reactive, shallowReactive, shallowRef, watch } from 'vue'
import { DeviceError } from '../device/outcome'
import { livePages, topPage, type PageEntry } from '../pages/stack'

export interface ToastOptions {
  ms?: number
  /** Holds taps back for as long. */
  mask?: boolean
}

export interface DialogOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}

export interface Reward {
  text1: string
  text2: string
  icon?: string
  duration?: number
}

interface Asked {
  id: number
  /** The page that asks. Its question can't be seen on another one, and goes with it. */
  page?: PageEntry | null
}
interface OpenDialog extends DialogOptions, Asked {
  answer: (confirmed?: boolean) => void
}
interface OpenSheet extends Asked {
  items: readonly string[]
  answer: (index: number) => void
}

interface Work {
  /** What the indicator says. Without a text there is none. */
  text?: string
  /** Holds taps back. */
  mask: boolean
  /** The page that waits for it. Other pages neither show the indicator nor hold taps back. */
  page?: PageEntry
}

export const notice = reactive({
  shown: false,
  text: '',
  /** Counts the toasts, so that one with the same text as the last is drawn anew. */
  count: 0,
})
const works = shallowReactive<Work[]>([])
export const dialogs = shallowReactive<OpenDialog[]>([])
export const sheets = shallowReactive<OpenSheet[]>([])
export const rewardBox = reactive({ shown: false, content: { text1: '', text2: '' } as Reward })

const isAskedHere = ({ page }: Asked) => !page || page === topPage()
/** Those of the page on top. */
export const shownDialogs = () => dialogs.filter(isAskedHere)
export const shownSheets = () => sheets.filter(isAskedHere)
function closeGone() {
  const isGone = ({ page }: Asked) => page && !livePages.value.includes(page)
  for (const open of dialogs.filter(isGone)) open.answer()
  for (const open of sheets.filter(isGone)) open.answer(-1)
}
watch(livePages, closeGone, { flush: 'sync' })

/** The newest work on the page on top. Toast and loading indicator share one place: the newer takes it. */
export const shownWork = () =>
  notice.shown ? undefined : works.filter(({ text, page }) => text !== undefined && page === topPage()).at(-1)
/** Until the last work is done, not the first. */
export const holdsTaps = (entry: PageEntry) => works.some(({ mask, page }) => mask && page === entry)

/** Adds something to what is open; the returned function takes it away, and nothing else, however often it is called. */
function put<Item>(item: Item, list: Item[]) {
  list.push(item)
  return () => {
    const at = list.indexOf(item)
    if (at < 0) return false
    list.splice(at, 1)
    return true
  }
}

let nextId = 1
let noticeTimer: ReturnType<typeof setTimeout> | undefined

export function toast(text: string, { ms = 2000, mask = false }: ToastOptions = {}) {
  clearTimeout(noticeTimer)
  Object.assign(notice, { shown: true, text, count: notice.count + 1 })
  noticeTimer = setTimeout(() => {
    notice.shown = false
  }, ms)
  // The taps are held by an entry of its own: the next toast may come sooner.
  if (mask) setTimeout(put({ mask, page: topPage() }, works), ms)
}

/** Holds taps on a page back without an indicator, until the returned function is called. */
export const holdTaps = (page?: PageEntry) => put<Work>({ mask: true, page }, works)

/** Shows the indicator and holds taps back until the work is done, however it ends. */
export async function whileLoading<Result>(text: string, work: () => Promise<Result>, mask = true) {
  notice.shown = false
  const end = put<Work>({ text, mask, page: topPage() }, works)
  try {
    return await work()
  } finally {
    end()
  }
}

/**
 * The same for what an answer leads to: another page, the browser, another app. Whoever has gone elsewhere while it was on its way isn't
 * fetched from there: then this rejects as if they had cancelled it, which nobody is told.
 */
export async function whileWanted<Result>(work: () => Promise<Result>, text = '') {
  const page = topPage()
  const result = await whileLoading(text, work)
  if (page !== topPage()) throw new DeviceError('cancelled')
  return result
}

export interface Explanation {
  title: string
  content: string
}
export const explanation = shallowRef<Explanation>()

/** Tells at the top of the screen why the system asks what it is asking just now. */
export async function whileExplaining<Result>(text: Explanation, ask: () => Promise<Result>) {
  explanation.value = text
  try {
    return await ask()
  } finally {
    explanation.value = undefined
  }
}

/**
 * True when confirmed, undefined when the back key has closed it, or its page has gone: then neither button was meant. It belongs to
 * the page on top. Who asks after a wait, when that may be another one, asks by `page.ask`; null is for what concerns every page.
 */
export function dialog(options: DialogOptions, page: PageEntry | null | undefined = topPage()) {
  return new Promise<boolean | undefined>((resolve) => {
    const close = put<OpenDialog>(
      {
        ...options,
        page,
        id: nextId++,
        answer: (confirmed) => {
          if (close()) resolve(confirmed)
        },
      },
      dialogs,
    )
    closeGone()
  })
}

/** The chosen item's position, -1 when the sheet was closed. */
export function chooseFrom(items: readonly string[]) {
  return new Promise<number>((resolve) => {
    const close = put<OpenSheet>(
      {
        page: topPage(),
        id: nextId++,
        items,
        answer: (index) => {
          if (close()) resolve(index)
        },
      },
      sheets,
    )
  })
}

let rewardMs = 2000
let rewardTimer: ReturnType<typeof setTimeout> | undefined

/** A reward that comes while another one shows is not shown. */
export function showReward(content: Reward) {
  if (rewardBox.shown) return
  Object.assign(rewardBox, { shown: true, content })
  rewardMs = content.duration ?? rewardMs
  rewardTimer = setTimeout(hideReward, rewardMs)
}

export function hideReward() {
  clearTimeout(rewardTimer)
  rewardBox.shown = false
}
