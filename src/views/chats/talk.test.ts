import { expect, test } from 'vitest'
import type { ChatMessage } from './messages'
import { merge } from './talk'

test.each([
  ['joins what overlaps', [1, 2, 3], [3, 4, 5], [], [1, 2, 3, 4, 5]],
  ['leaves no gap', [1, 2, 3], [7, 8], [], [7, 8]],
  ['drops what was taken back', [1, 2, 3, 4], [2, 4], [], [1, 2, 4]],
  ['keeps what was said meanwhile', [1, 2, 5], [1, 2, 3], [5], [1, 2, 3, 5]],
])('loading the newest messages %s', (_, held, newest, meanwhile: number[], expected) => {
  const toMessages = (ids: number[]) => ids.map((id) => ({ id }) as ChatMessage)
  const before = new Set(held.filter((id) => !meanwhile.includes(id)))
  expect(merge(toMessages(held), before, toMessages(newest)).map(({ id }) => id)).toEqual(expected)
})
