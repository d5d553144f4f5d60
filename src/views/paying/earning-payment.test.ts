import { defineComponent, h, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { whitelist } from '#sandbox/content/earning-orders'
import { bills, payBill } from '#sandbox/core/bills'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { accounts } from '#sandbox/world/people'
import { messageApi } from '@/api/content/message'
import { openPartnerPage } from '@/infrastructure/utils/links'
import { loadPage } from '@/app/page-modules'
import { playNext } from '@/platform/device/played'
import { goBack, openPage, replacePage, startPages } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { showPage, type ShownPage } from '../../../tests/show-page'
import { useDraft } from '@/views/forms/draft'
import { useEarningPayment } from './earning-payment'

const types = ['hfWxLite', 'alipay', 'shengAlipay']

const empty = {
  money: '',
  num: '',
  receive_rule: {},
  network_info: { title: '', network: '' },
  content: '',
  imgList: [],
}

/** Sells somebody's phone number, takes a note with it, and tells which orders it knows to be paid. */
const Shop = defineComponent(() => {
  const bought = ref<unknown[]>([])
  const draft = useDraft('send_packet_data', empty)
  const payment = useEarningPayment({
    from: draft,
    create: async () => (await messageApi.orderCreate({ order_type: 'paid_view_mobile', sell_user_id: seller })).data,
    paid: ({ order_id }) => bought.value.push(order_id),
  })
  return () =>
    h('div', [
      ...types.map((type) => h('button', { onClick: () => payment.pay(type) }, type)),
      h(
        'button',
        {
          onClick: () => {
            draft.data.content = '写好的'
          },
        },
        '写',
      ),
      h('p', draft.data.content || '空白'),
      h('p', `已付：${bought.value}`),
    ])
})

let seller = 0
const route = 'packages/save-money/views/pages/territory/index'
const elsewhere = 'packages/pexi/views/pages/mine/follow-list'
let shown: ShownPage

beforeEach(async () => {
  shown = await showPage(elsewhere)
  seller = accounts(shown.sandbox.world).find(({ paid_view_mobile }) => paid_view_mobile === 1)!.id
  storage.remove('send_packet_data')
  startPages({ beforeEach: () => {}, load: async (wanted) => (wanted === route ? Shop : loadPage(wanted)) })
  await openPage(route)
  vi.spyOn(window, 'open').mockReturnValue({} as Window)
  vi.useFakeTimers({ shouldAdvanceTime: true })
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const stateOf = (order: number) => bills(shown.sandbox.world).get(`earning-${order}`)?.state
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

/** Presses the button of a web page that takes money. */
async function payOn(address: string) {
  const page = await fetch(address).then((reply) => reply.text())
  expect(page).toMatch(/¥.*\d+\.\d\d/s)
  const { pathname } = new URL(/<form method="post" action="([^"]+)"/.exec(page)?.[1] ?? address, address)
  await fetch(location.origin + pathname, { method: 'POST' })
}

const webPage = () => vi.waitFor(() => shown.view().querySelector('iframe')?.src || expect.fail('no web page'))

const ways: Record<string, () => Promise<unknown>> = {
  async hfWxLite() {
    await vi.waitFor(() => expect(window.open).toHaveBeenCalled())
    await payOn(String(vi.mocked(window.open).mock.calls[0]![0]))
  },
  async alipay() {
    await shown.waitFor('用支付宝支付')
    await shown.tap('用支付宝支付')
  },
  async shengAlipay() {
    await payOn(await webPage())
    await pass(10)
    await goBack()
  },
}

test.each(types)('an order paid by %s is announced on its page', async (type) => {
  await shown.tap(type)
  await ways[type]!()
  expect(stateOf(20001)).toBe('paid')
  await pass(3)
  await shown.waitFor('已付：20001')
})

test('who pays nothing has it at once', async () => {
  whitelist(shown.sandbox.world).add('A10001')
  await shown.tap('hfWxLite')
  await shown.waitFor('已付：20001')
  expect(window.open).not.toHaveBeenCalled()
})

test('there is one order to pay at a time, however often somebody taps', async () => {
  await shown.tap('alipay')
  await shown.waitFor('取消')
  await shown.tap('取消')
  await Promise.all([shown.tap('hfWxLite'), shown.tap('hfWxLite')])
  await vi.waitFor(() => expect(window.open).toHaveBeenCalled())
  expect([20001, 20002, 20003].map(stateOf)).toEqual(['cancelled', 'open', undefined])

  // Paid in the meantime: that was it.
  payBill(shown.sandbox.world, 'earning-20002')
  await shown.tap('shengAlipay')
  await shown.waitFor('已付：20002')
  expect(stateOf(20003)).toBeUndefined()
})

test('who changes their mind in Alipay has cancelled the order', async () => {
  await shown.tap('alipay')
  await shown.waitFor('取消')
  await shown.tap('取消')
  for (let n = 0; n < 5; n++) await pass(2)
  expect(stateOf(20001)).toBe('cancelled')
})

test('who has no WeChat pays in another way, and isn’t asked whether they have paid', async () => {
  playNext('openMiniProgram', 'missing')
  await shown.tap('hfWxLite')
  await vi.waitFor(() => expect(stateOf(20001)).toBe('open'))
  await pass(1)
  await shown.tap('alipay')
  await ways.alipay!()
  expect([20001, 20002].map(stateOf)).toEqual(['cancelled', 'paid'])
})

test('an order that its server has closed is in nobody’s way', async () => {
  await shown.tap('alipay')
  await shown.waitFor('取消')
  await shown.tap('取消')
  bills(shown.sandbox.world).get('earning-20001')!.state = 'cancelled'
  await shown.tap('alipay')
  await vi.waitFor(() => expect(stateOf(20002)).toBe('open'))
})

test('while the server is out of order nobody knows whether an order is paid; it is not paid twice without a question', async () => {
  const { world, tap, waitFor } = shown
  await tap('hfWxLite')
  await ways.hfWxLite!()
  // WeChat says nothing, and the order, which is paid, can't be cancelled.
  const refusal = { reply: { code: 500, message: '数据库连接失败' } }
  for (let time = 0; time < 8; time++) disturbNext(world, 'GET pay/checkOrderPayStatus', refusal)
  await tap('hfWxLite')
  await pass(5)
  await waitFor('上一笔可能已经付款')
  await tap('再等等')
  for (let time = 0; time < 8; time++) await pass(3)
  await waitFor('已付：20001')
  expect(stateOf(20002)).toBeUndefined()
})

test('a payment is announced by itself, although the server was out of order when it was first asked', async () => {
  await shown.tap('hfWxLite')
  await ways.hfWxLite!()
  disturbNext(shown.sandbox.world, 'GET pay/checkOrderPayStatus', { reply: { code: 500, message: '数据库连接失败' } })
  await pass(3)
  expect(shown.view().textContent).not.toContain('已付：20001')
  await pass(3)
  await shown.waitFor('已付：20001')
})

test('an order that the server has never heard of is in nobody’s way either', async () => {
  await replacePage(elsewhere)
  storage.set('send_packet_data', { ...empty, order: { order_id: 7 } })
  await openPage(route)
  await shown.tap('hfWxLite')
  await shown.waitFor('上一笔可能已经付款')
  await shown.tap('再付一次')
  await vi.waitFor(() => expect(stateOf(20001)).toBe('open'))
})

test('who pays in WeChat and taps again, before the server has heard of it, has not paid in vain', async () => {
  await shown.tap('hfWxLite')
  await ways.hfWxLite!()
  for (let time = 0; time < 2; time++)
    disturbNext(shown.sandbox.world, 'GET pay/checkOrderPayStatus', { reply: { code: 200, data: { paid: false } } })
  await shown.tap('shengAlipay')
  await pass(5)
  await shown.waitFor('已付：20001')
  expect([20001, 20002].map(stateOf)).toEqual(['paid', undefined])
})

test('who has paid in WeChat and pays again, long before the server has heard of it, is asked first', async () => {
  await shown.tap('hfWxLite')
  await vi.waitFor(() => expect(window.open).toHaveBeenCalled())
  await pass(15)
  await shown.tap('shengAlipay')
  await pass(5)
  await shown.waitFor('刚才付过款吗？')
  await shown.tap('付过了')
  payBill(shown.sandbox.world, 'earning-20001')
  await pass(5)
  await shown.waitFor('已付：20001')
  expect(stateOf(20002)).toBeUndefined()

  // Two minutes later the question would be in the way of everybody who hasn't.
  await shown.tap('hfWxLite')
  await vi.waitFor(() => expect(stateOf(20002)).toBe('open'))
  await pass(150)
  await shown.tap('shengAlipay')
  await pass(5)
  await webPage()
  expect([20002, 20003].map(stateOf)).toEqual(['cancelled', 'open'])
})

test('another web page is no cashier: who is paying in WeChat goes on', async () => {
  await shown.tap('hfWxLite')
  await vi.waitFor(() => expect(window.open).toHaveBeenCalled())
  await openPartnerPage('https://partner.example.com/')
  await webPage()
  await goBack()
  await pass(10)
  expect(stateOf(20001)).toBe('open')
})

test('what an order was made from is no draft any more once it is known to be paid, wherever its user is', async () => {
  const { world, tap, waitFor } = shown
  await tap('写')
  disturbNext(world, 'GET pay/checkOrderPayStatus', { delay: 5000 })
  await tap('hfWxLite')
  await ways.hfWxLite!()
  await replacePage(elsewhere)
  await pass(10)
  await waitFor('去看看')
  await tap('知道了')
  await openPage(route)
  await waitFor('空白')

  // The app has not seen it paid: it asks on the next visit.
  await tap('写')
  await tap('hfWxLite')
  await vi.waitFor(() => expect(window.open).toHaveBeenCalledTimes(2))
  await replacePage(elsewhere)
  for (let n = 0; n < 5; n++) await pass(2)
  payBill(world, 'earning-20002')
  await openPage(route)
  await waitFor('已付：20002')
  await waitFor('空白')
})

test('who leaves a cashier and pays anew at once cancels one order, once', async () => {
  await shown.tap('shengAlipay')
  await webPage()
  await goBack()
  await shown.tap('shengAlipay')
  await pass(5)
  await shown.waitFor('刚才付过款吗？')
  await shown.tap('没有付款')
  await webPage()
  await pass(40)
  expect([20001, 20002].map(stateOf)).toEqual(['cancelled', 'open'])
  expect(callLog(shown.sandbox.world).filter(({ operation }) => operation === 'POST order/cancel')).toHaveLength(1)
})

test.each([
  ['without paying, the order is cancelled', false, 'cancelled', '已付：'],
  ['and its server hears of the payment late, the order stays', true, 'paid', '已付：20001'],
])('when a cashier is left %s', async (_, paid, state, text) => {
  await shown.tap('shengAlipay')
  const cashier = await webPage()
  const late = { reply: { code: 200, data: { paid: false } } }
  if (paid) {
    await payOn(cashier)
    for (let time = 0; time < 10; time++) disturbNext(shown.sandbox.world, 'GET pay/checkOrderPayStatus', late)
  }
  await goBack()
  await pass(40)
  expect(stateOf(20001)).toBe(state)
  expect(callLog(shown.sandbox.world).some(({ operation }) => operation === 'POST order/cancel')).toBe(!paid)
  await shown.waitFor(text)
})
