import { expect, test } from 'vitest'
import { computeTaskPayment, computeTopUpPayment } from './amounts'

test.each([
  ['7', '0.3', 6, '2.22'],
  ['1', '0.19', 5, '0.20'],
  ['1', '0.19', 4, '0.19'],
  ['1', '0.9999', 0, '1.00'],
  ['10', '1', 10, '11.00'],
  ['20000', '5000', 10, '110000000.00'],
  ['', '5', 10, ''],
  ['5', '', 10, ''],
])('%s places at %s with %s % cost "%s"', (quantity, price, fee, amount) => {
  expect(computeTaskPayment(quantity, price, fee)).toBe(amount)
})

test.each([
  ['add', '10', { unit_price: '1.5', remaining_num: 3 }, 6, '15.90'],
  ['add', '1', { unit_price: '0.39', remaining_num: 3 }, 2.5, '0.40'],
  ['raise', '1.05', { unit_price: '1', remaining_num: 20 }, 5, '1.05'],
  ['raise', '1', { unit_price: '1', remaining_num: 20 }, 5, ''],
  ['raise', '', { unit_price: '1', remaining_num: 20 }, 5, ''],
] as const)('to %s %s to %o costs more', (kind, value, task, fee, amount) => {
  expect(computeTopUpPayment[kind](value, task, fee)).toBe(amount)
})
