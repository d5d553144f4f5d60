// Real servers name their files by whole addresses. The sandbox's own begin at its root, which suffices for pages that it serves itself.
import type { Context } from 'hono'

/** For whoever asks from elsewhere, such as an app on a phone: there a path leads into the app itself. */
export function withWholeAddresses<Data>({ req }: Context, data: Data): Data {
  const { origin } = new URL(req.url)
  return JSON.parse(JSON.stringify(data).replaceAll('"/sandbox/', `"${origin}/sandbox/`)) as Data
}
