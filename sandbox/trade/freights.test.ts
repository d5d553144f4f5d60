import { expect, test } from 'vitest'
import { flatFreight, freightPrice, reaches } from './freights'
import type { Freight } from './records'

const region = (...city_id: number[]) => ({ city_id, city_name: [] })
const rate = (first: number, first_price: number, next: number, continue_price: number) => ({
  first,
  first_price,
  continue: next,
  continue_price,
})
const guangdong = [44, 4403]
const beijing = [11]

const template: Freight = {
  ...flatFreight(9, '分区', '', 0),
  region: [
    { ...region(), ...rate(1, 10, 2, 3) },
    { ...region(44), ...rate(2, 6, 1, 1.5) },
  ],
  appoint: 1,
  free: [{ ...region(4403), number: 3, price: 100 }],
}

test.each<[what: string, place: number[], pieces: number, amount: number, price: number, changes?: Partial<Freight>]>([
  ['the default', beijing, 1, 500, 10],
  ['begun steps count whole', beijing, 4, 500, 16],
  ['a region of its own', guangdong, 4, 99, 9],
  ['free from so many pieces and so much money on', guangdong, 3, 100, 0],
  ['too few pieces', guangdong, 2, 100, 6],
  ['free regions that are switched off', guangdong, 3, 100, 7.5, { appoint: 0 }],
  ['by weight', beijing, 9, 0, 13, { type: 1 }],
])('freight: %s', (_, place, pieces, amount, price, changes) => {
  expect(freightPrice({ ...template, ...changes }, { place, pieces, amount, weight: 2.5, volume: 0 })).toBe(price)
})

test.each<[undelivery: 0 | 1 | 2, places: boolean[]]>([
  [0, [true, true]],
  [1, [true, false]],
  [2, [true, false]],
])('undelivery %i: where goods are sent', (undelivery, expected) => {
  expect(
    [guangdong, beijing].map((place) => reaches({ ...template, undelivery, undelives: region(11) }, place)),
  ).toEqual(expected)
})
