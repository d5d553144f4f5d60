import { beforeEach, expect, test, vi } from 'vitest'
import { holdForeground, onBackground, onForeground } from './foreground'

const told: string[] = []
onForeground(() => told.push('front'))
onBackground(() => told.push('back'))

function cover(hidden: boolean) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible')
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeEach(() => {
  vi.useFakeTimers()
  told.length = 0
})

test('leaving the app and coming back is told, once each', () => {
  cover(true)
  cover(true)
  cover(false)
  expect(told).toEqual(['back', 'front'])
})

test('a picker over the app is no leave, though its answer comes before the app is visible again', async () => {
  let pick!: (file: string) => void
  const picked = holdForeground(
    new Promise<string>((resolve) => {
      pick = resolve
    }),
  )
  cover(true)
  pick('cat.jpg')
  expect(await picked).toBe('cat.jpg')
  await vi.advanceTimersByTimeAsync(300)
  cover(false)
  await vi.advanceTimersByTimeAsync(5000)
  expect(told).toEqual([])
  cover(true)
  expect(told).toEqual(['back'])
  cover(false)
})

test('who goes on to another app from a picker has left', async () => {
  const refused = holdForeground(Promise.reject(new Error('closed')))
  cover(true)
  await expect(refused).rejects.toThrow('closed')
  await vi.advanceTimersByTimeAsync(2000)
  expect(told).toEqual(['back'])
  cover(false)
  expect(told).toEqual(['back', 'front'])
})
