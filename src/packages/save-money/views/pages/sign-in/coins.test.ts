import { afterEach, expect, test, vi } from 'vitest'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { turnOf, turns } from '#sandbox/content/earning/wheel'
import { buyer } from '#sandbox/world/people'
import { openPage, pressBack, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { showPage } from '../../../../../../tests/show-page'

test('a missed day is made up for with a card, and the last day of the week brings a turn at the wheel', async () => {
  const page = await showPage('packages/save-money/views/pages/sign-in/index')
  const button = () => page.view().querySelector('.wide')!.textContent.trim()
  await page.waitFor('补签')
  await page.tap('补签')
  await vi.waitFor(() => expect(button()).toBe('补签'))
  page.view().querySelector<HTMLElement>('.wide')!.click()
  await vi.waitFor(() => expect(page.view().querySelector('.counters')!.textContent).toContain('补签卡1'))
  await page.tap('立即签到')
  await vi.waitFor(() => expect(document.querySelector('[aria-label="幸运转盘"]')).toBeTruthy())
  expect(button()).toBe('今日已签到')
})

test('who has the page open past midnight signs in for the new day', async () => {
  const page = await showPage('packages/save-money/views/pages/sign-in/index', {}, { as: 'newcomer' })
  await page.waitFor('立即签到')
  page.sandbox.world.advance(86_400_000)
  await page.tap('立即签到')
  await page.waitFor('内容刚有变化，请看过后再决定')
  await page.waitFor('补签')
  await page.tap('立即签到')
  await page.waitFor('今日签到成功')
})

afterEach(() => {
  vi.useRealTimers()
})

test('a turn that is left is offered when the result has gone, however it was closed', async () => {
  const page = await showPage('packages/pexi/views/pages/mine/follow-list')
  const giveTurn = () => turns(page.sandbox.world).add(turnOf(buyer.user_code, 'sign_in'))
  giveTurn()
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await openPage('packages/save-money/views/pages/sign-in/index')
  await page.waitFor('抽奖')
  await page.tap('抽奖')
  await page.waitFor('好运')
  giveTurn()
  await vi.advanceTimersByTimeAsync(5300)
  await page.waitFor('知道了')
  const wheel = document.querySelector<HTMLElement>('[aria-label="幸运转盘"]')!
  await vi.waitFor(() => expect(wheel.style.display).toBe('none'))
  await pressBack()
  await vi.waitFor(() => expect(wheel.style.display).toBe(''))
  await page.waitFor('抽奖')
  disturbNext(page.sandbox.world, 'POST lottery/lottery', { lost: true })
  await page.tap('抽奖')
  await vi.waitFor(() => expect(wheel.style.display).toBe('none'))
})

test('the lottery takes coins for codes, and no more than there are', async () => {
  const page = await showPage('packages/save-money/views/pages/mine/agreement')
  disturbNext(page.sandbox.world, 'GET my/index', { reply: { code: 500, message: '系统繁忙' } })
  await openPage('packages/save-money/views/pages/mine/prize')
  await page.waitFor('系统繁忙，点击重试')
  disturbNext(page.sandbox.world, 'GET luckyLottery/init', { reply: { code: 500, message: '抽奖维护中' } })
  await page.tap('系统繁忙，点击重试')
  await vi.waitFor(() => expect(notice.text).toBe('抽奖维护中'))
  await vi.waitFor(() => expect(page.text()).toContain('我的金币数量128'))
  const bet = async (count: string) => {
    await page.type('请输入要购买的数量', count)
    await page.tap('确认押注')
  }
  await bet('2')
  await page.waitFor('恭喜你，押注成功')
  await page.tap('继续押注')
  await vi.waitFor(() => expect(page.text()).toContain('我的金币数量108'))
  await bet('999')
  await page.waitFor('账户金币不足，无法押注')
  await page.tap('做任务领取金币')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/save-money/views/pages/sign-in/index'))
})

test('who is no member is asked to become one, and may look at another app meanwhile', async () => {
  const page = await showPage('packages/save-money/views/pages/mine/prize', {}, { as: 'newcomer' })
  await page.waitFor('请先成为会员')
  const asked = () => callLog(page.sandbox.world).filter(({ operation }) => operation === 'GET my/index').length
  const before = asked()
  for (const state of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  await vi.waitFor(() => expect(asked()).toBeGreaterThan(before))
  await wait(0)
  await page.tap('开通会员')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/save-money/views/pages/member/index'))
})
