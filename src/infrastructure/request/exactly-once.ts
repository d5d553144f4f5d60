// What costs or gives away something happens once, also when its answer is lost on the way and the user taps again:
//
//     await exactlyOnce(() => withdrawApi({ … }), async () => (await getWithdrawalsApi({ page: 1 })).data.count)
//
// `trace` asks the server for something that the work changes, and nothing else does just then: a number of records, a balance,
// a stock. It is asked before the work, and again when no answer has come. If the work was done, it goes on as after a success,
// without the reply that nobody has seen. As long as the server can't be asked, the user is told, and the button stays busy.
// A failure of `trace` says nothing about the work, so it asks for what can still be seen afterwards: an order, not what is left to refund.
import { toast } from '@/platform/ui'
import { isRefusal, isUnanswered } from './failure'
import { holdSession, SessionOver } from './session'

const pause = (ms: number) =>
  new Promise((resolve) => {
    setTimeout(resolve, ms)
  })
/** A slow server may still be at it when its answer is given up. */
const secondLook = 1500
const retry = 3000
/** A server that is out of order recovers. One that refuses for good does so before the next try as well, which then isn't sent. */
const mostRefusals = 10

export async function exactlyOnce<Reply>(
  work: () => Promise<Reply>,
  trace: () => Promise<unknown>,
): Promise<Reply | undefined> {
  const isSameUser = holdSession()
  async function look() {
    // What the next user has says nothing about the work.
    if (!isSameUser()) throw new SessionOver()
    return JSON.stringify(await trace())
  }
  async function lookUntilAnswered(refusals = 0): Promise<string> {
    try {
      return await look()
    } catch (failure) {
      const isRefused = isRefusal(failure) && refusals < mostRefusals
      // Whoever is logged out by now can't be told that it is done.
      if (!isUnanswered(failure) && !isRefused) throw failure
      toast('网络不稳定，正在确认是否成功…', { ms: retry })
      await pause(retry)
      return lookUntilAnswered(refusals + Number(isRefused))
    }
  }

  const before = await look()
  try {
    return await work()
  } catch (failure) {
    if (!isUnanswered(failure)) throw failure
    if ((await lookUntilAnswered()) !== before) return undefined
    await pause(secondLook)
    if ((await lookUntilAnswered()) !== before) return undefined
    throw failure
  }
}
