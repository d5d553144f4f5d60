// Sample videos and voice messages under /media/, in pieces where a player asks for them.
import { readFile } from 'node:fs/promises'
import { basename, extname, join } from 'node:path'
import { Hono } from 'hono'

const folder = join(import.meta.dirname, '../media')
const types: Record<string, string> = { '.mp4': 'video/mp4', '.mp3': 'audio/mpeg' }

/** "bytes=0-99", "bytes=100-", "bytes=-50": first and last byte, or nothing when the file has no such part. */
export function partOf(range: string, size: number) {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? []
  if (!from && !to) return undefined
  const first = from ? Number(from) : Math.max(0, size - Number(to))
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1
  return first <= last ? { first, last } : undefined
}

export default () =>
  new Hono().get('/media/:file', async (http) => {
    const file = basename(http.req.param('file'))
    const type = types[extname(file)]
    const content = type && (await readFile(join(folder, file)).catch(() => undefined))
    if (!content) return http.notFound()
    // A picture taken from a clip is the scene that the clip was made of.
    if (http.req.query('x-oss-process')?.startsWith('video/snapshot'))
      return http.redirect(`/sandbox/pictures/scenes/${basename(file, '.mp4')}.svg?w=540&h=960`)

    const headers = { 'Content-Type': type, 'Accept-Ranges': 'bytes', 'Cache-Control': 'public, max-age=604800' }
    const range = http.req.header('Range')
    if (!range) return http.body(content, 200, headers)
    const part = partOf(range, content.length)
    if (!part) return http.body(null, 416, { 'Content-Range': `bytes */${content.length}` })
    return http.body(content.subarray(part.first, part.last + 1), 206, {
      ...headers,
      'Content-Range': `bytes ${part.first}-${part.last}/${content.length}`,
    })
  })
