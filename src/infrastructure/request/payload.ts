// Compressed payloads of the mall server: base64url text of a raw-deflate stream that holds JSON.
import { inflateSync, strFromU8 } from 'fflate'

export function decodeMallPayload(text: string) {
  const binary = atob(text.replace(/-/g, '+').replace(/_/g, '/').replace(/=+$/, ''))
  return strFromU8(inflateSync(Uint8Array.from(binary, (letter) => letter.charCodeAt(0))))
}

/** Text that is no JSON is handed on as it is. */
export function readMallPayload(text: string): unknown {
  try {
    return JSON.parse(decodeMallPayload(text))
  } catch {
    try {
      return decodeMallPayload(decodeURIComponent(text))
    } catch {
      return text
    }
  }
}
