// What every reply of the content server comes in.
export interface ContentEnvelope<Data = unknown> {
  code: number
  message: string
  data: Data
  encode?: boolean
  /** Path of the operation, as far as the server tells it. */
  path?: string
}

export function readEnvelope<Data = unknown>(body: unknown): Partial<ContentEnvelope<Data>> {
  if (typeof body !== 'object' || !body) return {}
  const envelope = body as ContentEnvelope<Data>
  if (envelope.encode && typeof envelope.data === 'string') {
    try {
      return { ...envelope, data: JSON.parse(envelope.data) }
    } catch {
      // Kept as it came.
    }
  }
  return envelope
}
