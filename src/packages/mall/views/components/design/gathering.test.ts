import { createApp, h, ref, type Ref } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { joinGathering, useGathering } from './gathering'

test.each([
  ['all have come', { begins: true, comes: true }, 0],
  ['one of them never comes', { begins: true, comes: false }, 2000],
  ['nobody tells which there are', { begins: false, comes: true }, 8000],
])('blocks show when %s', async (_, { begins, comes }, after) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const [begun, hasCome] = [ref(false), ref(false)]
  let whole!: Ref<boolean>
  const block = {
    setup() {
      joinGathering(() => hasCome.value)
      return () => null
    },
  }
  const app = createApp({
    setup() {
      whole = useGathering(() => begun.value)
      return () => begun.value && h(block)
    },
  })
  app.mount(document.createElement('div'))
  onTestFinished(() => app.unmount())
  begun.value = begins
  await vi.advanceTimersByTimeAsync(0)
  expect(whole.value).toBe(false)
  hasCome.value = comes
  if (after) await vi.advanceTimersByTimeAsync(after - 1)
  expect(whole.value).toBe(false)
  await vi.advanceTimersByTimeAsync(1)
  expect(whole.value).toBe(true)
})
