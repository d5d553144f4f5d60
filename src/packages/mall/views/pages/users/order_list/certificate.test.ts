import { expect, it } from 'vitest'
import { wrapCertificateText, wrapHash } from './certificate'

it.each([
  ['', []],
  ['证'.repeat(19), ['证'.repeat(19)]],
  ['证'.repeat(25), ['证'.repeat(19), '证'.repeat(6)]],
  ['证'.repeat(38), ['证'.repeat(19), '证'.repeat(19)]],
  ['证'.repeat(39), ['证'.repeat(19), `${'证'.repeat(18)}...`]],
  ['a'.repeat(38), ['a'.repeat(38)]],
  [`${'证'.repeat(10)}${'a'.repeat(20)}`, [`${'证'.repeat(10)}${'a'.repeat(18)}`, 'aa']],
])('goods on a certificate: "%s"', (text, lines) => {
  expect(wrapCertificateText(text)).toEqual(lines)
})

it.each([
  [32, [32]],
  [64, [33, 31]],
  [66, [33, 33]],
])('a hash of %i characters', (length, lines) => {
  expect(wrapHash('f'.repeat(length)).map((line) => line.length)).toEqual(lines)
})
