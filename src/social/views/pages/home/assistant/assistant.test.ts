import { expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

test('the assistant answers with goods that open, and a question goes out while nothing is being answered only', async () => {
  const page = await showPage('packages/pexi/views/pages/home/vexa-ai')
  await page.tap('给我推荐一款普洱茶')
  await page.waitFor('正在生成中')
  await page.type('说点什么...', '附近哪家花店好')
  await page.tap('发送')
  await page.waitFor('消息正在生成...')

  const found = () => page.view().querySelector<HTMLElement>('.found')
  await vi.waitFor(() => expect(found()?.textContent).toMatch(/普洱/))
  await page.tap('发送')
  await page.waitFor('导航')
  expect(page.text()).toContain('地址：')
  expect(page.view().querySelector('textarea')!.value).toBe('')
  found()!.click()
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/mall/views/pages/goods_details/index'))
})

test('entries of the app are found, and a service that is down says so', async () => {
  const page = await showPage('packages/pexi/views/pages/home/vexa-ai')
  await page.tap('帮我打开【Tilvane】')
  await vi.waitFor(() => expect(page.text()).toContain('好的，根据您的要求找到1个功能入口'))
  await page.waitFor('Tilvane')
  const failures = () => page.text().split('服务异常').length - 1
  vi.spyOn(globalThis, 'fetch')
    .mockResolvedValueOnce(new Response('', { status: 502 }))
    .mockResolvedValueOnce(new Response('data: {"code":500,"time":0,"data":{"type":"chat","content":""}}\n\n'))
  await page.tap('重新生成')
  await vi.waitFor(() => expect(failures()).toBe(1))
  // An answer without a word is none either.
  await page.tap('给我推荐一款普洱茶')
  await vi.waitFor(() => expect(failures()).toBe(2))
})

test('cards stay when the connection breaks behind them, and an empty answer is told as a failure', async () => {
  const page = await showPage('packages/pexi/views/pages/home/vexa-ai')
  const events = (...all: object[]) =>
    new Response(all.map((data) => `data: ${JSON.stringify({ code: 200, time: 0, data })}\n\n`).join(''))
  const tea = { product_id: 1, image: '', store_name: '老班章', price: 98 }
  const fetched = vi.spyOn(globalThis, 'fetch')
  fetched.mockResolvedValueOnce(
    events(
      { type: 'product', format: 'json', content: [tea] },
      { type: 'product', format: 'text', content: '！' },
      { type: 'app' },
    ),
  )
  await page.tap('给我推荐一款普洱茶')
  await page.waitFor('老班章')
  expect(page.text()).not.toContain('服务异常')
  fetched.mockResolvedValueOnce(
    events({ type: 'store', format: 'json', content: [] }, { type: 'store', format: 'text', content: '附近没有茶馆' }),
  )
  await page.tap('重新生成')
  await page.waitFor('附近没有茶馆')
  expect(page.text()).not.toContain('服务异常')
  fetched.mockResolvedValueOnce(events({ type: 'chat', content: '' }))
  await page.tap('重新生成')
  await page.waitFor('服务异常')
})

test('what has been written stays when the connection breaks behind it', async () => {
  const page = await showPage('packages/pexi/views/pages/home/vexa-ai')
  const start = { code: 200, time: 0, data: { type: 'chat', content: '早餐：燕麦粥。' } }
  const breaking = new ReadableStream({
    start: (stream) => stream.enqueue(new TextEncoder().encode(`data: ${JSON.stringify(start)}\n\n`)),
    pull: (stream) => stream.error(new TypeError('network error')),
  })
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response(breaking))
  await page.tap('帮我提供一份健康的食谱')
  await page.waitFor('网络异常')
  expect(page.text()).toContain('燕麦粥')
})
