// Opens a page of the real app in front of a fresh sandbox, without a network and without mocks of our own code.
import { createPinia, setActivePinia } from 'pinia'
import { createApp, type App as RunningApp } from 'vue'
import { expect, vi } from 'vitest'
import App from '@/app/app.vue'
import { patience } from '@/app/page-modules'
import { start } from '@/app/start'
import type { PageRoute } from '@/app/page-table'
import { openRoute, topPage, toRouteText, type QueryRecord } from '@/platform/pages'
import { dialogs, hideReward, notice, sheets } from '@/platform/ui'
import { usePlaceStore } from '@/store/modules/place'
import { createSandbox, type Sandbox } from '#sandbox/index'
import { loginAs } from '@/app/dev-tools'
import { wait } from '@/platform/wait'
import { connect } from './connect'

export interface ShownPage {
  sandbox: Sandbox
  /** What its servers hold. */
  world: Sandbox['world']
  /** The page on top. */
  view: () => HTMLElement
  text: () => string
  /** A button, link or other thing to tap, by its words or its label. */
  tap: (words: string) => Promise<void>
  /** Until the page on top, or a message above it, shows these words. */
  waitFor: (words: string) => Promise<void>
  /** Types into the field with this label or placeholder. */
  type: (label: string, text: string) => Promise<void>
}

const shows = (element: Element) => !element.closest('[inert], .page:not(.on-top)')

function find(selector: string, words: string) {
  const matches = [...document.querySelectorAll<HTMLElement>(selector)].filter(
    (element) =>
      shows(element) &&
      [element.textContent, element.getAttribute('aria-label'), element.getAttribute('placeholder')].some(
        (text) => text?.trim() === words,
      ),
  )
  // The innermost element with these words. A page's title may read like its button.
  const innermost = matches.filter((element) => !matches.some((other) => other !== element && element.contains(other)))
  const found = innermost.find((element) => element.closest('button, a')) ?? innermost[0]
  if (!found) throw new Error(`nothing reads "${words}" in:\n${document.body.textContent}`)
  return found
}

// A page takes longer to compile than users would wait for it.
patience.ms = 80_000

const forgetNotice = () => Object.assign(notice, { shown: false, text: '' })
// What was told before a tap would pass for the answer to it.
document.addEventListener('click', forgetNotice, { capture: true })

/** What a tap or a key sets off at once has happened then. */
const moment = () => wait(0)

let last: RunningApp | undefined

export async function showPage(
  route: PageRoute,
  query: QueryRecord = {},
  {
    as = 'buyer',
    sandbox: before,
  }: {
    as?: string
    /** The phone has ended the app, and its user opens it again. */
    sandbox?: Sandbox
  } = {},
): Promise<ShownPage> {
  const sandbox = before ?? createSandbox()
  connect(sandbox)
  document.body.innerHTML = '<div id="app"></div>'
  const pinia = createPinia()
  setActivePinia(pinia)
  // All apps of a test file share one page stack, so the one before has to go.
  last?.unmount()
  // What it has told or asked last would pass for this one's.
  forgetNotice()
  hideReward()
  dialogs.splice(0)
  sheets.splice(0)
  last = createApp(App).use(pinia)
  await start(last)
  if (as !== 'guest' && !before) await loginAs(as)
  if (topPage()?.route !== route) await openRoute(toRouteText(route, query))
  return {
    sandbox,
    world: sandbox.world,
    view: () => document.querySelector<HTMLElement>('.page.on-top')!,
    text: () => document.querySelector('.page.on-top')!.textContent ?? '',
    waitFor: (words) =>
      vi.waitFor(() => {
        find('*', words)
      }),
    async tap(words) {
      find('*', words).click()
      await moment()
    },
    async type(label, text) {
      const field = find('input, textarea', label) as HTMLInputElement
      field.value = text
      field.dispatchEvent(new Event('input', { bubbles: true }))
      await moment()
    },
  }
}

/**
 * Nobody knows where the phone is, until somebody looks for it. The start page does so by itself, a moment after it shows: that search is
 * over then, and `playNext('locate', …)` is for the next one.
 */
export async function forgetPlace() {
  await vi.waitFor(() => expect(usePlaceStore().here).toBeTruthy())
  usePlaceStore().here = undefined
}
