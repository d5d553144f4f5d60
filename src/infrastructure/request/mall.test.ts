import { deflateRawSync } from 'node:zlib'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { appConfig } from '@/app/settings'
import { goBack, openPage, startPages, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { noEnvelope } from './failure'
import { MallHttp, openMallBy } from './mall'
import { Cache } from './mall-cache'
import { loginPage } from './session'
import { wait } from '@/platform/wait'

const ordersPage = 'packages/mall/views/pages/users/order_list/index'

let sent: { url: string; headers: Record<string, string> }[]
let answer: () => unknown

beforeEach(async () => {
  // Only there failures are reported.
  appConfig.app_env = 'prod'
  sent = []
  vi.stubGlobal('fetch', async (url: string, { headers }: { headers: Record<string, string> }) => {
    sent.push({ url, headers })
    return new Response(JSON.stringify(await answer()))
  })
  startPages({ load: async () => ({}), beforeEach() {} })
  await openPage(ordersPage)
  Cache.set('LOGIN_STATUS_TOKEN', 'T1')
})

/** How a request ended, once a page that it opened shows. */
async function outcome(request: Promise<unknown>) {
  const end = await request.then(
    (resolved) => ({ resolved }),
    (rejected) => ({ rejected }),
  )
  await wait(0)
  return end
}
const atLogin = () => topPage()?.route === loginPage

test.each([
  { reply: { status: 200, data: 1 }, end: { resolved: { status: 200, data: 1 } } },
  { reply: { status: 400, message: '库存不足' }, end: { rejected: '库存不足' } },
  { reply: { status: 400, message: '' }, end: { rejected: '系统错误' } },
  { reply: { status: 300, message: '店铺已关闭' }, end: { rejected: '店铺已关闭' }, reported: true },
  { reply: '<html>', end: { rejected: noEnvelope }, reported: true },
  { reply: { status: 501, message: '余额不足' }, end: { rejected: { status: 501, message: '余额不足' } } },
  { reply: { status: 201002 }, end: { rejected: { status: 201002 } } },
  {
    reply: { status: 410001, message: '请登录' },
    end: { rejected: { status: 410001, message: '请登录' } },
    login: true,
  },
  { reply: { status: 410001 }, noVerify: true, end: { resolved: { status: 410001 } } },
  {
    reply: { status: 501, encode: true, data: deflateRawSync('{"left":2}').toString('base64url') },
    end: { rejected: { status: 501, encode: true, data: { left: 2 } } },
  },
])('answers $reply with $end', async ({ reply, noVerify, end, reported = false, login = false }) => {
  answer = () => reply
  expect(await outcome(MallHttp.get('order/list', { noVerify })())).toEqual(end)
  expect(sent.some(({ url }) => url.includes('/robot/'))).toBe(reported)
  expect(atLogin()).toBe(login)
  expect(Cache.get('LOGIN_STATUS_TOKEN')).toBe(login ? undefined : 'T1')
})

test('without a session only open operations are sent', async () => {
  Cache.clear('LOGIN_STATUS_TOKEN')
  answer = () => ({ status: 200 })
  expect(await outcome(MallHttp.get('order/list')())).toEqual({ rejected: { message: '未登录' } })
  await MallHttp.get('navigation', { noAuth: true })()
  expect(sent).toEqual([{ url: expect.stringMatching(/navigation$/), headers: {} }])
})

test('who comes back from the login page without a login is asked again only after a tap', async () => {
  Cache.clear('LOGIN_STATUS_TOKEN')
  const load = () => outcome(MallHttp.get('order/list')())
  await Promise.all([load(), load()])
  expect(atLogin()).toBe(true)

  await goBack()
  await load()
  expect(atLogin()).toBe(false)

  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  await load()
  expect(atLogin()).toBe(true)
})

test('what an old token was refused for goes out with the new one', async () => {
  answer = () => {
    if (sent.length > 1) return { status: 200 }
    Cache.set('LOGIN_STATUS_TOKEN', 'T2')
    return { status: 410000 }
  }
  expect(await outcome(MallHttp.get('order/list')())).toEqual({ resolved: { status: 200 } })
  expect(sent.map(({ headers }) => headers['Authori-zation'])).toEqual(['Bearer T1', 'Bearer T2'])
  expect(atLogin()).toBe(false)
})

test('what anybody may ask is asked as the user of the app', async () => {
  Cache.clear('LOGIN_STATUS_TOKEN')
  storage.set('isLogin', true)
  onTestFinished(() => storage.remove('isLogin'))
  openMallBy(async () => Cache.set('LOGIN_STATUS_TOKEN', 'T2'))
  answer = () => ({ status: 200 })
  await MallHttp.get('refund/list', { noAuth: true })()
  expect(sent.map(({ headers }) => headers['Authori-zation'])).toEqual(['Bearer T2'])
})

test('what anybody may ask doesn’t wait for ever for the user’s session, and not once more', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  Cache.clear('LOGIN_STATUS_TOKEN')
  storage.set('isLogin', true)
  onTestFinished(() => storage.remove('isLogin'))
  openMallBy(() => wait(60_000))
  answer = () => ({ status: 200 })
  const goods = MallHttp.get('goods', { noAuth: true })()
  await vi.advanceTimersByTimeAsync(5000)
  await goods
  await MallHttp.get('goods/more', { noAuth: true })()
  expect(sent).toHaveLength(2)
  await vi.advanceTimersByTimeAsync(55_000)
})
