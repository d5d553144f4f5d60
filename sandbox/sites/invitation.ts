// Where invitation links and their QR codes lead: the page that gives newcomers the app.
import { Hono, type Context } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../core/web-page'
import type { World } from '../core/world'
import { personBy } from '../world/people'

export default (world: World) => {
  const show = (http: Context) => {
    const inviter = personBy(world, 'user_code', http.req.query('parent_code'))
    return http.html(webPage('Quvaro', '#1B9AFF', html`
      <section>
        <h1>${inviter ? `${inviter.nickname}邀请你加入Quvaro` : '欢迎加入Quvaro'}</h1>
        ${inviter && html`<p class="faint">注册时填写邀请码</p><p class="amount">${inviter.user_code}</p>`}
      </section>
      <form action="/"><button>打开应用</button></form>`))
  }
  return new Hono()
    .get('/site/download/download/app', show)
    .get('/site/share/views/pages/mine/pages/appDownload/index', show)
}
