// The public explorer of the chain that keeps proofs of the coupon trades.
//
//     /sandbox/site/chain?unionId=quvaro&projectName=coupons
import { Hono } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../core/web-page'
import { timeText, type World } from '../core/world'
import { chainHash, couponTrades, isOnChain } from '../trade/coupon-trades'

export default (world: World) =>
  new Hono().get('/site/chain', (http) => {
    const { unionId = '', projectName = '', hash = '' } = http.req.query()
    const found = hash && couponTrades(world).find((one) => isOnChain(world, one) && chainHash(one) === hash.trim())
    return http.html(
      webPage(
        '区块链浏览器',
        '#1677FF',
        html` <form>
            <input type="hidden" name="unionId" value="${unionId}" /><input
              type="hidden"
              name="projectName"
              value="${projectName}"
            />
            <input
              name="hash"
              value="${hash}"
              placeholder="请输入交易哈希"
              aria-label="交易哈希"
              style="height: 48px; padding: 0 16px; border: 0; border-radius: 16px; font: inherit"
            /><button>查询</button>
          </form>
          ${
            found
              ? html`<section>
                  <p class="sign">✓</p>
                  <h1>已上链</h1>
                  <p>${found.title}　${found.coupons} 张</p>
                  <p class="faint">用户 ${found.uid}　${timeText(found.at)}</p>
                </section>`
              : hash
                ? html`<section><p class="faint">没有找到这笔交易</p></section>`
                : ''
          }`,
      ),
    )
  })
