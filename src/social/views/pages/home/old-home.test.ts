import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { topPage } from '@/platform/pages'
import { showPage } from '../../../../../tests/show-page'

test('the side menu offers members only what is theirs, and leads to the city picker', async () => {
  const page = await showPage('packages/pexi/views/pages/home/index', {}, { as: 'newcomer' })
  await vi.waitFor(() => page.tap('菜单'))
  await page.waitFor('幸运大抽奖')
  await page.tap('幸运大抽奖')
  await page.waitFor('请先成为会员')
  await page.tap('取消')
  await page.tap('菜单')
  await page.waitFor('设置')
  page.view().querySelector<HTMLElement>('.drawer footer button')!.click()
  await page.waitFor('苏州')
  await page.tap('苏州')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/home/index'))
  expect([storage.get('cityName'), storage.get('latelyCity')?.map(({ name }) => name)]).toEqual(['苏州', ['苏州']])
})
