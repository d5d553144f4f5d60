import { expect, test, vi } from 'vitest'
import type { GoodsListQuery } from '@/api/mall/products'
import { callLog } from '#sandbox/core/controls'
import { showPage } from '../../../../../../tests/show-page'

test('another zone begins without what was typed and sorted, and takes one tap at a time', async () => {
  const app = await showPage('packages/mall/views/pages/superseller/index', { searchValue: '茶' })
  const asked = () =>
    callLog(app.sandbox.world)
      .filter(({ operation }) => operation.includes('/zone'))
      .map(({ operation, data }) => [
        operation.split('/').at(-2),
        (data as GoodsListQuery).keyword,
        (data as GoodsListQuery).order,
      ])
  await vi.waitFor(() => expect(asked()).toEqual([['explosive', '茶', 'price_asc']]))
  await app.tap('销量')
  await vi.waitFor(() => expect(asked().at(-1)).toEqual(['explosive', '茶', 'sales_desc']))
  await Promise.all([app.tap('兑换专区'), app.tap('优选专区')])
  await vi.waitFor(() => expect(asked().at(-1)).toEqual(['exchange', '', 'price_asc']))
  await app.waitFor('兑换专区')
  expect(asked()).toHaveLength(3)
})
