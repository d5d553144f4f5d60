import { beforeEach, expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { productsForSale } from '#sandbox/trade/products'
import { refundsOf, type Order } from '#sandbox/trade/records'
import { add } from '@/infrastructure/utils/decimals'
import { openPage, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { notice } from '@/platform/ui'
import { draftKey } from '@/views/forms/draft'
import { buy } from '../../../../../../../tests/buy'
import { showPage, type ShownPage } from '../../../../../../../tests/show-page'

let shown: ShownPage
let order: Order
const amounts = () => refundsOf(shown.world, order).map(({ amount }) => amount)

/** Three pieces that don't cost whole cents each. */
beforeEach(async () => {
  shown = await showPage('packages/pexi/views/pages/mine/follow-list')
  const { world } = shown
  order = buy(world, productsForSale(world)[0]!, { number: 3, price: 100 })
})

async function askForOne() {
  const ids = String(order.lines[0]!.id)
  storage.set(draftKey('refund_application', `${order.id} ${ids}`), {
    pics: [{ url: '/a.png', sendUrl: '/a.png' }],
  } as never)
  await openPage('packages/mall/views/pages/users/refund/confirm', { order_id: order.id, ids, type: 1 })
  await shown.waitFor('1件')
  await shown.tap('1件')
}
const apply = () => shown.view().querySelector<HTMLElement>('.button.wide')!.click()

test('an application whose answer is lost is made once', async () => {
  await askForOne()
  disturbNext(shown.world, 'POST refund/apply/:id', { lost: true })
  apply()
  await shown.waitFor('退款申请已提交')
  await shown.tap('我知道了')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/mall/views/pages/users/refund/list'))
  expect(amounts()).toHaveLength(1)
})

test('what was paid with points alone can go back, too', async () => {
  Object.assign(order, { amount: 0, freight: 0 })
  order.lines[0]!.paid = 0
  await askForOne()
  apply()
  await shown.waitFor('我知道了')
  expect(amounts()).toEqual([0])
})

test('piece by piece the proposed amount is accepted, to the last cent; an emptied one is refused', async () => {
  for (const piece of [1, 2, 3]) {
    await askForOne()
    const proposed = shown.view().querySelector<HTMLInputElement>('[name=price]')!.value
    await shown.type('请输入金额', '')
    apply()
    await vi.waitFor(() => expect(notice.text).toBe('请输入退款金额'))
    await shown.type('请输入金额', proposed)
    apply()
    await shown.waitFor('我知道了')
    await shown.tap('我知道了')
    await vi.waitFor(() => expect(topPage()!.route).toBe('packages/mall/views/pages/users/refund/detail'))
    expect(amounts()).toHaveLength(piece)
  }
  expect(amounts().reduce(add, 0)).toBe(order.amount)
  expect(new Set(amounts()).size).toBe(2)
})
