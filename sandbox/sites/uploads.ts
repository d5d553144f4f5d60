// What people have uploaded, under /sandbox/uploads/…
import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { refuse, type Call } from '../core/server'
import { slice, type World } from '../core/world'
import { partOf } from './media'

const files = slice(() => new Map<string, File>())

/** Keeps a file. Its address is a whole one, so that no host of pictures is put in front of it. */
export function keepFile(
  world: World,
  requestUrl: string,
  file: File,
  name = `${randomUUID()}.${file.name.split('.').pop()}`,
) {
  files(world).set(name, file)
  return `${new URL(requestUrl).origin}/sandbox/uploads/${name}`
}

/** For operations that take a file: it has to be there, and of its kind. */
export function keepField({ world, data, http, me }: Call, field: string, kind: 'image' | 'video' | 'audio') {
  const file = data[field] as File | undefined
  if (!me || typeof file !== 'object' || !file.size) throw refuse(500, '请选择文件')
  if (!file.type.startsWith(`${kind}/`)) throw refuse(500, '文件格式不正确')
  return keepFile(world, http.req.url, file)
}

export const coverOf = (address: string) => `${address}?x-oss-process=video/snapshot,t_1000,f_jpg,w_800,h_600`

export default (world: World) =>
  new Hono().get('/uploads/:name{.+}', async (http) => {
    const file = files(world).get(http.req.param('name'))
    if (!file) return http.notFound()
    // Nothing here can look into a video, so its cover is drawn.
    if (http.req.query('x-oss-process')?.startsWith('video/snapshot'))
      return http.redirect('/sandbox/pictures/scenes/movie-camera.svg?w=800&h=600')

    const headers = { 'Content-Type': file.type || 'application/octet-stream', 'Accept-Ranges': 'bytes' }
    // Some players play nothing without it.
    const part = partOf(http.req.header('Range') ?? '', file.size)
    if (!part) return http.body(await file.arrayBuffer(), 200, headers)
    return http.body(await file.slice(part.first, part.last + 1).arrayBuffer(), 206, {
      ...headers,
      'Content-Range': `bytes ${part.first}-${part.last}/${file.size}`,
    })
  })
