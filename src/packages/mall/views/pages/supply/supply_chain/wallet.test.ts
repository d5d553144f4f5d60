import { expect, test, vi } from 'vitest'
import { openPage, topPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../../tests/show-page'

test('nobody reads that they have nothing while the wallet is on its way', async () => {
  const { sandbox, text, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  disturbNext(sandbox.world, 'GET user/profile', { delay: 60_000 })
  await openPage('packages/mall/views/pages/supply/supply_chain/index')
  await waitFor('我的米粒')
  expect(text()).toContain('我的米粒--')
})

test.each([
  ['comes late', { delay: 300 }],
  ['could not be had', { status: 500 }],
])('a merchant whose record %s gets to their store, not to the application for one', async (_, disturbance) => {
  const { sandbox, tap, waitFor } = await showPage(
    'packages/pexi/views/pages/home/revision-index',
    {},
    { as: 'merchant' },
  )
  disturbNext(sandbox.world, 'GET user/profile', disturbance)
  await openPage('packages/mall/views/pages/supply/supply_chain/index')
  await waitFor('商家管理')
  await tap('商家管理')
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/mall/views/pages/admin/business/index'))
})

test.each([
  ['rice_grains', '当前米粒', ['GET user', 'GET user/boss_price_bill/:tab']],
  ['supply_chain', '我的米粒', ['GET user/profile', 'GET common/menus']],
] as const)('one tap brings back all that a broken line has kept from %s', async (name, sum, lost) => {
  const { world, tap, text, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  for (const operation of lost) disturbNext(world, operation, { status: 500 })
  await openPage(`packages/mall/views/pages/supply/${name}/index`)
  await waitFor('加载失败，点击重试')
  expect(text()).toContain(`${sum}--`)
  await tap('加载失败，点击重试')
  await vi.waitFor(() => expect(text()).toMatch(new RegExp(`${sum}\\d`)))
})
