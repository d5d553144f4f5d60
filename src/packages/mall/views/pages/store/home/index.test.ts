/*
 * Taps through the parts of a store's page and reads from the sandbox's call log which goods were
 * asked for.
 */
import { expect, test, vi } from 'vitest'
import { callLog } from '#sandbox/core/controls'
import { showPage } from '../../../../../../../tests/show-page'

test('each part of a store shows its own goods, and loads them anew at another tap', async () => {
  const { world, waitFor, tap } = await showPage('packages/mall/views/pages/store/home/index', { id: 1 })
  // Two parts share one operation and differ only by action; other calls are dropped by the empty
  // list.
  const asked = () =>
    callLog(world).flatMap(({ operation, data }) =>
      operation === 'GET product/getWelfareProductList'
        ? '驿站'
        : operation === 'GET product/spu/merchant/:id'
          ? String((data as { action?: unknown }).action) === '1'
            ? '活动'
            : '新品'
          : [],
    )
  await waitFor('驿站')
  // Leaves out what the page loaded on opening.
  const seen = asked().length
  for (const part of ['活动', '驿站', '驿站', '新品']) {
    const before = asked().length
    await tap(part)
    await vi.waitFor(() => expect(asked().length).toBeGreaterThan(before))
  }
  expect(asked().slice(seen)).toEqual(['活动', '驿站', '驿站', '新品'])
})
