// Pages that merchants reach from their papers: the payment provider's contract, the numbers of bank branches, and the back office.
//
//     /sandbox/site/contract?store=3
//     /sandbox/site/branches
//     /sandbox/site/merchant
import { Hono } from 'hono'
import { html } from 'hono/html'
import { banks } from '../content/banks'
import { leave, webPage } from '../core/web-page'
import type { World } from '../core/world'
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
                <form onsubmit="${leave}; return false"><button class="plain">返回应用</button></form>`,
        ),
      )
    })
    .post('/site/contract', (http) => {
      signContract(storeBy(world, http.req.query('store')))
      return http.redirect(http.req.url)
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
