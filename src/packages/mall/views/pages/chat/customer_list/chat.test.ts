import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { present, say, talkOf, talks, type Talk } from '#sandbox/mall/service/talks'
import { goodsNamed } from '#sandbox/world/goods'
import { accounts, merchant } from '#sandbox/world/people'
import { goBack, openPage, topPage } from '@/platform/pages'
import { showPage } from '../../../../../../../tests/show-page'

const chat = 'packages/mall/views/pages/chat/customer_list/chat'
const field = '输入内容'

async function chatWith(mer_id: number, query: Record<string, string | number> = {}, as?: string) {
  const shown = await showPage(chat, { mer_id, ...query }, { as })
  const { world } = shown.sandbox
  const me = accounts(world)[0]!
  await vi.waitFor(() => expect(present(world).size).toBe(1))
  return {
    ...shown,
    world,
    me,
    talk: talkOf(world, mer_id, me.user_code),
    written: () => shown.view().querySelector('textarea')!.value,
  }
}

const lastSaid = ({ said }: Talk) => said.at(-1)!

test('the shop answers what is asked and shown, and what was said by mistake can be taken back', async () => {
  const { type, tap, waitFor, view, world, me, talk } = await chatWith(10, { productId: goodsNamed('防滑登山鞋') })
  await waitFor('发送商品')
  await type(field, '几点关门？')
  await tap('发送')
  await waitFor('几点关门？')
  world.advance(2000)
  await vi.waitFor(() => expect(view().textContent).toContain('营业时间07:00-19:00'))

  await tap('发送商品')
  world.advance(2000)
  await vi.waitFor(() => expect(view().textContent).toMatch(/还有\d+.现货/))
  expect(view().textContent).not.toContain('发送商品')

  say(world, talk, 'buyer', me, 1, '说错了')
  await waitFor('说错了')
  say(world, talk, 'buyer', me, 100, String(lastSaid(talk).id))
  await waitFor('你撤回了一条消息')
  expect(view().textContent).not.toContain('说错了')
  const old = talk.said.find(({ side }) => side === 'buyer')!
  expect(() => say(world, talk, 'buyer', me, 100, String(old.id))).toThrow(
    expect.objectContaining({ message: '只能撤回两分钟内的消息' }),
  )
})

test('a lost connection is told once; the typed words stay, what was said meanwhile comes, and one line is open', async () => {
  const shown = await showPage('packages/mall/views/pages/chat/customer_list/index', { type: 0 })
  const lines: WebSocket[] = []
  const Line = WebSocket
  vi.stubGlobal(
    'WebSocket',
    class extends Line {
      constructor(address: string) {
        super(address)
        lines.push(this)
      }
    },
  )
  const { world, type, tap, waitFor, view } = shown
  const me = accounts(world)[0]!
  await openPage(chat, { mer_id: 10 })
  await vi.waitFor(() => expect(present(world).size).toBe(1))
  const talk = talkOf(world, 10, me.user_code)

  await type(field, '还没写完')
  lines[0]!.close()
  await waitFor('连接断开，是否重新连接')
  expect(document.body.textContent!.split('是否重新连接')).toHaveLength(2)
  say(world, talk, 'staff', merchant, 1, '您看到了吗？')
  await tap('确定')
  await waitFor('您看到了吗？')
  expect([lines.length, present(world).size]).toEqual([2, 1])
  expect(view().querySelector('textarea')!.value).toBe('还没写完')

  // One that the phone has ended comes back by itself.
  dispatchEvent(new Event('offline'))
  lines[1]!.close()
  await vi.waitFor(() => expect([lines.length, present(world).size]).toEqual([3, 1]))
  expect(document.body.textContent).not.toContain('是否重新连接')

  // Left without the line, the words are there at the next visit.
  lines[2]!.close()
  await waitFor('连接断开，是否重新连接')
  await tap('取消')
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(chat))
  await openPage(chat, { mer_id: 10 })
  expect(view().querySelector('textarea')!.value).toBe('还没写完')
})

test('a moment without a network keeps nobody from the talk', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/mall/views/pages/chat/customer_list/index', { type: 0 })
  for (const operation of ['GET has_service/:id', 'GET service/history/:mer_id', 'GET store/merchant/detail/:id'])
    disturbNext(sandbox.world, operation, { lost: true })
  await openPage(chat, { mer_id: 10 })
  await waitFor('加载失败，点击重试')
  await tap('加载失败，点击重试')
  await waitFor('连接失败,是否重新连接')
  await tap('确定')
  await vi.waitFor(() => expect(present(sandbox.world).size).toBe(1))
  await waitFor('进店')
})

test('a busy server leads nobody away from the talk', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/mall/views/pages/chat/customer_list/index', { type: 0 })
  const reply = { status: 400, code: 500, message: '服务器正忙' }
  for (const operation of ['GET has_service/:id', 'GET config/default'])
    disturbNext(sandbox.world, operation, { reply })
  await openPage(chat, { mer_id: 10 })
  await waitFor('连接失败,是否重新连接')
  await tap('确定')
  await vi.waitFor(() => expect(present(sandbox.world).size).toBe(1))
})

test('two talks lie on each other, and each hears its own shop', async () => {
  const { world, me, waitFor, text } = await chatWith(10)
  const [below, above] = [talkOf(world, 10, me.user_code), talkOf(world, 3, me.user_code)]
  await openPage(chat, { mer_id: 3 })
  await vi.waitFor(() => expect(present(world).size).toBe(2))
  say(world, below, 'staff', merchant, 1, '我是下面的')
  say(world, above, 'staff', merchant, 1, '我是上面的')
  await waitFor('我是上面的')
  expect(text()).not.toContain('我是下面的')
  expect(document.body.textContent).toContain('我是下面的')
})

test('the staff of a store find who wrote, read further back page by page, and answer', async () => {
  const { world, tap, waitFor, type, view } = await showPage(
    'packages/mall/views/pages/chat/customer_list/index',
    { type: 1, mer_id: 1 },
    { as: 'merchant' },
  )
  const talk = talks(world).find(({ store, said }) => store === 1 && said.length)!
  const buyer = accounts(world).find(({ user_code }) => user_code === talk.buyer)!
  for (let n = 0; n < 40; n += 1) say(world, talk, 'buyer', buyer, 1, `第${n}句`)
  await vi.waitFor(() => expect(view().textContent).toContain(buyer.nickname))
  await tap(buyer.nickname)
  await waitFor('第39句')
  await vi.waitFor(() => expect(present(world).size).toBe(1))
  expect(talk.read.staff).toBe(lastSaid(talk).id)
  await type(field, '都看到了，马上处理')
  await tap('发送')
  await waitFor('都看到了，马上处理')
  expect(lastSaid(talk)).toMatchObject({ side: 'staff', from: merchant.user_code })

  // Nobody has the talk open any more: the shop answers by itself, and the question still waits to be read.
  await goBack()
  await vi.waitFor(() => expect(present(world).size).toBe(0))
  say(world, talk, 'buyer', buyer, 1, '几点关门？')
  world.advance(2000)
  expect(lastSaid(talk).side).toBe('staff')
  await waitFor('1')
})
