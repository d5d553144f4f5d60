// From a wish to the goods: searched for, narrowed down, and cheaper by a coupon that was taken on the way.
import { expect, test } from 'vitest'
import { control, takePhone } from './app'

/**
 * Looks for goods as a buyer does, sorts and filters them, scrolls past a list laid out by
 * operators and spends a coupon. The three tests share no phone: each takes its own and reads the
 * goods from `.goods` on the page on top. Lists arrive after the tap that asks for them, so prices
 * and counts are polled where they may still change.
 */
const pages = 'packages/mall/views/pages'

test('words lead to goods; sorted and filtered they stay so on the way back', async () => {
  const { page, top, open, tap, isAt } = await takePhone({ as: 'buyer' })
  const prices = async () => (await top.locator('.goods .price').allTextContents()).map(Number)
  await open(`${pages}/columnGoods/goods_search/index`)
  await tap('茶叶')
  await top.locator('.goods').first().waitFor()
  await tap('单列显示')
  await tap('价格')
  // One tap is not enough: the check below expects the dearest first, which the second tap brings.
  await tap('价格')
  await tap(/^筛选/)
  await top.getByPlaceholder('最高价').fill('120')
  await top.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  // While the list is being asked for anew there are none.
  await expect.poll(async () => Math.max(...(await prices()), 0) || 999).toBeLessThanOrEqual(120)
  // The poll has seen at least one price by now: an empty list gives 0, which becomes 999 and
  // fails the limit.
  const found = await prices()
  // A copy is sorted, as `sort` works in place and would make the comparison hold for any order.
  expect(found).toEqual([...found].sort((one, other) => other - one))

  await top.locator('.goods').first().click()
  await isAt('goods_details/index')
  await page.goBack()
  await isAt('goods_search_con/index')
  await expect.poll(prices).toEqual(found)
})

test('what operators have put below a list of goods can be reached, and more goods come there', async () => {
  const { page, top, open } = await takePhone({ as: 'buyer' })
  const value = [
    { name: 'goodList', timestamp: 1, numConfig: { val: 6 } },
    { name: 'titles', timestamp: 2, titleConfig: { value: '全场包邮' } },
  ]
  // Spread into an object, the array becomes { 0: …, 1: … }, so the blocks arrive under index
  // keys.
  await control('disturb', {
    operation: 'GET diy',
    reply: { status: 200, message: '', data: { data: { id: 5, title: '', value: { ...value } } } },
  })
  await open(`${pages}/index/index`)
  const goods = top.locator('.goods')
  await goods.first().waitFor()
  await page.evaluate(() => window.quvaro!.settled())
  expect(await goods.count()).toBe(6)
  await page.getByText('全场包邮').scrollIntoViewIfNeeded()
  // Six from `numConfig`, and six more once the title below them has been scrolled to.
  await expect.poll(() => goods.count()).toBe(12)
})

test('a coupon from the centre is taken off at the checkout', async () => {
  const { page, top, open, tap } = await takePhone({ as: 'newcomer' })
  await open(`${pages}/activity/collect_coupons/index`)
  const offer = top.getByRole('article').filter({ hasText: '新人见面礼' })
  await offer.getByRole('button', { name: '立即领取' }).click()
  await offer.getByRole('button', { name: '去使用' }).click()
  await top.getByText('满30减5').waitFor()
  // The dearest first: it is for 30 元 and more.
  await tap('价格')
  await tap('价格')
  await top.locator('.goods').filter({ hasNotText: '已售罄' }).first().click()
  await tap('立即购买')
  await page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await top.getByRole('button', { name: /^平台优惠券 -¥5/ }).waitFor()
})
