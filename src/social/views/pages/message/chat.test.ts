import { expect, test, vi } from 'vitest'
import { loginAs } from '@/app/dev-tools'
import { playNext } from '@/platform/device/played'
import { openPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { useMineStore } from '@/store/modules/mine'
import { conversationWith, hearAnswers, say, unreadOf } from '#sandbox/content/chats/conversations'
import { setBlocked } from '#sandbox/content/blacklist'
import { follows } from '#sandbox/content/follows'
import { callLog, disturbNext } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { accounts, type Person } from '#sandbox/world/people'
import { showPage } from '../../../../../tests/show-page'

const chat = 'packages/pexi/views/pages/message/chat'
const field = '说点什么...'
const valueOf = (view: HTMLElement) => view.querySelector('textarea')!.value

async function chatWith(id: number) {
  const shown = await showPage(chat, { user_id: id, user_name: '对方' })
  const { world } = shown.sandbox
  const [me, other] = [accounts(world)[0]!, accounts(world).find((one) => one.id === id)!]
  return { ...shown, world, me, other, talk: conversationWith(world, me, other) }
}

test('what is written arrives, is answered, and what could not go out stays in the field', async () => {
  const { type, tap, waitFor, view, world, other, talk } = await chatWith(5)
  await waitFor('好看不重要。42 码给你留着')
  disturbNext(world, 'POST chat/send', { status: 500 })
  await type(field, '  谢谢  南哥')
  await tap('发送')
  await vi.waitFor(() => expect(valueOf(view())).toBe('  谢谢  南哥'))

  await tap('发送')
  expect(valueOf(view())).toBe('')
  await vi.waitFor(() => expect([...view().querySelectorAll('.mine .text')].at(-1)!.textContent).toBe('  谢谢  南哥'))
  expect(unreadOf(talk, other)).toBe(1)
  world.advance(10_000)
  hearAnswers(world)
  expect(talk.messages.at(-1)!.from).toBe(other.user_code)
})

test('whoever pastes more than the field takes is told so', async () => {
  const { type } = await chatWith(5)
  await type(field, '长'.repeat(500))
  expect(notice.text).toBe('最多输入500字')
})

test.each([
  ['已被对方拉黑', setBlocked],
  ['用户不存在', (world: World, other: Person) => accounts(world).splice(accounts(world).indexOf(other), 1)],
])(
  'whoever can no longer write to somebody reads "%s" in place of the field, and keeps what they wrote',
  async (reason, end) => {
    const { type, tap, waitFor, view, world, me, other, talk } = await chatWith(5)
    await vi.waitFor(() => expect(callLog(world).map(({ operation }) => operation)).toContain('GET chat/userInfo'))
    await waitFor('好看不重要。42 码给你留着')
    end(world, other, me, true)
    const before = talk.messages.length
    await type(field, '在吗')
    await tap('发送')
    await vi.waitFor(() => expect(view().querySelector(`.refused [aria-label="${reason}"]`)).toBeTruthy())
    await vi.waitFor(() => expect(valueOf(view())).toBe('在吗'))
    expect(talk.messages).toHaveLength(before)
  },
)

test('a chat that is refused says so once, not every few seconds, and is there when it is asked for again', async () => {
  const { waitFor, tap, world } = await chatWith(5)
  disturbNext(world, 'POST chat/conversation', { reply: { code: 500, message: '用户不存在' } })
  await openPage(chat, { user_id: 4, user_name: '苏小满' })
  await waitFor('用户不存在，点击重试')
  const asked = () => callLog(world).filter(({ operation }) => operation === 'POST chat/conversation').length
  const before = asked()
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await vi.advanceTimersByTimeAsync(20_000)
  vi.useRealTimers()
  expect(asked()).toBe(before)
  await tap('用户不存在，点击重试')
  await waitFor('马上！！')
})

test('a chat whose other one has left for good doesn’t say so every few seconds', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const { waitFor, world, other } = await chatWith(5)
  await waitFor('好看不重要。42 码给你留着')
  const asked = () => callLog(world).filter(({ operation }) => operation === 'GET chat/messages').length
  const [turns, told] = [asked(), notice.count]
  accounts(world).splice(accounts(world).indexOf(other), 1)
  await vi.advanceTimersByTimeAsync(11_000)
  vi.useRealTimers()
  expect([asked() > turns, notice.count]).toEqual([true, told])
})

test('whoever taps a notification that was for somebody else reads that this chat is not there', async () => {
  const { waitFor } = await showPage(chat, { chat_id: 9999, user_id: 5, user_name: '对方' })
  await waitFor('会话不存在，点击重试')
})

test('why the conversations are refused stands in their place', async () => {
  const { sandbox, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list')
  disturbNext(sandbox.world, 'GET chat/list', { reply: { code: 500, message: '消息维护中' } })
  await openPage('packages/pexi/views/pages/message/index')
  await waitFor('消息维护中，点击重试')
})

test('a stranger gets three messages before an answer', async () => {
  const { world, me, other, talk } = await chatWith(7)
  follows(world).splice(0)
  for (const content of ['你好', '在吗', '打扰了']) say(world, talk, me, { kind: 'text', content })
  const more = () => say(world, talk, me, { kind: 'text', content: '？' })
  expect(more).toThrow(expect.objectContaining({ code: 301001 }))
  say(world, talk, other, { kind: 'text', content: '你好呀' })
  more()
  expect(talk.messages).toHaveLength(5)
})

test.each([
  ['is still loading', { delay: 300 }, '马上！！'],
  ['was refused', { reply: { code: 500, message: '系统繁忙' } }, '系统繁忙，点击重试'],
])('who has answered is not called a stranger while the chat %s', async (_, how, end) => {
  const { view, waitFor, world } = await chatWith(5)
  disturbNext(world, 'GET chat/messages', how)
  const told: string[] = []
  const watcher = new MutationObserver(() => told.push(view().querySelector('.notice')?.textContent ?? ''))
  watcher.observe(document.body, { childList: true, subtree: true })
  await openPage(chat, { user_id: 4, user_name: '苏小满' })
  await waitFor(end)
  watcher.disconnect()
  expect(told.join('')).toBe('')
})

test('what is said quickly arrives in its order, pictures too; one that fails holds up no other', async () => {
  const { type, tap, world, talk, waitFor } = await chatWith(5)
  await waitFor('好看不重要。42 码给你留着')
  disturbNext(world, 'POST chat/send', { delay: 500 })
  disturbNext(world, 'POST chat/send', { reply: { code: 500, message: '发送失败' } })
  playNext('pickImages', {
    value: ['1', '2', '3'].map((name) => new File([name], `${name}.png`, { type: 'image/png' })),
  })
  await tap('发送图片')
  await vi.waitFor(() => expect(callLog(world).map(({ operation }) => operation)).toContain('POST post/uploadImage'))
  await type(field, '就是这三张')
  await tap('发送')
  await waitFor('第2张图片没有发出：发送失败')
  await vi.waitFor(() =>
    expect(talk.messages.slice(-3).map(({ kind }) => kind)).toEqual(['picture', 'picture', 'text']),
  )
})

test('a text whose answer got lost is there once; one that never arrived comes back in front of the next', async () => {
  const { type, tap, waitFor, view, world, talk } = await chatWith(5)
  await waitFor('好看不重要。42 码给你留着')
  disturbNext(world, 'POST chat/send', { lost: true })
  await type(field, '第一条')
  await tap('发送')
  await vi.waitFor(() => expect([...view().querySelectorAll('.mine .text')].at(-1)!.textContent).toBe('第一条'))
  expect(valueOf(view())).toBe('')

  disturbNext(world, 'POST chat/send', { reply: { code: 500, message: '发送失败' }, delay: 100 })
  await type(field, '第二条')
  await tap('发送')
  await type(field, '第三')
  await vi.waitFor(() => expect(valueOf(view())).toBe('第二条\n第三'))
  expect(talk.messages.filter(({ content }) => content === '第一条')).toHaveLength(1)
})

test('what waits to be sent when another user comes is not said by them, and is there for its own writer', async () => {
  const { type, tap, waitFor, view, world, talk } = await chatWith(5)
  await waitFor('好看不重要。42 码给你留着')
  const before = talk.messages.length
  disturbNext(world, 'POST chat/send', { status: 500 })
  const { fetch } = globalThis
  let answer = () => {}
  const isAnswered = new Promise<void>((resolve) => {
    answer = resolve
  })
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    if (String(request[0]).endsWith('chat/send')) await isAnswered
    return fetch(...request)
  })
  for (const text of ['第一条', '第二条']) {
    await type(field, text)
    await tap('发送')
  }
  const mine = useMineStore()
  mine.closeSession()
  await loginAs('merchant')
  answer()
  await openPage(chat, { user_id: 5 })
  await waitFor('说点什么...')
  expect(valueOf(view())).toBe('')

  mine.closeSession()
  await loginAs('buyer')
  await openPage(chat, { user_id: 5 })
  await vi.waitFor(() => expect(valueOf(view())).toBe('第一条\n第二条'))
  expect(talk.messages).toHaveLength(before)
  expect(callLog(world).some(({ operation }) => operation === 'POST chat/send')).toBe(false)
})

test('a text that never arrived comes back, also when the same was said a moment ago', async () => {
  const { type, tap, waitFor, view, world, talk } = await chatWith(5)
  await waitFor('好看不重要。42 码给你留着')
  const before = talk.messages.length
  const send = async (text: string) => {
    await type(field, text)
    await tap('发送')
  }
  // The page doesn't see its own messages for a while.
  for (let times = 0; times < 3; times += 1) disturbNext(world, 'GET chat/messages', { delay: 1500 })
  await send('好')
  await vi.waitFor(() => expect(talk.messages).toHaveLength(before + 1))
  await send('来')
  await vi.waitFor(() => expect(talk.messages).toHaveLength(before + 2))
  disturbNext(world, 'POST chat/send', { status: 500 })
  await send('好')
  await vi.waitFor(() => expect(valueOf(view())).toBe('好'))
  expect(talk.messages).toHaveLength(before + 2)
})

test('a message that was taken back without an answer goes from sight', async () => {
  const { tap, waitFor, view, text, world, me, talk } = await chatWith(5)
  say(world, talk, me, { kind: 'text', content: '发错了' })
  await waitFor('发错了')
  const press = (kind: string) =>
    [...view().querySelectorAll('.mine [data-message]')].at(-1)!.dispatchEvent(new MouseEvent(kind, { bubbles: true }))
  press('pointerdown')
  await waitFor('撤回')
  press('pointerup')
  await wait(0)
  disturbNext(world, 'POST chat/withdraw', { lost: true })
  await tap('撤回')
  await tap('确定')
  await vi.waitFor(() => expect(text()).not.toContain('发错了'))
})
