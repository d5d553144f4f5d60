import { expect, test } from 'vitest'
import { creditLeft, figure } from './figures'

test.each([
  [undefined, '0'],
  ['', '0'],
  [0, '0'],
  ['0.00', '0.00'],
  ['9999.99', '9999.99'],
  [10_000, '1万'],
  ['12345.67', '1.23万'],
  [11_500, '1.15万'],
  [99_999_999, '9999.99万'],
  [100_000_000, '1亿'],
  [123_456_789, '1.23亿'],
])('%s reads %s', (value, text) => expect(String(figure({ value }, 'value'))).toBe(text))

test.each([
  [0, 50, '0'],
  [30_000, 5000, '2.5万'],
  ['100.10', '0.20', '99.90'],
  [100, 100, '0'],
  [undefined, undefined, '0'],
])('a line of %s with %s in use leaves %s', (line, used, text) =>
  expect(String(creditLeft({ total_expend_limit: line, expend_limit: used }))).toBe(text),
)
