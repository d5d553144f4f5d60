// What costs or gives away something happens once, also when its answer is lost on the way and the user taps again:
//
//     await exactlyOnce(() => submitApi(form), async () => (await getApplicationsApi()).data.list.length)
//
// `trace` asks the server for something that the work changes, and nothing else does just then: a balance, a stock, a number of
// rows (not all servers count them). It is asked before the work, and again when no answer has come. If the work was done, it goes
// on as after a success, without the reply that nobody has seen. As long as the server can't be asked, the page that waits for it says
// so, and the button stays busy. Whoever has left that page sees what it has changed where they are by then.
//
// Where the app knows what `trace` would find before the work, a third argument saves the question:
//
//     await exactlyOnce(() => followApi({ id }), async () => (await isFollowedApi({ id })).data.status === 1, false)
//
// `trace` asks for what can still be seen afterwards: an order, not what is left to refund. Where it can't tell, since it fails, is
// refused or finds nothing before and after, the work goes on all the same, and an answer that gets lost is told as what it is: unknown.
import { openPages, topPage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { isRefusal, isUnanswered, logMistake, noAnswer, Unanswered } from './failure'
import { holdSession, LoginNeeded, SessionOver } from './session'

/** A slow server may still be at it when its answer is given up. */
const secondLook = 1500
const retry = 3000
const unseen = Symbol('unseen')
/** A server that is out of order recovers. One that refuses for good does so before the next try as well. */
const mostRefusals = 10

export async function exactlyOnce<Reply>(
  work: () => Promise<Reply>,
  trace: () => Promise<unknown>,
  known?: unknown,
): Promise<Reply | undefined> {
  const isSameUser = holdSession()
  const page = topPage()
  /** What the server shows, as a text, if it shows anything. */
  async function look(tries: number): Promise<string | undefined | typeof unseen> {
    // What the next user has says nothing about the work.
    if (!isSameUser()) throw new SessionOver()
    try {
      return JSON.stringify(await trace())
    } catch (failure) {
      // Whoever is logged out by now can't be told that it is done.
      if (failure instanceof SessionOver || failure instanceof LoginNeeded) throw failure
      if (failure instanceof Error) logMistake('trace', failure)
      const mayRecover = isUnanswered(failure) || (isRefusal(failure) && tries > 1)
      if (!tries || !mayRecover) return unseen
      if (topPage() === page) toast('网络不稳定，正在确认是否成功…', { ms: retry })
      await wait(retry)
      return look(isRefusal(failure) ? tries - 1 : tries)
    }
  }

  const wasOnline = navigator.onLine
  let before = known === undefined ? await look(0) : JSON.stringify(known)
  // Nothing has gone out yet, so there is time for another look.
  if (before === unseen && navigator.onLine) before = await look(0)
  try {
    return await work()
  } catch (failure) {
    // From a phone without any network nothing has gone out.
    if (!isUnanswered(failure) || (!wasOnline && !navigator.onLine)) throw failure
    const unknown = new Unanswered(noAnswer.message, true)
    for (const ms of [0, secondLook]) {
      if (before === unseen) throw unknown
      await wait(ms)
      const now = await look(mostRefusals)
      if (now === unseen) throw unknown
      if (now !== before) return undefined
    }
    throw before === undefined ? unknown : noAnswer
  } finally {
    if (page && isSameUser() && !openPages().includes(page)) topPage()?.life.renew()
  }
}

/** For work that leaves no trace, such as a new password: without an answer the user reads what to do about it. */
export const orUnsure = <Reply>(work: Promise<Reply>, advice: string) =>
  work.catch((failure: unknown) => {
    throw failure instanceof Unanswered && failure.mayBeDone ? advice : failure
  })
