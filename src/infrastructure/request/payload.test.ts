import { deflateRawSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { readMallPayload } from './payload'

const pack = (text: string) => deflateRawSync(text).toString('base64url')
const padded = (text: string) => text.padEnd(Math.ceil(text.length / 4) * 4, '=')

const order = { shop: '老街茶铺', price: '12.5', notes: ['少糖', '???>>>~~~'] }
const json = JSON.stringify(order)

test.each([
  ['a record', pack(json), order],
  ['padded text', padded(pack(json)), order],
  ['text that is no JSON', pack('本店今日休息'), '本店今日休息'],
  ['text with escapes, which stays text', encodeURIComponent(padded(pack(json))), json],
  ['no payload at all', '%E4%BD', '%E4%BD'],
])('reads %s', (_, text, data) => {
  expect(readMallPayload(text)).toEqual(data)
})
