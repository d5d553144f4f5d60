// WeChat says nothing to whoever comes back by the phone's own keys.
import { phone } from '../../../tests/phone'
import { expect, test, vi } from 'vitest'
import { payBill } from '#sandbox/core/bills'
import { trade } from '#sandbox/trade/records'
import { merchant } from '#sandbox/world/people'
import { appConfig } from '@/app/settings'
import { onBackground } from '@/platform/foreground'
import { openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { showPage } from '../../../tests/show-page'

function cover(hidden: boolean) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible')
  document.dispatchEvent(new Event('visibilitychange'))
}

test('a purchase is called paid once it is, and cancelled when it isn’t', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  appConfig.wechatAppId = 'wx0'
  phone.answer('CapacitorWechat.sendPaymentRequest', () => new Promise(() => {}))
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: 'merchant' })
  const { world } = sandbox
  const group = trade(world).groups.find((one) => one.buyer === merchant.user_code && one.state === 'open')!
  for (const [isPaid, words, status] of [
    [false, '取消支付', '1'],
    [true, '支付成功', '2'],
  ] as const) {
    await openPage('packages/mall/views/pages/users/post-station/stay', { order_id: group.id, welfare_post_id: 1 })
    for (const step of ['立即付款', '微信快捷支付']) {
      await waitFor(step)
      await tap(step)
    }
    await vi.waitFor(() => expect(phone.asked('CapacitorWechat.sendPaymentRequest')).toHaveLength(isPaid ? 2 : 1))
    const covered = vi.fn()
    onBackground(covered)
    cover(true)
    // A dialog of the system, such as one about the user's place, can have the app take this for another moment.
    await vi.waitFor(() => expect(covered).toHaveBeenCalled())
    if (isPaid) payBill(world, `mall-${group.id}`)
    notice.text = ''
    cover(false)
    await vi.waitFor(() => expect(notice.text).toBe(words))
    const route = 'packages/mall/views/pages/users/post-station/purchase'
    await vi.waitFor(() => expect(topPage()).toMatchObject({ route, query: { status } }))
  }
  vi.useRealTimers()
})
