// Opens each page of the app in turn, in the same world at the same moment.
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { vi } from 'vitest'
import App from '@/app/app.vue'
import { devTools } from '@/app/dev-tools'
import { start } from '@/app/start'
import { pagesSettled } from '@/platform/pages'
import { wait } from '@/platform/wait'
import { writeLike, type Dialect } from '#sandbox/core/dialects'
import { createSandbox } from '#sandbox/index'
import { samples } from '../e2e/sample-queries'
import { connect } from './connect'

const moment = () => wait(0)

/** A busy server refuses everything. */
export const server = { isBusy: false }
const busy = { code: 500, status: 400, message: '服务器正忙' }

export const pageOnTop = () => document.querySelector('.page.on-top')!
export const fieldsOnTop = () => [...pageOnTop().querySelectorAll<HTMLInputElement>('input, textarea')]

/** `look` is called once nothing is on its way any more; it can wait for that again. */
export async function visitAll(look: (route: string, settled: () => Promise<void>) => unknown, dialect?: Dialect) {
  localStorage.clear()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-02T10:00:00+08:00') })
  let seed = 1
  vi.spyOn(Math, 'random').mockImplementation(() => {
    seed = (seed * 16807) % 2147483647
    return seed / 2147483647
  })
  const sandbox = createSandbox()
  connect(sandbox)
  let asked = 0
  const send = globalThis.fetch
  vi.stubGlobal('fetch', async (...how: Parameters<typeof fetch>) => {
    if (server.isBusy) return Response.json(busy)
    asked += 1
    try {
      return await send(...how)
    } finally {
      asked -= 1
    }
  })
  async function settled() {
    await pagesSettled()
    const end = performance.now() + 30_000
    for (let calm = 0; calm < 3 && performance.now() < end;) {
      await vi.dynamicImportSettled()
      await moment()
      // The mall's tab builds its pages one after the other.
      const isBusy = asked > 0 || document.querySelector('.on-top [aria-busy=true], .on-top .pane:empty')
      calm = isBusy ? 0 : calm + 1
    }
  }

  document.body.innerHTML = '<div id="app"></div>'
  const pinia = createPinia()
  setActivePinia(pinia)
  const app = createApp(App).use(pinia)
  await start(app)
  writeLike(sandbox.world, dialect)
  const own = (await (await fetch('/sandbox/control/own')).json()) as Record<string, string | number>

  const who = (route: string) => samples[route]?.as ?? 'buyer'
  const routes = devTools.builtPages().filter((route) => !samples[route]?.skip)
  let as = ''
  for (const route of routes.sort((a, b) => who(a).localeCompare(who(b)))) {
    if (who(route) !== as) {
      as = who(route)
      if (as !== 'guest') await devTools.loginAs(as)
    }
    const { query = {}, after } = samples[route] ?? {}
    if (after) await devTools.open(after, samples[after]?.query)
    const named = Object.entries(query).map(([name, value]) => [name, own[value] ?? value])
    await devTools.open(route, Object.fromEntries(named))
    await settled()
    await look(route, settled)
    await devTools.home()
  }
  app.unmount()
}
