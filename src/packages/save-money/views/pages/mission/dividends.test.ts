import { expect, test } from 'vitest'
import { formatDividendNum } from './dividends'

test.each([
  [12345, '1.23万'],
  [10_000, '1万'],
  [10_099, '1万'],
  [11_500, '1.15万'],
  ['29000', '2.9万'],
  [9999.5, 9999.5],
  ['0.1234567', '0.1{3}567'],
  [3.14159, '3.1{1}159'],
  [2.5, 2.5],
  [0, 0],
])('a dividend of %s reads %s', (num, text) => {
  expect(formatDividendNum(num)).toBe(text)
})
