// Red packets: one record with all its rules. Who is near enough sees them on the map, wherever that is.
import type { PacketKind } from '@/api/earning/packet'
import type { ReceiveRange } from '@/api/earning/shared'
import { cents } from '../../core/amounts'
import { chance, counter, day, hour, minute, slice, type World } from '../../core/world'
import { productsForSale } from '../../trade/products'
import { trade, type Product } from '../../trade/records'
import { pay } from '../../trade/wallets'
import { districtAt } from '../../world/districts'
import { buyer, codeOf, passersBy, personBy, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { metres, type Point } from '../../world/places'
import { regionPath } from '../../world/regions'
import { coinsOf, giveCoins, openingCoins } from './coins'
import { samplePackets, type SamplePacket } from './sample-packets'
import { ageText, isAged } from './tasks/record'

export interface Packet {
  id: number
  kind: PacketKind
  /** `user_code`, as for all people here. */
  sender: string
  /** Yuan in all, for so many people. */
  price: number
  num: number
  rule: ReceiveRange
  /** HTML when it carries a product. */
  text: string
  pictures: string[]
  link: { title: string; url: string }
  /** Goods of the mall. */
  product?: number
  /** Where it was sent; those of the sample world lie wherever somebody looks. */
  place?: Point
  /** In milliseconds; nobody sees a packet before it is paid. */
  published?: number
  /** What was left went back to the sender. */
  closed: boolean
  /** The first one first. */
  draws: { person: string; at: number }[]
  /** `user_code`s of whom it pleases, and of who has thanked the sender with coins. */
  likes: Set<string>
  rewards: Set<string>
}

const lasts = 7 * day

/** What thanking its sender costs. */
export const rewardCoins = 5

/** The least for each piece, in yuan. */
export const leastPrices = { member_rain_price: 0.02, member_price: 0.05, user_price: 0.1 }
export const leastRain = 1000

/** For everybody the same, whole cents. */
export const shareOf = ({ price, num }: Packet) => Math.floor((price / num) * 100 + 1e-6) / 100
export const leftIn = ({ num, draws, closed }: Packet) => (closed ? 0 : num - draws.length)
/** Packets of members have a place on the map, the others float above it. */
export const isPlaced = (world: World, { kind, sender }: Packet) =>
  kind !== 2 && (personBy(world, 'user_code', sender)?.member_level ?? 0) > 0

export const describe = ({ about, pictures }: Product) =>
  [...about.map((text) => `<p>${text}</p>`), ...pictures.slice(0, 3).map((one) => `<img src="${one}">`)].join('')

function stored(world: World, sample: SamplePacket, id: number): Packet {
  const sender = codeOf(sample.sender)
  const published = world.now() - sample.hoursAgo * hour
  const product =
    sample.goods === undefined
      ? undefined
      : productsForSale(world).find(({ store }) =>
          trade(world).stores.some((one) => one.id === store && one.owner === sender),
        )
  const others = passersBy(world)
    .map(({ user_code }) => user_code)
    .filter((code) => code !== sender)
  // Ready accounts find them unopened. However many people there are, half of what isn't over is left.
  const takers = sample.over
    ? others.slice(0, sample.num - (sample.opened ? 1 : 0))
    : others.filter((code) => chance(`${code} opens ${id}`) < 0.4).slice(0, sample.num / 2)
  const draws = [...(sample.opened ? [buyer.user_code] : []), ...takers].map((person) => ({
    person,
    at: published + (world.now() - published) * chance(`${person} draws ${id}`),
  }))
  return {
    id,
    kind: product ? 4 : 1,
    sender,
    price: sample.price,
    num: sample.num,
    rule: sample.rule ?? {},
    product: product?.id,
    text: sample.text || (product ? describe(product) : ''),
    pictures: (sample.pictures ?? []).map((name) => picture(`scenes/${name}.svg`)),
    link: { title: sample.link?.[0] ?? '', url: sample.link?.[1] ?? '' },
    published,
    closed: Boolean(sample.over),
    draws: draws.sort((one, other) => one.at - other.at),
    likes: new Set(others.filter((code) => chance(`${code} likes packet ${id}`) < 0.3)),
    rewards: new Set(),
  }
}

/** The newest first. */
export const packets = slice(
  (world): Packet[] => samplePackets.map((sample, at, { length }) => stored(world, sample, 300 + length - at)),
  endSamples,
)

export const nextId = counter((world) => packets(world)[0]!.id)

export const published = (world: World) => packets(world).filter((packet) => packet.published !== undefined)

// Who may open one

/** Where people have last looked at the map, by `user_code`. */
export const whereabouts = slice(() => new Map<string, Point>())
const placeOf = (world: World, { user_code, longitude, latitude }: Person): Point =>
  whereabouts(world).get(user_code) ?? [longitude, latitude]

function isInRange(world: World, { rule: { range_type, range_value = '' }, place }: Packet, person: Person) {
  const here = placeOf(world, person)
  if (!range_type) return true
  if (range_type === 3) return !place || metres(place, here) <= Number(range_value) * 1000
  return regionPath(['广东省', '深圳市', districtAt(here)]).some(({ id }) => String(id) === range_value)
}

/** Why a packet isn't meant for this person. Empty when it is. */
export function exclusion(world: World, packet: Packet, person: Person) {
  const { gender, age } = packet.rule
  if (gender && person.gender !== gender) return gender === 1 ? '该红包仅限男性领取' : '该红包仅限女性领取'
  if (!isAged(world, person.birthday, age)) return `该红包仅限${ageText(age)}的用户领取`
  return isInRange(world, packet, person) ? '' : '你不在该红包的领取范围内'
}

/** Why this person can't open it now. Empty when they can. */
function refusalOf(world: World, packet: Packet, person: Person) {
  if (packet.sender === person.user_code) return '不能领取自己的红包'
  if (packet.draws.some((draw) => draw.person === person.user_code)) return '你已领取过该红包'
  if (!leftIn(packet)) return '手慢了，红包已派发完'
  if (coinsOf(world, person.user_code) < openingCoins) return '账户金币不足，无法领取红包'
  return exclusion(world, packet, person)
}

// Its life

/** What nobody has taken goes back. */
function close(world: World, packet: Packet) {
  if (packet.closed) return
  packet.closed = true
  const left = cents(packet.price - shareOf(packet) * packet.draws.length)
  pay(world, packet.sender, 'yuan', left, { cause: `packet ${packet.id} over`, title: '红包未领完退回' })
}

function endSamples(world: World): void {
  for (const packet of packets(world)) end(world, packet)
}

/** Those of the sample world last as long as others. Passers-by send the same again, so that there are always some to find. */
function end(world: World, packet: Packet) {
  if (packet.closed) return
  world.plan(packet.published! + lasts, () => {
    close(world, packet)
    if (!passersBy(world).some(({ user_code }) => user_code === packet.sender)) return
    const next = {
      ...packet,
      id: nextId(world),
      closed: false,
      draws: [],
      likes: new Set<string>(),
      rewards: new Set<string>(),
    }
    packets(world).unshift(next)
    publish(world, next)
    end(world, next)
  })
}

/** Opens a packet for somebody. Returns the reason when that fails. */
export function draw(world: World, packet: Packet, person: Person) {
  const refusal = refusalOf(world, packet, person)
  if (refusal) return refusal
  const { user_code } = person
  giveCoins(world, user_code, -openingCoins, '领取红包')
  pay(world, user_code, 'exchange coupons', shareOf(packet), { cause: `packet ${packet.id} opened`, title: '领取红包' })
  packet.draws.push({ person: user_code, at: world.now() })
  if (!leftIn(packet)) close(world, packet)
  return ''
}

/** It has been paid. People near by find it in the course of the next minutes, but leave some. */
export function publish(world: World, packet: Packet) {
  packet.published = world.now()
  world.plan(packet.published + lasts, () => close(world, packet))
  passersBy(world)
    .filter(({ user_code }) => chance(`${user_code} finds ${packet.id}`) < 0.3)
    .forEach((person, at) => {
      world.plan(packet.published! + (at + 2) * minute, () => {
        if (leftIn(packet) > packet.num / 2) draw(world, packet, person)
      })
    })
}
