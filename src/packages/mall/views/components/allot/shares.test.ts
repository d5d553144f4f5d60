import { expect, test } from 'vitest'
import { allotRoles, lighten, sharesOf } from './shares'

test('shares are parts of the whole, and none without a split', () => {
  const ratios = Object.fromEntries(
    allotRoles.map(({ role }) => [`${role}_ratio`, role === 'province_agent' ? '20.00' : '10.00']),
  )
  expect(sharesOf(ratios).map(({ percentage }) => percentage)).toEqual([
    '10.0',
    '10.0',
    '10.0',
    '10.0',
    '10.0',
    '10.0',
    '20.0',
    '10.0',
    '10.0',
  ])
  expect(new Set(sharesOf(undefined).map(({ percentage }) => percentage))).toEqual(new Set(['0.0']))
})

test.each([
  ['#FF6B6B', '#ff9e9e'],
  ['#008000', '#33b333'],
  ['#FFA500', '#ffd833'],
])('%s is lit as %s', (colour, lit) => {
  expect(lighten(colour)).toBe(lit)
})
