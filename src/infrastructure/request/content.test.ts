import { beforeEach, describe as group, expect, test, vi } from 'vitest'
import { appConfig } from '@/app/settings'
import { storage } from '@/platform/storage'
import { notice } from '@/platform/ui'
import { at } from './catalogue'
import { EarnHttp, SocialHttp } from './content'
import { noAnswer, Unanswered } from './failure'
import { SessionOver } from './session'

interface Request {
  url: string
  method: string
  body?: unknown
  authorization?: string
}
interface Reply {
  status?: number
  body: unknown
}
interface Outcome {
  resolved?: unknown
  rejected?: unknown
  toast?: string
  report?: boolean
}

let requests: Request[]
const reported = () => requests.some(({ url }) => url.startsWith(appConfig.reportUrl))

/** Answers every request but the reports of failures. Objects are sent as JSON, texts as they are. */
function answerWith(reply: (path: string) => Reply) {
  vi.stubGlobal('fetch', async (url: string, { method, body, headers }: RequestInit) => {
    requests.push({
      url,
      method: method!,
      body: body && JSON.parse(body as string),
      authorization: new Headers(headers).get('Authorization') ?? undefined,
    })
    if (url.startsWith(appConfig.reportUrl)) return new Response('{}')
    const { status = 200, body: answer } = reply(url.replace(`${appConfig.baseURL}api/`, ''))
    return new Response(typeof answer === 'string' ? answer : JSON.stringify(answer), { status })
  })
}

beforeEach(() => {
  requests = []
  appConfig.app_env = 'prod'
  notice.shown = false
  notice.text = ''
})

group('a reply is settled by its code', () => {
  const busy = { rejected: '系统错误', toast: '系统繁忙，请稍后重试' }
  const refusal = (code: unknown) => ({ code, message: '不行' })

  test.each<[string, typeof SocialHttp, Reply, Outcome]>([
    ['done', SocialHttp, { body: { code: 200, data: 1 } }, { resolved: { code: 200, data: 1 } }],
    [
      'data as text',
      SocialHttp,
      { body: { code: 200, encode: true, data: '[7]' } },
      { resolved: { code: 200, encode: true, data: [7] } },
    ],
    [
      'done, with another HTTP status',
      SocialHttp,
      { status: 500, body: { code: 200 } },
      { resolved: { code: 200 }, report: true },
    ],
    ['a notice', SocialHttp, { body: refusal(407) }, { rejected: '不行', toast: '不行' }],
    ['a private-chat outcome', SocialHttp, { body: refusal(301003) }, { resolved: refusal(301003) }],
    ['a refusal for the caller to judge', SocialHttp, { body: refusal(1000) }, { rejected: refusal(1000) }],
    ['a known refusal', SocialHttp, { body: refusal(500) }, { rejected: '不行', toast: '不行' }],
    ['an unknown code', SocialHttp, { body: refusal(999) }, { rejected: '不行', toast: '不行', report: true }],
    ['a code that is text', SocialHttp, { body: refusal('200') }, { rejected: '不行', toast: '不行', report: true }],
    [
      'an error page',
      SocialHttp,
      { status: 502, body: '<h1>Bad Gateway</h1>' },
      { ...busy, rejected: new Unanswered('系统错误', true), report: true },
    ],
    ['earning: a notice', EarnHttp, { body: refusal(407) }, { rejected: '不行', toast: '不行' }],
    ['earning: a lost privilege', EarnHttp, { body: refusal(600101) }, { resolved: refusal(600101) }],
    ['earning: a running task', EarnHttp, { body: refusal(8111) }, { rejected: refusal(8111) }],
    ['earning: an unknown code', EarnHttp, { body: { code: 999 } }, busy],
  ])('%s', async (_, client, reply, { toast = '', report = false, ...outcome }) => {
    answerWith(() => reply)
    const result = await client
      .post('any/path')()
      .then(
        (resolved) => ({ resolved }),
        (rejected) => ({ rejected }),
      )
    expect({ ...result, toast: notice.text, report: reported() }).toEqual({ ...outcome, toast, report })
  })
})

test('without an answer the caller is told, and nobody else', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await expect(SocialHttp.get('any/path')()).rejects.toBe(noAnswer)
  expect(notice.text).toBe('')
})

test.each([
  ['an error page that repeats the request', '<pre>POST login/login {"password":"s3cret"}</pre>'],
  ['data in an unexpected reply', { code: 999, message: '系统升级中', encode: true, data: '{"token":"s3cret"}' }],
])('a report has names, codes and the message, but not %s', async (_, body) => {
  answerWith(() => ({ status: 502, body }))
  await SocialHttp.post<null, object>('login/login')({ mobile: '13800000001', password: 's3cret' }).catch(() => {})
  const {
    markdown: { text },
  } = requests.at(-1)!.body as { markdown: { text: string } }
  expect(text).toMatch(/login\/login.*\["mobile","password"\].*"status":502/s)
  expect(text).not.toMatch(/s3cret|13800000001/)
})

/** A server that takes one token only, and gives it to whoever asks for a new one. */
function renewing(renewal: object) {
  vi.stubGlobal('fetch', async (url: string, { headers }: RequestInit) => {
    const authorization = new Headers(headers).get('Authorization')!
    requests.push({ url: url.replace(`${appConfig.baseURL}api/`, ''), method: '', authorization })
    if (url.endsWith('login/refreshToken')) return new Response(JSON.stringify(renewal))
    return new Response(
      JSON.stringify(authorization === `Bearer ${fresh}` ? { code: 200, data: 7 } : { code: 401, message: '已过期' }),
    )
  })
}
const fresh = `head.${btoa('{"exp":99}')}.mark`

test.each([
  { code: 200, data: { token: fresh } },
  { code: 200, encode: true, data: JSON.stringify({ token: fresh }) },
])('requests whose token has run out wait for one renewal and go out once more', async (renewal) => {
  storage.set('token', 'old')
  renewing(renewal)
  const replies = await Promise.all([SocialHttp.get('a')(), EarnHttp.post('b')()])
  expect(replies.map(({ data }) => data)).toEqual([7, 7])
  expect(requests.map(({ url }) => url)).toEqual(['a', 'b', 'login/refreshToken', 'a', 'b'])
  expect(storage.get('token_time')).toBe(99)
})

test.each([
  [{ code: 500 }, 'old', '已过期'],
  [{ code: 406 }, undefined, new SessionOver()],
])('a renewal answered with %o leaves the token %s', async (renewal, token, failure) => {
  storage.set('token', 'old')
  renewing(renewal)
  await expect(SocialHttp.get('a')()).rejects.toEqual(failure)
  expect(storage.get('token')).toBe(token)
})

test('an operation sends what its line in the catalogue says', async () => {
  const { get, post, delete: remove } = SocialHttp
  answerWith(() => ({ body: { code: 200 } }))
  await get<null, { page: number; user_id?: string; name: string }>('list')({ page: 1, user_id: undefined, name: '' })
  await get<null, string>('detail', { wrap: 'tag' })('a&b')
  await get<null, string>((id) => at`show/${id}`)('a/b')
  await get<null, string>((id) => at`show/${id}/all`)('..')
  await post<null, object>('login', { fixed: { device_type: 'api' } })({ mobile: '1', device_type: 'other' })
  await remove<null, number[]>('groups', { wrap: 'ids' })([1, 2])
  expect(requests.map(({ url, method, body }) => [method, url.replace(`${appConfig.baseURL}api/`, ''), body])).toEqual([
    ['GET', 'list?page=1&name=', undefined],
    ['GET', 'detail?tag=a%26b', undefined],
    ['GET', 'show/a%2Fb', undefined],
    ['GET', 'show/_/all', undefined],
    ['POST', 'login', { mobile: '1', device_type: 'api' }],
    ['DELETE', 'groups', { ids: [1, 2] }],
  ])
})
