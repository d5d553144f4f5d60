import { expect, test, vi } from 'vitest'
import { goBack, openPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../tests/show-page'

const mission = 'packages/save-money/views/pages/mission'

test('an order number brings the programme on and counts once; a medal is claimed once, and opens its wheel', async () => {
  const page = await showPage(`${mission}/video-matrix`)
  await page.waitFor('(4/20)')
  const field = () => page.view().querySelector<HTMLInputElement>('#order-number')!
  const send = async () => {
    await page.type('请输入或粘贴订单号', 'WX20270101123456')
    await page.type('请输入或粘贴订单号', 'WX20270101123456-')
    expect(field().value).toBe('WX20270101123456')
    await page.tap('确认提交')
    await page.tap('确定')
  }
  const stores = () => [...page.view().querySelectorAll('.store b')].map(({ textContent }) => textContent)
  const [first, second, third] = stores()
  page.view().querySelectorAll<HTMLButtonElement>('.store button')[1]!.click()
  await page.tap('确认提交')
  expect(notice.text).toBe('输入或粘贴订单号')
  // The number comes from WeChat, and the page is often opened anew by then.
  await goBack()
  await openPage(`${mission}/video-matrix`)
  await page.waitFor('确认提交')
  await send()
  await vi.waitFor(() => expect(notice.text).toBe('提交成功'))
  await vi.waitFor(() => expect(page.text()).toContain('(5/20)'))
  expect(stores().slice(0, 2)).toEqual([first, third])
  expect(stores()).not.toContain(second)
  await send()
  await vi.waitFor(() => expect(notice.text).toBe('该订单编号已提交过'))
  expect(field().value).toBe('WX20270101123456')

  const claim = [...page.view().querySelectorAll('button')].find(({ textContent }) => textContent === '领取')!
  claim.click()
  claim.click()
  await vi.waitFor(() => expect(page.text()).toContain('88金币'))
  expect(callLog(page.sandbox.world).filter(({ operation }) => operation === 'POST expert/grantMedal')).toHaveLength(1)
})

test("an expert's code is shown when it is known whose it is", async () => {
  const page = await showPage('packages/save-money/views/pages/mission/mission-center')
  for (const failure of [1, 2]) disturbNext(page.sandbox.world, 'GET user/promotion', { status: 500 + failure })
  await openPage(`${mission}/video-matrix`)
  await page.waitFor('达人分销码')
  await page.tap('达人分销码')
  await page.waitFor('系统繁忙，请稍后重试')
  expect(page.text()).not.toContain('分享员')
  await page.tap('达人分销码')
  await page.waitFor('分享员：13800000001')
})
