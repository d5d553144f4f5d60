import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import {
  getCapitalBillDetailApi,
  getCapitalBillsApi,
  getCapitalRecordsApi,
  getDaySettleApi,
  refreshSettleApi,
} from '@/api/mall/merchant-finance'
import { goBack, openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { modeOf, settleable, takePayment } from '#sandbox/trade/counter-money'
import { storeBy, trade } from '#sandbox/trade/records'
import { agree, askRefund } from '#sandbox/trade/refunds'
import { showPage } from '../../../../../../tests/show-page'
import { amountFlaw, thresholdText } from './settlement/settling'

const pages = 'packages/mall/views/pages/finance'
const mer_id = 1

test('a refund turns up in the flow and in the bill of its day, and nowhere for strangers', async () => {
  const { world, waitFor, tap } = await showPage(`${pages}/bill_manage/index`, { mer_id }, { as: 'merchant' })
  const day = async () => (await getCapitalBillsApi({ mer_id, page: 1, limit: 10, date: '', type: 1 })).data.list[0]!
  const before = await day()
  const order = trade(world).orders.find(
    ({ store, station, stage, lines }) =>
      store === mer_id && !station && stage === 'to ship' && lines.every(({ open, number }) => open === number),
  )!
  const refund = askRefund(world, order, 'seller', {
    pieces: [{ line: order.lines[0]!.id, number: 1 }],
    goods_back: false,
    reason: '缺货',
    note: '',
    pictures: [],
  })
  if (refund.state !== 'paid') agree(world, refund)

  const {
    data: {
      list: [newest],
    },
  } = await getCapitalRecordsApi({ mer_id, page: 1, limit: 10, keyword: order.sn })
  expect(newest).toMatchObject({
    order_sn: order.sn,
    financial_type: 'refund_order',
    number: (-refund.amount).toFixed(2),
  })
  const after = await day()
  expect(Number(after.expend) - Number(before.expend)).toBeCloseTo(refund.amount)
  expect(Number(after.charge) - Number(after.commission)).toBeCloseTo(Number(after.actual_arrival))
  expect((await getCapitalBillDetailApi({ mer_id, date: after.time, type: 1 })).data.expend.number).toBe(after.expend)
  await expect(getCapitalRecordsApi({ mer_id: 2, page: 1, limit: 10, keyword: '' })).rejects.toBe(
    '您没有权限进行此操作',
  )

  await waitFor('上一页')
  await tap('下一页')
  await waitFor('2')
  await tap('月账单')
  await waitFor(after.time.slice(0, 7))
})

test('money from the counter is settled by hand, and comes back when the bank refuses it', async () => {
  const { world, waitFor, tap, type } = await showPage(`${pages}/settlement/index`, { mer_id }, { as: 'merchant' })
  const available = async () => Number((await refreshSettleApi({ mer_id })).data.settle_amount)
  await waitFor('提交')
  const before = await available()
  await type('请输入要结算的金额', '1.99')
  await tap('提交')
  await waitFor('结算金额要求最少不能小于2元，最大不能大于50000元，请重新输入')
  await type('请输入要结算的金额', '20')
  await tap('提交')
  await waitFor('收款账户：招商银行（尾号0902）')
  await tap('确定')
  await waitFor('结算申请已提交')
  await waitFor('审核中')
  expect(await available()).toBeCloseTo(before - 20)

  trade(world).stores.find(({ id }) => id === mer_id)!.settings.account!.status = 2
  world.advance(60_000)
  const {
    data: { list },
  } = await getDaySettleApi({ mer_id, day: dayjs().format('YYYY-MM-DD') })
  expect(list[0]).toMatchObject({ status: -1, settle_amount: '20.00', fee_amount: '8.00', remit_amount: '0.00' })
  expect(await available()).toBeCloseTo(before)
  // Whoever comes back later sees it.
  await openPage('packages/pexi/views/pages/publish/agreement')
  await goBack()
  await waitFor('失败')
})

test('a settlement whose answer gets lost is known to be asked for, also where the phone shows another day', async () => {
  const { world, waitFor, tap, type } = await showPage(
    'packages/pexi/views/pages/mine/follow-list',
    {},
    { as: 'merchant' },
  )
  world.advance(86_400_000)
  await openPage(`${pages}/settlement/index`, { mer_id })
  await waitFor('提交')
  await type('请输入要结算的金额', '20')
  await tap('提交')
  disturbNext(world, 'POST h5/mer_offline/settle/create', { lost: true })
  await tap('确定')
  await waitFor('结算申请已提交')
})

test('what a merchant confirms is what they were asked, whatever a colleague has changed meanwhile', async () => {
  const { world, waitFor, tap, type } = await showPage(`${pages}/settlement/index`, { mer_id }, { as: 'merchant' })
  await waitFor('提交')
  await type('请输入要结算的金额', '20')
  await tap('提交')
  await waitFor('确定')
  const mode = Object.assign(modeOf(world, storeBy(world, mer_id)), { automatic: true, threshold: '5000' })
  topPage()!.life.renew()
  await waitFor('设置金额阀值')
  mode.automatic = false
  await tap('确定')
  await waitFor('结算申请已提交')
  expect(mode.automatic).toBe(false)
})

test('each share of a payment is listed, also when two are alike', async () => {
  const { world, view } = await showPage(`${pages}/index`, { mer_id }, { as: 'merchant' })
  const share = { order_sn: 'S1', trade_no: 'T1', pay_time: '2027-01-01 10:00:00' }
  const list = ['100.00', '-0.50', '-0.50', '-1.00'].map((price) => ({ ...share, price }))
  disturbNext(world, 'GET h5/mer_offline/order/lst', {
    reply: { status: 200, message: '', data: { list, count: 4, total_price: '98.00', month_total_price: '98.00' } },
  })
  await openPage(`${pages}/splitting/index`, { mer_id })
  await vi.waitFor(() => expect(view().querySelectorAll('dl')).toHaveLength(4))
})

test('all that one payment has moved is in the flow', async () => {
  const { world, view } = await showPage(`${pages}/index`, { mer_id }, { as: 'merchant' })
  const payment = { order_sn: 'S1', financial_record_sn: 'F1', user_info: '', create_time: '2027-01-01 10:00:00' }
  const list = [
    { ...payment, financial_type: 'order', number: '100.00' },
    { ...payment, financial_type: 'give_price', number: '-2.00' },
  ]
  disturbNext(world, 'POST h5/merchant/get_capital_record', {
    reply: { status: 200, message: '', data: { list, count: 2 } },
  })
  await openPage(`${pages}/capital_bill/index`, { mer_id })
  await vi.waitFor(() => expect(view().querySelectorAll('article')).toHaveLength(2))
})

test('the threshold counts once it is saved; the switch turns back when it is tapped too often', async () => {
  const { sandbox, waitFor, tap, type, view } = await showPage(
    `${pages}/settlement/index`,
    { mer_id },
    { as: 'merchant' },
  )
  await waitFor('满额自提')
  await tap('满额自提')
  await waitFor('请设置自提金额阈值并保存')
  await type('设置金额阀值', '5000')
  await tap('保存')
  await waitFor('确定')
  await tap('确定')
  await waitFor('保存成功')
  const { world } = sandbox
  const store = trade(world).stores.find(({ id }) => id === mer_id)!
  takePayment(world, store, 6000)
  expect(settleable(world, store)).toBe(0)
  await tap('是否开启自定义结算方式')
  await vi.waitFor(() => expect(view().textContent).not.toContain('满额自提'))
  await tap('是否开启自定义结算方式')
  await waitFor('操作频繁，请稍后再试')
  expect(view().textContent).not.toContain('满额自提')
  // What it still asks for would else take away the answer that the next test has prepared.
  await vi.waitFor(() => {
    const settling = callLog(world).filter(({ operation }) => operation.includes('settle'))
    expect(settling.at(-1)!.operation).toBe('GET h5/mer_offline/settle/info')
  })
})

test('a switch that is refused leaves the form as it was', async () => {
  const { sandbox, waitFor, tap, type, view } = await showPage(
    `${pages}/settlement/index`,
    { mer_id },
    { as: 'merchant' },
  )
  await waitFor('手动提现')
  await type('请输入要结算的金额', '20')
  disturbNext(sandbox.world, 'POST h5/mer_offline/settle/set_settle_type', {
    reply: { status: 400, message: '结算通道维护中' },
  })
  await tap('是否开启自定义结算方式')
  await waitFor('结算通道维护中')
  const amount = view().querySelector<HTMLInputElement>('[placeholder=请输入要结算的金额]')!
  expect([amount.value, amount.closest('[style*=none]')]).toEqual(['20', null])
})

test('the form shows what the server goes by, not what was tapped or loaded before', async () => {
  const { world, waitFor, tap, view } = await showPage(`${pages}/index`, { mer_id }, { as: 'merchant' })
  const mode = modeOf(world, storeBy(world, mer_id))
  const chosen = () => view().querySelector('[aria-selected=true]')?.textContent.trim()
  mode.own = false
  disturbNext(world, 'GET h5/mer_offline/settle/info', { status: 500 })
  await openPage(`${pages}/settlement/index`, { mer_id })
  await waitFor('加载失败，点击重试')
  await tap('加载失败，点击重试')
  await waitFor('是否开启自定义结算方式')

  Object.assign(mode, { automatic: true, threshold: '5000' })
  await tap('是否开启自定义结算方式')
  await vi.waitFor(() => expect(chosen()).toBe('满额自提'))
  expect(view().querySelector<HTMLInputElement>('[placeholder=设置金额阀值]')!.value).toBe('5000')

  disturbNext(world, 'POST h5/mer_offline/settle/mall_settle_type', {
    reply: { status: 400, message: '结算通道维护中' },
  })
  await tap('手动提现')
  await vi.waitFor(() => expect(notice.text).toBe('结算通道维护中'))
  expect(chosen()).toBe('满额自提')

  disturbNext(world, 'POST h5/mer_offline/settle/mall_settle_type', { lost: true })
  await tap('手动提现')
  await vi.waitFor(() => expect(mode.automatic).toBe(false))
  await vi.waitFor(() => expect(view().querySelector('[aria-busy=true]')).toBeNull())
  expect(chosen()).toBe('手动提现')

  // On another phone.
  mode.automatic = true
  await openPage('packages/pexi/views/pages/publish/agreement')
  await goBack()
  await vi.waitFor(() => expect(chosen()).toBe('满额自提'))
})

test.each([
  ['', false],
  ['1.99', false],
  ['2', true],
  ['50000', true],
  ['50000.01', false],
])('may "%s" be settled: %s', (text, may) => {
  expect(amountFlaw(text) === undefined).toBe(may)
})

test.each([
  [undefined, ''],
  ['', ''],
  [0, ''],
  ['0.00', ''],
  ['100.50', '100'],
])('threshold %s in its field', (amount, text) => {
  expect(thresholdText(amount)).toBe(text)
})
