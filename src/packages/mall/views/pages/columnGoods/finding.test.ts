import { expect, test, vi } from 'vitest'
import { getShareCommandApi } from '@/api/mall/products'
import { goBack, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { assists } from '#sandbox/mall/activities/assists'
import { spreads } from '#sandbox/mall/config'
import type { Sandbox } from '#sandbox/index'
import { goodsNamed } from '#sandbox/world/goods'
import { buyer, codeById, personBy } from '#sandbox/world/people'
import { showPage } from '../../../../../../tests/show-page'

const here = 'packages/mall/views/pages/columnGoods'
const prices = () =>
  [...document.querySelectorAll('.page.on-top .goods .price')].map((price) => Number(price.textContent))
/** What the list was asked for last. */
const asked = ({ world }: Sandbox, list = 'GET product/spu/lst') =>
  callLog(world).findLast(({ operation }) => operation === list)?.data

test('what was chosen last is shown, however slow the answers before it', async () => {
  const { sandbox, tap, type, waitFor } = await showPage(`${here}/goods_list/index`, { id: 1 })
  await vi.waitFor(() => expect(prices()).toHaveLength(30))
  const cheapest = Math.min(...prices())

  disturbNext(sandbox.world, 'GET product/spu/lst', { delay: 150 })
  await tap('销量')
  await tap('价格')
  await tap('价格')
  await vi.waitFor(() => expect(Math.max(...prices())).toBe(prices()[0]))
  await wait(200)
  expect(prices()[0]).toBe(Math.max(...prices()))
  expect(prices()[0]).toBeGreaterThan(cheapest)

  await tap('筛选')
  await waitFor('价格区间')
  // The wrong way round.
  await type('最低价', '60')
  await type('最高价', '50')
  await tap('确定')
  await vi.waitFor(() => expect(Math.max(...prices())).toBeLessThanOrEqual(60))
  expect(Math.min(...prices())).toBeGreaterThanOrEqual(50)
  expect(asked(sandbox)).toMatchObject({
    cate_pid: '1',
    order: 'price_desc',
    price_on: '50',
    price_off: '60',
    brand_id: '',
    page: '1',
  })
  // The next press goes on from the order that the list has.
  await tap('价格')
  await vi.waitFor(() => expect(asked(sandbox)).toMatchObject({ order: '', price_on: '50' }))
})

test('other words are searched for without the brands chosen among the goods before', async () => {
  const { sandbox, tap, type, waitFor } = await showPage(`${here}/goods_search_con/index`, { searchValue: '登山鞋' })
  await tap('筛选')
  await waitFor('价格区间')
  await type('最高价', '900')
  const chips = [...document.querySelectorAll<HTMLElement>('.page.on-top [role="dialog"] button')]
  chips.find(({ textContent }) => textContent.trim() === '山行者户外')!.click()
  await tap('确定')
  await vi.waitFor(() => expect(asked(sandbox)).toMatchObject({ brand_id: '10' }))
  await type('搜索商品名称', '草莓')
  document.querySelector<HTMLFormElement>('.page.on-top form')!.dispatchEvent(new Event('submit', { bubbles: true }))
  await vi.waitFor(() => expect(asked(sandbox)).toMatchObject({ keyword: '草莓', brand_id: '', price_off: '900' }))
})

test("words are remembered once, the newest first; a friend's command opens the goods instead", async () => {
  const { sandbox, type, tap } = await showPage(`${here}/goods_search/index`)
  const search = async (text: string) => {
    await type('点击搜索商品、店铺名称', text)
    await tap('搜索')
  }
  for (const text of ['50% 棉&麻', '草莓', '50% 棉&麻']) {
    await search(text)
    await vi.waitFor(() =>
      expect(topPage()).toMatchObject({ route: `${here}/goods_search_con/index`, query: { searchValue: text } }),
    )
    await goBack()
  }
  expect(storage.get('historyList')).toEqual(['草莓', '50% 棉&麻'])

  const { world } = sandbox
  const boots = goodsNamed('防滑登山鞋')
  const {
    data: { str },
  } = await getShareCommandApi({ id: boots, product_type: 0 })
  await search(str)
  await vi.waitFor(() => expect(topPage()?.query).toEqual({ id: String(boots) }))
  // Nobody invites themselves.
  expect(spreads(world).has(buyer.user_code)).toBe(false)
  expect(storage.get('ShareCode')).toBeUndefined()
  await goBack()

  const friend = personBy(world, 'user_code', codeById(7))!
  await search(str.replace(String(buyer.mall_uid), String(friend.mall_uid)))
  await vi.waitFor(() => expect(spreads(world).get(buyer.user_code)).toBe(friend.mall_uid))
  await vi.waitFor(() => expect(topPage()?.query).toEqual({ id: String(boots) }))
  expect(storage.get('ShareCode')).toBe(friend.user_code)
  expect(storage.get('historyList')).toHaveLength(2)
})

test('a command is understood among the results as well, which stay as they were', async () => {
  const { sandbox, type, waitFor, view } = await showPage(`${here}/goods_search_con/index`, { searchValue: '登山鞋' })
  await waitFor('防滑登山鞋 中帮 透气')
  const { data } = await getShareCommandApi({ id: 1002, product_type: 0 })
  const field = () => view().querySelector<HTMLInputElement>('[type=search]')!
  await type('搜索商品名称', data.str)
  field().form!.requestSubmit()
  await vi.waitFor(() => expect(topPage()?.query).toEqual({ id: '1002' }))
  await goBack()
  expect(field().value).toBe('登山鞋')
  await waitFor('防滑登山鞋 中帮 透气')
  expect(asked(sandbox)).toMatchObject({ keyword: '登山鞋' })
})

test('a friend who asks for help by a command gets it', async () => {
  const { sandbox, type, tap, waitFor } = await showPage(`${here}/goods_search/index`)
  const [, asked] = assists(sandbox.world)
  const { data } = await getShareCommandApi({ id: asked!.id, product_type: 30 })
  await type('点击搜索商品、店铺名称', data.str)
  await tap('搜索')
  await waitFor('为好友助力')
  await tap('为好友助力')
  await waitFor('已成功助力好友')
  expect(asked!.helpers[0]!.person).toBe(buyer.user_code)
})

test('stores are sorted and filtered on their own, with the words of the goods', async () => {
  const { sandbox, tap, waitFor } = await showPage(`${here}/goods_search_con/index`, { searchValue: '面' })
  await tap('店铺')
  await waitFor('默认')
  const askedStores = () => asked(sandbox, 'GET store/merchant/lst')
  await vi.waitFor(() => expect(askedStores()).toMatchObject({ keyword: '面', order: '', page: '1' }))
  for (const order of ['sales_asc', 'sales_desc', '']) {
    await tap('销量')
    await vi.waitFor(() => expect(askedStores()).toMatchObject({ order }))
  }
  await tap('筛选')
  await waitFor('本地美食')
  await tap('本地美食')
  await tap('确定')
  await vi.waitFor(() => expect(askedStores()).toMatchObject({ type_id: '', category_id: '2', page: '1' }))
  await waitFor('阿婆牛肉面')
})
