import { effectScope, watchEffect } from 'vue'
import { expect, test, vi } from 'vitest'
import { deadlineIn } from '@/infrastructure/utils/time'
import { useCountdown } from './timing'

test('a countdown ends once at zero, also after the phone has slept', () => {
  vi.useFakeTimers()
  const shown: string[] = []
  const over = vi.fn()
  const scope = effectScope()
  scope.run(() => {
    const countdown = useCountdown(deadlineIn('100:00:03'), over)
    watchEffect(() => shown.push(countdown.clock), { flush: 'sync' })
  })
  vi.advanceTimersByTime(2000)
  vi.setSystemTime(Date.now() + 200 * 3_600_000)
  vi.advanceTimersByTime(5000)
  expect(shown).toEqual(['100:00:03', '100:00:02', '100:00:01', '00:00:00'])
  expect(over).toHaveBeenCalledTimes(1)
  scope.stop()
  vi.useRealTimers()
})
