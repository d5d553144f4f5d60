import { expect, test, vi } from 'vitest'
import { loadMallGlobalConfig } from '@/infrastructure/utils/mall-config'
import { goBack, openPage, relaunch, topPage } from '@/platform/pages'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { trade, type Product } from '#sandbox/trade/records'
import { goodsNamed } from '#sandbox/world/goods'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/order_addcart/order_addcart'
const lineWith = (name: string) =>
  [...document.querySelectorAll('.page.on-top .line')].find((line) => line.textContent.includes(name))!
const press = (name: string, label: string) =>
  lineWith(name).querySelector<HTMLElement>(`[aria-label^="${label}"]`)!.click()

test('numbers show at once, end as the server accepts them, and an order waits for them', async () => {
  const { sandbox, waitFor, tap, text } = await showPage(route)
  await waitFor('全选(7)')
  const { cart, products } = trade(sandbox.world)
  const boots = cart.find(({ product }) => products.find(({ id }) => id === product)!.name.startsWith('防滑登山鞋'))!
  press('防滑登山鞋', '增加')
  press('防滑登山鞋', '增加')
  await waitFor('全选(9)')
  press('秦岭', '秦岭')
  await waitFor('全选(6)')
  expect(text()).toContain(`${(429 * 3 + 49 + 129 * 2).toFixed(2)}去结算`)

  await tap('去结算')
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/mall/views/pages/users/order_confirm/index'))
  expect(boots.number).toBe(3)
  expect(topPage()!.query.cartId?.split(',')).toHaveLength(3)
  expect(topPage()!.query.cartId?.split(',')).toContain(String(boots.id))
})

test('what the buyer has left out stays out after a look at something else, also when the list comes late', async () => {
  const { world, waitFor } = await showPage(route)
  await waitFor('全选(7)')
  press('秦岭', '秦岭')
  await waitFor('全选(4)')
  await openPage('packages/pexi/views/pages/publish/agreement')
  disturbNext(world, 'GET user/cart/lst', { delay: 300 })
  await goBack()
  press('防滑登山鞋', '防滑登山鞋')
  await waitFor('全选(3)')
  trade(world).cart.find(({ number }) => number === 3)!.number = 4
  await vi.waitFor(() => expect(lineWith('秦岭').querySelector('.stepper')!.textContent).toBe('4'))
  await waitFor('全选(3)')

  await relaunch('packages/pexi/views/pages/publish/agreement')
  await openPage(route)
  await waitFor('全选(3)')
})

test('a refused number goes back, and nothing is ordered with it', async () => {
  const { sandbox, tap, waitFor } = await showPage(route)
  await waitFor('全选(7)')
  const { cart, products } = trade(sandbox.world)
  const line = cart.find(({ product }) => products.find(({ id }) => id === product)!.name.startsWith('防滑登山鞋'))!
  // Somebody else was faster.
  products.find(({ id }) => id === line.product)!.skus.find(({ unique }) => unique === line.sku)!.stock = 1
  press('防滑登山鞋', '增加')
  await tap('去结算')
  await waitFor('防滑登山鞋 中帮 透气库存不足')
  await waitFor('全选(7)')
  expect(line.number).toBe(1)
  expect(topPage()!.route).toBe(route)
})

test('a number whose answer gets lost shows as the server has it, also when it had been the same before', async () => {
  const { world, waitFor } = await showPage(route)
  await waitFor('全选(7)')
  press('秦岭', '增加')
  await vi.waitFor(() => expect(trade(world).cart.map(({ number }) => number)).toContain(4))
  await waitFor('全选(8)')
  disturbNext(world, 'POST user/cart/change/:id', { lost: true })
  press('秦岭', '减少')
  await vi.waitFor(() =>
    expect(callLog(world).filter(({ operation }) => operation === 'GET user/cart/lst')).toHaveLength(3),
  )
  await waitFor('全选(7)')
})

test.each<[string, (product: Product) => unknown, string, number]>([
  ['fewer are left', ({ skus }) => skus.forEach((sku) => (sku.stock = 1)), '减少', 1],
  ['fewer are sold at once', (product) => (product.most = 1), '减少', 1],
  ['more have to be bought at once', (product) => (product.least = 5), '增加', 5],
])('where %s by now, one tap brings the three pieces of the cart there', async (_, change, label, expected) => {
  const { world, waitFor } = await showPage('packages/pexi/views/pages/publish/agreement')
  const { cart, products } = trade(world)
  const line = cart.find(({ number }) => number === 3)!
  change(products.find(({ id }) => id === line.product)!)
  await openPage(route)
  await waitFor('全选(7)')
  press('秦岭', label)
  await vi.waitFor(() => expect(line.number).toBe(expected))
})

test('what is put into the cart again is ordered, though it was left out before', async () => {
  const { tap, waitFor } = await showPage(route)
  await waitFor('全选(7)')
  press('防滑登山鞋', '防滑登山鞋')
  await waitFor('全选(6)')
  await openPage('packages/mall/views/pages/goods_details/index', { id: goodsNamed('防滑登山鞋') })
  await waitFor('加入购物车')
  await tap('加入购物车')
  await waitFor('数量')
  document.querySelector<HTMLElement>('[aria-modal] .button')!.click()
  await waitFor('添加购物车成功')
  await goBack()
  await waitFor('全选(8)')
})

test("tidying: all marked lines go, then those that can't be bought", async () => {
  const { sandbox, waitFor, tap } = await showPage(route)
  await waitFor('全选(7)')
  await loadMallGlobalConfig()
  await tap('管理')
  await tap('删除')
  await waitFor('确定删除选中的4种商品？')
  await tap('确定')
  await waitFor('暂无商品，去添加点什么吧')
  await waitFor('该商品已失效')
  await waitFor('为你推荐')
  await tap('清空')
  await waitFor('清除成功')
  expect(trade(sandbox.world).cart).toEqual([])
})
