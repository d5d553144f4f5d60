// Small sites of a partner: bicycle rides along the coast and the weather, opened from the start page, and shops.
// They know who comes, and ask the app to save a picture or to open an address outside.
//
//     /sandbox/site/partner/rides
//     /sandbox/site/partner/weather
//     /sandbox/site/partner/tea
import { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { unseal } from '../content/partner-links'
import { between, day, pick, type World } from '../core/world'
import { partnerShops } from '../world/partner-shops'
import { picture } from '../world/pictures'

const style = raw(`
  * { box-sizing: border-box; margin: 0; }
  html { background: #F4F7F6; color: #14261F; font: 15px/1.55 -apple-system, "PingFang SC", "Noto Sans CJK SC", system-ui, sans-serif; }
  body { max-width: 430px; min-height: 100vh; margin: auto; padding-bottom: 40px; }
  header { padding: 28px 20px 64px; color: #fff; background: var(--sky); }
  header p { opacity: .9; }
  h1 { font-size: 26px; line-height: 1.3; }
  .who { display: flex; align-items: center; gap: 8px; margin-bottom: 16px; font-size: 14px; }
  .who img { width: 32px; height: 32px; border-radius: 50%; background: #fff; }
  main { display: grid; gap: 16px; margin-top: -40px; padding: 0 16px; }
  section { border-radius: 18px; background: #fff; overflow: hidden; box-shadow: 0 6px 24px rgba(20, 60, 45, .07); }
  .ride img { display: block; width: 100%; height: 168px; object-fit: cover; }
  .ride div { padding: 14px 16px 16px; }
  h2 { font-size: 18px; }
  small { color: #6E8079; font-size: 13px; }
  .actions { display: flex; gap: 10px; margin-top: 12px; }
  button { height: 38px; padding: 0 18px; border: 0; border-radius: 19px; background: #E6F4EE; color: #11855B; font: 500 14px system-ui, sans-serif; }
  button.main { background: #11A36F; color: #fff; }
  button:active { opacity: .7; }
  .now { font-size: 84px; font-weight: 200; line-height: 1.15; }
  .days { display: grid; }
  .day { display: grid; grid-template-columns: 56px 32px 1fr auto; align-items: center; gap: 12px; padding: 12px 18px; border-bottom: 1px solid #EFF3F2; }
  .day:last-child { border: 0; }
  .day img { width: 28px; }
  .bar { height: 5px; border-radius: 3px; background: linear-gradient(90deg, #7CC6F5, #FFC45C); }`)

/** The app hears of the page by its own view on a phone, and by the window around it in a browser. */
const bridge = raw(`
  function tell(item) {
    const message = { data: [item] }
    if (window.mobileApp) mobileApp.postMessage(message)
    else parent.postMessage(message, '*')
  }
  const whole = (path) => new URL(path, location).href`)

type Content = ReturnType<typeof html>

export const site = (title: string, sky: string, head: Content, body: Content) =>
  html`<!doctype html>
    <html lang="zh-CN" style="--sky: ${sky}">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <style>
        ${style}
      </style>
      <script>
        ${bridge}
      </script>
      <header>${head}</header>
      <main>${body}</main>
    </html>`

const viewOf = (scene: string) => picture(`scenes/${scene}.svg?w=796&h=336`)

const rides = [
  { name: '深圳湾日落线', km: 13, note: '红树林 → 深圳湾公园 → 蛇口渔港，全程没有红绿灯。', scene: 'sunset' },
  { name: '梧桐山早起线', km: 22, note: '从翠竹出发，爬到山门正好赶上第一笼包子。', scene: 'mountain' },
  { name: '大梅沙海风线', km: 31, note: '去程骑车，回程坐船。记得带一件外套。', scene: 'water-wave' },
]

function ridesPage(user: Record<string, string> | undefined) {
  const greeting = user?.name
    ? html`<p class="who"><img src="${user.face || picture('faces/bear.svg')}" alt="" />${user.name}，今天风不大</p>`
    : html`<p class="who">今天风不大</p>`
  return site(
    '海岸骑行',
    'linear-gradient(160deg, #0FA97A, #43C6C0)',
    html`${greeting}
      <h1>沿着海边骑，<br />累了就坐船回来</h1>`,
    html` ${rides.map(({ name, km, note, scene }) => {
      const view = viewOf(scene)
      return html`<section class="ride">
        <img src="${view}" alt="" />
        <div>
          <h2>${name}</h2>
          <small>${km} 公里 · ${Math.round(km * 4.6)} 分钟</small>
          <p>${note}</p>
          <p class="actions">
            <button class="main" onclick="tell({ url: whole('${view}') })">保存路线图</button>
            <button onclick="tell(whole('weather'))">看天气</button>
          </p>
        </div>
      </section>`
    })}`,
  )
}

const shopPage = ({ title, slogan: [first, second], sky, offers }: (typeof partnerShops)[string]) =>
  site(
    title,
    sky,
    html`<p class="who">${title}</p>
      <h1>${first}<br />${second}</h1>`,
    html` ${offers.map(
      ({ name, terms, note, scene }) =>
        html`<section class="ride">
          <img src="${viewOf(scene)}" alt="" />
          <div>
            <h2>${name}</h2>
            <small>${terms}</small>
            <p>${note}</p>
            <p class="actions">
              <button class="main" onclick="tell({ url: whole('${viewOf(scene)}') })">保存图片</button>
            </p>
          </div>
        </section>`,
    )}`,
  )

const skies = [
  ['sun', '晴'],
  ['sun-behind-small-cloud', '晴间多云'],
  ['cloud', '阴'],
  ['cloud-with-rain', '小雨'],
] as const

function weatherPage(world: World) {
  const days = Array.from({ length: 7 }, (_, ahead) => {
    const date = new Date(world.now() + ahead * day)
    const seed = date.toDateString()
    const low = Math.round(between(14, 20, `${seed}low`))
    return {
      name: ahead ? `周${'日一二三四五六'[date.getDay()]}` : '今天',
      sky: pick(skies, seed),
      low,
      high: low + Math.round(between(4, 9, `${seed}high`)),
    }
  })
  const [today] = days
  return site(
    '深圳天气',
    'linear-gradient(170deg, #3A8DFF, #7CC6F5)',
    html`<p>深圳 · ${today!.sky[1]}</p>
      <p class="now">${today!.high - 2}°</p>
      <p>${today!.sky[0] === 'cloud-with-rain' ? '出门带伞' : '适合出门走走'}</p>`,
    html` <section class="days">
      ${days.map(
        ({ name, sky, low, high }) =>
          html` <div class="day">
            <b>${name}</b><img src="${picture(`images/${sky[0]}.svg`)}" alt="${sky[1]}" />
            <i class="bar" style="margin: 0 ${(30 - high) * 5}px 0 ${(low - 12) * 5}px"></i
            ><small>${low}° / ${high}°</small>
          </div>`,
      )}
    </section>`,
  )
}

export default (world: World) =>
  new Hono()
    .get('/site/partner/rides', (http) => http.html(ridesPage(unseal(http.req.query('sealed') ?? ''))))
    .get('/site/partner/weather', (http) => http.html(weatherPage(world)))
    .get('/site/partner/:shop', (http) => {
      const shop = partnerShops[http.req.param('shop')]
      return shop ? http.html(shopPage(shop)) : http.notFound()
    })
