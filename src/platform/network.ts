// HTTP as the app sees it: any answer of a server is an answer, only no answer is a failure.
import { appConfig } from '@/app/settings'
import { system } from './device/system'
import { inFront, isInFront, onBackground } from './foreground'
import { toQueryText } from './pages/links'
import { askByPhone, fetchByPhone } from './phone-requests'
import { wait } from './wait'

export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  /** A GET carries it in the address, everything else as JSON. */
  data?: unknown
  timeout?: number
}

export interface HttpReply {
  status: number
  /** The parsed JSON, or the text when it is none. */
  body: unknown
}

export const requestTimeout = 60_000

/** Other servers don't allow the web view's origin, so the phone sends those requests itself. */
const isOwnServer = (url: string) => [appConfig.baseURL, appConfig.brelo_Url].some((server) => url.startsWith(server))

function parse(text: unknown) {
  if (typeof text !== 'string') return text
  try {
    return JSON.parse(text) as unknown
  } catch {
    return text
  }
}

function addressOf(url: string, data: unknown) {
  const values = Object.entries(data ?? {}).map(([key, value]) => [
    key,
    typeof value === 'object' && value ? JSON.stringify(value) : value,
  ])
  const search = toQueryText(Object.fromEntries(values))
  return search ? `${url}${url.includes('?') ? '&' : '?'}${search}` : url
}

/**
 * Ends a request over which nothing has come for a while. `AbortSignal.timeout` would keep its memory for the whole time. The phone's own
 * requests can't be ended, and have a limit for each address of a server: they are waited for no longer.
 */
async function withinTime<Result>(ms: number, work: (signal: AbortSignal, moved: () => void) => Promise<Result>) {
  const abort = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  const moved = () => {
    clearTimeout(timer)
    timer = setTimeout(() => abort.abort(), ms)
  }
  moved()
  const over = new Promise<never>((_, reject) => {
    abort.signal.onabort = () => reject(new Error(`nothing has come for ${ms} ms`))
  })
  try {
    return await Promise.race([work(abort.signal, moved), over])
  } finally {
    clearTimeout(timer!)
  }
}

let asked = 0
/** Somebody waits for an answer. */
export const isAsking = () => asked > 0

/** Rejects when no answer came within the time. */
export async function http(request: HttpRequest): Promise<HttpReply> {
  asked += 1
  try {
    return await ask(request)
  } finally {
    asked -= 1
  }
}

async function ask({ url, method = 'GET', headers = {}, data = {}, timeout = requestTimeout }: HttpRequest) {
  const inAddress = method === 'GET' || method === 'HEAD'
  const to = inAddress
    ? { url: addressOf(url, data), method, headers }
    : { url, method, headers: { 'Content-Type': 'application/json', ...headers } }
  if (system.native && !isOwnServer(url)) {
    const { status, body } = await withinTime(timeout, () =>
      askByPhone({ ...to, data: inAddress ? undefined : data, timeout }),
    )
    return { status, body: parse(body) }
  }
  return withinTime(timeout, async (signal) => {
    const body = inAddress ? undefined : JSON.stringify(data)
    // Browsers that may keep an answer hold back the same question until the first one is answered, however slow it is.
    const reply = await fetch(to.url, { ...to, body, signal, cache: 'no-store' })
    return { status: reply.status, body: parse(await reply.text()) }
  })
}

/** Whether the server of a web page says anything at all. */
export function isReachable(page: string, timeout = requestTimeout) {
  const url = new URL('/', page).href
  const ask = async (signal: AbortSignal) =>
    system.native ? askByPhone({ url, timeout }) : fetch(url, { method: 'HEAD', mode: 'no-cors', signal })
  return withinTime(timeout, ask).then(
    () => true,
    () => false,
  )
}

const lookMs = 10_000
const firstPause = 1000
const lastPause = 30_000

interface Search {
  /** A phone that has just come back takes a while to find its network. */
  patience?: number
  isWanted?: () => boolean
  /** Called as long as there is no way. */
  waits?: () => void
}

/** Resolves when the app is in front and our server says something: true, or false for whoever has waited long enough. */
export async function findServer({ patience = 10_000, isWanted = () => true, waits }: Search = {}) {
  await inFront()
  const end = Date.now() + patience
  let pause = firstPause
  while (isWanted()) {
    if (await isReachable(appConfig.baseURL, lookMs)) return isWanted()
    if (Date.now() > end) return false
    waits?.()
    await wait(pause)
    // A server that is out of order is left alone; without a network it costs nothing to look.
    pause = navigator.onLine ? Math.min(pause * 2, lastPause) : firstPause
  }
  return false
}

let cuts = 0
const countCut = () => {
  cuts += 1
}
// Phones end the requests of an app that lies behind, or whose screen has gone dark.
onBackground(countCut)
addEventListener('offline', countCut)

/** Whether the phone itself may have cut a connection since. */
export function watchCuts() {
  const before = isInFront() ? cuts : undefined
  return () => before !== cuts
}

export interface UploadForm {
  /** Text fields, sent before the file and in this order. */
  fields?: Record<string, string>
  file: Blob
  /** Name of the form field that holds the file. */
  name?: string
  onProgress?: (percent: number) => void
  /** Calls it off. */
  signal?: AbortSignal
}

interface UploadRequest extends UploadForm {
  url: string
  headers?: Record<string, string>
}

/** Servers tell the kind of a file by its name's ending, which a recorded or drawn one has yet to get. */
const named = (file: Blob) =>
  file instanceof File ? file : new File([file], `file.${/\/(\w+)/.exec(file.type)?.[1] ?? 'bin'}`, { type: file.type })

/** Like `http`, with the progress that `fetch` does not tell. A large file may take its time, as long as it moves. */
export function upload({ url, headers = {}, fields = {}, file, name = 'file', onProgress, signal }: UploadRequest) {
  const form = new FormData()
  for (const [key, value] of Object.entries(fields)) form.append(key, value)
  form.append(name, named(file))
  // It would end with the screen. Not all web views can keep it on.
  const awake = navigator.wakeLock?.request('screen').catch(() => undefined)
  return new Promise<HttpReply>((resolve, reject) => {
    const request = new XMLHttpRequest()
    const start = Date.now()
    request.open('POST', url)
    request.timeout = requestTimeout
    for (const [key, value] of Object.entries(headers)) request.setRequestHeader(key, value)
    request.upload.onprogress = ({ loaded, total }) => {
      request.timeout = Date.now() - start + requestTimeout
      onProgress?.(Math.round((loaded / total) * 100))
    }
    request.onload = () => resolve({ status: request.status, body: parse(request.responseText) })
    request.onerror = request.ontimeout = request.onabort = () => reject(new Error(`no answer from ${url}`))
    signal?.addEventListener('abort', () => request.abort())
    request.send(form)
  }).finally(() => void awake?.then((lock) => lock?.release()))
}

interface DownloadOptions {
  headers?: Record<string, string>
  onProgress?: (percent: number) => void
}

/** Rejects for any answer but a good one. A large file may take its time here too. */
export function download(url: string, { headers, onProgress }: DownloadOptions = {}) {
  if (system.native && url.startsWith('http')) return fetchByPhone(url, { headers, onProgress })
  return withinTime(requestTimeout, async (signal, moved) => {
    const reply = await fetch(url, { headers, signal })
    if (!reply.ok || !reply.body) throw new Error(`${url} answered ${reply.status}`)
    const total = Number(reply.headers.get('content-length'))
    const chunks: BlobPart[] = []
    let loaded = 0
    const reader = reply.body.getReader()
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      moved()
      chunks.push(part.value)
      loaded += part.value.length
      if (total) onProgress?.(Math.round((loaded / total) * 100))
    }
    return new Blob(chunks, { type: reply.headers.get('content-type') ?? '' })
  })
}
