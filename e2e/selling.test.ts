// One order from both sides of the counter.
import { test } from 'vitest'
import { takePhone } from './app'

const pages = 'packages/mall/views/pages'
/** Sold by the merchant's store. */
const broom = 104

// Two phones, two accounts: the merchant finds in the order list what the buyer has just ordered.
// Each step on one phone waits for the trace that the other left, so the order of the blocks
// matters.
test('the store lowers the price of an order and sends it once it is paid; the buyer receives it', async () => {
  const buyer = await takePhone({ as: 'buyer' })
  const seller = await takePhone({ as: 'merchant' })
  const bought = buyer.top
  const sold = seller.top

  await buyer.open(`${pages}/goods_details/index`, { id: broom })
  await buyer.tap('立即购买')
  // The button on the page opens a dialog with a button of the same name, so this one is looked up
  // inside the dialog.
  await buyer.page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await bought.getByRole('radio', { name: '汇付支付宝' }).click()
  // Too dear: the cashier is left without paying.
  const [cashier] = await Promise.all([buyer.context.waitForEvent('page'), buyer.tap('提交订单')])
  await cashier.close()

  await seller.open(`${pages}/admin/orderList/index`, { types: 1, merId: 1 })
  // The order just made is expected as the first article. Text content joins neighbouring elements
  // without a space, so other digits may run straight into the order number; the slice keeps the
  // first 19.
  const number = /\d+/.exec((await sold.locator('article').first().textContent())!)![0].slice(0, 19)
  await seller.tap('一键改价')
  await seller.page.getByLabel('商品总价', { exact: true }).fill('8.8')
  await seller.page.getByLabel('实际支付邮费', { exact: true }).fill('0')
  // Less a coupon.
  const price = (await seller.page.getByRole('definition').first().textContent())!
  await seller.page.getByRole('button', { name: '立即修改' }).click()
  await seller.page.getByText('改价成功').waitFor()

  await buyer.open(`${pages}/users/order_list/index`, { status: 0 })
  // The price was read from the form before it was sent, so this shows that the buyer is asked for
  // the very amount that the merchant saw.
  await bought.getByText(`¥${price}`).first().waitFor()
  await buyer.tap('立即付款')
  await buyer.page.getByRole('dialog').getByText('余额支付').click()
  // Paid orders leave this list. Waiting for that keeps the merchant from looking for the order
  // under 待发货 too early.
  await bought.getByText(`¥${price}`).first().waitFor({ state: 'detached' })

  await sold.getByRole('tab', { name: '待发货' }).click()
  await sold.locator('article', { hasText: number }).getByRole('button', { name: '去发货' }).click()
  await sold.getByPlaceholder('填写快递单号').fill('SF20270101')
  await seller.tap('确认提交')
  // With "selected" the wait ends when the app has switched to this tab by itself, after the
  // parcel was sent.
  await sold.getByRole('tab', { name: '待收货', selected: true }).waitFor()

  await bought.getByRole('tab', { name: '待收货' }).click()
  await bought
    .locator('article', { hasText: `¥${price}` })
    .getByRole('button', { name: '查看物流' })
    .click()
  await bought.getByText('SF20270101').waitFor()
  await buyer.tap('返回')
  await bought
    .locator('article', { hasText: `¥${price}` })
    .getByRole('button', { name: '确认收货' })
    .click()
  // Without "exact" the name would match any button that merely contains it.
  await buyer.page.getByRole('button', { name: '确定', exact: true }).click()
  await buyer.page.getByText('操作成功').waitFor()
  await sold.getByRole('tab', { name: '待评价' }).click()
  await sold.locator('article', { hasText: number }).waitFor()
})
