import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { trade } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'
import { openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { showPage } from '../../../../../../../tests/show-page'

const order = 'packages/mall/views/pages/order_details/index'

test('a review whose answer is lost is written all the same; there is no second one', async () => {
  const { world, tap, type, waitFor } = await showPage('packages/mall/views/pages/users/order_list/index')
  const received = trade(world).orders.find((one) => one.buyer === buyer.user_code && one.stage === 'received')!
  const review = () =>
    openPage('packages/mall/views/pages/users/goods_comment_con/index', {
      uni: received.lines[0]!.id,
      order_id: received.id,
    })
  const backAtOrder = () => vi.waitFor(() => expect(topPage()!.route).toBe(order))
  await review()
  await waitFor('立即评价')
  await type('商品满足你的期待么？说说你的想法，分享给想买的他们吧~', '很好')
  disturbNext(world, 'POST reply/:id', { lost: true })
  await tap('立即评价')
  await vi.waitFor(() => expect(notice.text).toBe('感谢您的评价!'))
  await backAtOrder()

  await review()
  await vi.waitFor(() => expect(notice.text).toBe('该商品已评价'))
  await backAtOrder()
})
