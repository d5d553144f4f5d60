import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { formatTickets, isClosed } from './lottery'

test.each([
  ['2027-01-01 12:00:00', 20, true],
  ['2027-01-01 12:00:00', 19, false],
  ['2027-01-01 12:00:01', 20, false],
  ['', 20, false],
  ['--', 20, false],
])('a round until %s with %i of 20 people: closed is %s', (end_time, bet_num, closed) => {
  expect(isClosed({ end_time, bet_num, part_num: 20 }, dayjs('2027-01-01 12:00:00'))).toBe(closed)
})

test.each([
  [10000, '10000.00'],
  [20000, '2.00w'],
  ['3.5', '3.50'],
])('%s coupons read %s', (value, text) => expect(formatTickets(value)).toBe(text))
