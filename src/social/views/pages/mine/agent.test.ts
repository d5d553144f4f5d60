import { expect, test, vi } from 'vitest'
import { callLog } from '#sandbox/core/controls'
import { notice } from '@/platform/ui'
import { showPage } from '../../../../../tests/show-page'

test('whoever turns from a district to another province asks for all of that', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/agent')
  await tap('请选择')
  for (const name of ['广东省', '深圳市', '福田区', '福建省']) {
    await waitFor(name)
    await tap(name)
  }
  expect(notice.shown).toBe(false)
  await tap('确认')
  await waitFor('福建省')
  await tap('查询')
  await vi.waitFor(() =>
    expect(callLog(sandbox.world)).toContainEqual({
      operation: 'GET user/profit/agent/order/integral',
      data: expect.objectContaining({ city_id: '0', district_id: '0' }),
    }),
  )
})
