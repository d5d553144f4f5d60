import { phone } from '../../../tests/phone'
import { expect, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import { notice } from '@/platform/ui'
import HoldToTalk from './hold-to-talk.vue'

const touch = (type: string) => () => void document.querySelector('button')!.dispatchEvent(new PointerEvent(type))

test.each([
  ['lets go', 3000, touch('pointerup'), [3], ''],
  ['has only tapped', 300, touch('pointerup'), [], '录音时长太短了'],
  ['loses the touch to a question of the system', 3000, touch('pointercancel'), [], ''],
  ['gets a call', 3000, () => phone.happen('VoiceRecorder.voiceRecordingInterrupted'), [], ''],
])('whoever %s sends this many seconds', async (_, ms, end, sent, told) => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async () => new Response('la'))
  // Android has nothing to give after a moment.
  if (ms < 1000)
    phone.answer('VoiceRecorder.stopRecording', () => Promise.reject(new Error('FAILED_TO_FETCH_RECORDING')))
  notice.text = ''
  const recorded: number[] = []
  const app = createApp(() => h(HoldToTalk, { onRecorded: (_sound: Blob, seconds: number) => recorded.push(seconds) }))
  // What has been cancelled is nobody's business.
  app.config.errorHandler = () => {}
  app.mount(document.body)
  touch('pointerdown')()
  await vi.waitFor(() => expect(document.body.textContent).toContain('松开发送'))
  await vi.advanceTimersByTimeAsync(ms)
  end()
  await vi.waitFor(() => expect(document.body.textContent).toContain('按住说话'))
  expect([recorded, notice.text]).toEqual([sent, told])
  app.unmount()
  vi.useRealTimers()
})
