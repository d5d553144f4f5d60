// Before each test: an empty device. A request that no sandbox answers is a mistake of the test.
import type { Window as BrowserWindow } from 'happy-dom'
import { afterAll, beforeEach, vi } from 'vitest'

// What a browser has and the test's document lacks.
Element.prototype.animate ??= undefined as never
class Observer {
  observe() {}
  unobserve() {}
  disconnect() {}
}
globalThis.ResizeObserver ??= Observer as never
globalThis.IntersectionObserver ??= Observer as never

// Frames show an empty page.
const { settings } = (window as unknown as BrowserWindow).happyDOM
settings.enableIframePageLoading = true
settings.fetch.interceptor = { beforeAsyncRequest: async (asked) => new asked.window.Response() }

// Nothing is measured here: on a busy machine, too, what a test waits for has time to happen.
const { waitFor } = vi
vi.waitFor = (happened) => Promise.race([waitFor(happened, { timeout: 30_000 }), unanswered])

// But for what nobody answers it would wait in vain.
let unanswered: Promise<never>
let give: (reason: Error) => void
const { warn } = console
console.warn = (...told: unknown[]) => {
  if (/nobody answers/.test(String(told[0]))) give(new Error(String(told[0])))
  warn(...told)
}

beforeEach(() => {
  unanswered = new Promise((_, reject) => {
    give = reject
  })
  unanswered.catch(() => {})
  localStorage.clear()
  vi.stubGlobal('fetch', (address: unknown) => Promise.reject(new Error(`no sandbox for ${address}`)))
})

// An app that a test leaves behind must not wake up after its document is gone.
const pending = new Set<ReturnType<typeof setTimeout>>()
const later = globalThis.setTimeout
globalThis.setTimeout = Object.assign((...how: Parameters<typeof later>) => {
  const timer = later(...how)
  pending.add(timer)
  return timer
}, later)
afterAll(async () => {
  pending.forEach(clearTimeout)
  await vi.dynamicImportSettled()
  pending.forEach(clearTimeout)
})
