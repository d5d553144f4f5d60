import { expect, test, vi } from 'vitest'
import { territoryAt } from '#sandbox/content/earning/territories'
import { disturbNext } from '#sandbox/core/controls'
import { newcomer } from '#sandbox/world/people'
import { topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { showPage } from '../../../../../../tests/show-page'

const pages = 'packages/save-money/views/pages'

test('a task for landlords leads to the district where the user is, whatever was open before', async () => {
  const page = await showPage(`${pages}/tabbar/mission`, {}, { as: 'newcomer' })
  await page.waitFor('白茶')
  await page.tap('白茶')
  await page.waitFor('购买领主')
  await page.tap('购买领主')
  await vi.waitFor(() => expect(topPage()).toMatchObject({ query: { area_code: '440304' } }))
})

test('who has just become a landlord may send rain and draw prizes, also after a question that failed', async () => {
  const page = await showPage(`${pages}/mine/packet-rain`, {}, { as: 'newcomer' })
  const { world } = page.sandbox
  await page.tap('发布红包雨会员专属')
  await page.waitFor('此功能为会员专属，是否购买会员?')
  await page.tap('取消')
  territoryAt(world, '440306').owner = newcomer.user_code

  disturbNext(world, 'GET my/index', { status: 500 })
  await page.tap('发布红包雨会员专属')
  await vi.waitFor(() => expect(notice.text).toBe('系统繁忙，请稍后重试'))
  await page.tap('发布红包雨会员专属')
  await vi.waitFor(() => expect(topPage()!.route).toContain('packet/send-packet'))
})
