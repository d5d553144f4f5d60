import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { say } from '#sandbox/content/chats/rooms'
import { fillUp, roomBy, takeSeat } from '#sandbox/trade/rooms'
import { pay } from '#sandbox/trade/wallets'
import { accounts, merchant } from '#sandbox/world/people'
import { showPage } from '../../../../../../../tests/show-page'

test('who pays for a seat finds the others and talks with them', async () => {
  const { tap, waitFor, type, view, text } = await showPage(
    'packages/mall/views/pages/superseller/explosive_room_lsit/index',
  )
  await waitFor('我知道了')
  await tap('我知道了')
  await tap('加入')
  await waitFor('是否确认扣除50.00消费积分,加入房间?')
  await tap('是')
  await waitFor('排队中...')
  await waitFor('林一舟 进入了房间')
  expect(text()).toContain('房主：林一舟')

  await type('请输入消息..', '有人吗')
  await tap('发送')
  await vi.waitFor(() => expect(view().querySelector('.mine .text')?.textContent).toBe('有人吗'))
  expect(view().querySelector('textarea')!.value).toBe('')
})

test('a room hears its own people, and no other room', async () => {
  const { world, waitFor, text } = await showPage('packages/mall/views/pages/supply/explosive_room_details/index', {
    room_id: 1,
  })
  await waitFor('林一舟 进入了房间')
  say(world, 2, merchant.user_code, { msg_type: 'text', content: '别的房间' })
  say(world, 1, merchant.user_code, { msg_type: 'text', content: '还差一位' })
  await waitFor('还差一位')
  expect(text()).not.toContain('别的房间')
})

test('what was said before can still be loaded once somebody has spoken', async () => {
  const { world, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list')
  say(world, 1, merchant.user_code, { msg_type: 'text', content: '还差一位' })
  disturbNext(world, 'GET explosive/message/list', { status: 500 })
  await openPage('packages/mall/views/pages/supply/explosive_room_details/index', { room_id: 1 })
  await waitFor('加载失败，点击重试')
  say(world, 1, merchant.user_code, { msg_type: 'text', content: '人呢' })
  await waitFor('人呢')
  await tap('加载失败，点击重试')
  await waitFor('还差一位')
})

test('whoever waits in a room sees it fill up', async () => {
  const { world, waitFor, text } = await showPage('packages/mall/views/pages/supply/explosive_room_details/index', {
    room_id: 1,
  })
  await waitFor('排队中...')
  await waitFor('林一舟 进入了房间')
  fillUp(world, roomBy(world, 1))
  world.advance(90_000)
  await waitFor('房间已满员，聊天已结束')
  expect(text()).not.toContain('排队中...')
})

test('what is said into a room that has just filled up comes back', async () => {
  const { world, waitFor, type, tap, text, view } = await showPage(
    'packages/mall/views/pages/supply/explosive_room_details/index',
    { room_id: 1 },
  )
  await waitFor('林一舟 进入了房间')
  const { type: kind, seats } = roomBy(world, 1)
  const guest = accounts(world).find(({ user_code }) => seats.every(({ person }) => person !== user_code))!.user_code
  pay(world, guest, `points of store ${kind.store}`, kind.points, { cause: 'test', title: '' })
  takeSeat(world, guest, kind)
  expect(text()).toContain('排队中...')
  await type('请输入消息..', '大家好')
  await tap('发送')
  await waitFor('房间已满员，聊天已结束')
  expect(view().querySelector('textarea')!.value).toBe('大家好')
  expect(text()).not.toContain('排队中...')
})
