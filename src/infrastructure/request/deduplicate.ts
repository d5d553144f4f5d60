// Requests in the same words that are under way together. What asks something and what changes something differ in whose answer counts.
import { shared } from './session'

interface Question {
  newer?: unknown
}
/** What waits for its answer, by what it asks, the oldest first. */
const waiting = new Map<string, Set<Question>>()

/**
 * A slow answer tells how things were. When the same has been asked anew meanwhile, and is answered, whoever asked first gets the new
 * answer too: no page goes back to a balance, a count or a like from before.
 */
export async function upToDate<Reply>(question: string, ask: () => Promise<Reply>): Promise<Reply> {
  const mine: Question = {}
  const same = waiting.get(question) ?? new Set()
  waiting.set(question, same.add(mine))
  try {
    const reply = await ask()
    if (mine.newer) return mine.newer as Reply
    for (const older of same) {
      if (older === mine) break
      // Pages change what they have got, each its own.
      older.newer = structuredClone(reply)
    }
    return reply
  } finally {
    same.delete(mine)
    if (!same.size) waiting.delete(question)
  }
}

const changes = new Map<string, () => Promise<unknown>>()

/**
 * A change goes out once: whoever asks for it again before it is answered gets the first one's outcome. So neither a second tap nor a second
 * visit of a page pays, gives back or hands over twice.
 */
export async function sendOnce<Reply>(change: string, send: () => Promise<Reply>): Promise<Reply> {
  const first = changes.get(change)
  // Pages change what they have got, each its own.
  if (first) return structuredClone(await first()) as Reply
  const run = shared(() => send().finally(() => changes.delete(change)))
  changes.set(change, run)
  return run()
}
