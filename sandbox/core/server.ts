// Turns a table of operations into one of the sandbox's servers. A subject is a file with such a table:
//
//     export default operations({
//       'GET user/myAttention': answer<typeof homeApi.myAttentionAPi>(({ world, me, data }) => paged(followsOf(world, me), data)),
//       'POST user/attention': answer<typeof homeApi.attentionAPI>(({ world, me, data }) => { … }),
//     })
//
// What a handler returns becomes the reply's `data`; `refuse` answers with another result code. `answer` holds it to what the
// catalogue promises the app: a field that is missing or of another kind fails the type check.
import { Hono, type Context } from 'hono'
import { deflateRawSync } from 'node:zlib'
import type { PagedList } from '@/api/shared'
import { personBy, type Person } from '../world/people'
import { answers, logCall, takeDisturbance } from './controls'
import { written } from './dialects'
import { readToken, type TokenKind } from './tokens'
import { withWholeAddresses } from './whole-addresses'
import type { World } from './world'

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- what a client sends is anything until a handler has looked at it
export type Fields = Record<string, any>

export interface Call {
  world: World
  /** Query and body in one record. */
  data: Fields
  /** Values in the path, such as `:id`. */
  params: Record<string, string>
  /** The caller. Guests are refused when a handler reads it. */
  readonly me: Person
  /** The caller, or undefined for a guest. */
  readonly viewer: Person | undefined
  readonly http: Context
}

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
export type Operations = Record<`${Method} ${string}`, (call: Call) => unknown>
export const operations = (table: Operations) => table

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- whatever the operation takes
type DataOf<Api extends (...args: any[]) => Promise<{ data: unknown }>> = Awaited<ReturnType<Api>>['data']
type Answer<Data> = Data | Reply<Data> | (null extends Data ? void : never)

/** An answer with the data that this line of the catalogue promises. Import the line as a type. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- whatever the operation takes
export const answer = <Api extends (...args: any[]) => Promise<{ data: unknown }>>(
  handle: (call: Call) => Answer<DataOf<Api>> | Promise<Answer<DataOf<Api>>>,
) => handle

/** What servers write for a record that there isn't. */
export const none = [] as never

export class Refusal {
  constructor(
    readonly code: number,
    readonly message: string,
    readonly data: unknown,
  ) {}
}

/** `throw refuse(1000, '手机号已注册')` */
export const refuse = (code: number, message: string, data: unknown = null) => new Refusal(code, message, data)

/** Ids as clients send several: a list, the JSON text that a list becomes in an address, or joined by commas. */
export const idsIn = (sent: unknown) => (String(sent ?? '').match(/\d+/g) ?? []).map(Number)

/** The person with this id. Refuses when there is none. */
export function personById({ world }: Pick<Call, 'world'>, id: unknown) {
  const person = personBy(world, 'id', id)
  if (!person) throw refuse(500, '用户不存在')
  return person
}

/** Whom a request names by `user_id`, or the caller. */
export const askedPerson = (call: Call) => (call.data.user_id ? personById(call, call.data.user_id) : call.me)

class Reply<Data> {
  constructor(
    readonly data: Data,
    readonly message: string,
    readonly encode: boolean,
  ) {}
}

/** A reply with a message of its own. */
export const saying = <Data = null>(message: string, data: Data = null as Data) => new Reply(data, message, false)
/** A reply whose payload travels encoded. */
export const encoded = <Data>(data: Data) => new Reply(data, '', true)

export interface ServerKind {
  token: TokenKind
  header: string
  /** How a guest and how a lost session are refused. */
  noSession: (expired: boolean) => Refusal
  encode: (data: unknown) => string
  envelope: (code: number, message: string, data: unknown, operation: string) => object
}

export const contentKind: ServerKind = {
  token: 'content',
  header: 'Authorization',
  noSession: (expired) => (expired ? refuse(401, '登录已过期') : refuse(406, '用户异常或未登录，请重新登录')),
  encode: JSON.stringify,
  envelope: (code, message, data, operation) => ({
    code,
    message: message || (code === 200 ? '操作成功' : ''),
    data,
    path: operation,
  }),
}

export const mallKind: ServerKind = {
  token: 'mall',
  header: 'Authori-zation',
  noSession: () => refuse(410000, '请登录'),
  encode: (data) => deflateRawSync(JSON.stringify(data)).toString('base64url'),
  envelope: (status, message, data) => ({ status, message: message || (status === 200 ? 'success' : ''), data }),
}

async function fieldsOf(http: Context): Promise<Fields> {
  const query = http.req.query()
  if (http.req.method === 'GET') return query
  const type = http.req.header('Content-Type') ?? ''
  if (type.includes('form')) return { ...query, ...(await http.req.parseBody({ all: true })) }
  return { ...query, ...((await http.req.json().catch(() => ({}))) as Fields) }
}

const brokenOff = () =>
  new Response(new ReadableStream({ start: (answer) => answer.error(new Error('sandbox: the answer gets lost')) }))

/** "GET user/address/7" */
const nameOf = ({ req }: Context) => `${req.method} ${req.path.replace(/^.*?\/api\//, '')}`

const isFromElsewhere = ({ req }: Context) => ![undefined, new URL(req.url).origin].includes(req.header('Origin'))

const wait = (ms: number) =>
  new Promise((resolve) => {
    setTimeout(resolve, ms)
  })

/** All operations by what they match, in the order in which they are tried: "goods/hot" goes before "goods/:id". */
function inOrder(tables: Operations[]) {
  const found = new Map<string, [operation: string, handle: Operations[keyof Operations]]>()
  for (const [operation, handle] of tables.flatMap((table) => Object.entries(table))) {
    const pattern = operation.replace(/:[^/]+/g, '\uffff')
    const other = found.get(pattern)
    if (other) throw new Error(`sandbox: two answers to ${[...new Set([other[0], operation])].join(' and ')}`)
    found.set(pattern, [operation, handle])
  }
  return [...found].sort(([a], [b]) => (a < b ? -1 : 1)).map(([, one]) => one)
}

export function server(world: World, kind: ServerKind, tables: Operations[]) {
  const app = new Hono()

  for (const [operation, handle] of inOrder(tables)) {
    const [method, path] = operation.split(' ') as [Method, string]
    answers(world).add(operation)
    app.on(method, `/${path}`, async (http) => {
      const disturbance = takeDisturbance(world, operation)
      if (disturbance?.delay) await wait(disturbance.delay)
      if (disturbance?.reply) return http.json(disturbance.reply)
      if (disturbance?.status) return http.text('', disturbance.status as 500)

      const data = await fieldsOf(http)
      logCall(world, { operation, data })
      const token = readToken(world, http.req.header(kind.header)?.replace('Bearer ', ''), kind.token)
      const viewer = token && !token.expired ? personBy(world, 'user_code', token.sub) : undefined
      try {
        const result = await handle({
          world,
          data,
          params: http.req.param(),
          viewer,
          http,
          get me() {
            if (viewer) return viewer
            throw kind.noSession(!http.req.header(kind.header) || token?.expired === true)
          },
        })
        if (disturbance?.lost) return brokenOff()
        const reply = result instanceof Reply ? result : new Reply(result ?? null, '', false)
        const said = written(world, reply.data, `${kind.token} ${nameOf(http)}`)
        const found = isFromElsewhere(http) ? withWholeAddresses(http, said) : said
        const answer = http.json(
          reply.encode
            ? { ...kind.envelope(200, reply.message, kind.encode(found), path), encode: true }
            : kind.envelope(200, reply.message, found, path),
        )
        if (disturbance?.late) await wait(disturbance.late)
        return answer
      } catch (refusal) {
        if (refusal instanceof Refusal)
          return http.json(kind.envelope(refusal.code, refusal.message, refusal.data, path))
        console.error(`sandbox: ${operation}`, refusal)
        return http.json(kind.envelope(500, '系统繁忙，请稍后重试', null, path), 500)
      }
    })
  }

  app.all('*', (http) => {
    const operation = nameOf(http)
    console.warn(`sandbox: nobody answers ${operation}`)
    return http.json(kind.envelope(404, '这项服务暂未开放', null, operation), 404)
  })
  return app
}

/** The requested page of some rows. Operations have three names for its size. */
function pageOf<Item>(items: readonly Item[], { page = 1, pageSize, page_size, limit }: Fields, usual: number) {
  const size = Math.max(1, Number(pageSize ?? page_size ?? limit ?? usual))
  const from = (Math.max(1, Number(page)) - 1) * size
  return { rows: items.slice(from, from + size), size }
}

const asItIs = (item: unknown) => item as never

/** One page of a list as the content server writes it. `toRow` makes its rows, and no others. */
export function paged<Item, Row = Item>(
  items: readonly Item[],
  data: Fields,
  toRow: (item: Item) => Row = asItIs,
): PagedList<Row> {
  const { rows, size } = pageOf(items, data, 15)
  return { items: rows.map(toRow), pageInfo: { total: items.length, totalPage: Math.ceil(items.length / size) } }
}

/** The same as the mall writes it. */
export const mallPaged = <Item, Row = Item>(
  items: readonly Item[],
  data: Fields,
  toRow: (item: Item) => Row = asItIs,
) => ({ list: pageOf(items, data, 10).rows.map(toRow), count: items.length })
