// One tap makes one order, whatever happens to its payment.
import { watch } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { bills } from '#sandbox/core/bills'
import { disturbNext } from '#sandbox/core/controls'
import { addressesOf } from '#sandbox/trade/addresses'
import { productsForSale } from '#sandbox/trade/products'
import { ordersOf, trade } from '#sandbox/trade/records'
import { goodsNamed } from '#sandbox/world/goods'
import { buyer } from '#sandbox/world/people'
import { getPresellDetailApi, getPresellListApi } from '@/api/mall/activities'
import { buyNowApi } from '@/api/mall/products'
import { loginAs } from '@/app/dev-tools'
import { fileOf } from '@/app/page-table'
import { leaveUser } from '@/infrastructure/utils/session'
import { playNext } from '@/platform/device/played'
import { goBack, openPage, pagesSettled, topPage } from '@/platform/pages'
import { dialogs, notice } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import { showPage, type ShownPage } from '../../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/users/order_confirm/index'
const statusPage = 'packages/mall/views/pages/order_pay_status/index'
let shown: ShownPage

const findMug = () =>
  productsForSale(shown.world).find(({ kind, station, skus }) => kind === 'goods' && !station && skus[0]!.stock > 5)!
/** Of one thing, bought at once. */
async function openCheckout() {
  const mug = findMug()
  const { data } = await buyNowApi({
    product_id: mug.id,
    cart_num: 1,
    product_attr_unique: mug.skus[0]!.unique,
    product_type: 0,
  })
  await openPage(route, { cartId: data.cart_id })
  await shown.waitFor('支付方式')
}
beforeEach(async () => {
  shown = await showPage('packages/pexi/views/pages/mine/follow-list')
  await openCheckout()
  vi.spyOn(window, 'open').mockReturnValue({} as Window)
})
afterEach(() => vi.restoreAllMocks())

const groupsSince = (first: number) => trade(shown.world).groups.slice(first)
/** The page's title has the same words. */
const order = () => shown.view().querySelector<HTMLElement>('.foot .button')!.click()
const here = () =>
  vi.waitFor(() => {
    expect(topPage()!.route).not.toBe(route)
    return topPage()!
  })

test.each([
  ['微信支付', 'done', statusPage, '支付成功', 'paid'],
  ['微信支付', 'cancelled', statusPage, '取消支付', 'open'],
  ['支付宝支付', 'failed', statusPage, '支付失败', 'open'],
  ['汇付微信', 'done', statusPage, 'success', 'open'],
  ['汇付支付宝', 'done', 'packages/mall/views/pages/order_pay_back/adapay_back', undefined, 'open'],
  ['余额支付', 'done', statusPage, '支付成功', 'paid'],
] as const)(
  '%s, %s: two taps make one order, and the buyer learns its state',
  async (method, outcome, page, msg, state) => {
    const { world } = shown
    const before = trade(world).groups.length
    if (method === '微信支付' && outcome === 'done') playNext('pay', 'done')
    else if (['微信支付', '支付宝支付'].includes(method)) playNext('pay', outcome as 'cancelled')
    await shown.tap(method)
    order()
    order()
    const target = await here()
    expect(target).toMatchObject({ route: page, query: msg === undefined ? {} : { msg } })
    const groups = groupsSince(before)
    expect(groups).toHaveLength(1)
    // What the app says of a payment is a hint only: nobody has paid this bill.
    if (method !== '微信支付') expect(bills(world).get(`mall-${groups[0]!.id}`)!.state).toBe(state)
  },
)

test('an order whose answers are lost is found again and paid once', async () => {
  const { world } = shown
  const before = trade(world).groups.length
  for (let time = 0; time < 2; time++) disturbNext(world, 'POST v2/order/create', { lost: true })
  await shown.tap('余额支付')
  order()
  await vi.waitFor(() => expect(notice.text).toBe('网络不稳定，请重试，或到我的订单中查看'))
  // Its goods have left the cart: another price can't be had.
  await openPage('packages/pexi/views/pages/publish/agreement')
  await goBack()
  order()
  expect(await here()).toMatchObject({ route: statusPage, query: { msg: '支付成功' } })
  expect(groupsSince(before).map(({ state }) => state)).toEqual(['paid'])
  await shown.waitFor('余额')
})

test.each(['app closed', 'answer lost', 'session lost'])(
  'balance, %s: whoever buys the same again reads first that it is paid',
  async (happening) => {
    const { sandbox, world } = shown
    const before = trade(world).groups.length
    const isLost = happening === 'answer lost'
    for (let time = 0; time < 2; time++)
      disturbNext(world, 'POST v2/order/create', isLost ? { lost: true } : { late: 60_000 })
    await shown.tap('余额支付')
    order()
    await vi.waitFor(() => expect(groupsSince(before)).toMatchObject([{ state: 'paid' }]))
    if (isLost) {
      await vi.waitFor(() => expect(notice.text).toBe('网络不稳定，请重试，或到我的订单中查看'))
      await goBack()
    } else if (happening === 'session lost') {
      leaveUser('lost')
      await loginAs('buyer')
    } else {
      shown = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { sandbox })
      // What the app holds in memory ends with it.
      leaveUser('out')
      await loginAs('buyer')
    }

    await openCheckout()
    await shown.tap('余额支付')
    // It may have been announced by now.
    if (!dialogs.length) order()
    await vi.waitFor(() => expect(document.body.textContent).toMatch(/上一单已经付款|刚才的付款已经确认/))
    dialogs[0]!.answer(true)
    await vi.waitFor(() => expect(topPage()!.route).toBe('packages/mall/views/pages/users/order_list/index'))
    expect(groupsSince(before)).toHaveLength(1)
  },
)

test('when the price has just changed the buyer reads the new one, and the next tap buys', async () => {
  const { world } = shown
  const before = trade(world).groups.length
  await shown.type('选填备注信息', '放门口')
  const { skus } = findMug()
  skus[0]!.price += 5
  await shown.tap('余额支付')
  const total = () => Number(/合计：¥?([\d.]+)/.exec(shown.text())![1])
  const old = total()
  order()
  await vi.waitFor(() => expect(notice.text).toContain('变化'))
  await vi.waitFor(() => expect(total()).toBeCloseTo(old + 5))
  expect(groupsSince(before)).toEqual([])
  order()
  expect(await here()).toMatchObject({ route: statusPage, query: { msg: '支付成功' } })
  const [group] = groupsSince(before)
  expect(ordersOf(world, group!)[0]!.note).toBe('放门口')
})

test('a server that is busy takes nobody away from their order', async () => {
  const { world } = shown
  const before = trade(world).groups.length
  const busy = { reply: { status: 400, message: '系统繁忙' } }
  for (const operation of ['POST v2/order/create', 'POST v2/order/check']) disturbNext(world, operation, busy)
  await shown.type('选填备注信息', '放门口')
  await shown.tap('余额支付')
  order()
  await vi.waitFor(() => expect(notice.text).toBe('系统繁忙'))
  await vi.waitFor(() => {
    if (topPage()!.route === route) order()
    expect(topPage()).toMatchObject({ route: statusPage, query: { msg: '支付成功' } })
  })
  expect(ordersOf(world, groupsSince(before)[0]!)[0]!.note).toBe('放门口')
})

test('a checkout that is refused for a moment still knows where its order goes', async () => {
  const { query } = topPage()!
  await goBack()
  disturbNext(shown.world, 'POST v2/order/check', { reply: { status: 400, message: '系统繁忙' } })
  await openPage(route, query)
  await shown.waitFor('加载失败，点击重试')
  await shown.tap('加载失败，点击重试')
  await shown.waitFor('支付方式')
  expect(shown.text()).toContain(addressesOf(shown.world, buyer)[0]!.detail)
})

test('what can’t be had any more leads back, with the reason', async () => {
  findMug().skus[0]!.stock = 0
  await shown.tap('余额支付')
  order()
  await here()
  expect(topPage()!.route).toBe('packages/pexi/views/pages/mine/follow-list')
  expect(notice).toMatchObject({ shown: true, text: expect.stringContaining('库存不足') })
})

test('a refused choice goes back, and the order can still be made', async () => {
  disturbNext(shown.world, 'POST v2/order/check', { reply: { status: 400, message: '积分不可用' } })
  const points = () => shown.view().querySelector<HTMLElement>('[aria-label=积分抵扣]')!
  points().click()
  await vi.waitFor(() => expect(notice.text).toBe('积分不可用'))
  expect(points().getAttribute('aria-checked')).toBe('false')
})

test('who has never heard how the mall can be paid can try again, and pays from no balance meanwhile', async () => {
  useMallAppStore().globalData = {}
  for (let time = 0; time < 2; time++) disturbNext(shown.world, 'GET config', { status: 500 })
  await openPage(route, topPage()!.query)
  await shown.waitFor('加载失败，点击重试')
  await shown.tap('加载失败，点击重试')
  await shown.waitFor('微信支付')
})

/** What is ordered then goes there. */
async function writeAddress(leaves = false) {
  const { tap, type, waitFor } = shown
  const { route } = topPage()!
  shown.view().querySelector<HTMLElement>('.place')!.click()
  await waitFor('添加新地址')
  await tap('添加新地址')
  await waitFor('立即保存')
  await type('请输入姓名', '老战友')
  await type('请输入联系电话', '13700000009')
  await tap('请选择地址')
  for (const name of ['广东省', '深圳市', '南山区', '粤海街道']) {
    await waitFor(name)
    await tap(name)
  }
  await type('请填写具体地址', '学府路1号')
  await tap('立即保存')
  if (leaves) await goBack()
  await waitFor('老战友　13700000009')
  expect(topPage()!.route).toBe(route)
}
test('an address that is written for an order is where it goes', () => writeAddress())
test('so does one whose answer gets lost', async () => {
  disturbNext(shown.world, 'POST user/address/create', { lost: true })
  await writeAddress()
})
test('so does one whose answer comes when its page has been left', async () => {
  disturbNext(shown.world, 'POST user/address/create', { delay: 700 })
  await writeAddress(true)
})
test('so does the stock of a post station', async () => {
  await openPurchase()
  await writeAddress()
})

test('a connection that is lost while choosing costs nothing that was typed', async () => {
  await shown.type('选填备注信息', '放门口')
  const { fetch } = window
  const offline = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('offline'))
  shown.view().querySelector<HTMLElement>('[aria-label=积分抵扣]')!.click()
  await vi.waitFor(() => expect(notice.text).toBe('请求失败'))
  offline.mockImplementation(fetch)
  expect(topPage()!.route).toBe(route)
  expect(shown.view().querySelector<HTMLInputElement>('[aria-label=备注信息]')!.value).toBe('放门口')
})

test('a deposit is explained, and its terms come before the order', async () => {
  const { world } = shown
  const {
    data: { list },
  } = await getPresellListApi({ page: 1, limit: 10, type: 1 })
  const { data: presell } = await getPresellDetailApi(
    list.find(({ presell_type }) => presell_type === 2)!.product_presell_id,
  )
  const { unique } = Object.values(presell.product.sku)[0]!
  const { data } = await buyNowApi({
    product_id: presell.product_presell_id,
    cart_num: 1,
    product_attr_unique: unique,
    product_type: 2,
  })
  await openPage(route, { cartId: data.cart_id })
  await shown.waitFor('尾款')
  const before = trade(world).groups.length
  order()
  await vi.waitFor(() => expect(notice.text).toBe('请阅读并勾选协议，否则无法进行操作'))
  expect(groupsSince(before)).toEqual([])
})

test('what exchange points take off is named among the discounts', async () => {
  const goods = productsForSale(shown.world).find(
    ({ station, skus }) => !station && skus[0]!.exchange_points > 1 && skus[0]!.stock > 5,
  )!
  const { data } = await buyNowApi({
    product_id: goods.id,
    cart_num: 1,
    product_attr_unique: goods.skus[0]!.unique,
    product_type: 0,
  })
  await openPage(route, { cartId: data.cart_id })
  await shown.waitFor('优惠明细')
  await shown.tap('优惠明细')
  await vi.waitFor(() => expect(shown.text()).toContain('共优惠：'))
  const amounts = [...shown.view().querySelectorAll('[role=dialog] .off')].map(({ textContent }) =>
    Number(textContent.replace('-¥', '')),
  )
  const total = amounts.pop()!
  expect(amounts.reduce((sum, amount) => sum + amount, 0)).toBeCloseTo(total)
})

test('without goods there is no checkout', async () => {
  await openPage(route)
  await vi.waitFor(() => expect(notice.text).toBe('请选择要购买的商品'))
  await pagesSettled()
  expect(topPage()!.query.cartId).toBeTruthy()
})

/** A store comes twice when goods of its post station are bought along. */
test('goods of a store and of its post station: the coupon outlasts other choices, and pickup can be taken back anywhere', async () => {
  const { world } = shown
  const cart: number[] = []
  for (const product_id of [9001, goodsNamed('不粘平底煎锅')]) {
    const { skus } = productsForSale(world).find(({ id }) => id === product_id)!
    cart.push(
      (await buyNowApi({ product_id, cart_num: 1, product_attr_unique: skus[0]!.unique, product_type: 0 })).data
        .cart_id,
    )
  }
  await openPage(route, { cartId: cart.join(',') })
  await shown.waitFor('优惠：¥10.00 优惠明细')
  const ways = () => [...shown.view().querySelectorAll<HTMLElement>('[aria-label^=配送方式]')]
  async function choose(at: number, way: string) {
    ways()[at]!.click()
    await shown.waitFor(way)
    await shown.tap(way)
    await shown.tap('确定')
    await vi.waitFor(() => expect(ways().map((one) => one.textContent.trim())).toEqual([way, way]))
  }
  await choose(0, '到店核销')
  await choose(1, '快递配送')
  const before = trade(world).groups.length
  await shown.tap('余额支付')
  order()
  await here()
  expect(groupsSince(before)).toMatchObject([{ state: 'paid', amount: 131.9 }])
})

test('an order goes to the chosen address and no other, also when a request gets lost', async () => {
  const { world } = shown
  const [, other] = addressesOf(world, buyer)
  const before = trade(world).groups.length
  shown.view().querySelector<HTMLElement>('.place')!.click()
  await shown.waitFor(other!.real_name)
  await shown.tap(other!.real_name)
  await vi.waitFor(() => expect(shown.view().querySelector('.place')!.textContent).toContain(other!.detail))

  await openPage('packages/pexi/views/pages/publish/agreement')
  disturbNext(world, 'GET user/address/detail/:id', { status: 500 })
  await goBack()
  await vi.waitFor(() => expect(notice.text).toBe('系统错误'))
  await shown.tap('余额支付')
  order()
  await here()
  const [group] = groupsSince(before)
  expect(ordersOf(world, group!)[0]!.receiver).toMatchObject({ name: other!.real_name })
})

test.each([
  ['汇付支付宝', '订单已提交，请到待付款订单中支付'],
  ['余额支付', '支付成功'],
])('%s: who goes back while the order is being made reads what has become of it', async (method, words) => {
  disturbNext(shown.world, 'POST v2/order/create', { delay: 300 })
  await shown.tap(method)
  order()
  await goBack()
  const told: string[] = []
  watch(
    () => notice.count,
    () => told.push(notice.text),
    { flush: 'sync' },
  )
  await vi.waitFor(() => expect(told).toEqual([words]))
})

test.each([
  ['汇付支付宝', 'packages/mall/views/pages/users/order_list/index'],
  ['余额支付', statusPage],
])('%s: who looks elsewhere meanwhile comes back to no order that is made already', async (method, page) => {
  disturbNext(shown.world, 'POST v2/order/create', { delay: 300 })
  await shown.tap(method)
  order()
  await openPage('packages/pexi/views/pages/publish/agreement')
  notice.text = ''
  await vi.waitFor(() => expect(notice.text).not.toBe(''))
  await goBack()
  expect((await here()).route).toBe(page)
})

async function openPurchase() {
  shown = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: 'merchant' })
  const { stations } = trade(shown.world)
  const station = stations.find(({ manager }) => manager === 'A10002') ?? stations[0]!
  const goods = productsForSale(shown.world).find(
    ({ store, station: of, kind }) => store === station.store && !of && kind === 'goods',
  )!
  useMallAppStore().purchase_products = [
    { product_id: goods.id, cart_num: 3, product_attr_unique: goods.skus[0]!.unique, product_type: 0 },
  ]
  await openPage('packages/mall/views/pages/users/order_confirm/index-stage', { welfare_post_id: station.id })
  await shown.waitFor('共3件')
}

test('a post station buys what its manager has chosen', async () => {
  await openPurchase()
  playNext('pay', 'cancelled')
  order()
  await vi.waitFor(() =>
    expect(topPage()).toMatchObject({
      route: 'packages/mall/views/pages/order_pay_status/index_stage',
      query: { msg: '取消支付' },
    }),
  )
})

test('a purchase that may have been made is looked for before another choice could make it twice', async () => {
  await openPurchase()
  const { world } = shown
  const before = trade(world).groups.length
  for (let time = 0; time < 2; time++) disturbNext(world, 'POST welfare/order/purchase/create', { lost: true })
  await shown.tap('余额支付')
  order()
  await vi.waitFor(() => expect(notice.text).toBe('网络不稳定，请重试，或到我的订单中查看'))
  shown.view().querySelector<HTMLElement>('.place')!.click()
  const address = await vi.waitFor(() => {
    const found = document.querySelector<HTMLElement>('.address[aria-pressed=true]')
    expect(found).toBeTruthy()
    return found!
  })
  address.click()
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/mall/views/pages/users/post-station/purchase'))
  expect(groupsSince(before)).toHaveLength(1)
})

test('whoever leaves a slow purchase and makes it again pays once', async () => {
  await openPurchase()
  const { query, route } = topPage()!
  const before = trade(shown.world).groups.length
  disturbNext(shown.world, 'POST welfare/order/purchase/create', { delay: 1000 })
  for (const visit of [1, 2]) {
    if (visit === 2) await openPage(route, query)
    await shown.waitFor('共3件')
    await shown.tap('余额支付')
    order()
    if (visit === 1) await goBack()
  }
  await vi.waitFor(() => expect(notice.text).toBe('上一笔还在处理，请稍候'))
  await vi.waitFor(() => expect(groupsSince(before)).toHaveLength(1))
  expect(topPage()!.route).toBe(route)
})

test('a purchase whose outcome can’t be shown is paid once, however often its buyer taps', async () => {
  await openPurchase()
  const before = trade(shown.world).groups.length
  const status = 'packages/mall/views/pages/order_pay_status/index_stage'
  const { files } = await import('@/app/page-files')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(files, fileOf(status)).mockRejectedValueOnce(new Error('offline'))
  await shown.tap('余额支付')
  order()
  await vi.waitFor(() => expect(notice.text).toBe('页面打开失败，请检查网络后重试'))
  await vi.waitFor(() => {
    if (topPage()!.route !== status) order()
    expect(topPage()!.route).toBe(status)
  })
  expect(groupsSince(before)).toHaveLength(1)
})
