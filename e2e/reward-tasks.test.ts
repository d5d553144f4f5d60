// Somebody pays for a small job, and somebody else earns it.
import { expect, test } from 'vitest'
import { photo, takePhone, url } from './app'

const hall = 'packages/save-money/views/pages/tabbar/mission'

test('a task is taken, handed in, refused, handed in again and paid', async () => {
  const doer = await takePhone({ as: 'merchant2' })
  const publisher = await takePhone({ as: 'buyer' })
  const { top } = doer

  await doer.open(hall)
  await doer.tap(/莲花山日落机位打卡/)
  await doer.tap(/报名赚6.00元/)
  await top.getByPlaceholder('请输入内容').fill('傍晚六点')
  // Serves both the first attempt and the second, which differ in the button's label. It expects
  // the form to be open with its text filled in, and ends on the task, waiting for its review.
  const handIn = async (button: string, colour: string) => {
    await doer.pick('添加图片', photo(colour))
    // A trial click makes all the checks of a click but does not press, so the picture must be
    // there and uncovered before the form is handed in.
    await top.getByRole('button', { name: '查看第1个' }).click({ trial: true })
    await doer.tap(button)
    await doer.page.getByRole('button', { name: '确认提交' }).click()
    await top.getByText('任务提交成功').waitFor()
    await doer.tap('返回')
    await top.getByText('审核中').waitFor()
  }
  await handIn('提交赚6.00元', 'tomato')

  await publisher.open(hall)
  // Opens the review of this one person's work, lets `decision` fill in the dialog and confirms.
  // An empty decision confirms the dialog as it opens, which approves.
  const review = async (decision: () => Promise<void>) => {
    await publisher.page.locator('li', { hasText: '阿南' }).getByRole('button', { name: '审核' }).click()
    await decision()
    await publisher.page.getByRole('button', { name: '确认' }).click()
    // Once the row is gone the decision has gone through, and the other phone can look for its
    // outcome.
    await publisher.page.locator('li', { hasText: '阿南' }).waitFor({ state: 'detached' })
  }
  await publisher.tap(/待审核/)
  await review(async () => {
    await publisher.page.getByRole('radio', { name: '拒绝' }).click()
    await publisher.page.getByPlaceholder('请输入拒绝原因').fill('看不到太阳')
  })

  // The doer's phone still shows the task as it was before the refusal, so the hall is opened
  // again.
  await doer.open(hall)
  await doer.tap(/被拒绝/)
  await doer.tap('查看拒绝原因')
  await doer.page.getByText('看不到太阳').waitFor()
  await doer.page.getByRole('button', { name: '知道了' }).click()
  // The refused picture has to go first, or 查看第1个 in `handIn` could find it instead of the new
  // one.
  await doer.tap('删除')
  await handIn('重新提交', 'gold')

  await publisher.page.getByRole('tab', { name: /待审核/ }).click()
  await review(async () => {})
  await doer.open('packages/save-money/views/pages/mission/my-reward')
  // One row has to carry both the task and its new state.
  await doer.tap(/莲花山日落机位打卡.*审核通过/)
  await top.getByText('审核通过，奖励已发放').waitFor()
  await doer.open('packages/mall/views/pages/users/user_money/index')
  await doer.tap('账单记录')
  await top.getByText('悬赏任务奖励').waitFor()
  // The whole 6.00 that the task promised arrives.
  await top.getByText('+6.00').waitFor()
})

test('a photo that was taken without a network is there again after the app has ended, and goes up', async () => {
  const { page, context, top, open, tap, pick } = await takePhone({ as: 'merchant' })
  await open(hall)
  await tap(/莲花山日落机位打卡/)
  await tap(/报名赚6.00元/)
  await top.getByPlaceholder('请输入内容').waitFor()
  // The network goes only after the form has loaded, so that nothing but the upload is held up.
  await context.setOffline(true)
  await pick('添加图片', photo())
  await top.getByText('等待网络').waitFor()
  const storedFiles = () =>
    page.evaluate(async () => {
      // Opening a database that does not exist would create it empty, and the transaction on
      // `files` would throw. Until there is one, the count is 0.
      if (!(await indexedDB.databases()).length) return 0
      const opening = indexedDB.open('files')
      return new Promise<number>((resolve) => {
        opening.onsuccess = () => {
          const counting = opening.result.transaction('files').objectStore('files').count()
          counting.onsuccess = () => resolve(counting.result)
        }
      })
    })
  // The photo must be in storage before the page is left, or there would be nothing to find again.
  await expect.poll(storedFiles).toBe(1)

  // Leaving the page ends the app, while the browser context keeps its IndexedDB. The network
  // returns only afterwards, so it must be the newly started app that sends the photo.
  await page.goto('about:blank')
  await context.setOffline(false)
  await page.goto(url)
  await page.waitForFunction(() => window.quvaro)
  await open('packages/save-money/views/pages/mission/my-reward')
  await tap(/莲花山日落机位打卡/)
  await top.getByRole('button', { name: '查看第1个' }).click({ trial: true })
  // The stored copy has to disappear once the photo is up; otherwise it would stay behind on the
  // phone.
  await expect.poll(storedFiles).toBe(0)
})
