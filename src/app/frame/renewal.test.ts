// What a page does by itself when something that was tapped is refused, or gets no answer.
import { expect, test, vi } from 'vitest'
import { callLog, disturbNext, takeDisturbance } from '#sandbox/core/controls'
import { sales } from '#sandbox/content/earning/territories'
import { turnOf, turns } from '#sandbox/content/earning/wheel'
import { buyer } from '#sandbox/world/people'
import { openPage, topPage } from '@/platform/pages'
import { notice, toast } from '@/platform/ui'
import { showPage } from '../../../tests/show-page'
import { wait } from '@/platform/wait'

test('what was done without an answer is seen to be done', async () => {
  const shown = await showPage('packages/pexi/views/pages/mine/consumption-record')
  await shown.waitFor('龙华区体验官')
  await shown.tap('编辑')
  shown.view().querySelector<HTMLElement>('[role="checkbox"]')!.click()
  disturbNext(shown.sandbox.world, 'DELETE order/batchDel', { lost: true })
  await shown.tap('删除')
  await shown.tap('确定')
  await shown.waitFor('没有收到答复，请先看看是否已经成功')
  await vi.waitFor(() => expect(shown.text()).not.toContain('龙华区体验官'))
})

test('a record that is gone by now says so, and its page waits for the user to go', async () => {
  const shown = await showPage('packages/pexi/views/pages/mine/personal-center', {}, { as: 'merchant' })
  const [sale] = sales(shown.sandbox.world)
  await openPage('packages/save-money/views/pages/territory/sell', { area_code: sale!.area, sell_status: 2 })
  await shown.waitFor('撤回')
  // On another phone
  sale!.gone = true
  await shown.tap('撤回')
  await shown.tap('确定')
  await shown.waitFor('没有出售记录')
  expect(shown.text()).toContain('撤回')
})

test('what has been typed stays when it is refused', async () => {
  const shown = await showPage(
    'packages/mall/views/pages/users/salesman/pay-code-config',
    { mer_id: 1 },
    { as: 'salesman' },
  )
  await shown.waitFor('提交')
  disturbNext(shown.sandbox.world, 'POST h5/salesman/saveMerOfflineAllot', {
    reply: { status: 400, message: '暂时不能修改' },
  })
  const fields = () => [...shown.view().querySelectorAll('input')].map(({ value }) => value)
  const [total] = shown.view().querySelectorAll('input')
  total!.value = '31'
  total!.dispatchEvent(new Event('input', { bubbles: true }))
  await shown.tap('提交')
  await vi.waitFor(() => expect(notice.text).toBe('暂时不能修改'))
  expect(fields()[0]).toBe('31')
})

test('what a renewal finds out of reach sets off no other one, and leaves the reason for the refused tap to be read', async () => {
  const shown = await showPage('packages/pexi/views/pages/mine/follow-list')
  const { world } = shown.sandbox
  turns(world).add(turnOf(buyer.user_code, 'sign_in'))
  await openPage('packages/save-money/views/pages/sign-in/index')
  await shown.waitFor('抽奖')
  disturbNext(world, 'POST lottery/lottery', { status: 502 })
  const [turnsLeft, times] = ['GET lottery/getLotteryNum', 30] as const
  for (let n = 0; n < times; n++) disturbNext(world, turnsLeft, { status: 502 })
  await shown.tap('抽奖')
  await shown.waitFor('没有收到答复，抽中的金币会记入“我的金币”')
  await wait(300)
  expect(notice.text).toContain('没有收到答复')
  let left = 0
  while (takeDisturbance(world, turnsLeft)) left += 1
  expect(left).toBeLessThan(times)
  expect(left).toBeGreaterThan(times - 5)
})

test('whether a record is gone is looked for without a word', async () => {
  const shown = await showPage('packages/pexi/views/pages/message/chatSetup', { conversation_id: 1, user_id: 4 })
  const { world } = shown.sandbox
  await vi.waitFor(() => expect(shown.view().querySelector('[aria-checked=false]')).toBeTruthy())
  for (const operation of ['GET chat/blacklist/is_blocked', 'GET config/default'])
    disturbNext(world, operation, { reply: { code: 500, message: '系统繁忙' } })
  toast('黑名单已满')
  callLog(world).length = 0
  topPage()!.life.renew()
  await vi.waitFor(() => expect(callLog(world).map(({ operation }) => operation)).toContain('GET config'))
  await wait(50)
  expect(notice.text).toBe('黑名单已满')
})
