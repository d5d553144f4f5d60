// The push service, for trying the app: open /sandbox/push beside it in the same browser, and a tap sends a message to it.
import { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { appConfig } from '@/app/settings'
import { webPage } from '../core/web-page'
import type { World } from '../core/world'
import { buyer, merchant, personBy } from '../world/people'
import { conversationWith } from '../content/chats/conversations'

interface Message {
  title: string
  content: string
  payload: Record<string, unknown>
}

function messages(world: World): Message[] {
  const { id, nickname, avatar } = personBy(world, 'id', merchant.id) ?? merchant
  const talk = conversationWith(world, buyer, merchant).id
  return [
    {
      title: nickname,
      content: '货到了，下午过来拿吗？',
      payload: {
        msg_type: 'private_chat',
        chat_jump_url: { chat_id: talk, user_id: id, user_name: nickname, user_avatar: avatar, is_login_attention: 1 },
      },
    },
    { title: '深圳周末骑行', content: '周六早上七点，大梅沙集合。', payload: { msg_type: 'group_chat', group_id: 1 } },
    { title: '爆单战队', content: '还差一人就满员了。', payload: { msg_type: 'group_explosive', group_id: 1 } },
    { title: '互动消息', content: '有人赞了你的笔记。', payload: { msg_type: 'interact_message' } },
    { title: '系统通知', content: '你的悬赏任务通过审核了。', payload: { msg_type: 'system_message' } },
  ].map((message) => ({ ...message, payload: { send_type: 'all', app_env: appConfig.app_env, ...message.payload } }))
}

const send = raw(`
  const phone = new BroadcastChannel('phone')
  addEventListener('submit', (event) => {
    event.preventDefault()
    phone.postMessage(['push', { type: event.submitter.value, ...JSON.parse(event.target.dataset.message) }])
  })`)

export default (world: World) =>
  new Hono().get('/push', (http) =>
    http.html(
      webPage(
        '推送给同一浏览器里的应用',
        '#1B9AFF',
        html` ${messages(world).map(
            (message) =>
              html`<section>
                <h3>${message.title}</h3>
                <p>${message.content}</p>
                <br />
                <form style="grid-template-columns: 1fr 1fr" data-message="${JSON.stringify(message)}">
                  <button value="receive">送达</button><button value="click" class="plain">点开通知</button>
                </form>
              </section>`,
          )}
          <script>
            ${send}
          </script>`,
      ),
    ),
  )
