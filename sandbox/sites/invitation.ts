// Where the links and codes lead that users share: a page that names who invites, and opens the app where the link wants it.
//
//     /sandbox/site/download/download/app?parent_code=…
//     /sandbox/site/share/views/pages/mine/pages/appDownload/index?parent_code=…
//     /sandbox/site/channel/#/views/pages/h5/index?path=%2Fpackages%2F…%3Fspid%3D…
//     /sandbox/site/channel/#/packages/…?parent_code=…
//     /sandbox/mall/pages/store/home/index?spread=…&id=…
import { Hono, type Context } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../core/web-page'
import type { World } from '../core/world'
import { personBy } from '../world/people'

/** A link into the app names its inviter by the number that the mall knows them by. */
const inviterOf = (world: World, query: URLSearchParams) =>
  personBy(world, 'user_code', query.get('parent_code')) ?? personBy(world, 'mall_uid', query.get('spid'))

export default (world: World) => {
  const invite = (http: Context, page?: URL) => {
    const inviter = inviterOf(world, (page ?? new URL(http.req.url)).searchParams)
    return http.html(
      webPage(
        'Quvaro',
        '#1B9AFF',
        html` <section>
            <h1>${inviter ? `${inviter.nickname}邀请你加入Quvaro` : '欢迎加入Quvaro'}</h1>
            ${
              inviter &&
              html`<p class="faint">注册时填写邀请码</p>
                <p class="amount">${inviter.user_code}</p>`
            }
          </section>
          <form action="/">
            ${page && html`<input type="hidden" name="link" value="pexi://${encodeURIComponent(page.pathname + page.search)}" />`}
            <button>打开应用</button>
          </form>`,
      ),
    )
  }
  return (
    new Hono()
      .get('/site/download/download/app', (http) => invite(http))
      .get('/site/share/views/pages/mine/pages/appDownload/index', (http) => invite(http))
      // What follows "#" only the browser knows.
      .get('/site/channel/', (http) =>
        http.html(
          '<link rel="icon" href="data:,"><script>location.replace(\'open?link=\' + encodeURIComponent(location.hash.slice(1)))</script>',
        ),
      )
      .get('/site/channel/open', (http) => {
        const link = new URL(http.req.query('link') ?? '', http.req.url)
        return invite(http, new URL(link.searchParams.get('path') ?? link, link))
      })
      // The mall's own site has the same pages as the app.
      .get('/mall/pages/*', (http) => {
        const page = new URL(
          http.req.url.replace('/sandbox/mall/', '/packages/mall/views/').replace('spread=', 'spid='),
        )
        return invite(http, page)
      })
  )
}
