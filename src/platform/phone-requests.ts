// Requests of the phone itself. Those of its web view come from a foreign origin, which servers have to allow; these come from none.
import { deleteFromPhone, readFromPhone } from './device/files'
import type { HttpReply, HttpRequest } from './network'

/** The data of a GET stand in its address already. */
export async function askByPhone({ timeout, ...request }: HttpRequest): Promise<HttpReply> {
  const { CapacitorHttp } = await import('@capacitor/core')
  const { status, data } = await CapacitorHttp.request({ ...request, connectTimeout: timeout, readTimeout: timeout })
  return { status, body: data }
}

interface Options {
  headers?: Record<string, string>
  onProgress?: (percent: number) => void
}

async function fetchFrom(url: string, name: string, { headers, onProgress }: Options, connectTimeout = 60_000) {
  // Its newer plugin for this wants leave to read all of the storage on Android 10 and older, though the cache needs none.
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const to = { path: name, directory: Directory.Cache }
  const listener = await Filesystem.addListener('progress', (now) => {
    if (now.url === url && now.contentLength) onProgress?.(Math.round((now.bytes / now.contentLength) * 100))
  })
  const patience = { connectTimeout, readTimeout: 60_000 }
  try {
    await Filesystem.downloadFile({ url, ...to, ...patience, headers, progress: Boolean(onProgress) })
  } finally {
    void listener.remove()
  }
  return (await Filesystem.getUri(to)).uri
}

/**
 * Into the cache, under this name. Gives the file's address for plugins. Rejects for any answer but a good one, and when nothing comes
 * for a minute.
 */
export async function fetchToPhone(address: string, name: string, options: Options = {}) {
  // Encoded as a browser does it by itself
  const { href } = new URL(address)
  if (!href.startsWith('http:')) return fetchFrom(href, name, options)
  // Many of these lead on to the same with "https:". Android doesn't follow, and would take that note for the file. Others don't answer there.
  return fetchFrom(href.replace('http:', 'https:'), name, options, 10_000).catch(() => fetchFrom(href, name, options))
}

let count = 0

/** The same for whoever needs the content. Nothing of it stays on the phone. */
export async function fetchByPhone(url: string, options?: Options) {
  // By its ending the content's type is told.
  const name = `download-${++count}${/\.\w+(?=$|[?#])/.exec(url)?.[0] ?? ''}`
  try {
    return await readFromPhone(await fetchToPhone(url, name, options))
  } finally {
    deleteFromPhone(name, 'Cache')
  }
}
