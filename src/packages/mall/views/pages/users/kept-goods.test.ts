// What the mall keeps for a user: goods and stores that they like, and what they have looked at.
import { expect, test, vi } from 'vitest'
import { favourites, visits } from '#sandbox/trade/favourites'
import { buyer } from '#sandbox/world/people'
import { showPage } from '../../../../../../tests/show-page'

const ticks = (selector: string) => [...document.querySelectorAll<HTMLElement>(`.page.on-top ${selector}`)]

test('favourites: what is ticked goes, the rest stays', async () => {
  const { world, tap, waitFor, text } = await showPage('packages/mall/views/pages/users/user_goods_collection/index')
  const own = (kind: string) => favourites(world).filter((one) => one.person === buyer.user_code && one.kind === kind)
  const before = own('goods')
  await waitFor('编辑')
  await tap('编辑')
  await tap('取消收藏')
  await waitFor('请选择商品')
  for (const tick of ticks('li .tick').slice(0, 2)) tick.click()
  await tap('取消收藏')
  await waitFor('取消收藏成功')
  expect(own('goods')).toEqual(before.slice(2))
  await vi.waitFor(() => expect(text()).toContain(`共${before.length - 2}件商品`))

  const stores = own('store')
  await tap('店铺')
  await waitFor('取消关注')
  ticks('.button')
    .find((button) => button.textContent === '取消关注')!
    .click()
  await waitFor('已取消')
  expect(own('store')).toEqual(stores.slice(1))
})

test('history: a day is ticked as a whole, and nothing stays ticked after a deletion', async () => {
  const { world, tap, waitFor, text } = await showPage('packages/mall/views/pages/users/browsingHistory/index')
  const own = () => visits(world).filter(({ person }) => person === buyer.user_code).length
  const before = own()
  await waitFor('管理')
  await tap('管理')
  await tap('删除')
  await waitFor('请选择记录')
  ticks('h2 .tick')[0]!.click()
  await vi.waitFor(() => expect(ticks('[aria-pressed=true]').length).toBeGreaterThan(0))
  const gone = ticks('[aria-pressed=true]').length
  await tap('删除')
  await waitFor('确定删除浏览记录？')
  await tap('确定')
  await vi.waitFor(() => expect(own()).toBe(before - gone))
  await vi.waitFor(() => expect(text()).toContain(`共${before - gone}条`))
  await tap('管理')
  expect(ticks('[aria-pressed=true], [aria-checked=true]')).toEqual([])
})
