// What is said in team rooms. Those who sit in one hear it, and read it when they come back.
import type { groupChatApi, RoomChatMessage } from '@/api/content/group-chat'
import { byLetter } from '../../core/letters'
import { answer, operations, refuse, type Call } from '../../core/server'
import { push } from '../../core/sockets'
import { between, chance, counter, day, pick, slice, type World } from '../../core/world'
import { when } from '../../trade/hooks'
import { roomBy, rooms, sitsIn, type Room } from '../../trade/rooms'
import { codeById, personOrGone } from '../../world/people'
import { isHere } from './conversations'

type Message = Pick<RoomChatMessage, 'msg_id' | 'msg_type' | 'content' | 'attachments' | 'seconds' | 'warn_users'> & {
  from: string
}
/**
 * What a sender supplies. The id and the sender are set on this side by message().
 */
export type Said = Omit<Message, 'msg_id' | 'from'>

const entering: Said = { msg_type: 'join_group', content: '进入了房间' }
const lines = [
  '还差几位满员？',
  '我再去喊两个同事',
  '这家的东西我常买，积分攒得快',
  '上一房刚出局，接着排这一房',
  '欢迎新来的',
  '满员以后记得看分房记录',
  '我晚上把朋友拉进来',
  '不急，慢慢等',
]

/**
 * Keyed by the room object itself, so a copy of a room would find no talk and start a new one.
 */
const talks = slice(() => new Map<Room, Message[]>())
const nextId = counter(() => 500_000)
const message = (world: World, from: string, said: Said): Message => ({
  ...said,
  msg_id: nextId(world),
  from,
})

/** Whoever took a seat days ago came in then, and most of them said something. */
function talkOf(world: World, room: Room) {
  const all = talks(world)
  // Made up once, on first use; afterwards the same array comes back, and add pushes onto it.
  // Seats younger than half a day are left out, because the "seated" hook announces those, and
  // they would otherwise enter twice. The line follows from room and seat: room 4, location 3
  // gives 7 % 8, the last of the eight.
  if (!all.has(room)) {
    all.set(
      room,
      room.seats
        .filter(({ at }) => world.now() - at > day / 2)
        .flatMap(({ person, location }) => [
          message(world, person, entering),
          ...(chance(`${room.id}${person}`) < 0.7
            ? [message(world, person, { msg_type: 'text', content: lines[(room.id + location) % lines.length]! })]
            : []),
        ]),
    )
  }
  return all.get(room)!
}

/**
 * Whoever has the first seat gets role 1, everybody else 2, so the room must have at least one
 * seat.
 */
function toRecord(world: World, room: Room, { from, ...said }: Message): RoomChatMessage {
  const { nickname } = personOrGone(world, from)
  return {
    ...said,
    sender_id: from,
    receiver_id: room.id,
    type: 3,
    role: room.seats[0]!.person === from ? 1 : 2,
    nickname,
  }
}

/**
 * The user codes in the order of the seats, and an empty list for an unknown room.
 */
export const membersOf = (world: World, id: number) =>
  rooms(world)
    .rooms.find((room) => room.id === id)
    ?.seats.map(({ person }) => person) ?? []

/**
 * Stores the message before telling the members, so that whoever reloads on the event finds it.
 * The sender is among those told.
 */
function add(world: World, room: Room, from: string, said: Said) {
  const added = message(world, from, said)
  talkOf(world, room).push(added)
  push(world, 'group_explosive', membersOf(world, room.id), { event: 'event_talk', data: toRecord(world, room, added) })
}

// Counts on the new seat being the last one when the hook runs.
when('seated', (world, room) => add(world, room, room.seats.at(-1)!.person, entering))

const one = (list: unknown) => Array.isArray(list) && list.length === 1 && typeof list[0] === 'string'
/** Other fields may still hold what was sent before. */
const takes: Partial<Record<Said['msg_type'], (said: Said) => Said | false>> = {
  join_group: () => entering,
  // The message is built anew from the fields that belong to its type, so leftovers don't travel
  // along. Up to 50 characters pass, counted as string length, where most emoji take two or more;
  // 51 are dropped.
  text: ({ content, warn_users = [] }) =>
    Boolean(content) && content.length <= 50 && { msg_type: 'text', content, warn_users },
  image: ({ attachments }) => one(attachments) && { msg_type: 'image', content: '', attachments },
  // The seconds may arrive as text: "3" becomes 3, while 0 or a word makes the message invalid.
  voice: ({ attachments, seconds }) =>
    one(attachments) &&
    Number(seconds) > 0 && { msg_type: 'voice', content: '', attachments, seconds: Number(seconds) },
}

export function say(world: World, id: number, from: string, sent: Said) {
  const room = roomBy(world, id)
  const said = !room.ended_at && takes[sent.msg_type]?.(sent)
  // An ended room, an unknown type or invalid content ends here quietly, without an error for the
  // sender.
  if (!said) return
  if (said.msg_type === 'join_group') {
    // Whoever opens the room once more is no news.
    if (!talkOf(world, room).some((one) => one.from === from && one.msg_type === 'join_group'))
      add(world, room, from, said)
    return
  }
  add(world, room, from, said)

  // Those who don't have the app open are played.
  const others = membersOf(world, id).filter((code) => code !== from && !isHere(world, code))
  // Members who were called by name and don't have the app open. The first of them is sure to
  // answer.
  const called = others.filter((code) => said.warn_users?.includes(code))
  // The length of the talk is part of the seed, so the same words said again can get another
  // reaction.
  const seed = `${said.content}${talkOf(world, room).length}`
  // If nobody absent was called, about three in ten messages stay without an answer.
  if (!others.length || (!called.length && chance(seed) < 0.3)) return
  // Uses add and not say, so a played line doesn't set off another one. It comes after 1.8 to 4.5
  // seconds.
  setTimeout(
    () => add(world, room, called[0] ?? pick(others, seed), { msg_type: 'text', content: pick(lines, seed) }),
    between(1800, 4500, seed),
  )
}

/** Who has which room open: "A10001 4". */
export const inRoom = slice(() => new Set<string>())
/**
 * Somebody with the app open is online only while this very room is open. Of the absent, about six
 * in ten of those whose code sorts after the fifth person's are shown as online; the chance is
 * seeded with person and room.
 */
const isOnline = (world: World, room: Room, code: string) =>
  inRoom(world).has(`${code} ${room.id}`) ||
  (!isHere(world, code) && code > codeById(5) && chance(`${code}${room.id}`) < 0.6)

function ownRoom({ world, me, data }: Call) {
  const room = roomBy(world, data.group_id)
  if (!sitsIn(room, me.user_code)) throw refuse(500, '您不在该房间中')
  return room
}

export default operations({
  'GET explosive/message/list': answer<typeof groupChatApi.explosiveMessageApi>((call) => {
    const room = ownRoom(call)
    // Without an id, or with 0, the bound is Infinity and the newest messages come. Otherwise it
    // is the last ones before that id, 20 unless a limit is named, and the oldest of them stands
    // first.
    const before = Number(call.data.last_msg_id) || Infinity
    const list = talkOf(call.world, room)
      .filter(({ msg_id }) => msg_id < before)
      .slice(-(Number(call.data.limit) || 20))
    return { list: list.map((said) => toRecord(call.world, room, said)) }
  }),
  'GET explosive/member/list': answer<typeof groupChatApi.explosiveMemberListApi>((call) => ({
    list: byLetter(
      ownRoom(call)
        .seats.filter(({ person }) => person !== call.me.user_code)
        .map(({ person: user_code }) => {
          const { nickname, avatar } = personOrGone(call.world, user_code)
          return { user_code, nickname, avatar }
        }),
    ),
  })),
  'GET explosive/member/appLine': answer<typeof groupChatApi.explosiveMemberAppLineApi>((call) => {
    const room = ownRoom(call)
    return room.seats.map(({ location, person }) => ({
      location,
      status: isOnline(call.world, room, person) ? 'online' : 'offline',
    }))
  }),
})
