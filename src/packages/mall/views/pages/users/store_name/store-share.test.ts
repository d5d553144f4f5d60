import { expect, test } from 'vitest'
import { getShareBenefitEarningsApi, getShareBenefitUserApi } from '@/api/mall/store-awards'
import { awards } from '#sandbox/trade/awards'
import { buyer } from '#sandbox/world/people'
import { showPage } from '../../../../../../../tests/show-page'

test('somebody follows what they gain from a store, and nobody else does', async () => {
  const { world, waitFor, tap } = await showPage('packages/mall/views/pages/users/store_promotion/index')
  await waitFor('禾木生活馆')
  await tap('禾木生活馆')
  await waitFor('区县代理')
  await waitFor('许嘉禾')
  await tap('我的收益记录')
  const own = awards(world).filter(({ store, person }) => store === 1 && person === buyer.user_code)
  expect(own.length).toBeGreaterThan(0)
  await waitFor(own.at(-1)!.amount.toFixed(2))
  const {
    data: { sumEarnings },
  } = await getShareBenefitUserApi({ mer_id: 1 })
  expect(Number(sumEarnings)).toBeCloseTo(own.reduce((all, { amount }) => all + amount, 0))
  await expect(getShareBenefitEarningsApi({ mer_id: 1, uid: 50_002, page: 1, limit: 20 })).rejects.toBe(
    '您没有权限进行此操作',
  )
  await tap('分享店铺')
  await waitFor('保存二维码可分享店铺给好友哦~')
})
