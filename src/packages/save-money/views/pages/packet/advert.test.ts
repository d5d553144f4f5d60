import { expect, test, vi } from 'vitest'
import { bills, payBill } from '#sandbox/core/bills'
import { productsForSale } from '#sandbox/trade/products'
import { playNext } from '@/platform/device/played'
import { openPage, replacePage, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/save-money/views/pages/packet/advert-send-packet'

test('a packet that was paid for is told as paid beside its own product, not another one', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: 'merchant' })
  const { world } = sandbox
  const [one, other] = productsForSale(world).filter(({ store, station }) => store === 1 && !station)
  storage.set('advert_send_packet_data', { money: '100', num: '10' } as never)
  await openPage(route, { mer_id: 1, product_id: one!.id })
  await waitFor('10 个')
  await tap('已阅读并同意Quvaro')
  for (const words of ['塞进红包', '确定', '支付宝']) {
    await waitFor(words)
    if (words === '支付宝') playNext('pay', 'done')
    await tap(words)
  }
  await vi.waitFor(() => expect(bills(world).get('earning-20001')?.state).toBe('open'))
  await vi.advanceTimersByTimeAsync(1000)

  await replacePage(route, { mer_id: 1, product_id: other!.id })
  payBill(world, 'earning-20001')
  await vi.advanceTimersByTimeAsync(10_000)
  expect(document.body.textContent).not.toContain('红包发布成功')
  await waitFor('去看看')
  await tap('去看看')
  await waitFor('红包发布成功')
  expect(topPage()!.query.product_id).toBe(String(one!.id))
  vi.useRealTimers()
})
