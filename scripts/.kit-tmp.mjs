/*
 * Takes pictures of the kit's page in its various states, for somebody to look at. It starts the
 * app, opens it as a buyer, then scrolls and opens one sheet after another, saving a PNG at each
 * stop. The fixed waits give the page time to settle before a shot, and each sheet is closed
 * before the next button is clicked.
 */
import { openPhone, startApp } from './phone.mjs'
const out = '/tmp/parts-look'
const app = await startApp()
const phone = await openPhone(app.url, { as: 'buyer', height: 844 })
const { page } = phone
await page.evaluate(() => window.quvaro.kit())
await page.waitForTimeout(1200)
const shot = (name) => page.screenshot({ path: `${out}/${name}.png` })
const scroll = (y) => page.evaluate((top) => { document.querySelector('.page:not([inert]) .page-scroll').scrollTop = top }, y)
await shot('top')
await scroll(760); await page.waitForTimeout(200); await shot('mid')
// Further than a shorter page can go: the browser stops at the end.
await scroll(5000); await page.waitForTimeout(200); await shot('end')
for (const name of ['社交弹窗', '赚钱弹窗', '商城弹窗', '通知弹窗', '底部面板', '支付面板']) {
  await page.getByRole('button', { name }).click()
  await page.waitForTimeout(500); await shot(name)
  await page.keyboard.press('Escape'); await page.waitForTimeout(400)
}
await page.getByRole('button', { name: /所在地区/ }).click(); await page.waitForTimeout(700); await shot('region')
await page.getByRole('button', { name: '确定' }).click(); await page.waitForTimeout(400)
await page.getByRole('button', { name: /开户行/ }).click(); await page.waitForTimeout(900); await shot('bank')
await page.keyboard.press('Escape'); await page.waitForTimeout(400)
// Four digits are no whole mobile number, so the form has something to complain about.
await page.getByPlaceholder('请输入手机号').fill('1380')
await page.getByPlaceholder('请输入密码').fill('abc123')
await page.getByRole('button', { name: '验证并保存' }).click(); await page.waitForTimeout(800); await shot('errors')
console.log(phone.problems, await page.evaluate(() => document.activeElement.outerHTML.slice(0, 200)))
await phone.close(); await app.stop()
