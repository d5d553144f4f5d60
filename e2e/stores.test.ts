// From goods to the store that sells them, and back to its other goods.
import { expect, test } from 'vitest'
import { takePhone } from './app'

test('a buyer likes the store behind some goods: follows it, takes a coupon, and looks for more', async () => {
  const { page, top, open, tap, isAt } = await takePhone({ as: 'newcomer' })
  await open('packages/mall/views/pages/goods_details/index', { id: 1001 })
  await top.getByText('进店').click()
  await tap('关注')
  // The button changes its name once the store is followed, which is the sign that the tap has
  // worked.
  await top.getByRole('button', { name: '已关注' }).waitFor()

  await tap('领券')
  const offer = top.getByRole('article').filter({ hasText: '老客回头礼' })
  await offer.getByRole('button', { name: '立即领取' }).click()
  await offer.getByText('已领取').waitFor()
  // The coupons have a page of their own; the search field tapped next belongs to the store below
  // it.
  await page.goBack()

  await tap('搜索店内商品')
  const field = top.getByRole('searchbox')
  await field.fill('帐篷')
  await field.press('Enter')
  // allTextContents() doesn't wait for anything, so the names are read again and again until none
  // is left from the list before the search.
  await expect
    .poll(async () => (await top.locator('.goods .name').allTextContents()).every((name) => name.includes('帐篷')))
    .toBe(true)
  await top.locator('.goods').first().click()
  await isAt('goods_details/index')
})
