// Signed tokens that expire, as the real servers hand them out.
import { createHmac, randomUUID, timingSafeEqual } from 'node:crypto'
import { personBy } from '../world/people'
import { seconds, slice, type World } from './world'

export type TokenKind = 'content' | 'middle' | 'mall'

export interface Token {
  /** `user_code` of the person. */
  sub: string
  kind: TokenKind
  exp: number
  /** Tells tokens of the same second apart. */
  jti: string
}

const days = 86_400
const lifetime: Record<TokenKind, number> = { content: 30 * days, middle: 30 * days, mall: 7 * days }

/** Always the same, so that sessions survive a restart of the sandbox. It protects nothing real. */
const secret = 'sandbox'
const ended = slice(() => new Set<string>())

/** Time of the last request, by `user_code`. */
export const lastUse = slice(() => new Map<string, number>())

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url')
const sign = (text: string) => createHmac('sha256', secret).update(text).digest()

export function createToken(world: World, sub: string, kind: TokenKind) {
  const payload: Token = { sub, kind, exp: seconds(world) + lifetime[kind], jti: randomUUID() }
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(payload)}`
  return { token: `${text}.${sign(text).toString('base64url')}`, exp: payload.exp }
}

/** Undefined for a text that this sandbox did not sign, for a token of another kind and for an ended session. */
export function readToken(
  world: World,
  text: string | undefined,
  kind: TokenKind,
): (Token & { expired: boolean }) | undefined {
  const [head, body, mark] = text?.split('.') ?? []
  if (!head || !body || !mark) return undefined
  const expected = sign(`${head}.${body}`)
  const given = Buffer.from(mark, 'base64url')
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined
  const token = JSON.parse(Buffer.from(body, 'base64url').toString()) as Token
  if (token.kind !== kind || ended(world).has(token.jti)) return undefined
  lastUse(world).set(token.sub, world.now())
  return { ...token, expired: token.exp <= seconds(world) }
}

/** Whose token this is, as long as it counts. */
export function holderOf(world: World, text: string | undefined, kind: TokenKind) {
  const token = readToken(world, text, kind)
  return token && !token.expired ? personBy(world, 'user_code', token.sub) : undefined
}

export function endToken(world: World, token: Token) {
  ended(world).add(token.jti)
}
