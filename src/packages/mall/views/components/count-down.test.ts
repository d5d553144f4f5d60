import { createPinia } from 'pinia'
import { createApp, h, nextTick, reactive, type App } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { on } from '@/platform/events'
import { createLife, lifeKey } from '@/platform/pages'
import CountDown, { asClock } from './count-down.vue'

const now = 1_800_000_000
beforeEach(() => {
  vi.useFakeTimers({ now: now * 1000 + 300 })
})
const apps: App[] = []
afterEach(() => {
  apps.splice(0).forEach((app) => app.unmount())
  vi.useRealTimers()
})

function show(given: object) {
  const props = reactive({ ...given })
  const root = document.createElement('div')
  const app = createApp(() => h(CountDown, props))
  const life = createLife()
  app.use(createPinia()).provide(lifeKey, life).mount(root)
  life.show()
  apps.push(app)
  return { props, text: () => root.textContent }
}

test.each([
  [{ datatime: now + 90_061 }, '倒计时1天01时01分01秒'],
  [{ datatime: now + 86_399 }, '倒计时0天23时59分59秒'],
  [{ datatime: now + 90_061, ...asClock }, '25:01:01'],
  [{ datatime: now + 360_000, ...asClock }, '100:00:00'],
  [{}, '倒计时00天00时00分00秒'],
])('%o', async (props, expected) => {
  const { text } = show(props)
  await nextTick()
  expect(text()).toBe(expected)
})

test('the end is told once, and not for one that has been taken away', async () => {
  const ended: unknown[] = []
  const stop = on('endTime', (id) => ended.push(id))
  const { props, text } = show({ datatime: now + 1, id: 'mine', ...asClock })
  show({ datatime: now + 1, id: 'removed' })
  apps.pop()!.unmount()
  expect(text()).toBe('00:00:01')
  await vi.advanceTimersByTimeAsync(5000)
  expect(text()).toBe('00:00:00')
  Object.assign(props, { datatime: now + 100 })
  await vi.advanceTimersByTimeAsync(5000)
  expect([ended, text()]).toEqual([['mine'], '00:00:00'])
  stop()
})
