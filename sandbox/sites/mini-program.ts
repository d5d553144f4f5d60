// Takes the place of WeChat's mini programs. It tells which one was opened, and takes the payment if that was what for.
import { Hono } from 'hono'
import { html } from 'hono/html'
import { bills } from '../core/bills'
import { amount, leave, webPage } from '../core/web-page'
import type { World } from '../core/world'

const green = '#07C160'
const types = ['正式版', '开发版', '体验版']
const states = { open: '待支付', paid: '已支付', cancelled: '已取消' }

/** The page on which an order is paid names the server that sold it. */
const sellers: Record<string, string> = { save_money: 'earning', index: 'mall' }

function billIn(path: string) {
  const [, page = ''] = /^pages\/users\/order_details\/(\w+)/.exec(path) ?? []
  return `${sellers[page]}-${new URLSearchParams(path.split('?')[1]).get('order_id')}`
}

export default (world: World) =>
  new Hono().get('/cashier/mini-program', (http) => {
    const { id = '', path = '', type = '0' } = http.req.query()
    const name = billIn(path)
    const bill = bills(world).get(name)
    return http.html(
      webPage(
        '微信小程序',
        green,
        html` <section>
            ${
              bill
                ? html`<p>${bill.title}</p>
                    ${amount(bill.amount)}
                    <p class="faint">${states[bill.state]}</p>`
                : html`<p class="sign">✦</p>
                    <h1>小程序已打开</h1>`
            }
          </section>
          <form method="post" action="pay/${name}">
            ${bill?.state === 'open' ? html`<button>微信支付</button>` : ''}
            <button type="button" class="plain" onclick="${leave}">返回应用</button>
          </form>
          <p class="faint">${id} · ${types[Number(type)]}<br />${path.replace(/(token=)[^&]*/, '$1…')}</p>`,
      ),
    )
  })
