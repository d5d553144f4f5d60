// What buyers and the staff of the stores say to each other. Store 0 is the mall itself.
import type { MsnType, ServiceConversation, ServiceMessage } from '@/api/mall/service'
import { counter, slice, timeText, type World } from '../../core/world'
import { goodsBehind } from '../../trade/quotes'
import { deny, orderBy, productBy, refundBy, storeBy } from '../../trade/records'
import { operator, personBy, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { toOrder, toRefund } from '../orders/as-sent'
import { toBrief } from '../shopping/as-sent'
import { userOf } from '../users'
import { answerTo } from './answers'
import { sampleTalks } from './sample-talks'

export type Side = 'buyer' | 'staff'

export interface Said {
  id: number
  side: Side
  /** `user_code` of whoever said it. */
  from: string
  kind: MsnType
  content: string
  at: number
}

export interface Talk {
  store: number
  buyer: string
  said: Said[]
  /** The last message that each side has read. */
  read: Record<Side, number>
}

/** Somebody who has a talk open. */
interface Present {
  talk: Talk
  side: Side
  send: (frame: object) => void
}

export const nextId = counter(() => 700_000)

export const talks = slice((world) => sampleTalks(world))
export const present = slice(() => new Set<Present>())

/** Who speaks for a store as long as nobody of its staff does. */
export const staffOf = (world: World, store: number) => (store ? storeBy(world, store).owner : operator.user_code)
export const nameOf = (world: World, store: number) => (store ? storeBy(world, store).name : '平台客服')

export function talkOf(world: World, store: number, buyer: string) {
  if (store) storeBy(world, store)
  const known = talks(world).find((talk) => talk.store === store && talk.buyer === buyer)
  if (known) return known
  const talk: Talk = { store, buyer, said: [], read: { buyer: 0, staff: 0 } }
  talks(world).push(talk)
  return talk
}

export function markRead({ said, read }: Talk, side: Side) {
  read[side] = said.at(-1)?.id ?? 0
}

const unreadOf = ({ said, read }: Talk, side: Side) =>
  said.filter(({ id, side: other, kind }) => other !== side && kind !== 100 && id > read[side]).length

/** What waits for a buyer in all their talks. */
export const unreadBy = (world: World, { user_code }: Person) =>
  talks(world).reduce((sum, talk) => sum + (talk.buyer === user_code ? unreadOf(talk, 'buyer') : 0), 0)

/** What the cards of a kind show. Other subjects add theirs. */
type Card = (world: World, id: string) => Partial<ServiceMessage>
const cards = new Map<MsnType, Card>([
  [
    4,
    (world, id) => {
      return { product: toBrief(productBy(world, goodsBehind(world, { kind: 1, id: Number(id) }))) }
    },
  ],
  [
    5,
    (world, id) => {
      const order = toOrder(world, orderBy(world, id))
      return {
        orderInfo: { ...order, total_num: order.orderProduct.reduce((sum, { product_num }) => sum + product_num, 0) },
      }
    },
  ],
  [6, (world, id) => ({ refundOrder: toRefund(world, refundBy(world, id)) })],
])
export const describeCard = (kind: MsnType, card: Card) => {
  cards.set(kind, card)
}

export function toMessage(world: World, { buyer }: Talk, { id, side, from, kind, content, at }: Said): ServiceMessage {
  return {
    service_log_id: id,
    msn: content,
    msn_type: kind,
    send_type: side === 'buyer' ? 0 : 1,
    send_time: Math.floor(at / 1000),
    create_time: timeText(at),
    user: userOf(world, buyer),
    service: { avatar: side === 'staff' ? (personBy(world, 'user_code', from)?.avatar ?? '') : '' },
    ...cards.get(kind)?.(world, content),
  }
}

export function toConversation(world: World, talk: Talk, side: Side): ServiceConversation {
  const last = talk.said.at(-1)
  const logo = talk.store ? storeBy(world, talk.store).logo : picture('signs/shopping-cart.svg')
  return {
    mer_id: talk.store,
    merchant: { mer_avatar: logo, mer_name: nameOf(world, talk.store) },
    user: userOf(world, talk.buyer),
    last: last && toMessage(world, talk, last),
    num: unreadOf(talk, side),
  }
}

function add(world: World, talk: Talk, said: Pick<Said, 'side' | 'from' | 'kind' | 'content'>) {
  const message = { ...said, id: nextId(world), at: world.now() }
  talk.said.push(message)
  for (const one of present(world)) {
    if (one.talk !== talk) continue
    markRead(talk, one.side)
    one.send({ type: one.side === said.side ? 'reply' : 'chat', data: toMessage(world, talk, message) })
  }
  return message
}

const recallMs = 120_000

/** Orders and refunds are shown only between those whom they concern. */
function check(world: World, talk: Talk, { kind, content }: Pick<Said, 'kind' | 'content'>) {
  const order =
    kind === 5 ? orderBy(world, content) : kind === 6 ? orderBy(world, refundBy(world, content).order) : undefined
  if (order && (order.buyer !== talk.buyer || (talk.store && order.store !== talk.store))) throw deny('订单不存在')
  if (kind > 3 && kind < 100) {
    const card = cards.get(kind)
    if (!card) throw deny('暂不支持此类消息')
    card(world, content)
  }
}

export function say(world: World, talk: Talk, side: Side, { user_code: from }: Person, kind: MsnType, content: string) {
  if (kind === 100) {
    const taken = talk.said.findIndex((one) => String(one.id) === content && one.side === side)
    if (taken < 0) throw deny('消息不存在')
    if (world.now() - talk.said[taken]!.at > recallMs) throw deny('只能撤回两分钟内的消息')
    talk.said.splice(taken, 1)
  } else {
    if (!content.trim()) throw deny('消息不能为空')
    check(world, talk, { kind, content })
  }
  const said = add(world, talk, { side, from, kind, content })
  markRead(talk, side)
  if (side === 'buyer') answerSoon(world, talk, said)
}

/** Staff who have the talk open answer themselves. For the others the question stays unread, although it has got an answer. */
function answerSoon(world: World, talk: Talk, said?: Said) {
  if ([...present(world)].some((one) => one.talk === talk && one.side === 'staff')) return
  const text = said ? answerTo(world, talk, said) : `您好，这里是${nameOf(world, talk.store)}，有什么可以帮您？`
  if (!text) return
  world.plan(world.now() + 1200, () => {
    // A card and the question about it are answered together.
    if (talk.said.at(-1)?.content === text) return
    add(world, talk, { side: 'staff', from: staffOf(world, talk.store), kind: 1, content: text })
  })
  // Runs the planned answer even when no request comes: it goes out over the open connection.
  setTimeout(world.catchUp, 1250)
}

/** A buyer opens the talk. */
export function enter(world: World, talk: Talk) {
  if (!talk.said.length) answerSoon(world, talk)
}
