// The phone's own side of WeChat, with a stand-in for the plugin.
import { expect, test, vi } from 'vitest'
import { withWechat } from './wechat'

const kit = { isInstalled: vi.fn(async () => ({ installed: true })) }
vi.mock('@capacitor/core', () => ({ Capacitor: { isPluginAvailable: () => true }, registerPlugin: () => kit }))

function cover(hidden: boolean) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible')
  document.dispatchEvent(new Event('visibilitychange'))
}

test('WeChat answers, or the user comes back without an answer', async () => {
  vi.useFakeTimers()
  let answer!: () => void
  const ask = () => new Promise<void>((resolve) => { answer = resolve })
  for (const answers of [true, false]) {
    const ended = withWechat(ask).then(() => 'done', (error) => error.reason)
    await vi.advanceTimersByTimeAsync(0)
    cover(true)
    cover(false)
    await vi.advanceTimersByTimeAsync(1000)
    if (answers) answer()
    await vi.advanceTimersByTimeAsync(5000)
    expect(await ended).toBe(answers ? 'done' : 'cancelled')
  }
})

test('a phone without WeChat is told apart', async () => {
  kit.isInstalled.mockResolvedValueOnce({ installed: false })
  await expect(withWechat(async () => {})).rejects.toMatchObject({ reason: 'missing', message: '请安装微信' })
})
