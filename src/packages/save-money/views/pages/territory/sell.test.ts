import { expect, test, vi } from 'vitest'
import { sales } from '#sandbox/content/earning/territories'
import { topPage } from '@/platform/pages'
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
  await tap('提交')
  await waitFor('出售成功')
  expect(sales(sandbox.world)[0]).toMatchObject({ area: '440309', price: 210, card: '中国工商银行（尾号5432）' })
  await vi.waitFor(
    () =>
      expect(topPage()).toMatchObject({
        route: 'packages/save-money/views/pages/territory/my-territory',
        query: { tabs: '1' },
      }),
    5000,
  )
  await waitFor('进度')
})
