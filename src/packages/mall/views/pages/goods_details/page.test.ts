import { expect, test, vi } from 'vitest'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { loginAs } from '@/app/dev-tools'
import { goBack, openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { createSandbox } from '#sandbox/index'
import { trade } from '#sandbox/trade/records'
import { goodsNamed } from '#sandbox/world/goods'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/goods_details/index'
const boots = goodsNamed('防滑登山鞋')

/** The sheet covers the bar and has its own buttons. */
const choice = () =>
  [...document.querySelectorAll('[aria-modal]')].find(({ textContent }) => textContent.includes('数量'))!
const press = (words: string) =>
  [...choice().querySelectorAll('button')]
    .find((one) => [one.textContent.trim(), one.getAttribute('aria-label')].includes(words))!
    .click()

test('the first tap opens the choice, the second one buys, once', async () => {
  const { sandbox, tap, waitFor, text } = await showPage(route, { id: boots })
  const { cart, products } = trade(sandbox.world)
  await waitFor('加入购物车')
  const before = cart.length
  await tap('加入购物车')
  await waitFor('数量')
  expect(cart).toHaveLength(before)

  press('42')
  press('增加')
  await vi.waitFor(() => expect(text()).toContain('焦糖棕,42'))
  disturbNext(sandbox.world, 'POST user/cart/create', { lost: true })
  press('加入购物车')
  await waitFor('添加购物车成功')
  const sku = products.find(({ id }) => id === boots)!.skus.find(({ values }) => values.join() === '焦糖棕,42')!
  expect(cart[0]).toMatchObject({ sku: sku.unique, number: 2, at_once: false })

  await tap('立即购买')
  press('立即购买')
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/mall/views/pages/users/order_confirm/index'))
  expect(topPage()?.query).toEqual({ cartId: String(cart[0]!.id) })
  expect(cart[0]).toMatchObject({ sku: sku.unique, number: 2, at_once: true })
})

test('an answer that comes late brings the new price of what has been chosen meanwhile, and nothing else', async () => {
  const { world, tap, waitFor } = await showPage(route, { id: boots })
  await waitFor('立即购买')
  await openPage('packages/pexi/views/pages/publish/agreement')
  const sku = trade(world)
    .products.find(({ id }) => id === boots)!
    .skus.find(({ values }) => values.join() === '焦糖棕,42')!
  sku.price = 321
  disturbNext(world, 'GET store/product/detail/:id', { delay: 500 })
  await goBack()
  await tap('立即购买')
  await waitFor('数量')
  press('42')
  press('增加')
  await vi.waitFor(() => expect(choice().textContent).toContain('321'))
  press('立即购买')
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/mall/views/pages/users/order_confirm/index'))
  expect(trade(world).cart[0]).toMatchObject({ sku: sku.unique, number: 2 })
})

test('packages that can’t be asked for again are offered as the page shows them', async () => {
  const { sandbox, tap, waitFor } = await showPage(route, { id: boots })
  await waitFor('优惠套餐(1)')
  disturbNext(sandbox.world, 'GET discounts/lst', { status: 500 })
  await tap('查看全部')
  await waitFor('购买此套餐3件商品')
})

test('guests look at everything and log in to buy; goods that are gone lead back', async () => {
  const { tap, waitFor } = await showPage(route, { id: boots }, { as: 'guest' })
  await waitFor('立即购买')
  await tap('立即购买')
  await vi.waitFor(() => expect(notice.text).toBe('请登录'))
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/pexi/views/pages/mine/login'))

  const gone = await showPage(route, { id: 1 })
  await gone.waitFor('商品已下架')
  await vi.waitFor(() => expect(topPage()?.route).not.toBe(route))
})

test('a shop on holiday is called closed, not its goods gone', async () => {
  const sandbox = createSandbox()
  for (const store of trade(sandbox.world).stores) store.open = false
  const { waitFor } = await showPage(route, { id: boots }, { sandbox })
  await waitFor('山行者户外暂停营业，请稍后再来')
})

test('a guest who logs in belongs to whoever has sent them the goods', async () => {
  const { sandbox, waitFor } = await showPage(route, { id: boots, spid: 50002 }, { as: 'guest' })
  await waitFor('立即购买')
  await loginAs('newcomer')
  const bound = { operation: 'POST user/spread', data: { spread_spid: '50002' } }
  await vi.waitFor(() => expect(callLog(sandbox.world)).toContainEqual(bound))
})

test.each([
  ['packages/mall/views/pages/columnGoods/goods_list/index', '.goods', 'GET store/product/detail/:id', '立即购买'],
  [
    'packages/mall/views/pages/activity/combination/index',
    '.goods-row',
    'GET store/product/group/detail/:id',
    '立即开团',
  ],
] as const)('%s: the page of goods begins with what was tapped', async (list, selector, operation, buy) => {
  const { sandbox, view, text, waitFor } = await showPage(list)
  await vi.waitFor(() => expect(view().querySelector(selector)).toBeTruthy())
  const card = view().querySelector<HTMLElement>(selector)!
  const shownIn = (where: Element) => [where.querySelector('img')!.src, where.querySelector('.price')!.textContent]
  disturbNext(sandbox.world, operation, { delay: 300 })
  card.click()
  await vi.waitFor(() =>
    expect(view().querySelector('.goods-page h1')?.textContent).toContain(
      card.querySelector('.cut, .cut-2')!.textContent,
    ),
  )
  expect(shownIn(view())).toEqual(shownIn(card))
  expect(text()).not.toContain(buy)
  await waitFor(buy)
})
