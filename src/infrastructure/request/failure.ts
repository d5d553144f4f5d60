// What to say about a failed request: its rejection is a text, an envelope or a record with `msg`.
import { notice, toast } from '@/platform/ui'
import { SessionOver } from './session'

export function failureText(failure: unknown): string {
  if (typeof failure === 'string') return failure
  const { message, msg } = (failure ?? {}) as { message?: unknown, msg?: unknown }
  return [message, msg].find((text): text is string => typeof text === 'string' && text !== '') ?? '操作失败，请稍后重试'
}

/** Tells the user, unless the client has done so just now. */
export function tellFailure(failure: unknown) {
  if (failure instanceof SessionOver) return
  if (notice.kind !== 'toast') toast(failureText(failure))
}
