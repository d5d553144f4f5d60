// Posts a question and hands out the answer's events while it is still being written. `EventSource` can only get.
import { createParser } from 'eventsource-parser'

export interface StreamHandlers {
  /** The server begins to answer. An HTTP status other than 200 is an answer too. */
  opened?: (status: number) => void
  /** The data of one event, and its name if it has one. */
  message: (data: string, name?: string) => void
  /** The connection failed or broke off. Nothing follows. */
  error?: (error: unknown) => void
  finished?: () => void
}

/** The returned function ends the request; nothing is called after it. */
export function streamEvents(
  { url, headers, data }: { url: string; headers?: Record<string, string>; data?: object },
  on: StreamHandlers,
) {
  const stopped = new AbortController()
  const { signal } = stopped

  async function read() {
    const reply = await fetch(url, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify(data ?? {}),
      signal,
    })
    if (signal.aborted) return
    on.opened?.(reply.status)
    const parser = createParser({
      onEvent: (event) => {
        if (!signal.aborted) on.message(event.data, event.event)
      },
    })
    // A chunk may end inside a character.
    const decoder = new TextDecoder()
    const reader = reply.body!.getReader()
    for (let part = await reader.read(); !part.done && !signal.aborted; part = await reader.read()) {
      parser.feed(decoder.decode(part.value, { stream: true }))
    }
    // Some servers leave out the blank line after their last event.
    parser.feed('\n\n')
  }

  read().then(
    () => {
      if (!signal.aborted) on.finished?.()
    },
    (error) => {
      if (!signal.aborted) on.error?.(error)
    },
  )
  return () => stopped.abort()
}
