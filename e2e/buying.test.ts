// From a product to a paid order.
import { expect, test } from 'vitest'
import { takePhone } from './app'

const pages = 'packages/mall/views/pages'
const product = (id: number) => [`${pages}/goods_details/index`, { id }] as const
/** A clock and blueberries, of two shops. */
const [clock, berries] = [908, 209]

test('bought at once and paid at a cashier in the browser', async () => {
  const { page, context, top, open, tap, isAt } = await takePhone({ as: 'buyer' })
  await open(...product(clock))
  await tap('立即购买')
  await page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await top.getByRole('radio', { name: '汇付支付宝' }).click()
  const [cashier] = await Promise.all([context.waitForEvent('page'), tap('提交订单')])
  await cashier.getByRole('button', { name: '支付' }).click()
  await cashier.getByText('支付成功').waitFor()
  const order_id = /mall-(\d+)/.exec(cashier.url())![1]!
  await cashier.close()

  await tap('完成支付')
  await isAt('order_list/index')
  await open(`${pages}/order_pay_status/index`, { order_id })
  await top.getByRole('status').getByText('支付成功').waitFor()
  await top.getByText('支付宝').waitFor()
})

test('from the cart: goods of several shops with a coupon and points, paid from the balance, become an order each', async () => {
  const { page, top, open, tap } = await takePhone({ as: 'buyer' })
  const sheet = page.getByRole('dialog')
  await open(...product(clock))
  await tap(/^优惠券/)
  await sheet.getByRole('article').filter({ hasText: '满99元' }).getByRole('button', { name: '立即领取' }).click()
  await page.getByText('领取成功').waitFor()
  for (const id of [clock, berries]) {
    await open(...product(id))
    await tap('加入购物车')
    await sheet.getByRole('button', { name: '加入购物车' }).click()
    await sheet.waitFor({ state: 'hidden' })
  }
  await open(`${pages}/order_addcart/order_addcart`)
  await tap(/结算/)

  await top.getByText('支付方式').waitFor()
  await top
    .getByText(/^共\d+件$/)
    .nth(1)
    .waitFor()
  await top
    .getByRole('button', { name: /^店铺优惠券 -¥/ })
    .first()
    .waitFor()
  await top.getByRole('checkbox', { name: '积分抵扣' }).click()
  await top.getByText(/^使用了\d+个积分/).waitFor()
  const total = await top.locator('.foot .price').textContent()
  await top.getByRole('radio', { name: '余额支付' }).click()
  await tap('提交订单')
  await top.getByRole('status').getByText('支付成功').waitFor()
  expect(await top.getByText('支付金额').locator('..').textContent()).toBe(`支付金额${total}`)
  await tap('查看订单')
  for (const name of ['日出唤醒闹钟', '云南高原蓝莓']) await top.getByText(name).first().waitFor()
})
