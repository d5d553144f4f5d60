import { expect, onTestFinished, test, vi } from 'vitest'
import { trade, type Order, type Product, type RefundState, type Stage } from '#sandbox/trade/records'
import { ship } from '#sandbox/trade/orders'
import { askRefund } from '#sandbox/trade/refunds'
import { productsForSale } from '#sandbox/trade/products'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { goBack, openPage, openPages, topPage } from '@/platform/pages'
import { buy } from '../../../../../../tests/buy'
import { showPage } from '../../../../../../tests/show-page'

const pages = 'packages/mall/views/pages'
const store = { list: `${pages}/admin/orderList/index`, seller: { merId: 1, mer_id: 1 }, station: 0 } as const
const station = { list: `${pages}/users/post-station/sales_order`, seller: { welfare_post_id: 1 }, station: 1 } as const

const open = (route: Parameters<typeof showPage>[0], query: Record<string, string | number>) =>
  showPage(route, query, { as: 'merchant' })

type World = Awaited<ReturnType<typeof open>>['sandbox']['world']
/** An order of which nothing goes back. */
const sold = (world: World, stage: Stage, { station: by }: { station: number }) =>
  trade(world).orders.findLast(
    (order) =>
      order.store === 1 &&
      order.station === by &&
      order.stage === stage &&
      order.way === 'express' &&
      order.lines.every(({ open, number }) => open === number),
  )!
const asked = (world: World, state: RefundState, by: number) =>
  trade(world).refunds.findLast(
    (refund) =>
      refund.state === state &&
      trade(world).orders.some((order) => order.id === refund.order && order.store === 1 && order.station === by),
  )!

/** The row of a list that shows this number. */
const row = (sn: string) =>
  vi.waitFor(() => {
    const found = [...document.querySelectorAll<HTMLElement>('.page.on-top article')].find(({ textContent }) =>
      textContent!.includes(sn),
    )
    if (!found) throw new Error(`no row with ${sn}`)
    return found
  })
const tapIn = async (sn: string, words: string) =>
  [...(await row(sn)).querySelectorAll('button')].find(({ textContent }) => textContent === words)!.click()

test('a store names another price before the payment, and not a wrong one', async () => {
  const { world, tap, type, waitFor } = await open(store.list, { types: 1, merId: 1 })
  const order = sold(world, 'unpaid', store)
  await tapIn(order.sn, '一键改价')
  await waitFor('立即修改')
  await type('商品总价', '')
  await tap('立即修改')
  await waitFor('请输入正确的金额')
  await type('商品总价', '9.9')
  await type('实际支付邮费', '1')
  await waitFor('10.90')
  await tap('立即修改')
  await waitFor('改价成功')
  expect(order).toMatchObject({ amount: 10.9, freight: 1 })
  await tapIn(order.sn, '订单备注')
  await waitFor('确认提交')
  await type('备注', '老顾客，已改价')
  await tap('确认提交')
  await vi.waitFor(() => expect(order.remark).toBe('老顾客，已改价'))
})

test.each([
  ['a store', store, '待发货', '待收货'],
  ['a post station', station, '待发货', '卖货订单管理'],
] as const)('%s sends what is paid, once it has a number', async (_, side, tab, next) => {
  const { world, tap, type, waitFor } = await open(side.list, { ...side.seller, types: 0 })
  await tap(tab)
  const order = sold(world, 'to ship', side)
  order.note = '周日不在家'
  await tapIn(order.sn, '去发货')
  await waitFor('确认提交')
  await waitFor('周日不在家')
  await waitFor('快递单号')
  await tap('确认提交')
  await waitFor('请填写快递单号')
  await type('填写快递单号', ' SF2027 ')
  disturbNext(world, side.station ? 'POST welfare/order/sell/delivery' : 'POST admin/:mer_id/delivery/:id', {
    lost: true,
  })
  await tap('确认提交')
  await waitFor('发货成功')
  expect(order).toMatchObject({ stage: 'on its way', parcels: [{ name: '顺丰速运', number: 'SF2027' }] })
  await waitFor(next)
  // It is the list that they came from, not another one above it.
  await expect.poll(() => topPage()?.route).toBe(side.list)
  expect(openPages().filter(({ route }) => route === side.list)).toHaveLength(1)
  if (!side.station) await row(order.sn)
})

test.each<[string, (world: World, order: Order) => unknown, reads: string]>([
  [
    'a colleague has just sent it',
    (world, order) => ship(world, order, [{ type: 1, name: '顺丰速运', number: 'SF2027', remark: '' }]),
    '该订单待收货',
  ],
  [
    'its buyer has just asked for a piece back',
    (world, order) => askRefund(world, order, 'buyer', { pieces: [{ line: order.lines[0]!.id, number: 1 }] }),
    '1件退款中',
  ],
])('who packs an order reads that %s, and sends nothing', async (_, happen, reads) => {
  const { world, tap, type, waitFor } = await open(store.list, store.seller)
  const order = sold(world, 'to ship', store)
  await openPage(`${pages}/admin/delivery/index`, { id: order.id, merId: 1 })
  await waitFor('快递单号')
  await type('填写快递单号', 'SF2028')
  happen(world, order)
  await tap('确认提交')
  await waitFor(reads)
  expect(callLog(world).some(({ operation }) => operation === 'POST admin/:mer_id/delivery/:id')).toBe(false)
})

test('parcels of an order have numbers of their own, or a correction would meet the wrong one', async () => {
  const { world, tap, type, waitFor } = await open(store.list, store.seller)
  const order = sold(world, 'on its way', store)
  const [parcel] = order.parcels
  await openPage(`${pages}/admin/orderDetail/index`, { id: order.id, mer_id: 1 })
  await waitFor('添加包裹')
  await tap('添加包裹')
  await type('填写快递单号', `${parcel!.number} `)
  await tap('确认添加')
  await waitFor('快递单号重复，请核对')
  await type('填写快递单号', 'SF2029')
  await tap('确认添加')
  await vi.waitFor(() => expect(order.parcels.map(({ number }) => number)).toEqual([parcel!.number, 'SF2029']))
})

test('a waybill is one of its own company, also when the mall had no answer at first', async () => {
  const { world, tap, type, view, waitFor } = await open(store.list, store.seller)
  const { id } = sold(world, 'to ship', store)
  await openPage(`${pages}/admin/delivery/index`, { id, merId: 1 })
  await waitFor('电子面单')
  disturbNext(world, 'GET admin/:mer_id/mer_form', { delay: 500 })
  await tap('电子面单')
  await waitFor('寄件人姓名')
  await type('填写寄件人姓名', '仓库小王')
  await type('填写寄件人电话', '13911112222')
  // The store's answer comes later.
  await vi.waitFor(() =>
    expect(view().querySelector<HTMLInputElement>('[placeholder=填写寄件人地址]')!.value).not.toBe(''),
  )
  await waitFor('一联单')
  disturbNext(world, 'GET store/expr/temps', { status: 500 })
  await tap('顺丰速运')
  await waitFor('中通快递')
  await tap('中通快递')
  await tap('确认提交')
  await waitFor('请选择电子面单')
  await waitFor('二联单')
  await tap('二联单')
  await tap('确认提交')
  await waitFor('发货成功')
  expect(
    callLog(world).findLast(({ operation }) => operation === 'POST admin/:mer_id/delivery/:id')!.data,
  ).toMatchObject({ delivery_name: 'ZTO', temp_id: 'ZTO-2', from_name: '仓库小王', from_tel: '13911112222' })
})

test.each([
  ['a store', store, `${pages}/admin/orderRefund/index`, `${pages}/admin/refundDetail/index`],
  ['a post station', station, `${pages}/users/post-station/orderRefund`, `${pages}/users/post-station/refundDetail`],
] as const)('%s turns a refund down with a reason, and takes goods back', async (_, side, review, detail) => {
  const { world, tap, type, waitFor } = await open(side.list, side.seller)
  const { id } = asked(world, 'under review', side.station)
  await openPage(review, { ...side.seller, id })
  await waitFor('申请退款金额(元)：')
  await tap('拒绝')
  await tap('确认提交')
  await waitFor('请填写拒绝理由')
  await type('请填写拒绝退款的理由', '已经使用过了')
  await tap('确认提交')
  await waitFor('操作成功')
  expect(trade(world).refunds.find((refund) => refund.id === id)).toMatchObject({
    state: 'refused',
    refusal: '已经使用过了',
  })

  const back = asked(world, 'on its way back', side.station)
  await openPage(detail, { ...side.seller, id: back.id })
  await waitFor('待收货')
  if (!side.station) {
    await tap('订单备注')
    await type('备注', '包装完好')
    await tap('确认提交')
    await waitFor('包装完好')
  }
  await tap('确认收货')
  await tap('确定')
  await waitFor('已退款')
})

test('goods go back to the address that was typed, also when the mall has refused it once', async () => {
  const { world, tap, type, waitFor } = await open(store.list, store.seller)
  const refund = asked(world, 'under review', 0)
  refund.goods_back = true
  await openPage(`${pages}/admin/orderRefund/index`, { ...store.seller, id: refund.id })
  await waitFor('收货地址')
  await type('请输入地址', '前进一路 8 号仓库')
  disturbNext(world, 'POST server/:mer_id/refund/status/:id', { reply: { status: 400, message: '操作频繁' } })
  await tap('确认提交')
  await waitFor('操作频繁')
  await vi.waitFor(() =>
    expect(callLog(world).filter(({ operation }) => operation === 'GET server/:mer_id/refund/get/:id')).toHaveLength(3),
  )
  await vi.waitFor(async () => {
    await tap('确认提交')
    expect(refund.return_to?.address).toBe('前进一路 8 号仓库')
  })
})

test('a seller gives back some pieces, at most for what they are worth', async () => {
  const { world, tap, type, waitFor } = await open(store.list, store.seller)
  const {
    id,
    lines: [line],
  } = buy(
    world,
    productsForSale(world).find((product) => product.store === 1)!,
    { number: 3 },
  )
  await openPage(`${pages}/admin/refundList/index`, { order_id: id, mer_id: 1 })
  await waitFor('确认退款')
  const amount = () => document.querySelector<HTMLInputElement>('.page.on-top [placeholder="请输入金额"]')!.value
  await vi.waitFor(() => expect(Number(amount())).toBe(line!.paid))
  disturbNext(world, 'POST server/:mer_id/refund/compute', { status: 500 })
  await tap('减少')
  await vi.waitFor(() => expect(amount()).toBe(''))
  await vi.waitFor(async () => {
    await tap('确认退款')
    expect(amount()).not.toBe('')
  })
  const left = () => expect(Number(amount())).toBeCloseTo((line!.paid * (line!.number - 1)) / line!.number, 1)
  await vi.waitFor(left)
  // A look at something else changes nothing that was chosen.
  await openPage('packages/pexi/views/pages/publish/agreement')
  await goBack()
  await vi.waitFor(() =>
    expect(callLog(world).filter(({ operation }) => operation === 'GET server/:mer_id/refund/check/:id')).toHaveLength(
      2,
    ),
  )
  await vi.waitFor(left)
  await type('请输入金额', '99999')
  await vi.waitFor(() => expect(Number(amount())).toBe(line!.paid))
  await type('请输入金额', '1')
  await tap('确认退款')
  await waitFor('退款单详情')
  expect(trade(world).refunds.at(-1)).toMatchObject({
    order: id,
    amount: 1,
    by: 'seller',
    lines: [{ number: line!.number - 1 }],
  })
})

test.each<[string, Parameters<typeof askRefund>[2], amount?: number, reads?: string]>([
  ['its buyer has asked for meanwhile', 'buyer', undefined, '买家正在申请退款'],
  ['a colleague has paid back meanwhile, for goods that the buyer keeps', 'seller', 1],
])('who is giving money back reads first what %s', async (_, by, amount, reads = '') => {
  const { world, tap, text, waitFor } = await open(store.list, store.seller)
  const order = buy(
    world,
    productsForSale(world).find((product) => product.store === 1)!,
    { number: 3 },
  )
  await openPage(`${pages}/admin/refundList/index`, { order_id: order.id, mer_id: 1 })
  await vi.waitFor(() =>
    expect(document.querySelector<HTMLInputElement>('[placeholder="请输入金额"]')?.value).toBeTruthy(),
  )
  const asked = askRefund(world, order, by, { amount, pieces: [{ line: order.lines[0]!.id, number: 1 }] })
  await tap('确认退款')
  await waitFor('内容刚有变化，请看过后再决定')
  expect(text()).toContain(reads)
  expect(trade(world).refunds.at(-1)).toBe(asked)
})

test('a store hands over what a code stands for, in parts and to the end', async () => {
  const { world, tap, type, waitFor, view, text } = await open(`${pages}/admin/order_cancellation/index`, { mer_id: 1 })
  const order = buy(
    world,
    productsForSale(world).find((product) => product.store === 1 && !product.station)!,
    { number: 3, pickup: true },
  )
  const number = order.lines[0]!.open
  await type('请输入核销券码', '没有数字')
  await tap('搜索')
  await waitFor('请输入正确的核销码')
  await type('请输入核销券码', '999')
  await tap('搜索')
  await waitFor('核销码不存在')
  await waitFor('扫码核销')
  await type('请输入核销券码', order.code)
  await tap('搜索')
  await waitFor('立即核销')
  await tap('减少')
  disturbNext(world, 'POST verifier/:mer_id/:id', { lost: true })
  await tap('立即核销')
  await waitFor('核销成功')
  expect(order).toMatchObject({ stage: 'to ship', lines: [{ delivered: number - 1 }] })
  // The one that is left is no second tap's business.
  await waitFor('1')
  await tap('立即核销')
  await waitFor('确认继续核销剩余的1件商品？')
  expect(order.stage).toBe('to ship')
  await tap('确认核销')
  await vi.waitFor(() => expect(order.stage).toBe('received'))
  await waitFor('扫码核销')
  expect(view().querySelector('input')!.value).toBe('')
  await type('请输入核销券码', order.code)
  await tap('搜索')
  await waitFor('该订单已核销')
  expect(text()).not.toContain('立即核销')
})

test('the counter of a post station hands over what is left, and nothing that was refunded meanwhile', async () => {
  const { world, tap, waitFor } = await open(station.list, station.seller)
  const order = buy(
    world,
    productsForSale(world).find((product) => product.station === 1)!,
    { number: 4, pickup: true },
  )
  const [line] = order.lines
  const give = (by: 'buyer' | 'seller') => askRefund(world, order, by, { pieces: [{ line: line!.id, number: 1 }] })
  give('seller')
  await openPage(`${pages}/admin/cancellate_result/index`, { ...station.seller, code: order.code })
  await waitFor('共4件，待核销3件')
  give('buyer')
  await tap('立即核销')
  await waitFor('共4件，待核销2件')
  expect(line!.delivered).toBe(0)
  await tap('立即核销')
  await waitFor('核销成功')
  expect(line!.delivered).toBe(2)
})

test.each([
  ['some', 1, '另外退款', store, `${pages}/admin/orderDetail/index`],
  ['all', 2, '', station, `${pages}/users/post-station/orderDetail`],
] as const)(
  'a seller whose buyer asks for %s of the pieces is led to that request, and can grant it',
  async (_, number, other, side, page) => {
    const { world, tap, waitFor } = await open(side.list, side.seller)
    const isSold = (product: Product) => product.store === 1 && product.station === side.station
    const order = buy(world, productsForSale(world).find(isSold)!, { number: 2 })
    await openPage(page, { ...side.seller, id: order.id })
    await waitFor('立即退款')
    const refund = askRefund(world, order, 'buyer', { pieces: [{ line: order.lines[0]!.id, number }] })
    await tap('立即退款')
    if (other) await waitFor(other)
    if (other) await tap('查看申请')
    await waitFor('确认提交')
    await tap('确认提交')
    await vi.waitFor(() => expect(refund.state).toBe('paid'))
  },
)

test('the figures of a store lead to its orders, and to those of other days', async () => {
  const { tap, waitFor } = await open(`${pages}/admin/order/index`, { mer_id: 1 })
  await waitFor('昨日订单数')
  await tap('昨日订单数')
  await waitFor('昨日订单量（份）')
  await tap('本月')
  await waitFor('本月订单量（份）')
  await tap('返回')
  await tap('待评价')
  await waitFor('订单备注')
})

test('after a night in the background "today" is another day, in the sum as well', async () => {
  const { sandbox, waitFor } = await open(`${pages}/admin/statistics/index`, { merId: 1, type: 'order', time: 'today' })
  await waitFor('今日订单量（份）')
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime(Date.now() + 86_400_000)
  topPage()!.life.hide()
  topPage()!.life.show()
  const tomorrow = String(Math.floor(new Date().setHours(0, 0, 0, 0) / 1000))
  for (const figures of ['pay_number', 'order_price'])
    await vi.waitFor(() =>
      expect(callLog(sandbox.world).findLast(({ operation }) => operation.endsWith(figures))?.data).toMatchObject({
        start: tomorrow,
      }),
    )
})

test.each([
  ['all its orders', `${pages}/admin/orderList/index`, 'detail'],
  ['its sales', station.list, 'sell/detail'],
] as const)('a post station has two lists, each with its own records: %s', async (_, list, operation) => {
  const { world, tap, waitFor } = await open(list, station.seller)
  await waitFor('打开详情')
  await tap('打开详情')
  await waitFor('下单时间：')
  const asked = callLog(world).map((call) => call.operation)
  expect(asked.filter((one) => /order\/.*detail/.test(one))).toEqual([`GET welfare/order/${operation}`])
})
