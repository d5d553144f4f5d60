// What a page, and every component in it, can do with the page itself.
import { computed, getCurrentScope, inject, onScopeDispose, watch, type ComputedRef, type InjectionKey } from 'vue'
import type { PageRoute } from '@/app/page-table'
import { dialog, type DialogOptions } from '../ui'
import { goBack, isTop, openPage, openPages, replacePage, type PageEntry, type Query, type QueryRecord } from './stack'

export interface Page {
  readonly route: PageRoute
  /** A tab page has that of the last switch to it. */
  readonly query: Query
  readonly onTop: ComputedRef<boolean>
  /** Sheets and dialogs go here: above everything else of the page, wherever they are written. */
  readonly above: HTMLElement
  /** How many pages are open, this one included. */
  readonly depth: () => number
  /** These three act only while the page is on top: nobody loses a page that they did not want to leave. */
  open: (route: PageRoute, query?: QueryRecord) => Promise<void>
  replace: (route: PageRoute, query?: QueryRecord) => Promise<void>
  back: (count?: number) => Promise<void>
  /** Runs a step after a while, once, and only if the page is then on top: `page.later(1500, page.back)`. */
  later: (ms: number, step: () => unknown) => void
  /**
   * For a page that has done its work: once the toast has been read, the step leads away from it. Until then the page takes no
   * tap, nor does the button that waits for this: `await page.leave(1000, page.back)`. Who goes back meanwhile takes the step at
   * once, and who has gone on to another page is led past this one on the way back.
   */
  leave: (ms: number, step: () => unknown) => Promise<void>
  /** A dialog of this page, also when it asks after a wait: no other page shows it, and it goes with the page. */
  ask: (question: DialogOptions) => Promise<boolean | undefined>
  setTitle: (title: string) => void
  /** White status-bar text, while the page's top is dark. */
  setLight: (light: boolean) => void
  /** Both take so many ms: 0 for coming and 200 for going, unless told otherwise. */
  showSubWindow: (id: string, ms?: number) => Promise<void>
  hideSubWindow: (id: string, ms?: number) => Promise<void>
  /** Whether a sub-window lies over the page now. */
  hasSubWindow: () => boolean
  scrollTo: (top: number, smooth?: boolean) => void
  scrollTop: () => number
  /** Where the page's elements that match are, in px from its upper left corner, as `position: fixed` counts. */
  boxes: (selector: string) => DOMRect[]
}

/** What only the page's frame can do. */
export type FrameActions = Pick<
  Page,
  'above' | 'showSubWindow' | 'hideSubWindow' | 'hasSubWindow' | 'scrollTo' | 'scrollTop' | 'boxes'
>

export const pageKey: InjectionKey<Page> = Symbol('page')

export function createPage(entry: PageEntry, frame: FrameActions): Page {
  const onTop = computed(() => isTop(entry))
  const timers = new Set<ReturnType<typeof setTimeout>>()
  const scope = getCurrentScope()
  if (scope) onScopeDispose(() => timers.forEach(clearTimeout))
  function after(ms: number, run: () => void) {
    const timer = setTimeout(() => {
      timers.delete(timer)
      run()
    }, ms)
    timers.add(timer)
  }
  return {
    ...frame,
    route: entry.route,
    get query() {
      return entry.query
    },
    onTop,
    depth: () => openPages().length,
    open: async (route, query) => {
      if (onTop.value) await openPage(route, query, entry)
    },
    replace: async (route, query) => {
      if (onTop.value) await replacePage(route, query, entry)
    },
    back: async (count = 1) => {
      if (onTop.value) await goBack(count, entry)
    },
    later: (ms, step) =>
      after(ms, () => {
        if (onTop.value) step()
      }),
    async leave(ms, step) {
      await new Promise<void>((resolve) => {
        entry.leaving = resolve
        after(ms, resolve)
      })
      // It may have been left before its work was done.
      if (!scope?.active) return
      if (!onTop.value)
        await new Promise<void>((resolve) => {
          scope.run(() => watch(onTop, () => resolve(), { once: true }))
        })
      try {
        await step()
      } finally {
        entry.leaving = undefined
      }
    },
    ask: (question) => dialog(question, entry),
    setTitle: (title) => {
      entry.title = title
    },
    setLight: (light) => {
      entry.light = light
    },
  }
}

export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage belongs into a component of a page')
  return page
}
