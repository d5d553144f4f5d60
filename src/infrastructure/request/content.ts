// The content server, as the social area and the earning area talk to it: one road, two tables of result codes.
import { appConfig } from '@/app/settings'
import { http, upload, type HttpReply, type UploadForm } from '@/platform/network'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { describe, type Description, type Operation, type Path } from './catalogue'
import { readEnvelope, type ContentEnvelope } from './envelope'
import { reportFrontendError } from './error-reporter'
import { noEnvelope, told, Unanswered, unansweredBy } from './failure'
import { fit, type Shape } from './fit'
import { holdAnswer, holdSession, LoginNeeded, renewalDone, renewToken, sessionExpired, SessionOver } from './session'

/** What differs between the two areas. */
interface Area {
  name: 'social' | 'earn'
  /** Codes besides 200 whose envelope is the caller's to read. */
  resolved: readonly number[]
  /** Refusals that the caller judges by the whole envelope, without a toast. */
  rejectedWhole: readonly number[]
  reports: boolean
  /** Wait between the message of a lost session (406) and the login page. */
  redirectDelay: number
  /** A page brings itself up to date: its user reads why their tap was refused, not what else is. */
  isRenewal?: boolean
  /** See `ContentDescription`. */
  inPassing?: boolean
}

const knownResponseCodes = new Set([
  200, 500, 400, 401, 404, 405, 406, 407, 1000, 1001, 2100, 101002, 101003, 101004, 101005, 101006, 101007, 101008,
  201001, 301001, 301002, 301003, 301004, 301005, 401001, 401002, 401003, 401004, 501001, 601001, 601002, 701001,
  801001,
])
const privateChatCodes = [301001, 301002, 301003, 301004, 301005]

interface ContentDescription extends Description {
  /** Result codes that no other caller wants to judge by the envelope. */
  judges?: readonly number[]
  /** The app asks it by itself. Whoever needs the answer tells why there is none. */
  inPassing?: boolean
}

type Send = (to: { url: string; headers: Record<string, string> }) => Promise<HttpReply>

/**
 * Sends a request with the user's token, and once more with a new one when the server rejects that: the session's token has expired and
 * is renewed, or was replaced meanwhile. Answers that come after the user has left are dropped, or wait for them: see `holdAnswer`.
 */
async function ask(path: string, send: Send, noReply: unknown, asks = false) {
  await renewalDone()
  const isCurrent = holdSession()
  const reachesUser = asks ? isCurrent : holdAnswer()
  async function attempt() {
    const token = storage.get('token')
    const reply = await send({
      url: `${appConfig.baseURL}api/${path}`,
      headers: { ...(token && { Authorization: `Bearer ${token}` }) },
    }).catch(() => undefined)
    if (!(await reachesUser())) throw new SessionOver()
    if (!reply) throw noReply
    return { token, reply, envelope: readEnvelope(reply.body) }
  }
  const first = await attempt()
  const { token } = first
  const { code } = first.envelope
  if (code !== 401 && code !== 406) return first
  if (code === 401 && token && token === storage.get('token')) await renewToken()
  if (!isCurrent()) throw new SessionOver()
  const next = storage.get('token')
  return next && next !== token ? attempt() : first
}

function settle(envelope: Partial<ContentEnvelope>, area: Area, path: string, shape: Shape = 0, asks = true) {
  const { code = 0, message = '' } = envelope
  if (code === 200 || area.resolved.includes(code)) {
    if (code === 407) toast(message)
    return { ...envelope, data: fit(envelope.data, code === 200 ? shape : 0) }
  }
  // The server didn't want to renew the token just now; it may later.
  if (code === 401 && storage.get('token')) throw message || '系统繁忙，请稍后重试'
  if (code === 401 || code === 406) {
    const isGuest = !storage.get('token')
    sessionExpired(envelope.path ?? path, area.redirectDelay)
    throw isGuest ? told(new LoginNeeded()) : new SessionOver()
  }
  if (area.rejectedWhole.includes(code)) throw envelope
  const reason = message || (code ? '系统错误' : unansweredBy(asks, noEnvelope))
  if (area.inPassing) throw reason
  if (!area.isRenewal) toast(message || '系统繁忙，请稍后重试')
  throw told(reason)
}

async function request(
  area: Area,
  method: string,
  asks: boolean,
  path: string,
  data: object | undefined,
  { judges = [], inPassing }: ContentDescription = {},
  shape?: Shape,
) {
  const life = topPage()?.life
  // What is changed after a wait may have been tapped before.
  const isRenewal = life?.renews || (asks && life?.isRenewing())
  const { reply, envelope } = await ask(path, (to) => http({ ...to, method, data }), unansweredBy(asks), asks)
  if (area.reports && (reply.status !== 200 || !knownResponseCodes.has(envelope.code!))) {
    reportFrontendError(2, { ...envelope, status: reply.status }, data, path)
  }
  const resolved = [...area.resolved, ...judges]
  return settle(envelope, { ...area, resolved, isRenewal, inPassing }, path, shape, asks)
}

function client(area: Area) {
  const method =
    (name: string, asks = false) =>
    <Data, Params = void>(
      path: Path<Params>,
      description?: ContentDescription,
      shape?: Shape,
    ): Operation<ContentEnvelope<Data>, Params> =>
      describe(
        `${area.name} ${name}`,
        asks,
        (at, data) => request(area, name, asks, at, data, description, shape) as Promise<ContentEnvelope<Data>>,
        path,
        description,
      )
  return { get: method('GET', true), ask: method('POST', true), post: method('POST'), delete: method('DELETE') }
}

export const SocialHttp = client({
  name: 'social',
  resolved: privateChatCodes,
  rejectedWhole: [1000, 101005],
  reports: true,
  redirectDelay: 0,
})

const earn: Area = {
  name: 'earn',
  resolved: [...privateChatCodes, 600101, 600102],
  rejectedWhole: [1000, 8111],
  reports: false,
  redirectDelay: 2000,
}
export const EarnHttp = client(earn)

/** Sends a file. Every code but 200 is a refusal here, told to the user. */
export async function sendFile<Data>(path: string, form: UploadForm) {
  const { envelope } = await ask(path, (to) => upload({ ...to, ...form }), new Unanswered('请求错误'))
  return settle(envelope, { ...earn, resolved: [], rejectedWhole: [] }, path) as ContentEnvelope<Data>
}
