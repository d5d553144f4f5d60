// What is said in group chats, and who hears it: those with the app open at once, the others when they come back.
import type { GroupChatMessage } from '@/api/content/group-chat'
import { refuse } from '../../core/server'
import { push } from '../../core/sockets'
import { between, chance, counter, minute, pick, slice, timeText, type World } from '../../core/world'
import { buyer, codeOf, personBy, type Person } from '../../world/people'
import { media, picture } from '../../world/pictures'
import { groupTalks, type Said as SampleSaid } from '../../world/texts'
import { isHere, replyTo } from './conversations'
import { baseInfo, groupBy, groups, leave, memberOf, muteOf, nameIn, type Group, type Member } from './groups'

type Kind = GroupChatMessage['msg_type']

/** What a member sends. A card holds the share code of another group, a video begins with its cover. */
export interface Said {
  msg_type: Kind
  content?: string
  attachments?: unknown
  seconds?: number
  warn_users?: string[]
}

export interface Message extends Said {
  msg_id: number
  /** `user_code` of who said it. */
  from: string
  at: number
  /** A note in the middle of the chat; `revokes` names the message that it stands for, and `from` has taken that back. */
  line?: boolean
  revokes?: number
  /** Who has deleted it for themselves, and who has heard it. */
  hidden: Set<string>
  played: Set<string>
}

interface Talk {
  messages: Message[]
  /** How many of the messages each member has read. A revoked one keeps its place, and a video comes later than its id. */
  read: Map<string, number>
  /** Covers of videos on their way, which only their senders see. */
  coming: Message[]
}

const nextId = counter(() => 100_000)
const written = (world: World, from: string, said: Said & Partial<Message>): Message => ({
  msg_id: nextId(world),
  at: world.now(),
  ...said,
  from,
  hidden: new Set(),
  played: new Set(),
})

const sample = (what: SampleSaid): Said => {
  if (typeof what === 'string') return { msg_type: 'text', content: what }
  if ('picture' in what) return { msg_type: 'image', attachments: [picture(`scenes/${what.picture}.svg?w=600&h=740`)] }
  return { msg_type: 'voice', attachments: [media(`${what.voice}.mp3`)], seconds: what.seconds }
}

/** People answer each other within a minute or two, and then say nothing for a while. */
const timeBefore = (lines: number) => (lines * 1.4 + Math.floor(lines / 4) * 21) * minute

const talks = slice(
  (world) =>
    new Map(
      groups(world).map((group, index): [number, Talk] => {
        const lines = groupTalks.find(({ name }) => name === group.name)?.lines ?? []
        const end = world.now() - (7 + index * 53) * minute
        const messages = lines.map(([who, what], at) =>
          written(world, codeOf(who), { ...sample(what), at: end - timeBefore(lines.length - 1 - at) }),
        )
        // The ready buyer finds something new in two of the groups.
        const unread = [0, 2, 3][index] ?? 0
        return [
          group.id,
          {
            messages,
            coming: [],
            read: new Map(
              group.members.map(({ user_code }) => [
                user_code,
                messages.length - (user_code === buyer.user_code ? unread : 0),
              ]),
            ),
          },
        ]
      }),
    ),
)

export function talkOf(world: World, group: Group) {
  const all = talks(world)
  if (!all.has(group.id)) all.set(group.id, { messages: [], read: new Map(), coming: [] })
  return all.get(group.id)!
}

/** A message as one of the members gets it. */
export function seenBy(
  world: World,
  group: Group,
  message: Message,
  viewer: Pick<Person, 'user_code'>,
): GroupChatMessage {
  const {
    msg_id,
    from,
    at,
    line,
    revokes,
    played,
    msg_type,
    content = '',
    attachments,
    seconds = 0,
    warn_users = [],
  } = message
  const sender = personBy(world, 'user_code', from)
  const member = group.members.find(({ user_code }) => user_code === from)
  const card =
    msg_type === 'share_join_qrcode'
      ? baseInfo(world, groupBy(world, 'share_code', content), personBy(world, 'user_code', viewer.user_code))
      : undefined
  const nickname = nameIn(world, member ?? { user_code: from, group_nickname: '' })
  const text = revokes ? `${from === viewer.user_code ? '你' : nickname}${content}` : content
  return {
    msg_id,
    sender_id: from,
    receiver_id: group.id,
    type: 1,
    msg_type,
    seconds,
    warn_users,
    is_revoke: line ? 1 : 2,
    revoke_msg_id: revokes,
    content: card ? `邀请你加入群聊“${card.name}”` : text,
    attachments: card
      ? { share_code: content, share_group_avatar: card.avatar, join_status: card.join_status === 1 ? 1 : 0 }
      : attachments,
    avatar: sender?.avatar ?? '',
    nickname,
    role: member?.role ?? 1,
    user_type: sender?.member_level ?? 0,
    is_experience: sender?.member_level === 3 ? 1 : 0,
    is_played: played.has(viewer.user_code) ? 1 : 0,
    created_at: timeText(at),
  } as GroupChatMessage
}

/** Who has which group open: "A10001 4" for each connection. */
export const inDialog = slice(() => new Map<string, number>())

export const unreadOf = (world: World, group: Group, { user_code }: Pick<Person, 'user_code'>) => {
  const { messages, read } = talkOf(world, group)
  return messages
    .slice(read.get(user_code))
    .filter(({ from, line, hidden }) => from !== user_code && !line && !hidden.has(user_code)).length
}

export function markRead(world: World, group: Group, { user_code }: Pick<Person, 'user_code'>) {
  const { messages, read } = talkOf(world, group)
  read.set(user_code, messages.length)
}

const deliver = (world: World, group: Group, message: Message, to: Pick<Person, 'user_code'>) =>
  push(world, 'group_chat', [to.user_code], { event: 'event_talk', data: seenBy(world, group, message, to) })

function tellEverybody(world: World, group: Group, message: Message) {
  for (const member of group.members) {
    const { user_code } = member
    deliver(world, group, message, member)
    if (inDialog(world).get(`${user_code} ${group.id}`)) markRead(world, group, member)
    else
      push(world, 'group_chat', [user_code], {
        event: 'event_unread_message',
        data: { receiver_id: group.id, unread_num: unreadOf(world, group, member) },
      })
  }
}

function add(world: World, group: Group, from: string, said: Said & Partial<Message>) {
  const message = written(world, from, said)
  const { messages } = talkOf(world, group)
  const revoked = messages.findIndex(({ msg_id }) => msg_id === said.revokes)
  if (revoked < 0) messages.push(message)
  else messages[revoked] = message
  tellEverybody(world, group, message)
}

/** A line in the middle of the chat that nobody says. */
export const note = (world: World, group: Group, from: string, content: string, own: Partial<Message> = {}) =>
  add(world, group, from, { msg_type: 'text', content, line: true, ...own })

/** To single people, without a trace in the chat. */
export function tell(
  world: World,
  group: Group,
  people: readonly Pick<Person, 'user_code'>[],
  msg_type: Kind,
  content: string,
) {
  const message = written(world, '', { msg_type, content, msg_id: 0 })
  for (const person of people) deliver(world, group, message, person)
}

const isList = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((one) => typeof one === 'string')

/** What members may send. Everything else comes from the server alone. */
const sendable: Partial<Record<Kind, (said: Said) => boolean>> = {
  text: ({ content }) => Boolean(content) && content!.length <= 1000,
  image: ({ attachments }) => isList(attachments) && attachments.length === 1,
  voice: ({ attachments, seconds }) => isList(attachments) && attachments.length === 1 && Number(seconds) > 0,
  video_cover_image: ({ attachments, content }) => isList(attachments) && Boolean(content),
  /** One that was sent before, to another group. */
  video: ({ attachments }) =>
    typeof attachments === 'object' && Boolean((attachments as { video_url?: string } | null)?.video_url),
  share_join_qrcode: ({ content }) => Boolean(content),
}

export function say(
  world: World,
  group: Group,
  me: Person,
  { msg_type, content, attachments, seconds, warn_users }: Said,
) {
  const member = memberOf(group, me)
  if (!member) throw refuse(500, '你已被移除该群聊')
  if (muteOf(world, group, me)) throw refuse(500, '你已被禁言，消息没有发出')
  const said: Said = {
    msg_type,
    content,
    attachments,
    seconds: Number(seconds) || 0,
    warn_users: isList(warn_users) ? warn_users : [],
  }
  if (!sendable[msg_type]?.(said)) throw refuse(500, '这条消息无法发送')
  if (msg_type === 'share_join_qrcode') groupBy(world, 'share_code', content)
  if (group.auth_at_all === 1 && member.role === 1)
    said.warn_users = said.warn_users!.filter((code) => code !== '所有人')

  if (msg_type === 'video_cover_image') {
    const cover = written(world, me.user_code, said)
    talkOf(world, group).coming.push(cover)
    return deliver(world, group, cover, me)
  }
  add(world, group, me.user_code, said)
  answer(world, group, me, said)
}

/** The uploaded video takes the place of its cover, for everybody now. */
export function completeVideo(world: World, me: Person, msg_id: number, video_url: string) {
  for (const group of groups(world)) {
    const talk = talkOf(world, group)
    const cover = talk.coming.find((one) => one.msg_id === msg_id && one.from === me.user_code)
    if (!cover) continue
    talk.coming = talk.coming.filter((one) => one !== cover)
    if (!memberOf(group, me) || muteOf(world, group, me)) throw refuse(500, '你已被禁言，消息没有发出')
    const [cover_image] = cover.attachments as string[]
    const video: Message = {
      ...cover,
      msg_type: 'video',
      content: '',
      attachments: { video_url, cover_image },
      at: world.now(),
    }
    talk.messages.push(video)
    return tellEverybody(world, group, video)
  }
  throw refuse(500, '消息不存在')
}

/** Those who don't have the app open are played: whoever is mentioned answers, sometimes somebody else. */
function answer(world: World, group: Group, me: Person, { content = '', warn_users = [] }: Said) {
  const others = group.members.filter(
    (one) => one.user_code !== me.user_code && !isHere(world, one.user_code) && !muteOf(world, group, one),
  )
  const seed = `${content}${talkOf(world, group).messages.length}`
  const called = others.filter(({ user_code }) => warn_users.includes(user_code))
  const speakers = called.length ? called.slice(0, 2) : others.length && chance(seed) < 0.7 ? [pick(others, seed)] : []
  speakers.forEach((speaker, at) => {
    const text = replyTo(content.replace(/@\S+\s*/g, ''), `${seed}${speaker.user_code}`)
    setTimeout(
      () => {
        if (!group.members.includes(speaker)) return
        add(
          world,
          group,
          speaker.user_code,
          called.length
            ? { msg_type: 'text', content: `@${me.nickname}  ${text}`, warn_users: [me.user_code] }
            : { msg_type: 'text', content: text },
        )
      },
      between(1800, 4500, seed) + at * 2500,
    )
  })
}

/** Somebody goes by themselves. The others read so, and whose the group is from now on. */
export function quit(world: World, group: Group, member: Member) {
  const name = nameIn(world, member)
  leave(group, [member])
  if (!group.members.length) return
  note(world, group, member.user_code, `${name}退出了群聊`)
  if (member.role < 3) return
  const heir = group.members.find(({ role }) => role === 3)!
  note(world, group, heir.user_code, `${nameIn(world, heir)}成为了新群主`)
}
