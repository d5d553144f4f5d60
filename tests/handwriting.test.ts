// However the servers write, each page reads the same.
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { beforeAll, expect, test, vi } from 'vitest'
import App from '@/app/app.vue'
import { devTools } from '@/app/dev-tools'
import { start } from '@/app/start'
import { pagesSettled } from '@/platform/pages'
import { writeLike, type Hand } from '#sandbox/core/handwriting'
import { createSandbox } from '#sandbox/index'
import { samples } from '../e2e/sample-queries'
import { connect } from './connect'

const moment = () =>
  new Promise((resolve) => {
    setTimeout(resolve)
  })

/** What the page on top says, once nothing is on its way any more. */
async function settled(isAsking: () => boolean) {
  await pagesSettled()
  const end = performance.now() + 30_000
  for (let calm = 0; calm < 3 && performance.now() < end;) {
    await vi.dynamicImportSettled()
    await moment()
    // The mall's tab builds its pages one after the other.
    const isBusy = isAsking() || document.querySelector('.on-top [aria-busy=true], .on-top .pane:empty')
    calm = isBusy ? 0 : calm + 1
  }
  const page = document.querySelector('.page.on-top')!
  const fields = [...page.querySelectorAll('input, textarea')].map((field) => (field as HTMLInputElement).value)
  return `${page.textContent}|${fields}`
}

/** All pages by their routes, each in the same world at the same moment. */
async function readAll(hand?: Hand) {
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
    asked += 1
    try {
      return await send(...how)
    } finally {
      asked -= 1
    }
  })
  document.body.innerHTML = '<div id="app"></div>'
  const pinia = createPinia()
  setActivePinia(pinia)
  const app = createApp(App).use(pinia)
  await start(app)
  writeLike(sandbox.world, hand)
  const own = (await (await fetch('/sandbox/control/own')).json()) as Record<string, string | number>

  const said = new Map<string, string>()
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
    said.set(route, await settled(() => asked > 0))
    await devTools.home()
  }
  app.unmount()
  return said
}

let usual: Map<string, string>
beforeAll(async () => {
  // There is no canvas here. Pages that can't be drawn say so themselves.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  usual = await readAll()
}, 600_000)

test.each(['texts', 'lists', 'nulls', 'gaps'] as const)('as %s', { timeout: 600_000 }, async (hand) => {
  const pages = await readAll(hand)
  expect(Object.fromEntries(pages)).toEqual(Object.fromEntries(usual))
})

test('what may be missing leaves no hole', { timeout: 600_000 }, async () => {
  const hole = /undefined|NaN|null|\[object|页面出了点问题|加载失败/
  // Without its task an entry says that this has been deleted.
  const deleted = 'packages/save-money/views/pages/mission/task-detail'
  const pages = [...(await readAll('least'))].filter(
    ([route, text]) => hole.test(text) && !hole.test(usual.get(route)!) && route !== deleted,
  )
  expect(pages).toEqual([])
})
