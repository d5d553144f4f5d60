// A slow answer tells how things were. When the same has been asked anew meanwhile, and is answered, whoever asked first gets the new
// answer too: no page goes back to a balance, a count or a like from before.

interface Question {
  newer?: unknown
}
/** What waits for its answer, by what it asks, the oldest first. */
const waiting = new Map<string, Set<Question>>()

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
