/*
 * Types whole rows of keys into pressKey, one after the other, and compares the text that is left.
 */
import { expect, test } from 'vitest'
import { pressKey, type KeyRules } from './key-board'

test.each<[keys: string, text: string, rules?: KeyRules]>([
  ['05', '0.5'],
  ['0567', '0.56'],
  ['.5', '0.5'],
  ['1..', '1.'],
  ['0<7', '0'],
  ['0<.7', '0.7'],
  ['12.345', '12.34'],
  ['1234567', '123456', { maxLength: 6 }],
  ['1234567890123', '1234567890', { maxLength: 12 }],
  ['000.000', '000000', { number: true, maxLength: 6 }],
])('%s gives %s', (keys, text, rules) => {
  // "0<7" becomes "0.", then "0", and stays so, as no digit may follow a leading 0.
  expect([...keys].reduce((typed, key) => pressKey(typed, key === '<' ? 'delete' : key, rules), '')).toBe(text)
})
