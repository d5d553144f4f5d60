import { expect, test } from 'vitest'
import { hoursText, scoreOf } from './facts'

test.each<[string, [string, string][], string]>([
  [
    'each opening once',
    [
      ['09:00', '12:00'],
      ['09:00', '12:00'],
      ['14:00', '18:00'],
    ],
    '09:00-12:00,14:00-18:00',
  ],
  [
    'as far as there is room',
    [
      ['06:00', '08:00'],
      ['09:00', '12:00'],
      ['14:00', '18:00'],
    ],
    '06:00-08:00,09:00-12:00...',
  ],
  ['unknown', [], '--'],
])('opening hours: %s', (_, time, text) => {
  expect(hoursText([{ time }])).toBe(text)
})

test('three ratings make whole stars', () => {
  expect([scoreOf({ postage_score: '4.2', product_score: 4.8, service_score: '4.5' }), scoreOf({})]).toEqual([5, 0])
})
