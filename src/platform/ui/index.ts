// Messages above every page: toast, loading indicator, dialog, choice sheet and the box that shows a gained reward.
import { reactive, shallowReactive, shallowRef } from 'vue'

export interface ToastOptions {
  ms?: number
  /** Blocks taps while it shows. */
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

interface OpenDialog extends DialogOptions { id: number, answer: (confirmed: boolean) => void }
interface OpenSheet { items: readonly string[], answer: (index: number) => void }

/** Toast and loading indicator share one place: the newer takes it. */
export const notice = reactive({
  kind: '' as '' | 'toast' | 'loading', text: '', mask: false,
  /** Toasts so far: also one with the same words is seen to come. */
  count: 0,
})
export const dialogs = shallowReactive<OpenDialog[]>([])
export const sheets = shallowReactive<OpenSheet[]>([])
export const rewardBox = reactive({ shown: false, content: { text1: '', text2: '' } as Reward })

let nextDialog = 1
let noticeTimer: ReturnType<typeof setTimeout> | undefined

export function toast(text: string, { ms = 2000, mask = false }: ToastOptions = {}) {
  clearTimeout(noticeTimer)
  Object.assign(notice, { kind: 'toast', text, mask, count: notice.count + 1 })
  noticeTimer = setTimeout(() => { notice.kind = '' }, ms)
}

export function showLoading(text = '', { mask = false } = {}) {
  clearTimeout(noticeTimer)
  Object.assign(notice, { kind: 'loading', text, mask })
}

/** Leaves a toast alone that has taken the indicator's place. */
export function hideLoading() {
  if (notice.kind === 'loading') notice.kind = ''
}

/** Shows the indicator until the work is done, however it ends. */
export async function whileLoading<Result>(text: string, work: () => Promise<Result>, mask = true) {
  showLoading(text, { mask })
  try {
    return await work()
  } finally {
    hideLoading()
  }
}

export interface Explanation { title: string, content: string }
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

/** True when confirmed. */
export function dialog(options: DialogOptions) {
  return new Promise<boolean>((resolve) => {
    const open: OpenDialog = {
      ...options,
      id: nextDialog++,
      answer(confirmed) {
        dialogs.splice(dialogs.indexOf(open), 1)
        resolve(confirmed)
      },
    }
    dialogs.push(open)
  })
}

/** The chosen item's position, -1 when the sheet was closed. */
export function chooseFrom(items: readonly string[]) {
  return new Promise<number>((resolve) => {
    const open: OpenSheet = {
      items,
      answer(index) {
        sheets.splice(sheets.indexOf(open), 1)
        resolve(index)
      },
    }
    sheets.push(open)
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
