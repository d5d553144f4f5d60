// Team rooms. People take seats with the points that they have gathered at a store. A full room splits: its owner leaves with a
// reward, the others go on in two new rooms.
import { cents } from '../core/amounts'
import { between, chance, day, pick, shuffled, slice, type World } from '../core/world'
import { passersBy, players, regulars } from '../world/people'
import { tell, when } from './hooks'
import { byId, deny, newId, trade, type Money } from './records'
import { balanceOf, pay } from './wallets'

export interface RoomType {
  id: number
  store: number
  points: number
}

export interface Seat {
  location: number
  person: string
  at: number
}

export interface Room {
  id: number
  type: RoomType
  /** The first one is the owner's. */
  seats: Seat[]
  started_at: number
  ended_at?: number
}

export interface Exit {
  room: Room
  person: string
  at: number
  /** How often this person has left rooms of this type by now. */
  times: number
  coupons: number
  /** The notices about it that have been read. */
  read: Set<unknown>
}

/** Takes seats for somebody as their points come in. */
export interface AutoJoin {
  id: number
  person: string
  type: RoomType
  /** 0 for no limit. */
  limit: number
  joined: number
  state: 'set up' | 'running' | 'ended'
}

export const seatsInRoom = 7
const prices = [50, 100, 200, 500, 1000, 2000]

/** A dozen stores run rooms, each with some of these prices. */
export const rooms = slice((world) => ({
  types: trade(world)
    .stores.slice(0, 12)
    .flatMap(({ id: store, name }) =>
      prices
        .slice(0, 2 + Math.floor(chance(name) * 5))
        .map((points, at): RoomType => ({ id: store * 10 + at, store, points })),
    ),
  rooms: [] as Room[],
  exits: [] as Exit[],
  autos: [] as AutoJoin[],
}))

export const roomBy = (world: World, id: unknown) => byId(rooms(world).rooms, id, '房间不存在')
export const roomTypeBy = (world: World, id: unknown) => byId(rooms(world).types, id, '该类型的房间已停用')

export const sitsIn = ({ seats }: Room, person: string) => seats.some((seat) => seat.person === person)

/** What pays for seats: points earned by buying first, those of former rooms after them. Never some of both. */
export const purses = (store: number): Money[] => [`points of store ${store}`, `exit points of store ${store}`]

function start(world: World, type: RoomType, people: readonly string[]) {
  const room: Room = {
    id: rooms(world).rooms.length + 1,
    type,
    started_at: world.now(),
    seats: people.map((person, at) => ({ location: at + 1, person, at: world.now() })),
  }
  rooms(world).rooms.push(room)
  return room
}

function split(world: World, room: Room) {
  const { store, points } = room.type
  const [owner, ...others] = room.seats
  const { exits } = rooms(world)
  room.ended_at = world.now()
  const [second, third, ...rest] = others.map(({ person }) => person)
  start(world, room.type, [second!, ...rest.slice(0, 2)])
  start(world, room.type, [third!, ...rest.slice(2)])

  const { person } = owner!
  const reason = { cause: `room ${room.id} split`, title: '爆单房出局重组', note: codeOfRoom(room) }
  const coupons = cents(points / 10)
  pay(world, person, `exit points of store ${store}`, points * 2, reason)
  pay(world, person, 'exchange coupons', coupons, reason)
  pay(world, person, 'exchange points', cents(points / 20), reason)
  const times = 1 + exits.filter((exit) => exit.person === person && exit.room.type === room.type).length
  exits.push({ room, person, at: world.now(), times, coupons, read: new Set() })
}

/** The number that people read. */
export const codeOfRoom = ({ id }: Room) => `BD${100_000 + id}`

/** Takes the next free seat of a type, in a new room if there is none. */
export function takeSeat(world: World, person: string, type: RoomType) {
  const purse = purses(type.store).find((money) => balanceOf(world, person, money) >= type.points)
  if (!purse) throw deny('您的消费积分不足，无法加入队伍')
  const open = rooms(world).rooms.find((room) => room.type === type && !room.ended_at && !sitsIn(room, person))
  const room = open ?? start(world, type, [person])
  pay(world, person, purse, -type.points, {
    cause: `seat ${newId(world)}`,
    title: open ? '加入爆单房' : '创建爆单房',
    note: codeOfRoom(room),
  })
  if (!open) return room
  open.seats.push({ location: open.seats.length + 1, person, at: world.now() })
  if (open.seats.length === seatsInRoom) split(world, open)
  return open
}

/** Others come in one by one, so that whoever waits in a room sees it fill up. */
export function fillUp(world: World, room: Room) {
  const seed = `${room.id} ${world.now()}`
  world.plan(world.now() + between(20_000, 90_000, seed), () => {
    if (room.ended_at) return
    const guests = passersBy(world).filter(({ user_code }) => !sitsIn(room, user_code))
    const { user_code } = pick(guests, seed)
    gather(world, user_code, room.type)
    tell('seated', world, takeSeat(world, user_code, room.type))
    fillUp(world, room)
  })
}

export const autoJoinOf = (world: World, person: string, store: number) =>
  rooms(world).autos.find((auto) => auto.person === person && auto.type.store === store)

/** Takes one seat each time that there are enough points. */
export function joinByItself(world: World, auto: AutoJoin | undefined) {
  if (
    auto?.state !== 'running' ||
    !purses(auto.type.store).some((money) => balanceOf(world, auto.person, money) >= auto.type.points)
  )
    return
  fillUp(world, takeSeat(world, auto.person, auto.type))
  auto.joined += 1
  if (auto.joined === auto.limit) auto.state = 'ended'
}
// Planned, since the hook that books the order's points may run after this one.
when('finished', (world, order) =>
  world.plan(world.now(), () => joinByItself(world, autoJoinOf(world, order.buyer, order.store))),
)

/** People of the sample world have bought enough before they take a seat. */
const gather = (world: World, person: string, { store, points }: RoomType) =>
  pay(world, person, `points of store ${store}`, points, {
    cause: `seat points ${newId(world)}`,
    title: `店铺活动赠送${points}积分`,
  })

when('opened', (world) => {
  const ready = players.map(({ user_code }) => user_code)
  const people = regulars(world).map(({ user_code }) => user_code)
  const others = people.filter((code) => !ready.includes(code))
  for (const person of ready) {
    for (const { id } of trade(world).stores.slice(0, 12)) {
      const amount = Math.round(between(0, 16, `${person}${id}`)) * 25
      world.plan(world.now() - 60 * day, () =>
        pay(world, person, `points of store ${id}`, amount, { cause: 'opening', title: `开店庆典赠送${amount}积分` }),
      )
    }
  }
  // One seat of the first room is left, and all ready accounts sit in it. The ready buyer has left another one with a reward.
  const crowds = [
    [others[0]!, ...ready, others[1]!],
    [ready[0]!, ...others.slice(4, 12)],
  ]
  rooms(world).types.forEach((type, at) => {
    const comers =
      crowds[at] ??
      shuffled(people, (person) => `${person} sits in ${type.id}`).slice(0, Math.floor(chance(`${type.id}`) * 12))
    comers.forEach((person, n) => {
      world.plan(world.now() - (at === 0 ? 50 - n : between(1, 3, `${type.id}`) * (comers.length - n)) * day, () => {
        gather(world, person, type)
        takeSeat(world, person, type)
      })
    })
  })
})
