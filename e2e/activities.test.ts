// Buying on the terms of an activity.
import { expect, test } from 'vitest'
import { takePhone, url } from './app'

test('the last place of a group: joined, paid from the balance, and the goods are on their way to the buyer', async () => {
  const { page, top, open, tap } = await takePhone({ as: 'buyer' })
  await open('packages/mall/views/pages/activity/combination_details/index', { id: 40_002 })
  await tap(/去拼单/)
  await tap('我要参团')
  await page.getByRole('dialog').getByRole('button', { name: '我要参团' }).click()
  await top.getByRole('radio', { name: '余额支付' }).click()
  await tap('提交订单')
  await top.getByRole('status').getByText('支付成功').waitFor()
  await tap('查看订单')
  await top.getByText('拼团', { exact: true }).first().waitFor()
})

test('who follows a copied link comes to what was shared, and counts as invited', async () => {
  const sharer = await takePhone({ as: 'buyer' })
  await sharer.open('packages/mall/views/pages/activity/combination_details/index', { id: 40_002 })
  await sharer.tap('分享')
  await sharer.page.getByText('分享链接已复制').waitFor()
  const link = await sharer.page.evaluate(() => navigator.clipboard.readText())

  const { page } = await takePhone({ as: 'newcomer' })
  await page.goto(link)
  await page.getByRole('heading', { name: '林一舟邀请你' }).waitFor()
  await page.getByRole('button', { name: '打开应用' }).click()
  await page
    .locator('.page.on-top[data-route$="combination_details/index"]')
    .getByText(/去拼单/)
    .first()
    .waitFor()
  const calls: { operation: string }[] = await (await fetch(`${url}/sandbox/control/log`)).json()
  expect(calls.find(({ operation }) => operation === 'POST user/spread')).toMatchObject({
    data: { spread_spid: '50001' },
  })
})
