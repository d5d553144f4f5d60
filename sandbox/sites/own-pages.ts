// Web pages that the app hands its users over to, with the token that tells who they are: the wallet on the mall's site,
// and the subscriptions at Lunvik. The carrier's login shows the agreement before it.
//
//     /sandbox/site/mall?params={"middle_token":…,"path":…}
//     /sandbox/site/partner?params=…
//     /sandbox/site/agreement
import { Hono, type Context } from 'hono'
import { html, raw } from 'hono/html'
import { subscriptionsOf } from '../content/all-orders'
import { unseal } from '../content/partner-links'
import { holderOf } from '../core/tokens'
import { amount, back, webPage } from '../core/web-page'
import type { World } from '../core/world'
import { balanceOf } from '../trade/wallets'
import { rules } from '../world/texts/rules'
import type { Person } from '../world/people'

function visitor(world: World, http: Context) {
  const params = http.req.query('params') ?? unseal(http.req.query('sealed') ?? '')?.params ?? '{}'
  try {
    return holderOf(world, (JSON.parse(params) as { middle_token?: string }).middle_token, 'middle')
  } catch {
    return undefined
  }
}

const page = (
  title: string,
  accent: string,
  person: Person | undefined,
  content: (person: Person) => ReturnType<typeof html>,
) =>
  webPage(
    title,
    accent,
    html` ${
      person
        ? content(person)
        : html`<section>
            <h1>登录信息已失效</h1>
            <p class="faint">请返回应用重新打开</p>
          </section>`
    }
    ${back}`,
  )

export default (world: World) =>
  new Hono()
    .get('/site/mall', (http) =>
      http.html(
        page(
          'Quvaro商城 · 我的钱包',
          '#1B9AFF',
          visitor(world, http),
          ({ user_code, nickname }) =>
            html` <section>
              <p class="faint">${nickname}的余额</p>
              ${amount(balanceOf(world, user_code, 'yuan'))}
            </section>`,
        ),
      ),
    )
    .get('/site/agreement', (http) =>
      http.html(webPage('用户协议', '#1B9AFF', html`<section>${raw(rules.user_agreement!.content)}</section>`)),
    )
    .get('/site/partner', (http) => {
      // The home page of the site, for visitors without a token.
      if (!http.req.query('params') && !http.req.query('sealed'))
        return http.html(
          webPage(
            'Lunvik',
            '#5B4BD6',
            html` <section>
                <h1>网络管理员</h1>
                <p>认购网络区块，一起维护社区网络</p>
                <p class="faint">已认购的区块在“我的订单”中查看</p>
              </section>
              ${back}`,
          ),
        )
      return http.html(
        page(
          'Lunvik',
          '#5B4BD6',
          visitor(world, http),
          (person) =>
            html` <section>
              <h1>${person.nickname}的区块</h1>
              ${subscriptionsOf(person).map(({ block_no, pay_price }) => html`<p>${block_no} · ¥${pay_price}</p>`)}
            </section>`,
        ),
      )
    })
