import { expect, test, vi } from 'vitest'
import { handOver, priceOf, sales, territoryAt } from '#sandbox/content/earning/territories'
import { disturbNext } from '#sandbox/core/controls'
import { newcomer } from '#sandbox/world/people'
import { openPage, topPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

test('the price waits while a bank card is chosen, then the territory is for sale', async () => {
  const { sandbox, tap, type, waitFor } = await showPage('packages/save-money/views/pages/territory/sell', {
    sell_status: 1,
    area_code: '440309',
  })
  await waitFor('请输入价格')
  await tap('请选择你的银行卡')
  await waitFor('请点击右上角按钮开启出售')
  await tap('出售')
  await type('请输入价格', '210')
  await tap('提交')
  await waitFor('请选择你的银行卡')
  await tap('请选择你的银行卡')
  await waitFor('中国工商银行')
  await tap('中国工商银行')
  await waitFor('提交')
  disturbNext(sandbox.world, 'POST landlord/sell', { lost: true })
  await tap('提交')
  await waitFor('出售成功')
  expect(sales(sandbox.world)[0]).toMatchObject({ area: '440309', price: 210, card: '中国工商银行（尾号5432）' })
  await vi.waitFor(() =>
    expect(topPage()).toMatchObject({
      route: 'packages/save-money/views/pages/territory/my-territory',
      query: { tabs: '1' },
    }),
  )
  await waitFor('进度')
})

test('a territory that somebody has bought meanwhile is told as sold', async () => {
  const { sandbox, waitFor } = await showPage('packages/save-money/views/pages/mine/agreement', {}, { as: 'merchant' })
  const { world } = sandbox
  const territory = territoryAt(world, sales(world)[0]!.area)
  handOver(world, territory, newcomer, priceOf(world, territory))
  await openPage('packages/save-money/views/pages/territory/sell', { area_code: territory.area, sell_status: 2 })
  await waitFor('已出售')
})
