import { afterEach, expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { coinsOf, giveCoins } from '#sandbox/content/earning/coins'
import { packets } from '#sandbox/content/earning/packets'
import { buyer } from '#sandbox/world/people'
import { loginAs } from '@/app/dev-tools'
import { sessionExpired } from '@/infrastructure/request/session'
import { goBack, openPage, pressBack, topPage } from '@/platform/pages'
import { usePacketStore } from '@/store/modules/packet'
import { showPage, type ShownPage } from '../../../../../../tests/show-page'

const route = 'packages/save-money/views/pages/packet/detail'
let shown: ShownPage
let rpk_id: number

async function openPacket() {
  shown = await showPage('packages/pexi/views/pages/mine/follow-list')
  rpk_id = packets(shown.sandbox.world).find(
    ({ draws, sender, rule }) =>
      sender !== buyer.user_code && !rule.gender && !draws.some(({ person }) => person === buyer.user_code),
  )!.id
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await openPage(route, { rpk_id, my_user: 0 })
  await shown.waitFor('倒计时5s')
}
afterEach(() => {
  vi.useRealTimers()
})

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const isDrawn = () =>
  packets(shown.sandbox.world)
    .find(({ id }) => id === rpk_id)!
    .draws.some(({ person }) => person === buyer.user_code)

test('who stays for five seconds has the packet, once, and the map hears of it', async () => {
  await openPacket()
  const coins = coinsOf(shown.sandbox.world, buyer.user_code)
  await pass(5)
  await shown.waitFor('已领取')
  await pass(20)
  expect(coinsOf(shown.sandbox.world, buyer.user_code)).toBe(coins - 10)
  expect(usePacketStore().is_Draw_hongbao).toBe(rpk_id)
  await shown.tap('返回')
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(route))
})

test.each([
  ['the arrow', () => shown.tap('返回')],
  ["the phone's key", () => pressBack()],
])('%s asks first, and the time left waits for the answer', async (_, leave) => {
  await openPacket()
  await pass(2)
  await leave()
  await shown.waitFor('领取红包需要5s，确定退出吗？')
  await pass(20)
  expect(isDrawn()).toBe(false)
  await shown.tap('取消')
  await pass(1)
  expect(isDrawn()).toBe(false)
  await pass(3)
  await shown.waitFor('已领取')
})

test('who only closes the question can go on', async () => {
  await openPacket()
  await pass(2)
  await pressBack()
  await shown.waitFor('领取红包需要5s，确定退出吗？')
  await pressBack()
  await shown.tap('倒计时3s，点击继续')
  await pass(3)
  await shown.waitFor('已领取')
})

test('who leaves has nothing', async () => {
  await openPacket()
  await shown.tap('返回')
  await shown.tap('确定')
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(route))
  await pass(10)
  expect(isDrawn()).toBe(false)
})

test('who leaves before the packet has come has nothing either', async () => {
  await openPacket()
  await shown.tap('返回')
  await shown.tap('确定')
  disturbNext(shown.sandbox.world, 'GET hongbao/detail', { delay: 1500 })
  void openPage(route, { rpk_id, my_user: 0 })
  await vi.waitFor(() => expect(topPage()!.route).toBe(route))
  await pressBack()
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(route))
  await pass(10)
  expect(isDrawn()).toBe(false)
})

test('who comes back with the coins that were missing has the packet opened', async () => {
  await openPacket()
  await shown.tap('返回')
  await shown.tap('确定')
  const { world } = shown.sandbox
  giveCoins(world, buyer.user_code, -coinsOf(world, buyer.user_code), '打赏')
  await openPage(route, { rpk_id, my_user: 0 })
  await shown.waitFor('账户金币不足，无法领取红包')
  await shown.tap('做任务领取金币')
  await shown.waitFor('签到任务')
  giveCoins(world, buyer.user_code, 10, '每日签到')
  await goBack()
  await pass(6)
  await shown.waitFor('已领取')
  await pressBack()
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(route))
})

test.each([
  ['the answer gets lost', () => disturbNext(shown.sandbox.world, 'POST hongbao/draw', { lost: true })],
  [
    'the server is out of reach for a moment',
    () => {
      for (const asked of ['POST hongbao/draw', 'GET hongbao/detail'])
        disturbNext(shown.sandbox.world, asked, { status: 502 })
    },
  ],
  [
    'the server refuses everything for a moment',
    () => {
      for (const asked of ['POST hongbao/draw', 'GET hongbao/detail'])
        disturbNext(shown.sandbox.world, asked, { reply: { code: 500, message: '系统繁忙' } })
    },
  ],
])('a packet opens all the same when %s', async (_, disturb) => {
  await openPacket()
  disturb()
  await pass(5)
  await vi.waitFor(() => expect(shown.text()).toMatch(/已领取|领取失败/))
  // The phone is online again.
  topPage()!.life.renew()
  dispatchEvent(new Event('online'))
  await pass(6)
  await shown.waitFor('已领取')
})

test('whose session ends meanwhile has the packet after the login, and who is too late reads that', async () => {
  await openPacket()
  sessionExpired('hongbao/detail')
  await vi.waitFor(() => expect(topPage()!.route).toContain('mine/login'))
  await pass(6)
  expect(isDrawn()).toBe(false)
  await loginAs('buyer')
  await goBack()
  await shown.waitFor('倒计时4s')
  packets(shown.sandbox.world).find(({ id }) => id === rpk_id)!.closed = true
  await pass(6)
  await vi.waitFor(() => expect(shown.view().querySelector('.state')!.textContent).toBe('手慢了，红包已派发完'))
})

test("a liked packet has one like more, though the answer doesn't say so", async () => {
  await openPacket()
  const heart = () => shown.view().querySelector<HTMLElement>('.foot [aria-label*=点赞]')!
  const before = Number(heart().textContent)
  disturbNext(shown.sandbox.world, 'POST hongbao/like', { reply: { code: 200, data: { id: rpk_id } } })
  heart().click()
  await vi.waitFor(() => expect(heart().getAttribute('aria-pressed')).toBe('true'))
  expect(Number(heart().textContent)).toBe(before + 1)
})

test('an answer to an answer stands below the comment, which then shows all of them', async () => {
  await openPacket()
  await shown.tap('说点什么...')
  await shown.waitFor('快捷发送：')
  await shown.tap('支持一下')
  await shown.waitFor('林一舟')
  const row = () =>
    [...shown.view().querySelectorAll('.comment')].find(({ textContent }) => textContent!.includes('支持一下'))!
  const answer = async (text: string) => {
    ;[...row().querySelectorAll<HTMLElement>('.answer')].at(-1)!.click()
    await shown.waitFor('发送')
    await shown.type('回复:林一舟', text)
    await shown.tap('发送')
    await vi.waitFor(() => expect(row().textContent).toContain(text))
  }
  await answer('几点开门？')
  await answer('找到了')
  expect(row().textContent).toContain('几点开门？')
})
