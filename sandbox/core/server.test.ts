import { expect, test, vi } from 'vitest'
import type { homeApi } from '@/api/content/home'
import { answer, contentKind, operations, server } from './server'
import { createWorld } from './world'

const serve = (...tables: Parameters<typeof operations>[0][]) =>
  server(createWorld(), contentKind, tables.map(operations))

test('a path with a parameter takes only what no other path is for, whichever file comes first', async () => {
  const app = serve(
    { 'GET goods/:id': ({ params }) => params.id, 'GET goods/:id/reviews': () => 'reviews' },
    { 'GET goods/hot': () => 'hot' },
  )
  const answers = await Promise.all(
    ['goods/hot', 'goods/7', 'goods/hot/reviews'].map(async (path) => (await (await app.request(path)).json()).data),
  )
  expect(answers).toEqual(['hot', '7', 'reviews'])
})

test('two answers to one request are told at the start', () => {
  expect(() => serve({ 'GET goods/:id': vi.fn() }, { 'GET goods/:product_id': vi.fn() })).toThrow(
    'GET goods/:id and GET goods/:product_id',
  )
  expect(() => serve({ 'GET goods/:id': vi.fn(), 'POST goods/:id': vi.fn() })).not.toThrow()
})

test('an app that comes from elsewhere, as on a phone, finds the pictures too', async () => {
  const app = serve({ 'GET post': () => ({ content: '<img src="/sandbox/pictures/a.svg">' }) })
  const contentFor = async (origin: string) => {
    const request = new Request('http://pc:5173/post')
    request.headers.set('Origin', origin)
    return (await (await app.request(request)).json()).data.content
  }
  expect(await contentFor('http://localhost')).toBe('<img src="http://pc:5173/sandbox/pictures/a.svg">')
  expect(await contentFor('http://pc:5173')).toBe('<img src="/sandbox/pictures/a.svg">')
})

// Checked by the compiler.
export const promised = [
  answer<typeof homeApi.attentionStatus>(() => ({ status: 1 })),
  // @ts-expect-error -- a text where the app relies on a number
  answer<typeof homeApi.attentionStatus>(() => ({ status: '1' })),
  // @ts-expect-error -- the field is missing
  answer<typeof homeApi.attentionStatus>(() => ({})),
]
