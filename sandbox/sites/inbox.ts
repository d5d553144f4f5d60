// The phone's list of messages: every SMS that the sandbox has "sent", with the newest on top.
//
//     /sandbox/inbox                                 for people
//     /sandbox/inbox/messages?mobile=13800000001     for browser tests
import { Hono } from 'hono'
import type { World } from '../core/world'
import { smsInbox } from '../content/sms'

const page = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>短信</title>
<link rel="icon" href="data:,">
<style>
  * { box-sizing: border-box; margin: 0; }
  body { max-width: 430px; min-height: 100vh; margin: auto; padding: 20px 16px 40px; font: 16px/1.5 -apple-system, "PingFang SC", "Noto Sans CJK SC", system-ui, sans-serif; color: #111; background: #fff; }
  html { background: #E9EDF3; }
  h1 { font-size: 30px; margin: 8px 0 16px; }
  li { display: grid; grid-template-columns: 44px 1fr; gap: 0 12px; padding: 14px 0; border-bottom: 1px solid #EFEFF1; list-style: none; }
  ul { padding: 0; }
  i { grid-row: span 2; width: 44px; height: 44px; border-radius: 50%; background: linear-gradient(#3ACAFF, #1B9AFF); color: #fff; font: 600 20px/44px system-ui; text-align: center; }
  h2 { display: flex; gap: 8px; font-size: 16px; }
  time { margin-left: auto; font-weight: 400; font-size: 14px; color: #A5A5A5; }
  p { color: #777; font-size: 15px; }
  b { color: #111; font-size: 17px; letter-spacing: 1px; }
  .used { opacity: .45; }
  .none { padding: 120px 0; text-align: center; color: #A5A5A5; }
</style>
<h1>短信</h1>
<ul aria-live="polite"></ul>
<p class="none">还没有短信。<br>在应用里点“获取验证码”，它会出现在这里。</p>
<script>
  const list = document.querySelector('ul')
  const mark = (text, code) => text.replace(code, '<b>' + code + '</b>')
  async function refresh() {
    const messages = await fetch('inbox/messages').then((reply) => reply.json()).catch(() => undefined)
    if (messages) {
      document.querySelector('.none').hidden = messages.length > 0
      list.innerHTML = messages.map(({ mobile, code, text, sent_at, used }) =>
        '<li' + (used ? ' class="used"' : '') + '><i>Q</i><h2>发给 ' + mobile + '<time>' + new Date(sent_at).toTimeString().slice(0, 5) + '</time></h2><p>'
        + mark(text, code) + '</p></li>').join('')
    }
    setTimeout(refresh, 1500)
  }
  refresh()
</script>
</html>`

export default (world: World) =>
  new Hono()
    .get('/inbox', (http) => http.html(page))
    .get('/inbox/messages', (http) => {
      const { mobile } = http.req.query()
      return http.json(smsInbox(world).filter((message) => !mobile || message.mobile === mobile))
    })
