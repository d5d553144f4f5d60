// What tests and curious developers can do to the sandbox from outside.
import { slice, type World } from './world'

interface Disturbance {
  /** Answered instead of the real reply: an HTTP status, or an envelope. */
  status?: number
  reply?: object
  /** The server takes its time to begin, in ms. */
  delay?: number
  /** It answers at once, but the answer takes its time on the way: it tells how things were. */
  late?: number
  /** The work is done, but the connection breaks before the answer. */
  lost?: boolean
}

/** The operations that have an answer, as the tables name them: "GET order/detail/:id". */
export const answers = slice(() => new Set<string>())

const disturbances = slice(() => new Map<string, Disturbance[]>())

/** The next call of an operation, such as "POST user/attention", fails, waits or both. */
export function disturbNext(world: World, operation: string, disturbance: Disturbance) {
  // Nobody would notice that nothing is disturbed.
  if (!answers(world).has(operation)) throw new Error(`sandbox: nobody answers ${operation}`)
  const waiting = disturbances(world)
  waiting.set(operation, [...(waiting.get(operation) ?? []), disturbance])
}

export const takeDisturbance = (world: World, operation: string) => disturbances(world).get(operation)?.shift()

/** The last calls, newest last: what did the app really send? */
export interface LoggedCall {
  operation: string
  data: unknown
}
export const callLog = slice((): LoggedCall[] => [])

export function logCall(world: World, call: LoggedCall) {
  const log = callLog(world)
  log.push(call)
  if (log.length > 500) log.splice(0, 100)
}
