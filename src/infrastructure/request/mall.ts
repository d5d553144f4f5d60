// The mall server. It has a session of its own, which follows the app's, and says nothing to the user but that they must log in.
import { appConfig } from '@/app/settings'
import { emit } from '@/platform/events'
import { http, upload, type UploadForm } from '@/platform/network'
import { storage } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { describe, type Description, type Operation, type Path } from './catalogue'
import { reportFrontendError } from './error-reporter'
import { noEnvelope, told, unansweredBy } from './failure'
import { fit, type Shape } from './fit'
import { Cache } from './mall-cache'
import { askedOn, askForLogin, holdAnswer, holdSession, LoginNeeded, SessionOver } from './session'

export interface MallEnvelope<Data = unknown> {
  status: number
  message: string
  /** Some operations about phone numbers put their text here. */
  msg?: string
  data: Data
  encode?: boolean
}

interface MallDescription extends Description {
  /** May be sent without a mall session. */
  noAuth?: boolean
  /** Resolves whatever the result code is. */
  noVerify?: boolean
  /** Opens a session itself, and waits for none. */
  logsIn?: boolean
}

const sessionCodes = [410000, 410001, 410002, 40000]
/** Refusals that the caller explains itself. */
const callersCodes = [501, 201001, 201002, 201003]

/** Users of the app are known to the mall, too. Others may have logged in to the mall alone. */
export const isMallUser = () => Boolean(storage.get('isLogin') || Cache.get('LOGIN_STATUS_TOKEN'))

export { askForLogin as goMallLogin }

/** For what only users of the mall may do: `if (!forMallUsers()) return`. Guests are sent to the login. */
export function forMallUsers() {
  if (isMallUser()) return true
  askForLogin()
  return false
}

export function loseMallSession() {
  Cache.clear('LOGIN_STATUS_TOKEN')
  emit('mall-session-lost')
}

let logIn = async () => {}
/** How to open a mall session for whoever is logged in to the app. */
export const openMallBy = (way: () => Promise<void>) => {
  logIn = way
}

/** Users of the app need no second login: the token of a new session, or nothing for guests. Rejects when the mall can't be had now. */
async function newToken() {
  if (!storage.get('isLogin')) return undefined
  await logIn()
  return Cache.get('LOGIN_STATUS_TOKEN')
}

const hasEnded = () => (storage.get('mall_token_time') || Infinity) * 1000 < Date.now()

let soon: Promise<string | void> | undefined
/** The same for what can do without one. A login that takes its time holds a page up once, and not each of its requests. */
function tokenSoon() {
  soon ??= Promise.race([
    newToken().finally(() => {
      soon = undefined
    }),
    wait(5000),
  ]).catch(() => undefined)
  return soon
}

/**
 * What anybody may ask goes out with the user's session as well, or the mall takes them for a guest and doesn't tell what they like. It
 * goes without when there can't be one soon.
 */
async function ownToken(noAuth?: boolean) {
  const held = Cache.get('LOGIN_STATUS_TOKEN')
  if (held && !hasEnded()) return held
  return (await (noAuth ? tokenSoon() : newToken())) ?? held
}

async function read(body: unknown) {
  const envelope = (typeof body === 'object' && body ? body : {}) as MallEnvelope
  // Unpacking needs large tables that take time at the app's start.
  if (envelope.encode && typeof envelope.data === 'string')
    envelope.data = (await import('./payload')).readMallPayload(envelope.data)
  return envelope
}

async function request(
  method: string,
  asks: boolean,
  path: string,
  data: object | undefined,
  { noAuth, noVerify, logsIn }: MallDescription,
  shape: Shape = 0,
  form?: UploadForm,
) {
  const isCurrent = holdSession()
  const reachesUser = asks && !form ? isCurrent : holdAnswer()
  const noReply = unansweredBy(asks)
  async function attempt(token: string | undefined) {
    // Where contracts go the token has another name.
    const headers = {
      ...(token && { 'Authori-zation': `Bearer ${token}`, ...(form && { 'X-Token': `Bearer ${token}` }) }),
    }
    const to = { url: `${appConfig.brelo_Url}/api/${path}`, headers }
    const reply = await (form ? upload({ ...to, ...form }) : http({ ...to, method, data })).catch(() => undefined)
    if (!(await reachesUser())) throw new SessionOver()
    if (!reply) throw noReply
    return { token, http: reply.status, envelope: await read(reply.body) }
  }

  const token = logsIn ? Cache.get('LOGIN_STATUS_TOKEN') : await ownToken(noAuth)
  if (token) askedOn.clear()
  if (!token && !noAuth) {
    loseMallSession()
    askForLogin()
    throw told(new LoginNeeded())
  }
  let answer = await attempt(token)
  // The mall can end a session before its time.
  if (!logsIn && !noVerify && sessionCodes.includes(answer.envelope.status)) {
    if (!isCurrent()) throw new SessionOver()
    // Another request may have opened a new session meanwhile.
    if (token === Cache.get('LOGIN_STATUS_TOKEN')) Cache.clear('LOGIN_STATUS_TOKEN')
    const next = Cache.get('LOGIN_STATUS_TOKEN') ?? (await newToken())
    if (next) answer = await attempt(next)
  }

  const { envelope } = answer
  const { status, message } = envelope
  if (noVerify || status === 200) return { ...envelope, data: fit(envelope.data, status === 200 ? shape : 0) }
  if (sessionCodes.includes(status)) {
    // A late answer to an old token says nothing about the session that has been opened since.
    if ([undefined, answer.token].includes(Cache.get('LOGIN_STATUS_TOKEN'))) {
      loseMallSession()
      askForLogin()
    }
    throw told(envelope)
  }
  if (callersCodes.includes(status)) throw envelope
  if (status !== 400) reportFrontendError(2, { status: answer.http, code: status, message }, data, path)
  throw message || (status ? '系统错误' : unansweredBy(asks, noEnvelope))
}

const method =
  (name: string, asks = false) =>
  <Data, Params = void>(
    path: Path<Params>,
    description: MallDescription = {},
    shape?: Shape,
  ): Operation<MallEnvelope<Data>, Params> =>
    describe(
      `mall ${name}`,
      asks,
      (at, data) => request(name, asks, at, data, description, shape) as Promise<MallEnvelope<Data>>,
      path,
      description,
    )

export const MallHttp = {
  get: method('GET', true),
  ask: method('POST', true),
  post: method('POST'),
  delete: method('DELETE'),
}

/** Sends a file, by the same rules. Without an answer nobody has to see first whether it is there. */
export const sendMallFile = <Data>(path: string, form: UploadForm) =>
  request('POST', true, path, undefined, {}, 0, form) as Promise<MallEnvelope<Data>>
