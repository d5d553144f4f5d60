// What a person meets first.
import { expect, test } from 'vitest'
import { takePhone, url } from './app'

// Plays two visits, each on its own phone: a guest's first start, and a merchant's look at a
// partner's page in an iframe. In the first, login brings the greetings, they are closed before a
// shortcut is dragged, and the order after that drag must outlast a new load by a link. The second
// sends the same `close` message from two wrong senders and expects the frame to stay.
test('a guest logs in, answers the greetings, sorts the shortcuts and comes back by a link', async () => {
  const { page, top } = await takePhone({ greeting: true })
  const shortcuts = () => top.locator('.entries .title').allTextContents()

  await top.getByText('骑行地图').waitFor()
  expect(await top.getByRole('button', { name: '消息' }).count()).toBe(0)
  await top.getByRole('button', { name: 'AI助手' }).click()

  await top.getByPlaceholder('请输入手机号').fill('13800000003')
  await top.getByPlaceholder('请输入登录密码').fill('quvaro123')
  await top.getByRole('checkbox').click()
  await top.getByRole('button', { name: '登录', exact: true }).click()

  for (const greeting of ['每日签到', '邀请你加入群聊']) {
    await top
      .getByRole('dialog')
      .filter({ hasText: greeting })
      .getByRole('button', { name: '关闭', exact: true })
      .click()
  }
  await expect.poll(() => top.getByRole('dialog').count()).toBe(0)

  const first = await shortcuts()
  const handle = top.locator('.entries .drag').nth(2)
  // Until nothing moves it any more.
  await handle.hover()
  const { x, y, height } = (await handle.boundingBox())!
  await page.mouse.move(x + 20, y + 40)
  await page.mouse.down()
  // Starts at the third handle and ends 2.3 handle heights higher. With a height of 80 that is
  // from y + 40 to y - 144, inside the first row if rows are as tall as their handles. The steps
  // give the drag moves to follow on the way.
  await page.mouse.move(x + 20, y + 40 - 2.3 * height, { steps: 8 })
  await page.mouse.up()
  const sorted = [first[2], first[0], first[1], ...first.slice(3)]
  await expect.poll(shortcuts).toEqual(sorted)

  await page.goto(`${url}/?link=${encodeURIComponent('pexi:///packages/pexi/views/pages/mine/follow-list')}`)
  await page.locator('.page.on-top[data-route$="mine/follow-list"]').getByText('我的关注').waitFor()
  await top.getByRole('button', { name: '返回' }).click()
  await expect.poll(shortcuts).toEqual(sorted)
  // Whoever has answered is not asked again.
  await page.waitForTimeout(1000)
  expect(await top.getByRole('dialog').count()).toBe(0)
})

test('the page of a partner is heard, but nobody else, nor where it leads', async () => {
  const { page, top } = await takePhone({ as: 'merchant' })
  const site = top.frameLocator('iframe')
  const notices = page.getByRole('status')

  await top.getByRole('button', { name: /^骑行地图/ }).click()
  await site.getByText('许嘉禾，今天风不大').waitFor()
  // Not from the page itself
  await page.evaluate(() => postMessage({ data: [{ action: 'close' }] }, '*'))
  // Needs the frame to be there still, so it also shows that the message above has closed nothing.
  await site.getByRole('button', { name: '保存路线图' }).first().click()
  await notices.getByText('图片已保存').waitFor()

  await page.route('http://elsewhere.test/', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<button onclick="parent.postMessage({ data: [{ action: 'close' }] }, '*')">close</button>`,
    }),
  )
  // The frame element stays while its document changes, so the message now comes from the right
  // window but from another origin.
  await site.locator('body').evaluate(() => {
    location.href = 'http://elsewhere.test/'
  })
  await site.getByRole('button', { name: 'close' }).click()
  await page.waitForTimeout(500)
  expect(await top.locator('iframe').count()).toBe(1)
})
