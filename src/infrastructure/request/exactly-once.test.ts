import { beforeEach, expect, test, vi } from 'vitest'
import { noAnswer } from './failure'
import { exactlyOnce } from './exactly-once'
import { LoginNeeded } from './session'

beforeEach(() => void vi.useFakeTimers())
const loggedOut = new LoginNeeded()

/** A server that holds a number, which the work raises unless it `fails` on its way there. */
function server({ fails = '', reachable = [] as boolean[] }) {
  let count = 0
  const trace = vi.fn(async () => {
    if (reachable.shift() === false) throw noAnswer
    if (fails === 'after all' && count) throw '没有可退的商品'
    if (fails === 'before a logout' && count) throw loggedOut
    return count
  })
  const work = async () => {
    if (fails === 'refused') throw '余额不足'
    if (fails !== 'before') count += 1
    if (fails) throw noAnswer
    return 'reply'
  }
  return { trace, outcome: exactlyOnce(work, trace).then((reply) => ({ reply }), (failure: unknown) => ({ failure })) }
}

test.each([
  ['an answer', {}, { reply: 'reply' }],
  ['a refusal', { fails: 'refused' }, { failure: '余额不足' }],
  ['an answer that got lost', { fails: 'after' }, { reply: undefined }],
  ['one after which nothing is left to look at', { fails: 'after all' }, { reply: undefined }],
  ['a user who is gone before anybody could look', { fails: 'before a logout' }, { failure: loggedOut }],
  ['a request that never arrived', { fails: 'before' }, { failure: noAnswer }],
  ['a net that comes back late', { fails: 'after', reachable: [true, false, false] }, { reply: undefined }],
  ['no net at all: nothing is sent', { fails: 'after', reachable: [false] }, { failure: noAnswer }],
])('%s', async (_, how, outcome) => {
  const { outcome: result } = server(how)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await result).toEqual(outcome)
})
