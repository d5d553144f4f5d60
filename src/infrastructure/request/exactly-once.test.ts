import { beforeEach, expect, test, vi } from 'vitest'
import { noAnswer, Unanswered } from './failure'
import { exactlyOnce } from './exactly-once'
import { endSession, LoginNeeded, SessionOver } from './session'

beforeEach(() => void vi.useFakeTimers())
const loggedOut = new LoginNeeded()
const down = '数据库连接失败'
/** It may have been done. */
const unknown = new Unanswered(noAnswer.message, true)

/** A server that holds a number, which the work raises unless it `fails` on its way there. What isn't `true` answers a look instead. */
function server({ fails = '', looks = [] as unknown[], lacks = false, first = false, offline = false }) {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(!offline)
  let count = 0
  const trace = vi.fn(async () => {
    const failure = looks.shift() ?? true
    if (failure !== true) throw failure
    if (fails === 'before a logout' && count) throw loggedOut
    return lacks || (first && !count) ? undefined : count
  })
  const work = async () => {
    if (fails === 'refused') throw '余额不足'
    if (fails !== 'before') count += 1
    if (fails === 'before another user') endSession()
    if (fails) throw noAnswer
    return 'reply'
  }
  return {
    trace,
    outcome: exactlyOnce(work, trace).then(
      (reply) => ({ reply }),
      (failure: unknown) => ({ failure }),
    ),
  }
}

test.each([
  ['an answer', {}, { reply: 'reply' }],
  ['a refusal', { fails: 'refused' }, { failure: '余额不足' }],
  ['an answer that got lost', { fails: 'after' }, { reply: undefined }],
  ['one after which the server is out of order', { fails: 'after', looks: [true, down, down] }, { reply: undefined }],
  [
    'a request that never arrived at a server out of order',
    { fails: 'before', looks: [true, down] },
    { failure: noAnswer },
  ],
  [
    'a server that no longer tells',
    { fails: 'after', looks: [true, ...Array<string>(20).fill(down)] },
    { failure: unknown },
  ],
  ['a user who is gone before anybody could look', { fails: 'before a logout' }, { failure: loggedOut }],
  ['a user after whom another one has come', { fails: 'before another user' }, { failure: new SessionOver() }],
  ['a request that never arrived', { fails: 'before' }, { failure: noAnswer }],
  ['a phone without any network', { fails: 'before', looks: [noAnswer], offline: true }, { failure: noAnswer }],
  ['a net that comes back late', { fails: 'after', looks: [true, noAnswer, noAnswer] }, { reply: undefined }],
  ['an answer, whatever became of the question before', { looks: [noAnswer] }, { reply: 'reply' }],
  [
    'a question that was refused once before the answer got lost',
    { fails: 'after', looks: [down] },
    { reply: undefined },
  ],
  ['one that was refused twice', { fails: 'after', looks: [down, down] }, { failure: unknown }],
  ['the first of its kind, whose answer got lost', { fails: 'after', first: true }, { reply: undefined }],
  ['a record without the field that would tell', { fails: 'after', lacks: true }, { failure: unknown }],
])('%s', async (_, how, outcome) => {
  const { outcome: result } = server(how)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await result).toEqual(outcome)
})
