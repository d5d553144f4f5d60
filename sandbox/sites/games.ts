// A partner's games. It lets in who comes with a proper signature.
import { md5 } from 'js-md5'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../core/web-page'
import { picture } from '../world/pictures'

const secrets: Record<string, string> = { 1: 'ios-secret', 2: 'android-secret' }
const games = [
  ['合成小镇', 'house-with-garden', '把小房子合成大房子'],
  ['水果连连看', 'grapes', '一样的两个连在一起'],
  ['钓鱼假日', 'fishing-pole', '等一条金鱼上钩'],
  ['猫咪餐厅', 'cat-face', '给街上的猫开一家小店'],
  ['数独早课', 'input-numbers', '每天早上一道题'],
] as const

export default () =>
  new Hono().get('/site/games', (http) => {
    const { user_id = '', media_id = '', device_type = '', device_ids = '', sign = '' } = http.req.query()
    const devices = encodeURIComponent(device_ids || '{"7":""}')
    const fits =
      sign ===
      md5(
        `device_ids=${devices}&device_type=${device_type}&media_id=${media_id}&user_id=${user_id || 'sandbox-guest'}&key=${secrets[device_type]}`,
      )
    if (!fits)
      return http.html(
        webPage(
          '游戏中心',
          '#7B4DFF',
          html`<section>
            <h1>签名有误</h1>
            <p class="faint">请从应用里重新打开。</p>
          </section>`,
        ),
        403,
      )
    return http.html(
      webPage(
        '游戏中心',
        '#7B4DFF',
        html`<p class="faint">沙盒不带这些游戏，下面是它们的样子，玩不了，也没有金币。</p>
          ${games.map(
            ([name, sign, about]) =>
              html` <section style="display:flex;gap:14px;align-items:center;padding:14px;text-align:left">
                <img src="${picture(`tiles/${sign}.svg`)}" width="64" style="border-radius:16px" alt="" />
                <div>
                  <b>${name}</b>
                  <p class="faint">${about}</p>
                </div>
              </section>`,
          )}`,
        '合作伙伴的游戏在这里打开',
      ),
    )
  })
