// The AI agent: answers a question piece by piece.
import { Hono } from 'hono'
import { stream } from 'hono/streaming'
import { seconds, type World } from '../core/world'
import { placeOfPhone } from '../world/places'
import { answerOf } from './agent-answers'

/** Over several lines, as servers may write it. */
const event = (data: object) => `${JSON.stringify(data, null, 1).replace(/^/gm, 'data: ')}\n\n`

export default (world: World) =>
  new Hono().post('/agent/chat', async (http) => {
    if (!http.req.header('X-API-KEY')) return http.text('', 401)
    const { query = '', params } = await http.req.json<{ query?: string; params?: { lat?: number; lng?: number } }>()
    const [longitude, latitude] = placeOfPhone(`${params?.lat},${params?.lng}`) ?? []
    const here = longitude && latitude ? { longitude, latitude } : undefined
    const answer = new TextEncoder().encode(
      answerOf(world, String(query), here)
        .map((data) => event({ code: 200, time: seconds(world), data }))
        .join(''),
    )
    http.header('Content-Type', 'text/event-stream; charset=utf-8')
    return stream(http, async (out) => {
      // Networks cut where they like, also inside a character.
      for (let at = 0; at < answer.length && !out.aborted; at += 100) {
        await out.write(answer.slice(at, at + 100))
        await out.sleep(20)
      }
    })
  })
