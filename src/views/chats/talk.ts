// What a page holds of a talk: the newest messages once its connection is there, older ones as somebody reads further up.
import { reactive, shallowRef } from 'vue'
import { isRefusal } from '@/infrastructure/request/failure'
import { onRenewal } from '@/platform/pages'
import type { ChatMessage } from './messages'

/** `ask` gives the messages before the one with this id, and the newest ones without it. */
export function useTalk<Message extends ChatMessage>(ask: (last_msg_id: number | '') => Promise<Message[]>) {
  const messages = shallowRef<Message[]>([])
  /** How the first ones are coming, as `<list-foot>` shows it. Who sends something once they are there puts that into `next`. */
  const first = reactive({
    loading: true,
    failed: false,
    reason: '',
    next: async (): Promise<void> => {
      await catchUp()
    },
  })

  // Whoever tries again what else is missing of the page gets this, too.
  onRenewal(() => first.failed && first.next())

  let asked = 0
  let answered = 0
  /** What was held when the newest ones could not be loaded: something is missing behind it. */
  let cutOff: ReadonlySet<unknown> | undefined
  /** Loads everything that was said up to now. Resolves with the newest messages, or undefined when that failed. */
  async function catchUp() {
    const mine = (asked += 1)
    const before = new Set(messages.value.map(({ id }) => id))
    first.loading = true
    let reason = ''
    const newest = await ask('').catch((failure: unknown) => {
      if (isRefusal(failure)) reason = failure
      return undefined
    })
    if (mine === asked) Object.assign(first, { loading: false, failed: !newest, reason })
    if (newest && mine > answered) {
      answered = mine
      messages.value = merge(messages.value, before, newest, cutOff)
      cutOff = undefined
    } else if (mine > answered) cutOff ??= before
    return newest
  }

  let loading = false
  async function loadOlder() {
    // What is missing stands between.
    if (first.failed) return first.next()
    const oldest = messages.value[0]?.id
    if (loading || typeof oldest !== 'number') return
    loading = true
    const older = await ask(oldest).catch(() => [])
    loading = false
    // The newest messages may have taken the place of what they belong to.
    if (messages.value[0]?.id !== oldest) return
    const known = new Set(messages.value.map(({ id }) => id))
    if (older.length) messages.value = [...older.filter(({ id }) => !known.has(id)), ...messages.value]
  }

  const drop = (id: unknown) => {
    messages.value = messages.value.filter((message) => message.id !== id)
  }
  /** At the end, or in the place of another one that is held. */
  function add(message: Message, inPlaceOf?: unknown) {
    const isThere = messages.value.some(({ id }) => id === inPlaceOf)
    messages.value = isThere
      ? messages.value.map((one) => (one.id === inPlaceOf ? message : one))
      : [...messages.value.filter(({ id }) => id !== message.id), message]
  }

  return { messages, first, catchUp, loadOlder, add, drop }
}

/**
 * Puts the newest messages, as the server has them now, in the place of those held. Older ones stay if nothing is missing between,
 * and so do those that were said while the server was asked. After a failure only what was held before it (`cutOff`) is without gaps.
 */
export function merge<Message extends ChatMessage>(
  held: readonly Message[],
  before: ReadonlySet<unknown>,
  newest: readonly Message[],
  cutOff?: ReadonlySet<unknown>,
) {
  const start = newest[0]?.id
  const from = !cutOff || cutOff.has(start) ? held.findIndex(({ id }) => id === start) : 0
  const known = new Set(newest.map(({ id }) => id))
  // What somebody has read further up meanwhile stands in front of what was held.
  const since = held.slice(
    Math.max(
      0,
      held.findIndex(({ id }) => before.has(id)),
    ),
  )
  return [
    ...held.slice(0, Math.max(0, from)),
    ...newest,
    ...since.filter(({ id }) => !before.has(id) && !known.has(id)),
  ]
}
