// What follows an order that is paid.
import { test } from 'vitest'
import { control, photo, takePhone } from './app'

const orders = 'packages/mall/views/pages/users/order_list/index'

/** An order of somebody's with so many goods of the outdoor shop, as far as it has come. */
const bought = (as: string, goods: number, to: string) => control('order', { as, store: 10, goods, to })

test('an order arrives and is rated', async () => {
  const { page, top, open, tap } = await takePhone({ as: 'buyer' })
  await bought('buyer', 1, 'on its way')

  await open(orders, { status: 2 })
  const number = await top
    .getByText(/^订单号：/)
    .first()
    .textContent()
  await tap('确认收货')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await page.getByText('操作成功').waitFor()
  await top.getByText(number!).waitFor({ state: 'detached' })

  await top.getByRole('tab', { name: '待评价' }).click()
  await top.locator('article', { hasText: number! }).getByRole('button', { name: '去评价' }).click()
  await tap('去评价')
  await tap('立即评价')
  await page.getByText('请填写你对宝贝的心得！').waitFor()
  await top.getByRole('radio', { name: '商品质量4分' }).click()
  await top.getByRole('textbox').fill('用了一周，很满意。')
  await tap('立即评价')
  await top.getByRole('heading', { name: '已完成' }).waitFor()
})

test('one of two lines goes back to its store, and the money to the buyer', async () => {
  const buyer = await takePhone({ as: 'salesman' })
  const seller = await takePhone({ as: 'merchant2' })
  const { page, top, tap } = buyer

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

  await bought('salesman', 2, 'received')
  await buyer.open(orders, { status: 3 })
  await top.getByRole('button', { name: '申请退货' }).first().click()
  await top.getByRole('checkbox').first().click()
  await tap(/^我要退货退款/)
  await top.getByRole('button', { name: '1件', exact: true }).click()
  await tap('申请退款')
  await page.getByText('请上传凭证').waitFor()
  await buyer.pick('添加图片', photo())
  await top.getByRole('button', { name: '查看第1个' }).click({ trial: true })
  await tap('申请退款')
  await page.getByRole('button', { name: '我知道了' }).click()
  await top.getByRole('heading', { name: '审核中' }).waitFor()
  await top.getByText(/¥\d/).waitFor()

  const {
    list: [{ refund_order_id, refund_price }],
  } = await sell('GET', 'lst?page=1&limit=1')
  await sell('POST', `status/${refund_order_id}`, { status: 1 })
  await buyer.open('packages/mall/views/pages/users/refund/list')
  await tap('退回商品')
  await top.getByPlaceholder('请输入物流单号').fill('SF1080264497732')
  await top.getByPlaceholder('请输入电话').fill('13800000004')
  await tap('提交')
  await page.getByRole('button', { name: '我知道了' }).click()
  await top.getByRole('heading', { name: '请等待商家收货并退款' }).waitFor()
  await tap('查看物流')
  await top.getByText('SF1080264497732').waitFor()

  await sell('POST', `confirm/${refund_order_id}`)
  await tap('返回')
  await top.getByRole('heading', { name: `退款成功，金额 ¥${refund_price}` }).waitFor()
})
