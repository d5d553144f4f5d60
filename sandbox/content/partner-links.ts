// Links to partners: what they are told about the user travels so that only they can read it.
import { createCipheriv, createDecipheriv, randomBytes, scryptSync } from 'node:crypto'
import type { homeApi } from '@/api/content/home'
import { answer, operations, refuse, type Call } from '../core/server'

const key = scryptSync('sandbox', 'partners', 32)

function seal(values: object) {
  const start = randomBytes(12)
  const cipher = createCipheriv('aes-256-gcm', key, start)
  const text = Buffer.concat([cipher.update(JSON.stringify(values)), cipher.final()])
  return Buffer.concat([start, cipher.getAuthTag(), text]).toString('base64url')
}

/** For the partner's side: the values behind the `sealed` of a link. Nothing for a text that was made up or changed. */
export function unseal(sealed: string): Record<string, string> | undefined {
  const bytes = Buffer.from(sealed, 'base64url')
  try {
    const cipher = createDecipheriv('aes-256-gcm', key, bytes.subarray(0, 12)).setAuthTag(bytes.subarray(12, 28))
    return JSON.parse(cipher.update(bytes.subarray(28), undefined, 'utf8') + cipher.final('utf8'))
  } catch {
    return undefined
  }
}

/** Links to the web are whole addresses, wherever the sandbox runs. */
export const wholeLink = ({ http }: Call, link: string) =>
  link.startsWith('/sandbox/') ? new URL(link, http.req.url).href : link

export default operations({
  'POST common/thirdApp/encryption': answer<typeof homeApi.encryptionApi>(({ data }) => {
    const { domain_url, encryption } = data
    if (!domain_url) throw refuse(500, '缺少链接地址')
    // Nobody else has the key: a cashier, for one, gets its query as it was.
    const query = domain_url.includes('/sandbox/site/') ? { sealed: seal(encryption) } : encryption
    return { url: `${domain_url}?${new URLSearchParams(query)}` }
  }),
})
