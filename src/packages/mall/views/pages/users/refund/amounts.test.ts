import { expect, it } from 'vitest'
import { ceilingOf } from './amounts'

it.each([
  [{ total_refund_price: '100.00', postage_price: '10.00' }, 3, 3, '110.00'],
  [{ total_refund_price: '100.00', postage_price: '10.00' }, 3, 2, '73.33'],
  [{ total_refund_price: '100.00', postage_price: '10.00' }, 3, 1, '36.66'],
  [{ total_refund_price: '1330.87', postage_price: '0.00' }, 2, 1, '665.44'],
  [{ total_refund_price: '20.00', postage_price: '0.00' }, 3, 2, '13.33'],
  [{ total_refund_price: '19.99', postage_price: '0.00' }, 6, 3, '10.00'],
])('%j for %i pieces, of which %i go back: %s', (worth, all, wanted, most) => {
  expect(ceilingOf(worth, all, wanted)).toBe(most)
})
