// Private conversations: what two people have said to each other, who has read it, and who may say more.
import { refuse } from '../../core/server'
import { lastUse } from '../../core/tokens'
import { between, counter, day, drop, hour, minute, pick, slice, type World } from '../../core/world'
import { accounts, buyer, codeOf, personBy, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { privateTalks, smallTalk, type Said as SampleSaid } from '../../world/texts'
import { hasBlocked } from '../blacklist'
import { isFollowing } from '../follows'
import { privacyOf } from '../privacy'

/** What is said: a text, the address of a picture, or the share code of a group. */
export interface Said {
  kind: 'text' | 'picture' | 'card'
  content: string
}

export interface Message extends Said {
  id: number
  /** `user_code` of who said it. */
  from: string
  at: number
  /** To be gone once it was read. */
  burns: boolean
  /** When the other one got it. */
  seen?: number
  /** Who has deleted it for themselves. */
  hidden: Set<string>
}

export interface Conversation {
  id: number
  /** `user_code`s, who began first. */
  people: [string, string]
  began: number
  messages: Message[]
  /** The last message that each has read. */
  read: Map<string, number>
  /** Who has taken the conversation off their list; the next message brings it back. */
  away: Set<string>
}

/** How long a message that burns stays after it was read. */
const burnMs = 30_000

const nextId = counter(() => 0)

const sample = (what: SampleSaid): Said | undefined => {
  if (typeof what === 'string') return { kind: 'text', content: what }
  return 'picture' in what ? { kind: 'picture', content: picture(`scenes/${what.picture}.svg?w=600&h=800`) } : undefined
}

export const conversations = slice((world): Conversation[] =>
  privateTalks.map(({ with: name, hours_ago, lines }, index) => {
    const other = codeOf(name)
    const said = lines.flatMap(([mine, what]) => {
      const content = sample(what)
      return content ? [{ ...content, from: mine ? buyer.user_code : other }] : []
    })
    const end = world.now() - hours_ago * hour
    const messages = said.map((one, at): Message => ({
      ...one,
      id: nextId(world),
      at: end - (said.length - 1 - at) * 4 * minute,
      burns: false,
      hidden: new Set(),
    }))
    const unread = hours_ago < 1 ? 1 : 0
    return {
      id: index + 1,
      people: [buyer.user_code, other],
      began: messages[0]!.at,
      messages,
      away: new Set(),
      read: new Map([
        [buyer.user_code, messages.at(-1 - unread)!.id],
        [other, messages.at(-1)!.id],
      ]),
    }
  }),
)

/** Somebody's own. Those with people who have deleted their account are gone. */
export const conversationsOf = (world: World, { user_code }: Person) =>
  conversations(world).filter(
    ({ people }) => people.includes(user_code) && people.every((code) => personBy(world, 'user_code', code)),
  )

export function conversationOf(world: World, id: unknown, me: Person) {
  const found = conversationsOf(world, me).find((one) => String(one.id) === String(id))
  if (!found) throw refuse(500, '会话不存在')
  return found
}

export const otherOf = (world: World, { people }: Conversation, me: Person) =>
  personBy(
    world,
    'user_code',
    people.find((code) => code !== me.user_code),
  )!

/** How two people stand to each other. */
export const standing = (world: World, me: Person, other: Person) => ({
  is_login_attention: isFollowing(world, me, other),
  is_user_attention: isFollowing(world, other, me),
  is_login_black: hasBlocked(world, me, other),
  is_user_black: hasBlocked(world, other, me),
  is_chat_me: privacyOf(world, other.user_code).chat_me === 1,
})

/** How many new people somebody without a membership may write to in a day. */
const newChatsADay = 10

export function conversationWith(world: World, me: Person, other: Person) {
  const all = conversations(world)
  const known = all.find(({ people }) => people.includes(me.user_code) && people.includes(other.user_code))
  if (known) return known
  const today = all.filter(({ people, began }) => people[0] === me.user_code && world.now() - began < day)
  if (!me.member_level && today.length >= newChatsADay) throw refuse(301005, '每天私信他人次数已达上限')
  const conversation: Conversation = {
    id: all.length + 1,
    people: [me.user_code, other.user_code],
    began: world.now(),
    messages: [],
    read: new Map(),
    away: new Set(),
  }
  all.push(conversation)
  return conversation
}

/** What somebody can see of it now. */
export const seenBy = (world: World, { messages }: Conversation, { user_code }: Person) =>
  messages.filter(
    (message) =>
      !message.hidden.has(user_code) &&
      !(message.burns && message.seen !== undefined && world.now() - message.seen > burnMs),
  )

export const unreadOf = (conversation: Conversation, { user_code }: Person) =>
  conversation.messages.filter(
    (message) =>
      message.from !== user_code &&
      message.id > (conversation.read.get(user_code) ?? 0) &&
      !message.hidden.has(user_code),
  ).length

/** Who has read everything up to now. */
export function markRead(world: World, { messages, read }: Conversation, { user_code }: Person) {
  for (const message of messages) if (message.from !== user_code) message.seen ??= world.now()
  read.set(user_code, messages.at(-1)?.id ?? 0)
}

function add(world: World, conversation: Conversation, from: string, said: Said, burns = false) {
  conversation.messages.push({ ...said, id: nextId(world), from, at: world.now(), burns, hidden: new Set() })
  conversation.read.set(from, conversation.messages.at(-1)!.id)
  conversation.away.clear()
}

/** What somebody says to a text, or to the address of a picture. */
export const replyTo = (heard: string, seed: string) => pick(smallTalk.find(([fits]) => fits.test(heard))![1], seed)

/** Answers that people are still typing. */
const typing = slice((): { due: number; conversation: Conversation; from: string; text: string }[] => [])

/** Whoever has the app open speaks for themselves; the sandbox answers for the others. */
export const isHere = (world: World, user_code: string) =>
  world.now() - (lastUse(world).get(user_code) ?? -Infinity) < 30 * minute

export function say(world: World, conversation: Conversation, me: Person, said: Said, burns = false) {
  const other = otherOf(world, conversation, me)
  const { is_login_black, is_user_black, is_chat_me, is_user_attention } = standing(world, me, other)
  if (!is_chat_me) throw refuse(301004, '对方已关闭私聊功能')
  if (is_user_black) throw refuse(301003, '已被对方拉黑')
  if (is_login_black) throw refuse(301002, '已把对方拉黑')
  const answered = conversation.messages.some(({ from }) => from === other.user_code)
  if (!is_user_attention && !answered && conversation.messages.length >= 3)
    throw refuse(301001, '对方未关注你，在收到回复前你可以发送3条消息')

  add(world, conversation, me.user_code, said, burns)
  if (isHere(world, other.user_code)) return
  const seed = `${said.content}${conversation.messages.length}`
  typing(world).push({
    due: world.now() + between(2000, 7000, seed),
    conversation,
    from: other.user_code,
    text: replyTo(said.content, seed),
  })
}

/** Lets everybody finish typing whose answer is due. */
export function hearAnswers(world: World) {
  for (const answer of typing(world).filter(({ due }) => due <= world.now())) {
    drop(typing(world), answer)
    if (accounts(world).some(({ user_code }) => user_code === answer.from))
      add(world, answer.conversation, answer.from, { kind: 'text', content: answer.text })
  }
}
