// Electronic invoices, as the tax office's site shows them to whoever has the address.
//
//     /sandbox/invoice/ORDER-NUMBER
import { Hono } from 'hono'
import { html } from 'hono/html'
import { amount, webPage } from '../core/web-page'
import { timeText, type World } from '../core/world'
import { invoiceState } from '../trade/invoices'
import { kept } from '../trade/orders'
import { storeBy, trade } from '../trade/records'

export default (world: World) =>
  new Hono().get('/invoice/:sn', (http) => {
    const order = trade(world).orders.find(({ sn, invoice }) => invoice && sn === http.req.param('sn'))
    const issued_at = order && invoiceState(world, order).issued_at
    if (!order || !issued_at)
      return http.html(
        webPage(
          '电子发票',
          '#C0392B',
          html`<section>
            <p class="sign">!</p>
            <h1>发票不存在</h1>
          </section>`,
        ),
        404,
      )
    const { title } = order.invoice!
    return http.html(
      webPage(
        '电子发票',
        '#C0392B',
        html` <section>
            <p>${title.receipt_title}</p>
            ${title.duty_paragraph ? html`<p class="faint">税号 ${title.duty_paragraph}</p>` : ''}
            ${amount(kept(world, order))}
            <p>
              ${order.lines
                .filter(({ open }) => open)
                .map(({ name }) => name)
                .join('、')}
            </p>
          </section>
          <section>
            <p>销售方：${storeBy(world, order.store).name}</p>
            <p class="faint">开票时间 ${timeText(issued_at)}</p>
          </section>`,
      ),
    )
  })
