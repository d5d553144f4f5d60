// The payment provider: its web page, and what it hears from the payment apps of a played phone.
//
//     /sandbox/cashier/pay/earning-20001
import { Hono } from 'hono'
import { html } from 'hono/html'
import { bills, payBill } from '../core/bills'
import { amount, leave, webPage } from '../core/web-page'
import type { World } from '../core/world'

const blue = '#1677FF'

const result = (sign: string, text: string) =>
  webPage(
    '收银台',
    blue,
    html` <section>
        <p class="sign">${sign}</p>
        <h1>${text}</h1>
      </section>
      <form><button type="button" onclick="${leave}">返回应用</button></form>`,
  )

/** Alipay gets its order as a query text, WeChat as a record. */
const billIn = (order: string | Record<string, unknown>) =>
  typeof order === 'string'
    ? new URLSearchParams(order).get('out_trade_no')
    : Object.entries(order).find(([name]) => name.toLowerCase() === 'prepayid')?.[1]

export default (world: World) =>
  new Hono()
    .get('/cashier/pay/:bill', (http) => {
      const bill = bills(world).get(http.req.param('bill'))
      if (bill?.state === 'paid') return http.html(result('✓', '支付成功'))
      if (bill?.state !== 'open') return http.html(result('!', '订单不存在或已取消'), 404)
      return http.html(
        webPage(
          '收银台',
          blue,
          html` <section>
              <p>${bill.title}</p>
              ${amount(bill.amount)}
              <p class="faint">订单号 ${http.req.param('bill')}</p>
            </section>
            <form method="post">
              <input type="hidden" name="amount" value="${bill.amount}" />
              <button>支付</button>
              <button type="button" class="plain" onclick="${leave}">取消</button>
            </form>`,
        ),
      )
    })
    .post('/cashier/pay/:bill', async (http) => {
      const name = http.req.param('bill')
      const { amount: seen } = await http.req.parseBody()
      // Whoever has read another amount reads the new one first.
      if (seen === undefined || Number(seen) === bills(world).get(name)?.amount) payBill(world, name)
      return http.redirect(http.req.url, 303)
    })
    .post('/cashier/app', async (http) => {
      const { order } = await http.req.json()
      return http.json({}, payBill(world, String(billIn(order))) ? 200 : 400)
    })
