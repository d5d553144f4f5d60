// The sub-windows of one page: made when first shown, kept with their state until the page goes.
import { markRaw, reactive, shallowReactive, type Component } from 'vue'
import type { SubWindowRow } from '@/app/page-table'
import { loadComponent } from '@/app/page-modules'
import { createLife, type FrameActions, type Life } from '@/platform/pages'
import { wait } from '@/platform/wait'

export interface OpenSubWindow {
  readonly id: string
  readonly component: Component
  readonly life: Life
  readonly row: SubWindowRow
  shown: boolean
  ms: number
  hide: (ms?: number) => Promise<void>
}

export function useSubWindows(host: Life, rows: Readonly<Record<string, SubWindowRow>> = {}) {
  const open = shallowReactive<OpenSubWindow[]>([])
  const making = new Map<string, Promise<OpenSubWindow>>()

  // A covered page's sub-window is covered too: it must not hold the back key of the page on top.
  host.hooks.show.add(() =>
    open.forEach((window) => {
      if (window.shown) window.life.show()
    }),
  )
  host.hooks.hide.add(() => open.forEach((window) => window.life.hide()))

  async function make(id: string) {
    const row = rows[id]
    if (!row) throw new Error(`this page has no sub-window "${id}"`)
    const component = await loadComponent(row.component)
    const window: OpenSubWindow = reactive({
      id,
      component: markRaw(component),
      life: markRaw(createLife()),
      row,
      shown: false,
      ms: 0,
      hide: (ms?: number) => actions.hideSubWindow(id, ms),
    })
    open.push(window)
    return window
  }

  const actions: Pick<FrameActions, 'showSubWindow' | 'hideSubWindow' | 'hasSubWindow'> = {
    /** Resolves when the sub-window is visible and listens to its event. */
    async showSubWindow(id, ms = 0) {
      if (!making.has(id)) making.set(id, make(id))
      const window = await making.get(id)!.catch((error) => {
        // Loaded again at the next opening: the network may be back by then.
        making.delete(id)
        throw error
      })
      Object.assign(window, { shown: true, ms })
      await wait(ms)
      if (host.shown && window.shown) window.life.show()
    },
    async hideSubWindow(id, ms = 200) {
      const window = open.find((one) => one.id === id)
      if (!window?.shown) return
      Object.assign(window, { shown: false, ms })
      await wait(ms)
      if (!window.shown) window.life.hide()
    },
    hasSubWindow: () => open.some(({ shown }) => shown),
  }
  return { open, actions }
}
