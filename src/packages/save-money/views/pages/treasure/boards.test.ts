import { expect, it } from 'vitest'
import { formatRankDuration, formatRankValue, layoutRankBoard } from './boards'

it.each([
  [{ list: ['a'], num: 5 }, ['vacant', 'a', 'vacant'], ['vacant', 'vacant']],
  [{ list: [], num: 2 }, ['vacant', 'vacant', undefined], []],
  [{ list: [] }, [undefined, undefined, undefined], []],
  [{ list: ['a', 'b', 'c', 'd'], num: 0 }, ['b', 'a', 'c'], ['d']],
])('places of %j', (board, podium, rows) => {
  expect(layoutRankBoard(board)).toEqual({ podium, rows })
})

it('values and times read as people say them', () => {
  expect([10_000, 10_001, 20_000, '12345', 0].map(formatRankValue)).toEqual([10_000, '1.00万', '2.00万', '1.23万', 0])
  expect([90_000, 5400, 86_400, 0].map(formatRankDuration)).toEqual(['1天1小时', '1.5小时', '1天0小时', '0小时'])
})
