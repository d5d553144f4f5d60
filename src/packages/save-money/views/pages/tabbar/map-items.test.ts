import { expect, test } from 'vitest'
import type { MapPacket, NearbyFriend } from '@/api/earning/home'
import { buildPacketMarkers, friendMarkers, near } from './map-items'

const place = (east: number, north = 0) => `${(114.06 + east).toFixed(4)},${(22.54 + north).toFixed(4)}`
const packet = (rpk_id: number, location: string): MapPacket => ({
  rpk_id,
  user_id: rpk_id,
  avatar: '/a.png',
  nickname: '',
  location,
})
const friend = (id: number, location: string): NearbyFriend => ({ id, avatar: '/a.png', location })
/** Ten-thousandths of a degree from the middle. */
const from = (longitude: number) => Math.round((longitude - 114.06) * 10_000)

test('only what lies within 600 m is near', () => {
  const north = (metres: number) => `114.06,${22.54 + metres / 111_194.93}`
  expect(near([packet(1, north(599.9)), packet(2, north(600.1))], { longitude: 114.06, latitude: 22.54 })).toHaveLength(
    1,
  )
})

test('packets at one place are moved apart, and five are shown', () => {
  const markers = buildPacketMarkers(
    [1, 2, 3, 4, 5, 6].map((id) => packet(id, place(id > 3 ? id / 1000 : 0))),
    [],
  )
  expect(markers.map(({ longitude }) => from(longitude))).toEqual([0, -6, -12, 40, 50])
})

test('people at one place line up, the others stay where they are', () => {
  const people = [place(0), place(0.002), place(-0.002), ...Array.from({ length: 8 }, () => place(0))]
  const markers = friendMarkers(people.map((location, id) => friend(id, location)))
  expect(markers.map(({ longitude }) => from(longitude))).toEqual([-9, -18, -20, -27, -9, -18, -27, -9, -18, -27, 0])
})
