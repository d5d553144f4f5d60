import { expect, test } from 'vitest'
import { press, sortText, type Figure, type Sorting } from './sorting'

test.each<[string, Figure[], string]>([
  ['once: upwards', ['pay_price'], 'pay_price ASC'],
  ['twice: downwards', ['pay_price', 'pay_price'], 'pay_price DESC'],
  ['three times: no more', ['pay_price', 'pay_price', 'pay_price'], ''],
  ['another one begins anew', ['pay_count', 'pay_count', 'spread_count'], 'spread_count ASC'],
  ['the first one, which is marked already', ['spread_count'], 'spread_count ASC'],
])('tapped %s', (_, taps, sort) => {
  expect(sortText(taps.reduce<Sorting>(press, { by: 'spread_count', way: 0 }))).toBe(sort)
})
