// The alliance for local life: activities with their commission, and the links to pass on.
import { Hono } from 'hono'
import { html } from 'hono/html'
import type { CpsActivity, CpsLink } from '@/api/alliance'
import { withWholeAddresses } from '../core/whole-addresses'
import { picture } from '../world/pictures'
import { site } from './partner'

const rows: [id: number, sign: string, desc: string, rate: string][] = [
  [77, 'takeout-box', '外卖红包天天领，最高 20 元', '3%-6%'],
  [70, 'hamburger', '大牌餐券低至五折，到店出示即用', '5%'],
  [56, 'musical-notes', '短视频带货，佣金隔天到账', '10%'],
  [105, 'hotel', '酒店门票特惠，周末不加价', '4%'],
  [50, 'crown', '视频、音乐、阅读会员，低价直充', '8%'],
  [81, 'taxi', '打车券包，早晚高峰可用', '2 元/单'],
  [92, 'cup-with-straw', '奶茶买一送一，每周三更新', '6%'],
]
const activities = rows.map(([act_id, sign, desc, commission_rate]): CpsActivity => ({
  act_id,
  desc,
  commission_rate,
  img: picture(
    `banners/${sign}.svg?${new URLSearchParams({ text: desc.split('，')[0]!, note: desc.split('，')[1]! })}`,
  ),
}))

const coupons = [
  ['¥20', '新客专享'],
  ['¥8', '满 40 元可用'],
  ['¥5', '满 25 元可用'],
]

/** Where the links lead. */
const offerPage = ({ desc, img, commission_rate }: CpsActivity) => {
  const [title = '', note] = desc.split('，')
  return site(
    title,
    'linear-gradient(160deg, #0FA97A, #43C6C0)',
    html`<p>${note}</p>
      <h1>${title}</h1>`,
    html` <section class="ride">
        <img src="${img}" alt="" style="height: auto" />
        <div>
          <h2>分享给朋友</h2>
          <p>每成一单，你得 ${commission_rate}。</p>
        </div>
      </section>
      ${coupons.map(
        ([worth, terms]) =>
          html`<section class="ride">
            <div>
              <h2>${worth}</h2>
              <small>${terms}</small>
              <p class="actions">
                <button class="main" onclick="this.textContent = '已领取'; this.disabled = true">立即领取</button>
              </p>
            </div>
          </section>`,
      )}`,
  )
}

export default () =>
  new Hono()
    .get('/site/partner/offer/:id', (http) => {
      const found = activities.find(({ act_id }) => act_id === Number(http.req.param('id')))
      return found ? http.html(offerPage(found)) : http.notFound()
    })
    .post('/alliance/union/act_list', (http) =>
      http.json({ code: 200, data: { data: withWholeAddresses(http, activities) } }),
    )
    .post('/alliance/union/act', async (http) => {
      const { act_id } = await http.req.json<{ act_id: number }>()
      const found = activities.find((activity) => activity.act_id === act_id)
      const address = new URL(`/sandbox/site/partner/offer/${act_id}`, http.req.url).href
      const link: CpsLink = found
        ? { act_name: found.desc, h5: address, long_h5: `${address}?from=quvaro`, tkl: `￥Q${act_id}uv￥ 打开应用领取` }
        : {}
      return http.json({ code: 200, data: link })
    })
