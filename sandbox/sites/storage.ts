// The object storage that videos go to. Whoever holds a policy signed by the content server may post a file.
import { createHmac } from 'node:crypto'
import { Hono } from 'hono'
import type { World } from '../core/world'
import { keepFile } from './uploads'

const keyId = 'sandbox-storage'
const sign = (policy: string) => createHmac('sha1', 'sandbox').update(policy).digest('base64')
const maxSize = 200 * 2 ** 20

interface Policy {
  expiration: string
  conditions: [name: string, ...values: unknown[]][]
}

/** What an upload must carry. Holds for half an hour and for names that start with `dir`. */
export function uploadPolicy(world: World, requestUrl: string, dir: string) {
  const { origin } = new URL(requestUrl)
  const policy = Buffer.from(
    JSON.stringify({
      expiration: new Date(world.now() + 1_800_000).toISOString(),
      conditions: [
        ['starts-with', '$key', dir],
        ['content-length-range', 0, maxSize],
      ],
    } satisfies Policy),
  ).toString('base64')
  return {
    dir,
    host: `${origin}/sandbox/storage`,
    policy,
    ossAccessKeyId: keyId,
    signature: sign(policy),
    cdn_host: `${origin}/sandbox/uploads`,
  }
}

/** Why a form is refused, in the words of such storages. */
function fault(world: World, form: Record<string, string | File>) {
  const { key, policy, OSSAccessKeyId, signature, file } = form
  if (typeof file !== 'object' || Object.keys(form).at(-1) !== 'file')
    return [400, 'IncorrectNumberOfFilesInPOSTRequest'] as const
  if (OSSAccessKeyId !== keyId) return [403, 'InvalidAccessKeyId'] as const
  if (signature !== sign(String(policy))) return [403, 'SignatureDoesNotMatch'] as const
  const { expiration, conditions } = JSON.parse(Buffer.from(String(policy), 'base64').toString()) as Policy
  const dir = String(conditions[0]![2])
  if (Date.parse(expiration) < world.now() || !String(key).startsWith(dir)) return [403, 'AccessDenied'] as const
  if (file.size > maxSize) return [400, 'EntityTooLarge'] as const
}

export default (world: World) =>
  new Hono().post('/storage', async (http) => {
    const form = await http.req.parseBody()
    const [status, code] = fault(world, form) ?? []
    if (status) return http.text(`<Error><Code>${code}</Code></Error>`, status, { 'Content-Type': 'application/xml' })
    keepFile(world, http.req.url, form.file as File, form.key as string)
    return http.body(null, form.success_action_status === '200' ? 200 : 204)
  })
