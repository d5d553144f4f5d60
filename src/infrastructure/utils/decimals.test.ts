import { expect, test } from 'vitest'
import { compactDecimal, formatTicketAmount } from './decimals'

test.each([
  [0.1234, '0.1234'],
  ['0.12345', '0.1{1}345'],
  [2.000123456, '2.0{5}456'],
  [0.00012345, '0.0{4}345'],
  [12, '12'],
  ['12.50', '12.50'],
  [0.00000012, '0.0{4}012'],
])('%s is written %s', (value, text) => expect(compactDecimal(value)).toBe(text))

test.each([
  [9999, '9999'],
  ['10000.00', '1万'],
  [11_500, '1.15万'],
  [12_345, '1.23万'],
  [99_999, '9.99万'],
  [123_456_789, '12345.67万'],
  [0.123456, '0.1{2}456'],
])('%s coupons read %s', (value, text) => expect(formatTicketAmount(value)).toBe(text))
