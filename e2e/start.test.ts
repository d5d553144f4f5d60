/*
 * Starts the built app in a fresh phone and checks what everything else rests on: the tab bar, an
 * older web view, and the headers that let an installed app reach the sandbox. The first two tests
 * drive a page, while the third sends a bare request to the same address. None hands anything on
 * to the next, so they can run in any order.
 */
import { expect, test } from 'vitest'
import { takePhone, url } from './app'

test('the app starts on the home tab and moves through all five', async () => {
  const { page, top } = await takePhone({ as: 'buyer' })
  // Locators find a page also where another one lies over it. This is the plus in the middle of the tab bar.
  const seen = async () =>
    (await page.screenshot({ clip: { x: 185, y: 764, width: 20, height: 20 } })).toString('base64')
  // Taken before the first tap, as the picture to compare with. The round below ends on 首页 again,
  // so the same 20 by 20 pixels have to come back.
  const first = await seen()
  for (const tab of ['视频', '任务', '商城', '我的', '首页']) {
    await top.locator('nav.tab-bar').getByRole('button', { name: tab, exact: true }).click()
    await expect.poll(() => top.locator('nav.tab-bar [aria-current=page]').textContent()).toContain(tab)
  }
  await expect.poll(seen).toBe(first)
})

test('a web view without what came to the language since Chromium 88 starts the app all the same', async () => {
  const { context, page, top, open } = await takePhone()
  // An init script runs before the page's own scripts, but not in a page that is already loaded.
  // Hence the reload below, and the wait for window.quvaro before a route is opened.
  await context.addInitScript(() => {
    const late = ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with']
    for (const name of late) Reflect.deleteProperty(Array.prototype, name)
    Reflect.deleteProperty(String.prototype, 'at')
    Reflect.deleteProperty(Object, 'hasOwn')
    Reflect.deleteProperty(Crypto.prototype, 'randomUUID')
    Reflect.deleteProperty(window, 'structuredClone')
  })
  await page.reload()
  await page.waitForFunction(() => window.quvaro)
  await open('packages/mall/views/pages/columnGoods/goods_list/index')
  await top.locator('.goods-row, article').first().waitFor()
})

test.each(['http://localhost', 'capacitor://localhost'])(
  'an app on a phone may ask the sandbox from %s',
  async (origin) => {
    // This is the preflight that a browser sends before a DELETE with an authorization header.
    // Node's fetch sends none by itself, so it is written out here.
    const { headers } = await fetch(`${url}/sandbox/content/api/reward/delete`, {
      method: 'OPTIONS',
      headers: {
        Origin: origin,
        'Access-Control-Request-Method': 'DELETE',
        'Access-Control-Request-Headers': 'authorization',
      },
    })
    expect(headers.get('Access-Control-Allow-Origin')).toBe(origin)
    expect(headers.get('Access-Control-Allow-Headers')).toContain('authorization')
  },
)
