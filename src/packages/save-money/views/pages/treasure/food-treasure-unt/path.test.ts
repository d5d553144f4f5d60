/*
 * Checks the layout of the path as plain data, without drawing a page.
 */
import { expect, test } from 'vitest'
import { heightOf, layPath } from './path'

const shops = (count: number, from = 1) =>
  Array.from({ length: count }, (_, at) => ({ id: from + at, status: 0, cate: 'personal' as const }))
/** As large as a place is drawn. */
const [width, height] = [142, 154]

// The seventh current shop finds no place and is left out. The ninth finished one stands at 396 +
// 3 × 624 = 2268.
test('shops stand from the lowest place up, six at most, and the finished ones go on below', () => {
  const path = layPath(shops(7), shops(9, 11))
  const taken = path.filter(({ shop }) => shop).sort((one, other) => one.top - other.top)
  expect(taken.map(({ shop }) => shop!.id)).toEqual([6, 5, 4, 3, 2, 1, 11, 12, 13, 14, 15, 16, 17, 18, 19])
  expect(taken.filter(({ isPlace }) => !isPlace)).toEqual([])
  expect(heightOf(path)).toBeGreaterThan(taken.at(-1)!.top + height)
})

// Two places collide only if they are too close both ways: tops of 396 and 524 are fine, being 272
// apart sideways.
test('no place lies on another', () => {
  const places = layPath([], shops(9)).filter(({ isPlace }) => isPlace)
  const covered = places.filter((one, at) =>
    places
      .slice(at + 1)
      .some((other) => Math.abs(one.top - other.top) < height && Math.abs(one.left - other.left) < width),
  )
  expect(covered).toEqual([])
})
