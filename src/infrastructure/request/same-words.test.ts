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
