import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { showPage } from '../../../../../tests/show-page'
import { buildBotContext, readBotAnswer, type BotChatMessage } from './bot-talk'

test('answers are read in every form, and the bot is reminded of six messages at most', () => {
  expect(readBotAnswer('你好').content).toBe('你好')
  const goods = [1, 2, 3, 4].map((id) => ({ id }))
  expect(readBotAnswer(JSON.stringify({ content: '{"content":"里面"}', shop: goods }))).toEqual({
    content: '里面',
    goods: goods.slice(0, 3),
  })
  const history = Array.from({ length: 10 }, (_, at): BotChatMessage => ({
    role: at % 2 ? 'assistant' : 'user',
    content: String(at),
    time: 0,
    isAnswer: at !== 8,
  }))
  expect(buildBotContext(history).map(({ content }) => content)).toEqual(['3', '4', '5', '6', '7', '9'])
})

test('a question is answered with goods and stays on the phone', async () => {
  const page = await showPage('packages/pexi/views/pages/mine/ai-chat')
  await page.tap('和我聊聊天')
  await page.type('和我聊聊天吧！', '推荐普洱')
  await page.tap('发送')
  await vi.waitFor(() => expect(page.text()).toContain('普洱 小青柑'))
  expect(storage.get('aiAnswer')).toMatchObject([{ content: '推荐普洱', isAnswer: true }, { role: 'assistant' }])
})
