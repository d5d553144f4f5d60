// The platform of the older assistant's bot. It writes a whole answer as one event, after a few that only tell how far it is.
import { Hono } from 'hono'
import type { World } from '../core/world'
import { answerOf } from './agent-answers'

interface Question {
  additional_messages?: { content: string }[]
}

export default (world: World) =>
  new Hono().post('/bot/v3/chat', async (http) => {
    if (http.req.header('Authorization') !== 'Bearer sandbox-bot-token') return http.text('', 401)
    const { additional_messages = [] } = await http.req.json<Question>()
    const parts = answerOf(world, additional_messages.at(-1)?.content ?? '')
    const said =
      parts
        .filter((part) => typeof part.content === 'string' && !part.is_thought)
        .map((part) => part.content)
        .join('') || '你可以从首页的入口打开它。'
    const cards = (kind: string) => parts.find(({ type, format }) => type === kind && format === 'json')?.content
    const goods = cards('product') as { product_id: number }[] | undefined
    // It has no cards for shops.
    const shops = cards('store') as { name: string; address: string }[] | undefined
    const content = [said, ...(shops?.map(({ name, address }) => `${name}，${address}`) ?? [])].join('\n')
    const answer = JSON.stringify({ content, shop: goods?.map((each) => ({ id: each.product_id, ...each })) ?? [] })
    const conversation_id = http.req.query('conversation_id') ?? String(world.now())
    const event = (name: string, data: object) => `event:${name}\ndata:${JSON.stringify(data)}\n\n`
    http.header('Content-Type', 'text/event-stream; charset=utf-8')
    return http.body(
      event('conversation.chat.created', { conversation_id }) +
        event('conversation.message.completed', { type: 'answer', content: answer, conversation_id }) +
        event('done', {}),
    )
  })
