import { phone } from '../../../tests/phone'
import { beforeEach, expect, test, vi } from 'vitest'
import { appConfig } from '@/app/settings'
import { wechatLogin } from './app-login'
import { withWechat } from './wechat'

beforeEach(() => {
  appConfig.wechatAppId = 'wx0'
})

test('WeChat answers, or the user comes back without an answer', async () => {
  vi.useFakeTimers()
  let answer!: () => void
  for (const answers of [true, false]) {
    const ask = vi.fn(
      () =>
        new Promise<void>((resolve) => {
          answer = resolve
        }),
    )
    const ended = withWechat(ask).then(
      () => 'done',
      (error) => error.reason,
    )
    await vi.waitFor(() => expect(ask).toHaveBeenCalled())
    // A look at the app in the middle is no return.
    for (let time = 0; time < 2; time++) {
      await phone.leave()
      await vi.advanceTimersByTimeAsync(10_000)
      phone.comeBack()
      await vi.advanceTimersByTimeAsync(1000)
    }
    if (answers) answer()
    await vi.advanceTimersByTimeAsync(5000)
    expect(await ended).toBe(answers ? 'done' : 'cancelled')
  }
  vi.useRealTimers()
})

test('a phone without WeChat is told apart from a build without it', async () => {
  phone.answer('CapacitorWechat.isInstalled', () => ({ installed: false }))
  await expect(withWechat(async () => {})).rejects.toMatchObject({ reason: 'missing', message: '请安装微信' })
  appConfig.wechatAppId = undefined
  await expect(withWechat(async () => {})).rejects.toMatchObject({ reason: 'failed', message: '此版本暂不支持微信' })
})

test('a login at WeChat becomes what our servers know people by', async () => {
  appConfig.wechatLoginUrl = 'https://real.example/wechat'
  const pass = { openid: 'lin', access_token: 'pass' }
  phone.answer('CapacitorHttp.request', ({ url, data }) => ({
    status: 200,
    data: url === appConfig.wechatLoginUrl && (data as { code: string }).code === 'code' ? pass : {},
  }))
  expect(await wechatLogin()).toEqual(pass)
})
