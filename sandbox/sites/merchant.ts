// Pages around a merchant: the payment provider's contract, what its code at the counter opens, the numbers of bank branches, and the
// back office.
//
//     /sandbox/site/contract?store=3
//     /sandbox/site/counter?store=3
//     /sandbox/site/branches
//     /sandbox/site/merchant
import { Hono } from 'hono'
import { html } from 'hono/html'
import { banks } from '../content/banks'
import { amount, back, leave, webPage } from '../core/web-page'
import type { World } from '../core/world'
import { takePayment } from '../trade/counter-money'
import { signContract } from '../trade/payment-accounts'
import { storeBy } from '../trade/records'

const blue = '#1B6DE0'

export default (world: World) =>
  new Hono()
    .get('/site/contract', (http) => {
      const {
        name,
        settings: { huiju },
      } = storeBy(world, http.req.query('store'))
      return http.html(
        webPage(
          '汇聚支付 · 收款合同',
          blue,
          huiju.mch_status === 1
            ? html`<section>
                  <h1>收款服务合同</h1>
                  <p>${name}</p>
                  <p class="faint">签约后，顾客扫码支付的货款会按约定比例分账结算。</p>
                </section>
                <form method="post"><button>同意并签约</button></form>`
            : html`<section>
                  <p class="sign">✓</p>
                  <h1>合同已签约</h1>
                  <p class="faint">${name}</p>
                </section>
                ${back}`,
        ),
      )
    })
    .post('/site/contract', (http) => {
      signContract(storeBy(world, http.req.query('store')))
      return http.redirect(http.req.url)
    })
    .get('/site/counter', (http) => {
      const { name } = storeBy(world, http.req.query('store'))
      const paid = Number(http.req.query('paid'))
      return http.html(
        webPage(
          '扫码付款',
          blue,
          paid
            ? html`<section>
                  <p class="sign">✓</p>
                  <h1>付款成功</h1>
                  ${amount(paid)}
                  <p class="faint">${name}</p>
                </section>
                <form onsubmit="${leave}; return false"><button class="plain">完成</button></form>`
            : html`<section><h1>向${name}付款</h1></section>
                <form method="post">
                  <input
                    name="amount"
                    type="number"
                    min="0.01"
                    max="50000"
                    step="0.01"
                    placeholder="付款金额（元）"
                    required
                  />
                  <button>确认付款</button>
                </form>`,
        ),
      )
    })
    .post('/site/counter', async (http) => {
      const paid = Number((await http.req.parseBody()).amount)
      if (paid > 0) takePayment(world, storeBy(world, http.req.query('store')), paid)
      return http.redirect(`${http.req.url}&paid=${paid}`)
    })
    .get('/site/branches', (http) =>
      http.html(
        webPage(
          '开户行联行号查询',
          blue,
          html` <section>
            ${banks.slice(0, 20).map(({ id, bank_name }) => html`<p>${bank_name}深圳分行　${String(300 + id)}584000${String(id).padStart(3, '0')}</p>`)}
          </section>`,
        ),
      ),
    )
    .get('/site/merchant', (http) =>
      http.html(
        webPage(
          'Quvaro商户后台',
          blue,
          html` <section>
            <h1>请在电脑上登录</h1>
            <p class="faint">用申请时填写的手机号作为账号，初始密码是手机号后六位。</p>
          </section>`,
        ),
      ),
    )
