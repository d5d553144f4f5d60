import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { gate } from './navigation-guard'

test('a first start on a stalled network keeps no guest from changing pages', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  storage.remove('defaultConfig')
  const ended = vi.fn()
  void gate({ route: 'packages/pexi/views/pages/mall-home/index', query: {} }).then(ended)
  await vi.advanceTimersByTimeAsync(5000)
  expect(ended).toHaveBeenCalledWith(expect.objectContaining({ route: 'packages/pexi/views/pages/mine/login' }))
  vi.useRealTimers()
})
