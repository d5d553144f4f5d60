// What follows an order that is paid.
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone } from '../scripts/phone.mjs'
import { url } from './app'

const orders = 'packages/mall/views/pages/users/order_list/index'

/** An order of somebody's with so many goods of the outdoor shop, as far as it has come. */
const bought = (page: Page, as: string, goods: number, to: string) =>
  page.request.post(`${url}/sandbox/control/order`, { data: { as, store: 10, goods, to } })

test('an order arrives and is rated', async () => {
  const { page, problems, open, tap, close } = await openPhone(url, { as: 'buyer' })
  const onTop = page.locator('.page.on-top')
  await bought(page, 'buyer', 1, 'on its way')

  await open(orders, { status: 2 })
  const number = await onTop
    .getByText(/^订单号：/)
    .first()
    .textContent()
  await tap('确认收货')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await page.getByText('操作成功').waitFor()
  await onTop.getByText(number!).waitFor({ state: 'detached' })

  await onTop.getByRole('tab', { name: '待评价' }).click()
  await onTop.locator('article', { hasText: number! }).getByRole('button', { name: '去评价' }).click()
  await tap('去评价')
  await tap('立即评价')
  await page.getByText('请填写你对宝贝的心得！').waitFor()
  await onTop.getByRole('radio', { name: '商品质量4分' }).click()
  await onTop.getByRole('textbox').fill('用了一周，很满意。')
  await tap('立即评价')
  await onTop.getByRole('heading', { name: '已完成' }).waitFor()
  expect(problems).toEqual([])
  await close()
})

test('one of two lines goes back to its store, and the money to the buyer', async () => {
  const buyer = await openPhone(url, { as: 'salesman' })
  const seller = await openPhone(url, { as: 'merchant2' })
  const { page, tap } = buyer
  const onTop = page.locator('.page.on-top')

  /** The store's side, by its operations. */
  const sell = (method: string, path: string, data?: object) =>
    seller.page.evaluate(
      async ([method, path, body]) => {
        const token = /"(.+)"/.exec(localStorage.getItem('LOGIN_STATUS_TOKEN')!)![1]
        const reply = await fetch(`/sandbox/mall/api/server/10/refund/${path}`, {
          method,
          body,
          headers: { 'content-type': 'application/json', 'Authori-zation': `Bearer ${token}` },
        })
        return (await reply.json()).data
      },
      [method, path, data && JSON.stringify(data)] as const,
    )

  await bought(page, 'salesman', 2, 'received')
  await buyer.open(orders, { status: 3 })
  await onTop.getByRole('button', { name: '申请退货' }).first().click()
  await onTop.getByRole('checkbox').first().click()
  await tap(/^我要退货退款/)
  await onTop.getByRole('button', { name: '1件', exact: true }).click()
  await tap('申请退款')
  await page.getByText('请上传凭证').waitFor()
  const chooser = page.waitForEvent('filechooser')
  await tap('添加图片')
  await page.getByText('从相册选择').click()
  await (
    await chooser
  ).setFiles({
    name: 'a.svg',
    mimeType: 'image/svg+xml',
    buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"/>'),
  })
  await onTop.getByRole('button', { name: '查看第1个' }).click({ trial: true })
  await tap('申请退款')
  await page.getByRole('button', { name: '我知道了' }).click()
  await onTop.getByRole('heading', { name: '审核中' }).waitFor()
  await onTop.getByText(/¥\d/).waitFor()

  const {
    list: [{ refund_order_id, refund_price }],
  } = await sell('GET', 'lst?page=1&limit=1')
  await sell('POST', `status/${refund_order_id}`, { status: 1 })
  await buyer.open('packages/mall/views/pages/users/refund/list')
  await tap('退回商品')
  await onTop.getByPlaceholder('请输入物流单号').fill('SF1080264497732')
  await onTop.getByPlaceholder('请输入电话').fill('13800000004')
  await tap('提交')
  await page.getByRole('button', { name: '我知道了' }).click()
  await onTop.getByRole('heading', { name: '请等待商家收货并退款' }).waitFor()
  await tap('查看物流')
  await onTop.getByText('SF1080264497732').waitFor()

  await sell('POST', `confirm/${refund_order_id}`)
  await tap('返回')
  await onTop.getByRole('heading', { name: `退款成功，金额 ¥${refund_price}` }).waitFor()
  expect([...buyer.problems, ...seller.problems]).toEqual([])
  await Promise.all([buyer.close(), seller.close()])
})
