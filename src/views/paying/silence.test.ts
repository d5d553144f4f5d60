// WeChat and Alipay say nothing to whoever comes back by the phone's own keys. Nobody knows then whether they have paid.
import { phone } from '../../../tests/phone'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { bills, payBill } from '#sandbox/core/bills'
import { disturbNext } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { productsForSale } from '#sandbox/trade/products'
import { trade } from '#sandbox/trade/records'
import { buyer, merchant } from '#sandbox/world/people'
import { userCenterApi } from '@/api/content/user'
import { buyNowApi } from '@/api/mall/products'
import { appConfig } from '@/app/settings'
import type { PageRoute } from '@/app/page-table'
import { openPage, topPage, type QueryRecord } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { useMyHomeStore } from '@/store/modules/my-home'
import { showPage, type ShownPage } from '../../../tests/show-page'

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

async function away(meanwhile?: () => void) {
  await phone.leave()
  meanwhile?.()
  phone.comeBack()
}

const mall = 'packages/mall/views/pages'
const unpaid = (world: World, person: string) =>
  trade(world).groups.find((one) => one.buyer === person && one.state === 'open')!.id

interface Kind {
  as?: string
  route: PageRoute
  query?: (world: World) => QueryRecord | Promise<QueryRecord>
  steps: string[]
}
const kinds: Record<string, Kind> = {
  'a checkout': {
    route: `${mall}/users/order_confirm/index`,
    async query(world) {
      const goods = productsForSale(world).find(
        ({ kind, station, skus }) => kind === 'goods' && !station && skus[0]!.stock > 5,
      )!
      const line = {
        product_id: goods.id,
        cart_num: 1,
        product_attr_unique: goods.skus[0]!.unique,
        product_type: 0 as const,
      }
      return { cartId: (await buyNowApi(line)).data.cart_id }
    },
    steps: [],
  },
  'an order': {
    route: `${mall}/order_details/stay`,
    query: (world) => ({ order_id: unpaid(world, buyer.user_code) }),
    steps: ['立即付款'],
  },
  'stock of a post station': {
    as: 'merchant',
    route: `${mall}/users/post-station/stay`,
    query: (world) => ({ order_id: unpaid(world, merchant.user_code), welfare_post_id: 1 }),
    steps: ['立即付款'],
  },
  'the mall’s membership': { route: `${mall}/annex/vip_paid/index`, steps: ['季度会员', '立即开通'] },
}

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  appConfig.wechatAppId = 'wx0'
  for (const call of ['CapacitorWechat.sendPaymentRequest', 'Alipay.pay'] as const)
    phone.answer(call, () => new Promise(() => {}))
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

type Channel = '微信支付' | '支付宝支付'
const calls = { 微信支付: 'CapacitorWechat.sendPaymentRequest', 支付宝支付: 'Alipay.pay' } as const

async function choose(page: ShownPage, { route, query, steps }: Kind, channel: Channel) {
  await openPage(route, await query?.(page.sandbox.world))
  for (const step of [...steps, steps.length && channel === '微信支付' ? '微信快捷支付' : channel]) {
    await page.waitFor(step)
    await page.tap(step)
  }
  if (!steps.length) page.view().querySelector<HTMLElement>('.foot .button')!.click()
}
/** Up to the moment when the other app opens. Gives what is to be paid there. */
async function pay(page: ShownPage, kind: Kind, channel: Channel) {
  await choose(page, kind, channel)
  await phone.waitForCall(calls[channel])
  return [...bills(page.sandbox.world)].findLast(([, { method }]) => method)![0]
}
const start = ({ as }: Kind) => showPage('packages/pexi/views/pages/mine/follow-list', {}, { as })

test.each(
  Object.keys(kinds).flatMap((name) => (Object.keys(calls) as Channel[]).map((channel) => [name, channel] as const)),
)('%s, %s: nobody calls it cancelled, and it is announced once the mall knows', async (name, channel) => {
  const page = await start(kinds[name]!)
  const bill = await pay(page, kinds[name]!, channel)
  notice.text = ''
  await away()
  await pass(10)
  await vi.waitFor(() => expect(notice.text + document.body.textContent).toContain('暂未收到付款'))
  payBill(page.sandbox.world, bill)
  await pass(5)
  await page.waitFor('支付成功')
})

test('who has paid by then is told at once', async () => {
  const kind = kinds['stock of a post station']!
  const page = await start(kind)
  const bill = await pay(page, kind, '微信支付')
  await away(() => payBill(page.sandbox.world, bill))
  await pass(5)
  const route = `${mall}/users/post-station/purchase`
  await vi.waitFor(() => expect(topPage()).toMatchObject({ route, query: { status: '2' } }))
  expect(notice.text).toBe('支付成功')
})

test('an answer that comes late still counts', async () => {
  let answer!: () => void
  phone.answer(calls['微信支付'], () => new Promise<void>((resolve) => (answer = resolve)))
  const kind = kinds['an order']!
  const page = await start(kind)
  await pay(page, kind, '微信支付')
  await away()
  await pass(10)
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(kind.route))
  answer()
  await choose(page, kind, '微信支付')
  await page.waitFor('上一笔可能已经付款')
})

test('who cancels an order that they may just have paid is warned', async () => {
  const kind = kinds['an order']!
  const page = await start(kind)
  await pay(page, kind, '微信支付')
  await away()
  await pass(10)
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(kind.route))
  await openPage(kind.route, await kind.query!(page.sandbox.world))
  await page.waitFor('取消订单')
  await page.tap('取消订单')
  await page.waitFor('刚才付过款的请稍等片刻再看。确认取消该订单?')
})

test.each([
  ['something on the page', () => userCenterApi.getUserMyInfoApi(), 'GET my/index'],
  ['the app itself', () => userCenterApi.setAppLineApi({ status: 'online' }), 'POST user/setAppLine'],
])(
  'a session is lost with the payment, found by %s: after the login it is being confirmed',
  async (_, ask, operation) => {
    let answer!: (outcome: { resultStatus: string }) => void
    phone.answer(calls['支付宝支付'], () => new Promise((resolve) => (answer = resolve)))
    const kind = kinds['an order']!
    const page = await start(kind)
    await pay(page, kind, '支付宝支付')
    await phone.leave()
    disturbNext(page.sandbox.world, operation, { reply: { code: 406, message: '请登录' } })
    await ask().catch(() => {})
    phone.comeBack()
    answer({ resultStatus: '9000' })
    await page.waitFor('登录')
    await page.type('请输入手机号', buyer.mobile)
    await page.type('请输入登录密码', buyer.password)
    await page.tap('我已阅读并同意')
    await page.tap('登录')
    await page.waitFor('付款确认中')
  },
)

test('a second membership of the mall would be paid in full: its buyer is asked first', async () => {
  const kind = kinds['the mall’s membership']!
  const page = await start(kind)
  await pay(page, kind, '微信支付')
  await away()
  await pass(10)
  await page.tap('确定')
  await choose(page, kind, '支付宝支付')
  await page.waitFor('刚才付过款吗？')
})

test('the earning area cancels no order that may be paid', async () => {
  const page = await showPage('packages/save-money/views/pages/member/index')
  const { world } = page.sandbox
  useMyHomeStore().address_info.area_code = '440305'
  await vi.waitFor(() => page.view().querySelector<HTMLElement>('.buy-now')!.click())
  await page.waitFor('支付宝')
  await page.tap('支付宝')
  await phone.waitForCall('Alipay.pay')
  await away()
  await pass(60)
  expect(bills(world).get('earning-20001')!.state).toBe('open')
  payBill(world, 'earning-20001')
  await pass(5)
  await page.waitFor('开通成功')
})
