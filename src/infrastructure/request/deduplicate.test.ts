import { expect, test, vi } from 'vitest'
import { EarnHttp } from './content'
import { MallHttp } from './mall'
import { Cache } from './mall-cache'

test.each([
  ['mall', MallHttp],
  ['content server', EarnHttp],
])('%s: a slow answer is no step back behind the one to the same question asked later', async (_, client) => {
  Cache.set('LOGIN_STATUS_TOKEN', 'T1')
  const answers: ((balance: number) => void)[] = []
  vi.stubGlobal('fetch', () =>
    new Promise<number>((answer) => answers.push(answer)).then(
      (balance) => new Response(JSON.stringify({ status: 200, code: 200, data: { balance } })),
    ),
  )
  const ask = client.get<{ balance: number }, { of?: string }>('balance')
  const [first, other, second, third] = [ask({}), ask({ of: 'store' }), ask({}), ask({})]
  await vi.waitFor(() => expect(answers).toHaveLength(4))
  for (const [at, balance] of [10, 7, 30, 40].entries()) if (at > 1) answers[at]!(balance)
  expect([(await second).data, (await third).data]).toEqual([{ balance: 30 }, { balance: 40 }])
  answers[0]!(10)
  answers[1]!(7)
  expect([(await first).data, (await other).data]).toEqual([{ balance: 40 }, { balance: 7 }])
})

test.each([
  ['mall', MallHttp],
  ['content server', EarnHttp],
])(
  '%s: a change that is asked for again before its answer goes out once, but not one that is meant twice',
  async (_, client) => {
    Cache.set('LOGIN_STATUS_TOKEN', 'T1')
    const sent: unknown[] = []
    vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
      sent.push(JSON.parse(String(body)))
      return new Response(JSON.stringify({ status: 200, code: 200, data: { number: sent.length } }))
    })
    const pay = client.post<{ number: number }, { price: number }>('pay')
    const replies = await Promise.all([pay({ price: 5 }), pay({ price: 5 }), pay({ price: 7 })])
    expect(sent).toEqual([{ price: 5 }, { price: 7 }])
    expect(replies.map(({ data }) => data)).toEqual([{ number: 1 }, { number: 1 }, { number: 2 }])
    await pay({ price: 5 })
    const tip = client.post<null, { price: number }>('tip', { repeats: true })
    await Promise.all([tip({ price: 1 }), tip({ price: 1 })])
    expect(sent.slice(2)).toEqual([{ price: 5 }, { price: 1 }, { price: 1 }])
  },
)
