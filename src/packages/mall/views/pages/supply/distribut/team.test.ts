import { expect, test, vi } from 'vitest'
import { showPage } from '../../../../../../../tests/show-page'

test('a name that stands in the field goes along when the team is sorted, and no longer once it is taken out', async () => {
  const page = await showPage('packages/mall/views/pages/supply/distribut/index', {}, { as: 'merchant' })
  const names = () => [...page.view().querySelectorAll('article .title')].map(({ textContent }) => textContent!)
  await vi.waitFor(() => expect(names().length).toBeGreaterThan(1))
  const [first] = names()
  await page.type('请输入搜索关键词', first!)
  await page.tap('金额排序')
  await vi.waitFor(() => expect(names()).toEqual([first]))
  await page.tap('清空')
  await vi.waitFor(() => expect(names().length).toBeGreaterThan(1))
})
