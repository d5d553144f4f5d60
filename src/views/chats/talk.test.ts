import { expect, test } from 'vitest'
import { wait } from '@/platform/wait'
import type { ChatMessage } from './messages'
import { merge, useTalk } from './talk'

test.each([
  ['joins what overlaps', [1, 2, 3], [3, 4, 5], [], [1, 2, 3, 4, 5]],
  ['leaves no gap', [1, 2, 3], [7, 8], [], [7, 8]],
  ['drops what was taken back', [1, 2, 3, 4], [2, 4], [], [1, 2, 4]],
  ['keeps what was said meanwhile', [1, 2, 5], [1, 2, 3], [5], [1, 2, 3, 5]],
  ['leaves no gap behind what was held at a failure', [1, 2, 7, 8], [8, 9], [], [8, 9], [1, 2]],
  ['joins what reaches back over that', [1, 2, 4], [2, 3, 4], [], [1, 2, 3, 4], [1, 2]],
])('loading the newest messages %s', (_, held, newest, meanwhile: number[], expected, cutOff?: number[]) => {
  const toMessages = (ids: number[]) => ids.map((id) => ({ id }) as ChatMessage)
  const before = new Set(held.filter((id) => !meanwhile.includes(id)))
  const merged = merge(toMessages(held), before, toMessages(newest), cutOff && new Set(cutOff))
  expect(merged.map(({ id }) => id)).toEqual(expected)
})

test.each([
  ['before', 'joined', [4, 5, 6], [1, 2, 3, 4, 5, 6]],
  ['after', 'joined', [4, 5, 6], [1, 2, 3, 4, 5, 6]],
  ['before', 'cut off', [8, 9], [8, 9]],
  ['after', 'cut off', [8, 9], [8, 9]],
])('older messages that come %s the newest ones stand in their place, or nowhere: %s', async (when, _, newest, all) => {
  const answers = [[4, 5], [1, 2, 3], newest].map((ids) => ids.map((id) => ({ id }) as ChatMessage))
  const { messages, catchUp, loadOlder } = useTalk(async (last) => {
    const answer = answers.shift()!
    await wait((last === '') === (when === 'before') ? 5 : 0)
    return answer
  })
  await catchUp()
  await Promise.all([loadOlder(), catchUp()])
  expect(messages.value.map(({ id }) => id)).toEqual(all)
})
