import { expect, test } from 'vitest'
import { heightOf, layPath } from './path'

const shops = (count: number, from = 1) => Array.from({ length: count }, (_, at) => ({ id: from + at, status: 0, cate: 'personal' as const }))
const places = (...lists: Parameters<typeof layPath>) => layPath(...lists).flatMap(({ shop, top, left }) => shop ? [[shop.id, top, left]] : [])

test('shops stand from the lowest place up, six at most, and the finished ones go on below', () => {
  expect(places(shops(3), [])).toEqual([[3, 524, 354], [2, 664, 86], [1, 842, 420]])
  expect(places(shops(7), []).map(([id]) => id)).toEqual([6, 5, 4, 3, 2, 1])
  expect(places([], shops(5))).toEqual([[1, 1020, 82], [2, 1148, 354], [3, 1288, 86], [4, 1466, 420], [5, 1644, 82]])
  expect(heightOf(layPath([], []))).toBe(1032)
})
