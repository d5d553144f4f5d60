// Somebody pays for a small job, and somebody else earns it.
import { expect, test } from 'vitest'
import { openPhone } from '../scripts/phone.mjs'
import { url } from './app'

const hall = 'packages/save-money/views/pages/tabbar/mission'
const proof = (colour: string) => ({
  name: `${colour}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="600"><rect width="400" height="600" fill="${colour}"/></svg>`,
  ),
})

test('a task is taken, handed in, refused, handed in again and paid', async () => {
  const doer = await openPhone(url, { as: 'merchant2' })
  const publisher = await openPhone(url, { as: 'buyer' })
  const onTop = doer.page.locator('.page.on-top')

  await doer.open(hall)
  await doer.tap(/莲花山日落机位打卡/)
  await doer.tap(/报名赚6.00元/)
  await onTop.getByPlaceholder('请输入内容').fill('傍晚六点')
  const handIn = async (button: string, colour: string) => {
    const chooser = doer.page.waitForEvent('filechooser')
    await doer.tap('添加图片')
    await doer.page.getByText('从相册选择').click()
    await (await chooser).setFiles([proof(colour)])
    await onTop.getByRole('button', { name: '查看第1个' }).click({ trial: true })
    await doer.tap(button)
    await doer.page.getByRole('button', { name: '确认提交' }).click()
    await onTop.getByText('任务提交成功').waitFor()
    await doer.tap('返回')
    await onTop.getByText('审核中').waitFor()
  }
  await handIn('提交赚6.00元', 'tomato')

  await publisher.open(hall)
  const review = async (decision: () => Promise<void>) => {
    await publisher.page.locator('li', { hasText: '阿南' }).getByRole('button', { name: '审核' }).click()
    await decision()
    await publisher.page.getByRole('button', { name: '确认' }).click()
    await publisher.page.locator('li', { hasText: '阿南' }).waitFor({ state: 'detached' })
  }
  await publisher.tap(/待审核/)
  await review(async () => {
    await publisher.page.getByRole('radio', { name: '拒绝' }).click()
    await publisher.page.getByPlaceholder('请输入拒绝原因').fill('看不到太阳')
  })

  await doer.open(hall)
  await doer.tap(/被拒绝/)
  await doer.tap('查看拒绝原因')
  await doer.page.getByText('看不到太阳').waitFor()
  await doer.page.getByRole('button', { name: '知道了' }).click()
  await doer.tap('删除')
  await handIn('重新提交', 'gold')

  await publisher.page.getByRole('tab', { name: /待审核/ }).click()
  await review(async () => {})
  await doer.open('packages/save-money/views/pages/mission/my-reward')
  await doer.tap(/莲花山日落机位打卡.*审核通过/)
  await onTop.getByText('审核通过，奖励已发放').waitFor()
  await doer.open('packages/mall/views/pages/users/user_money/index')
  await doer.tap('账单记录')
  await onTop.getByText('悬赏任务奖励').waitFor()
  await onTop.getByText('+6.00').waitFor()
  expect([...doer.problems, ...publisher.problems]).toEqual([])
  await Promise.all([doer.close(), publisher.close()])
})

test('a photo that was taken without a network is there again after the app has ended, and goes up', async () => {
  const { page, context, problems, open, tap, close } = await openPhone(url, { as: 'merchant' })
  const onTop = page.locator('.page.on-top')
  await open(hall)
  await tap(/莲花山日落机位打卡/)
  await tap(/报名赚6.00元/)
  await onTop.getByPlaceholder('请输入内容').waitFor()
  await context.setOffline(true)
  const chooser = page.waitForEvent('filechooser')
  await tap('添加图片')
  await page.getByText('从相册选择').click()
  await (await chooser).setFiles([proof('tomato')])
  await onTop.getByText('等待网络').waitFor()
  const storedFiles = () =>
    page.evaluate(async () => {
      if (!(await indexedDB.databases()).length) return 0
      const opening = indexedDB.open('files')
      return new Promise<number>((resolve) => {
        opening.onsuccess = () => {
          const counting = opening.result.transaction('files').objectStore('files').count()
          counting.onsuccess = () => resolve(counting.result)
        }
      })
    })
  await expect.poll(storedFiles).toBe(1)

  await page.goto('about:blank')
  await context.setOffline(false)
  await page.goto(url)
  await page.waitForFunction(() => window.quvaro)
  await open('packages/save-money/views/pages/mission/my-reward')
  await tap(/莲花山日落机位打卡/)
  await onTop.getByRole('button', { name: '查看第1个' }).click({ trial: true })
  await expect.poll(storedFiles).toBe(0)
  expect(problems).toEqual([])
  await close()
})
