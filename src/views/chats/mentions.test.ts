import { expect, test } from 'vitest'
import type { Draft } from '@/store/modules/typed'
import { afterTyping, callsSomebody, codesIn, withMention } from './mentions'

const people = [
  { name: 'Tom', code: 'A1' },
  { name: 'Ann', code: 'A2' },
  { name: 'Bob', code: 'A3' },
]
const toTom = withMention({ text: '@', mentions: [] }, people[0]!)
const toAll = people.reduce<Draft>(withMention, { text: '@', mentions: [] })

test.each([
  ['the last blank', toTom, '@Tom ', 5, '  ', []],
  ['the last letter', toTom, '@To  ', 3, '  ', []],
  ['the first letter', toTom, '@om  ', 1, '@om  ', []],
  ['the blank behind the last of three', toAll, '@Tom  @Ann  @Bob ', 17, '@Tom  @Ann    ', ['A1', 'A2']],
  ['nothing, but adds a word', toTom, '@Tom  你好', 8, '@Tom  你好', ['A1']],
])('who deletes %s', (_, before, typed, cursor, text, codes) => {
  const draft = afterTyping(before, typed, cursor)
  expect({ text: draft.text, codes: codesIn(draft) }).toEqual({ text, codes })
})

test('an "@" at the end calls somebody when it is typed, not when it is left over', () => {
  expect(callsSomebody('去吗', '去吗@')).toBe(true)
  expect(callsSomebody('去吗@T', '去吗@')).toBe(false)
})
