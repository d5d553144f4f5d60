// What lies on and over the earning map, and where. Real distances decide what is near; neighbours that would cover each other are moved apart.
import type { MapPacket, MapPostStation, NearbyFriend } from '@/api/earning/home'
import { roundPicture } from '@/infrastructure/utils/images'
import type { MapMarker } from '@/views/map/markers'
import { distance, toPlace, type Place } from '@/views/map/places'

/** How far the user can reach, in metres. */
export const reach = 600

export type MapItem = MapMarker &
  ({ kind: 'packet'; of: MapPacket } | { kind: 'station'; of: MapPostStation } | { kind: 'friend'; of: NearbyFriend })

export const near = <Item extends { location?: string }>(items: readonly Item[] | undefined, centre: Place) =>
  (items ?? []).filter(({ location }) => location && distance(centre, toPlace(location)) <= reach)

const mostPackets = 5
/** By the sender's grade. */
const pins: Record<number, string> = { 3: '#FFB020', 2: '#9AA9BD' }

/** Packets of members, and post stations. */
export function buildPacketMarkers(packets: readonly MapPacket[], stations: readonly MapPostStation[]): MapItem[] {
  const taken = new Set<string>()
  let repeats = 0
  const senders = packets.slice(0, mostPackets).map((packet): MapItem => {
    const { longitude, latitude } = toPlace(packet.location!)
    if (taken.has(packet.location!)) repeats += 1
    const aside = taken.has(packet.location!) ? 0.0006 * repeats : 0
    taken.add(packet.location!)
    return {
      kind: 'packet',
      of: packet,
      longitude: longitude - aside,
      latitude,
      name: `${packet.nickname}的红包`,
      picture: roundPicture(packet.avatar),
      size: 28,
      pin: pins[packet.member_level ?? 0] ?? '#E58A4E',
    }
  })
  return [
    ...senders,
    ...stations.map((station): MapItem => ({
      kind: 'station',
      of: station,
      ...toPlace(station.location),
      name: `${station.name}的驿站`,
      picture: roundPicture(station.logo),
      size: 42,
    })),
  ]
}

/** A member's packet is a pin and a picture, so it counts twice. */
export const isCrowded = (markers: readonly MapItem[]) =>
  markers.reduce((sum, { kind }) => sum + (kind === 'packet' ? 2 : 1), 0) >= 20

const step = 0.0009
/** Where the first ones stand in line, by their position in the list: rows of four, three and three. */
const rows = [
  { from: 0, to: 4 },
  { from: 4, to: 7 },
  { from: 7, to: 10 },
]

/** People who are about where the first one is, or north or east of them, line up west of that place. */
export function friendMarkers(friends: readonly NearbyFriend[]): MapItem[] {
  if (!friends[0]) return []
  const first = toPlace(friends[0].location)
  const lined = [0, 0, 0]
  return friends.map((friend, at): MapItem => {
    const place = toPlace(friend.location)
    const row = rows.findIndex(({ from, to }) => at >= from && at < to)
    const isClose = first.longitude - place.longitude < step && first.latitude - place.latitude < step
    if (row >= 0 && isClose) {
      lined[row]! += 1
      Object.assign(place, { longitude: first.longitude - step * lined[row]!, latitude: first.latitude - step * row })
    }
    return {
      kind: 'friend',
      of: friend,
      ...place,
      name: '附近的人',
      picture: roundPicture(friend.avatar),
      size: 32,
      plays: Boolean(friend.video_id),
    }
  })
}

/** A place over the map, counted from its middle on a screen 375 wide. */
export interface Spot {
  x: number
  y: number
}

const spread = 160
/** The controls lie along the right edge. */
const rightmost = 96

function anySpot(): Spot {
  const angle = Math.random() * 2 * Math.PI
  const far = Math.random() * spread
  return { x: Math.min(rightmost, far * Math.cos(angle)), y: far * Math.sin(angle) }
}

/** Chance decides, but of some places each takes the one that is farthest from the others. */
export function scatterMapIcons(count: number) {
  const spots: Spot[] = []
  const room = (spot: Spot) => Math.min(...spots.map(({ x, y }) => Math.hypot(x - spot.x, y - spot.y)))
  for (let n = 0; n < count; n++) {
    const tries = Array.from({ length: 12 }, anySpot)
    spots.push(tries.reduce((best, spot) => (room(spot) > room(best) ? spot : best)))
  }
  return spots
}
