import { expect, test, vi } from 'vitest'
import { playNext } from '@/platform/device/played'
import { storage } from '@/platform/storage'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { isMember } from '#sandbox/trade/coupons'
import { showPage } from '../../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/annex/vip_paid/index'
const member = (world: Parameters<typeof isMember>[0]) => isMember(world, storage.get('userInfo')!.user_code)

test('the marked package is bought, and a failed payment can be tried again', async () => {
  const { world, tap, waitFor, view } = await showPage(route)
  await waitFor('年度会员')
  expect(view().querySelector('[aria-checked=true]')!.textContent).toContain('月度会员')
  await tap('季度会员')
  await tap('立即开通')
  playNext('pay', 'cancelled')
  await tap('支付宝支付')
  await waitFor('支付失败')
  await tap('确定')
  expect(member(world)).toBe(false)
  // The sheet is still there.
  await waitFor('微信快捷支付')
  await tap('微信快捷支付')
  await waitFor('用微信支付')
  await tap('用微信支付')
  await waitFor('支付成功')
  await vi.waitFor(() => expect(member(world)).toBe(true))
  expect(callLog(world).filter(({ operation }) => operation === 'POST svip/pay/:id')).toHaveLength(2)
})

test('a trial that the server refuses is not told as a success', async () => {
  const { world, tap, waitFor } = await showPage(route)
  await waitFor('体验会员')
  await tap('体验会员')
  disturbNext(world, 'POST svip/pay/:id', {
    reply: { status: 200, message: '活动已结束', data: { status: 'PAY_ERROR', result: { order_id: 1 } } },
  })
  await tap('立即体验')
  await waitFor('活动已结束')
  expect(document.body.textContent).not.toContain('开通成功')
  // It begins, although nobody hears of it.
  disturbNext(world, 'POST svip/pay/:id', { lost: true })
  await tap('立即体验')
  await waitFor('开通成功')
  expect(member(world)).toBe(true)
})
