// A post station and its manager: the record that buyers see, the goods that it buys, and what becomes of them.
import { expect, test, vi } from 'vitest'
import { writeOff } from '#sandbox/trade/orders'
import { productsForSale, stockOf } from '#sandbox/trade/products'
import { trade, type Order, type Stage } from '#sandbox/trade/records'
import { goBack, openPage, openPages, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { showPage } from '../../../../../../../tests/show-page'
import { useStockChoice, withinStock } from './stock-choice'

const pages = 'packages/mall/views/pages/users/post-station'
const query = { welfare_post_id: 1 }
const as = { as: 'merchant' }

test('the chosen station is the one that every tile leads to, and stays chosen', async () => {
  const { world, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list', {}, as)
  const [first] = trade(world).stations
  trade(world).stations.push(
    { ...first!, id: 7, name: '莲花路驿站' },
    { ...first!, id: 8, name: '别人的驿站', manager: 'somebody' },
  )
  await openPage(`${pages}/index`)
  await waitFor('景田北街驿站')
  await tap('切换驿站')
  expect(document.body.textContent).not.toContain('别人的驿站')
  await tap('莲花路驿站')
  for (let visit = 0; visit < 2; visit++) {
    await tap('财务管理')
    await vi.waitFor(() => {
      expect(topPage()).toMatchObject({ route: `${pages}/finance`, query: { welfare_post_id: '7' } })
    })
    await tap('返回')
    await waitFor('莲花路驿站')
  }
})

test('a station opens once buyers can find it, and they find it where it says', async () => {
  const { world, view, tap, type, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list', {}, as)
  const [station] = trade(world).stations
  Object.assign(station!, { open: false, address: '' })
  const shelf = () => productsForSale(world).filter((product) => product.station === station!.id)
  expect(shelf()).toEqual([])
  await openPage(`${pages}/info`, query)
  await waitFor('归属商户')
  const toggle = () => view().querySelector<HTMLElement>('[role=switch]')!.click()
  toggle()
  await waitFor('请先完善驿站信息')
  await type('请输入到店核销地址', '景田西路 6 号一楼')
  toggle()
  await type('请输入负责人手机号', '12800000002')
  await tap('保存更新')
  await waitFor('请填写正确的手机号')
  await type('请输入负责人手机号', '13900000002')
  await tap('周日')
  await tap('保存更新')
  await waitFor('更新成功')
  expect(station).toMatchObject({ open: true, phone: '13900000002', days: [1, 2, 3, 4, 5, 6], longitude: 114.046181 })
  expect(shelf()).not.toEqual([])
  await openPage(`${pages}/shop`, { id: 1, ...query })
  await waitFor('驿站核销地址：景田西路 6 号一楼')
  await tap('联系客服')
  await waitFor('确定拨打：13900000002 吗？')
})

test('what a station has handed over counts in its month', async () => {
  const { world, text, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list', {}, as)
  const own = trade(world).orders.filter(({ station, way }) => station && way === 'pickup')
  const order = own.find(({ stage }) => stage === 'to ship')!
  const former = own.find(({ pickups: [pickup] }) => pickup && pickup.at < world.now() - 31 * 86_400_000)!
  writeOff(world, order, order.code)
  await openPage(`${pages}/finance`, query)
  await waitFor(`订单：${order.sn}`)
  expect(text()).toContain(`${order.sn}${order.amount.toFixed(2)}`)
  expect(text()).not.toContain(former.sn)
})

test.each<[tab: string, button: string, stage: Stage, fits: (order: Order) => boolean, becomes: Stage]>([
  ['待付款', '取消订单', 'unpaid', () => true, 'closed'],
  ['待收货', '确认收货', 'on its way', () => true, 'received'],
  ['待评价', '一键评价', 'received', ({ lines }) => lines.every(({ open, number }) => open === number), 'finished'],
])('%s: %s', async (tab, button, stage, fits, becomes) => {
  const { world, view, tap, waitFor } = await showPage(`${pages}/purchase`, query, as)
  const order = trade(world).orders.findLast((one) => one.buys_for === 1 && one.stage === stage && fits(one))!
  await tap(tab)
  const row = await vi.waitFor(() => {
    const found = [...view().querySelectorAll('article')].find(({ textContent }) =>
      textContent!.includes(order.lines[0]!.name),
    )
    return [...found!.querySelectorAll('button')].find(({ textContent }) => textContent === button)!
  })
  row.click()
  await waitFor('确定')
  await tap('确定')
  await vi.waitFor(() => {
    expect(order.stage).toBe(becomes)
  })
})

test('of all refunds of an order, the one under way is withdrawn', async () => {
  const { world, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list', {}, as)
  const { orders, refunds } = trade(world)
  const refund = refunds.find(
    ({ state, order }) => state === 'under review' && orders.some(({ id, buys_for }) => id === order && buys_for),
  )!
  refunds.unshift({ ...refund, id: 1, state: 'withdrawn' })
  await openPage(`${pages}/purchase`, { ...query, status: 2 })
  await waitFor('取消售后')
  await tap('取消售后')
  await waitFor('确定要取消售后？')
  await tap('确定')
  await vi.waitFor(() => {
    expect(refund.state).toBe('withdrawn')
  })
})

test('a payment leads back to the station that it was for, whichever bought last', async () => {
  const { world, tap, waitFor } = await showPage(`${pages}/purchase`, { ...query, status: 1 }, as)
  const order = trade(world).orders.find(({ buys_for, stage }) => buys_for && stage === 'unpaid')!
  storage.set('welfare_post_id', 9)
  await waitFor('去付款')
  await tap('去付款')
  await waitFor('立即付款')
  await tap('立即付款')
  await vi.waitFor(() => {
    ;[...document.querySelectorAll<HTMLElement>('.page.on-top .method')]
      .find(({ textContent }) => /余额支付.*¥/.test(textContent))!
      .click()
  })
  await vi.waitFor(() => {
    expect(topPage()).toMatchObject({ route: `${pages}/purchase`, query: { welfare_post_id: '1', status: '2' } })
  })
  expect(order.stage).toBe('to ship')
  expect(
    openPages()
      .map(({ route }) => route)
      .filter((route) => route === `${pages}/purchase`),
  ).toHaveLength(1)
  await openPage(`${pages}/purchase-detail`, { ...query, order_id: order.id })
  await waitFor('余额支付')
})

test('the number that a station sees is the number that it buys', async () => {
  const { view, tap, type, waitFor } = await showPage(`${pages}/purchase-goods`, query, as)
  await waitFor('规格')
  view().querySelector<HTMLElement>('article .button')!.click()
  await waitFor('商品规格')
  const field = () => view().querySelector<HTMLInputElement>('[aria-label=数量]')!
  const seen: string[] = []
  for (const wanted of ['99999', '88888']) {
    await type('数量', wanted)
    field().dispatchEvent(new Event('change'))
    await tap('商品规格')
    seen.push(field().value)
  }
  const stock = /库存：(\d+)/.exec(field().closest('.sku')!.textContent!)![1]
  expect(seen).toEqual([stock, stock])
})

test('what has been ordered is not ordered again with the next goods', async () => {
  const { view, tap, waitFor } = await showPage(`${pages}/purchase-goods`, query, as)
  await waitFor('规格')
  view().querySelector<HTMLElement>('article')!.click()
  await tap('一键进货')
  await waitFor('商品规格')
  await tap('增加')
  await tap('确认')
  await waitFor('共1件')
  await tap('余额支付')
  view().querySelector<HTMLElement>('.buy')!.click()
  await waitFor('查看订单')
  await goBack()
  await tap('一键进货')
  await waitFor('请选择进货商品及进货数量')
})

test('whose stock has been bought by others meanwhile orders what is left', async () => {
  const { world, view, tap, type, waitFor, text } = await showPage(`${pages}/purchase-goods`, query, as)
  await waitFor('规格')
  const name = view().querySelector('article p')!.textContent
  const product = trade(world).products.find((one) => one.name === name && !one.station)!
  view().querySelector<HTMLElement>('article')!.click()
  await tap('一键进货')
  await type('数量', '3')
  view().querySelector('[aria-label=数量]')!.dispatchEvent(new Event('change'))
  product.skus[0]!.stock = 2
  await tap('确认')
  await waitFor('规格')
  await vi.waitFor(() => expect(text()).toContain(`库存：${stockOf(product)}　`))
  await tap('一键进货')
  const field = () => view().querySelector<HTMLInputElement>('[aria-label=数量]')!
  expect(field().value).toBe('2')

  // Something else is listed by now.
  await type('请输入要查找的商品关键词', '没有这种商品')
  view().querySelector<HTMLFormElement>('.search-field')!.requestSubmit()
  await waitFor('暂无商品')
  product.skus[0]!.stock = 1
  await tap('确认')
  await waitFor('暂无商品')
  await vi.waitFor(async () => {
    await tap('一键进货')
    expect(field().value).toBe('1')
  })
})

test('what is bought is what is ticked and counted, in the order of the ticks', () => {
  const goods = (product_id: number, ...skus: string[]) =>
    ({
      product_id,
      store_name: `goods ${product_id}`,
      attrValue: skus.map((sku, at) => ({ unique: `${at}`, sku, stock: 9, image: '', product_id, type: 0 })),
    }) as unknown as Parameters<ReturnType<typeof useStockChoice>['toggle']>[0]
  const [soap, towel, cup] = [goods(1, ''), goods(2, '红,大,厚', '蓝,小,薄'), goods(3, '')]
  const choice = useStockChoice()
  choice.toggle(towel)
  choice.toggle(soap)
  choice.setNumbers([...choice.rowsOf([soap, cup]), choice.rows[1]!].map((row) => ({ ...row, buy_num: 2 })))
  expect(choice.rows.map(({ title, specs_text, buy_num }) => `${title}${specs_text} ${buy_num}`)).toEqual([
    'goods 2(红*大,厚) 0',
    'goods 2(蓝*小,薄) 2',
    'goods 1 2',
  ])
  expect(
    choice.lines.map(({ product_id, product_attr_unique, cart_num }) => [product_id, product_attr_unique, cart_num]),
  ).toEqual([
    [2, '1', 2],
    [1, '0', 2],
  ])
  // All that is listed now takes the place of what was ticked before.
  choice.toggleAll([cup])
  expect(choice.lines).toMatchObject([{ product_id: 3, cart_num: 2 }])
  choice.toggleAll([cup])
  expect(choice.rows).toEqual([])
})

test.each([
  [3, 3],
  ['12', 9],
  [-1, 0],
  ['', 0],
  ['2.7', 2],
  ['x', 0],
])('%o pieces of nine are %i', (wanted, number) => {
  expect(withinStock(wanted, 9)).toBe(number)
})
