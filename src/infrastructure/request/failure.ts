// What becomes of failures that nobody deals with: the user reads a sentence, mistakes of the app reach its makers.
import { DeviceError } from '@/platform/device/outcome'
import { topPage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { reportFrontendError } from './error-reporter'
import { SessionOver } from './session'

/** No answer came, or none of the server itself. What was to be changed may be done all the same: see `exactly-once.ts`. */
export class Unanswered {
  constructor(
    readonly message: string,
    readonly mayBeDone = false,
  ) {}
}
export const noAnswer = new Unanswered('请求失败')
/** The answer was no envelope, such as the error page of a proxy. */
export const noEnvelope = new Unanswered('系统错误')
/** The same for a request that is about to go out. From a phone without any network it never will. */
export const unansweredBy = (asks: boolean, failure = noAnswer) =>
  asks || !navigator.onLine ? failure : new Unanswered(failure.message, true)

/** The server has said nothing at all. */
export const isLost = (failure: unknown) => isUnanswered(failure) && failure !== noEnvelope
export const isUnanswered = (failure: unknown) => failure instanceof Unanswered
/** The server says no, in a sentence of its own. */
export const isRefusal = (failure: unknown): failure is string => typeof failure === 'string'
/** For `catch`: the user reads `text` in place of the server's reason. Without an answer nobody knows that it has failed. */
export const refusedAs = (text: string) => (failure: unknown) => {
  throw isUnanswered(failure) ? failure : text
}
/** Something that was tapped has failed, and not by a mistake of ours. `where` is Vue's; built apps name it by a number. */
export const isDeniedTap = (failure: unknown, where: string) =>
  isTap(where) && (isRefusal(failure) || isUnanswered(failure))
export const isTap = (where: string) => /event handler$|runtime-[56]$/.test(where)

/** A rejection is a text, an envelope or a record with `msg`. A mistake of ours says nothing that a user could read. */
export function failureText(failure: unknown): string {
  if (typeof failure === 'string') return failure
  if (failure instanceof Unanswered && failure.mayBeDone) return '没有收到答复，请先看看是否已经成功'
  const isMistake = failure instanceof Error && !(failure instanceof DeviceError)
  const { message, msg } = (isMistake ? {} : (failure ?? {})) as { message?: unknown; msg?: unknown }
  return (
    [message, msg].find((text): text is string => typeof text === 'string' && text !== '') ?? '操作失败，请稍后重试'
  )
}

const known = new Set<unknown>()

/**
 * For whoever has told the user about a failure and passes it on: `throw told(failure)`. It is not told again on its way up.
 * For a moment only: the same words may soon come from somewhere else.
 */
export function told<Failure>(failure: Failure): Failure {
  known.add(failure)
  setTimeout(() => known.delete(failure), 100)
  return failure
}

/** Tells the user, whatever else has just been said. */
export function tellFailure(failure: unknown) {
  if (failure instanceof SessionOver || known.has(failure)) return
  const text = failureText(told(failure))
  // Long reasons take longer to read.
  toast(text, { ms: text.length < 20 ? 2000 : text.length < 40 ? 4000 : 6000 })
}

/** For what a page asks by itself: whoever reads why their tap was refused isn't told what else is. */
export function tellAside(failure: unknown) {
  if (!topPage()?.life.isRenewing()) tellFailure(failure)
}

/**
 * What a page can do without: when it fails, everything stays as it was and nobody is told.
 *
 *     quietly(getCountsApi(), ({ data }) => { counts.value = data })
 */
export const quietly = <Result>(work: Promise<Result>, use?: (result: Result) => unknown) =>
  void work.then(use).catch(() => {})

const reported = new Set<string>()

/** A mistake of the app: to the log, and once to the operators. */
export function logMistake(where: string, error: Error) {
  console.error(where, error)
  if (reported.has(String(error))) return
  reported.add(String(error))
  reportFrontendError(1, error)
}
