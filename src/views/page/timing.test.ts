import { createApp, watchEffect } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deadlineIn } from '@/infrastructure/utils/time'
import { createLife, lifeKey } from '@/platform/pages'
import { useCountdown, usePoll } from './timing'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Runs this in a component of a page that shows. */
function onPage<Result>(setup: () => Result) {
  const life = createLife()
  let result: Result
  const app = createApp({
    setup: () => {
      result = setup()
      return () => undefined
    },
  })
  app.provide(lifeKey, life).mount(document.createElement('div'))
  life.show()
  return { life, result: result! }
}
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

test('a countdown ends once at zero, also after the phone has slept', async () => {
  const shown: string[] = []
  const over = vi.fn()
  const { life } = onPage(() => {
    const countdown = useCountdown(deadlineIn('100:00:03'), over)
    watchEffect(() => shown.push(countdown.clock), { flush: 'sync' })
  })
  await pass(2.3)
  vi.setSystemTime(Date.now() + 200 * 3_600_000)
  await pass(5)
  expect(shown).toEqual(['100:00:03', '100:00:02', '100:00:01', '00:00:00'])
  life.hide()
  life.show()
  await pass(5)
  expect(over).toHaveBeenCalledTimes(1)
})

test('a deadline that can’t be read leaves no time, and isn’t told as over', async () => {
  const over = vi.fn()
  const { result: left } = onPage(() => useCountdown(Number.NaN, over))
  await pass(2)
  expect(left.clock).toBe('00:00:00')
  expect(over).not.toHaveBeenCalled()
})

test('a list of countdowns has one clock, which rests with its page', async () => {
  const { life } = onPage(() => {
    for (let n = 0; n < 100; n++) useCountdown(Date.now() + 60_000 + n)
  })
  await pass(1.5)
  expect(vi.getTimerCount()).toBeLessThan(3)
  life.hide()
  await pass(1.5)
  expect(vi.getTimerCount()).toBe(0)
})

test('a poll rests while its page is hidden, never runs twice at once by itself, and replaces a run that hangs', async () => {
  const waiting: { answer: () => void; isNewest: () => boolean }[] = []
  const run = vi.fn(
    (isNewest: () => boolean) =>
      new Promise<void>((answer) => {
        waiting.push({ answer, isNewest })
      }),
  )
  const { life, result: poll } = onPage(() => usePoll(run, 3000))
  life.hide()
  poll.start()
  await pass(10)
  expect(run).not.toHaveBeenCalled()

  life.show()
  await pass(10)
  expect(run).toHaveBeenCalledTimes(1)
  poll.start(true)
  await pass(0)
  expect(waiting.map(({ isNewest }) => isNewest())).toEqual([false, true])

  // The late end of the first one brings no turn.
  waiting[0]!.answer()
  await pass(10)
  expect(run).toHaveBeenCalledTimes(2)
  waiting[1]!.answer()
  await pass(2)
  expect(run).toHaveBeenCalledTimes(2)
  await pass(2)
  expect(run).toHaveBeenCalledTimes(3)
})
