import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../../tests/show-page'

test('nobody reads that they have nothing while the wallet is on its way', async () => {
  const { sandbox, text, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  disturbNext(sandbox.world, 'GET user/profile', { delay: 60_000 })
  await openPage('packages/mall/views/pages/supply/supply_chain/index')
  await waitFor('我的米粒')
  expect(text()).toContain('我的米粒--')
})
