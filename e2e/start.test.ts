import { expect, test } from 'vitest'
import { openPhone } from '../scripts/phone.mjs'
import { url } from './app'

test('the app starts on the home tab and moves through all five', async () => {
  const { page, problems, close } = await openPhone(url, { as: 'buyer' })
  for (const tab of ['视频', '任务', '商城', '我的', '首页']) {
    await page.locator('.page.on-top nav.tab-bar').getByRole('button', { name: tab, exact: true }).click()
    await expect.poll(() => page.locator('.page.on-top nav.tab-bar [aria-current=page]').textContent()).toContain(tab)
  }
  expect(problems).toEqual([])
  await close()
})
