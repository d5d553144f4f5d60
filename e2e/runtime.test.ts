// What only a browser shows of the page runtime: where things stand, and what fingers do.
import { chromium, type Browser } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { findChromium } from '../scripts/chromium.mjs'
import { openPhone, startApp } from '../scripts/phone.mjs'

const plain = 'sample/plain'
const keyboardHeight = 336

let app: Awaited<ReturnType<typeof startApp>>
let browser: Browser
beforeAll(async () => {
  // Not the built app: it has no room for pages of a test.
  app = await startApp()
  browser = await chromium.launch({ executablePath: findChromium() })
})
afterAll(async () => {
  await browser.close()
  await app.stop()
})

/** An iPhone whose keyboard the test moves. */
function playIphone() {
  Object.assign(window, { Capacitor: { getPlatform: () => 'ios', isNativePlatform: () => false } })
  // The browser's own `visualViewport` cannot be replaced by assignment, so the property is
  // defined anew. It begins at the full height, with the keyboard down.
  Object.defineProperty(window, 'visualViewport', {
    value: Object.assign(new EventTarget(), { height: innerHeight, scale: 1 }),
  })
}
/**
 * Runs inside the page, so it can use only its argument and the page's globals. The height is set
 * before the event, because listeners read it when `resize` arrives.
 */
function moveKeyboard(height: number) {
  Object.assign(visualViewport!, { height: innerHeight - height })
  visualViewport!.dispatchEvent(new Event('resize'))
}

async function begin({ iphone = false } = {}) {
  const phone = await openPhone(app.url, { browser, touch: true })
  const { page } = phone
  if (iphone) {
    // An init script takes effect only in documents loaded after it, hence the reload.
    await phone.context.addInitScript(playIphone)
    await page.reload()
    await page.waitForFunction(() => window.quvaro)
  }
  // Passed as text, so that the import is carried out by the browser and served by the running
  // app. It has to come after the reload, which would throw the sample pages away again.
  await page.evaluate("import('/e2e/runtime/pages.ts')")
  const fingers = await phone.context.newCDPSession(page)
  // Looked up at each use, so `here` follows whichever page is on top at that moment.
  const here = page.locator('.page.on-top')
  const box = async (selector: string) => (await here.locator(selector).last().boundingBox())!
  return {
    ...phone,
    here,
    box,
    route: () => here.getAttribute('data-route'),
    // Rounded, so that two readings of the same place compare as equal.
    top: () => here.locator('.page-scroll').evaluate((area) => Math.round(area.scrollTop)),
    asked: async () => Number(await here.locator('.asked').textContent()),
    // Takes a starting point and the way to go from there, not an end point. From y = 600 with a
    // way of -400 the finger passes 560, 520 and so on down to 200, ten steps about a frame apart.
    async drag([x, y]: [number, number], [right, down]: [number, number]) {
      await fingers.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] })
      for (let n = 1; n <= 10; n++) {
        await fingers.send('Input.dispatchTouchEvent', {
          type: 'touchMove',
          touchPoints: [{ x: x + (right * n) / 10, y: y + (down * n) / 10 }],
        })
        await page.waitForTimeout(16)
      }
      // A finger that rests gives the page no swing.
      await page.waitForTimeout(100)
      await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
      // Leaves time for what the release sets off, so a test may check right after a drag that
      // nothing has happened.
      await page.waitForTimeout(400)
    },
  }
}

test('a page keeps its place under another one, its bars stand, and a sheet of its pinned header covers them all', async () => {
  const { page, here, box, top, drag, problems, close } = await begin()
  await here.getByRole('button', { name: '商城', exact: true }).click()
  await here.getByText('第 5 行', { exact: true }).waitFor()
  const foot = await box('.foot')
  // The page's own bar ends exactly where the tab bar begins.
  expect(foot.y + foot.height).toBeCloseTo((await box('.tab-bar')).y, 0)

  await drag([200, 600], [0, -400])
  // The bound is loose on purpose: how far a drag of 400 scrolls need not be exact. What counts is
  // that the same place is found again later.
  await expect.poll(top).toBeGreaterThan(200)
  const scrolled = await top()
  expect(await box('.foot')).toEqual(foot)
  await page.touchscreen.tap(200, 400)
  await here.getByPlaceholder('请输入手机号').waitFor()
  await page.goBack()
  await here.getByText('第 5 行', { exact: true }).waitFor({ state: 'attached' })
  await expect.poll(top).toBe(scrolled)

  await here.getByRole('button', { name: '更多' }).click()
  // Looks at a point a little inside each bar, 30 to the right and 20 down from its corner, and
  // asks whether the topmost element there belongs to the popup.
  for (const { x, y } of [foot, await box('.tab-bar')]) {
    const isCovered = () =>
      page.evaluate(
        ([left, below]) => Boolean(document.elementFromPoint(left! + 30, below! + 20)!.closest('.page-popup')),
        [x, y],
      )
    await expect.poll(isCovered).toBe(true)
  }
  // Neither its own end nor the mask lets the page behind it move.
  await drag([200, 700], [0, -500])
  await drag([200, 60], [0, -50])
  expect(await top()).toBe(scrolled)
  expect(problems).toEqual([])
  await close()
})

test('the back button of the browser goes the way of a phone', async () => {
  const { page, here, open, route, close } = await begin()
  await open(plain, { n: 1 })
  await open('sample/chat')
  await here.getByRole('button', { name: '更多' }).click()
  const sheet = here.getByRole('dialog')
  await sheet.waitFor()
  // With the sheet open, going back closes only the sheet, and the route stays the same.
  await page.goBack()
  await sheet.waitFor({ state: 'hidden' })
  expect(await route()).toBe('sample/chat')
  await page.goBack()
  await expect.poll(route).toBe(plain)
  await page.goBack()
  await expect.poll(route).toMatch(/revision-index$/)
  // Back from the first page has to leave the app. One history entry too many would keep the
  // browser here.
  await page.goBack()
  await expect.poll(() => page.url()).toBe('about:blank')
  await close()
})

test('pulling a page down brings it up to date, unless the finger is after something else', async () => {
  const { here, open, asked, drag, close } = await begin()
  await open(plain)
  await here.getByText('第 5 行', { exact: true }).waitFor()
  await drag([200, 300], [0, 160])
  // The first request came with opening the page, the second with the pull.
  await expect.poll(asked).toBe(2)
  // None of the drags from here on may count as a pull: this one goes further across than down,
  // the next is only 60 long, and the last two happen with a sheet open. The number of requests
  // therefore stays at 2.
  await drag([100, 300], [200, 150])
  await drag([200, 300], [0, 60])
  await here.getByRole('button', { name: '更多' }).click()
  await here.getByRole('dialog').waitFor()
  await drag([200, 700], [0, -200])
  await drag([200, 300], [0, 160])
  expect(await asked()).toBe(2)
  await close()
})

test('a list goes on until it fills the screen, and leaves a failing server in peace', async () => {
  const { page, here, open, asked, top, drag, close } = await begin()
  await open(plain, { size: 2, total: 100 })
  // With two rows to a page, more than 24 rows take at least 13 requests, so the list must go on
  // by itself without a finger.
  await expect.poll(() => here.locator('.line').count()).toBeGreaterThan(24)
  const rows = await here.locator('.line').count()
  await page.waitForTimeout(300)
  // Of 100 rows only a few may still follow, which shows that the list stops once the screen is
  // full.
  expect(await here.locator('.line').count()).toBeLessThan(rows + 10)

  await open(plain, { size: 20, total: 100, fails: 1 })
  await drag([200, 700], [0, -600])
  await expect.poll(top).toBeGreaterThan(100)
  await page.waitForTimeout(500)
  // Half a second at the end of the list is time for many attempts, so a low count means that
  // failures are not repeated without pause.
  expect(await asked()).toBeLessThan(5)
  await close()
})

// The second value is the direction in which more rows lie: down for "own", up for "older".
test.each([
  ['own', 1],
  ['older', -1],
])('rows in an area of their own ("%s") come before its end is seen, one page at a time', async (area, way) => {
  const { page, here, open, asked, close } = await begin()
  await open(plain, { size: 20, total: 200, area })
  // With 20 rows to a page, row 25 belongs to the second one. It is there before anything has been
  // scrolled.
  await here.getByText('第 25 行', { exact: true }).waitFor({ state: 'attached' })
  // Each round first waits to see that no page was fetched too many, then scrolls once and expects
  // exactly one more: 2 becomes 3, then 3 becomes 4.
  for (const pages of [3, 4]) {
    await page.waitForTimeout(300)
    expect(await asked()).toBe(pages - 1)
    await here
      .locator(`.${area}`)
      .evaluate((element, by) => element.scrollBy({ top: by, behavior: 'instant' }), way * 1000)
    await expect.poll(asked).toBe(pages)
  }
  await close()
})

test('a chat shrinks above the keyboard, other pages lie behind it with their sheets above', async () => {
  const { page, here, box, open, close } = await begin({ iphone: true })
  const lowest = async (selector: string) => {
    const { y, height } = await box(selector)
    return Math.round(y + height)
  }
  await open('sample/chat')
  // The screen is 844 high, so with the keyboard up its visible part ends at 844 - 336 = 508.
  const above = 844 - keyboardHeight
  // The home indicator, which then lies behind the keyboard.
  await page.evaluate(() => document.documentElement.style.setProperty('--safe-bottom', '34px'))
  // The space under the input inside the bar. It holds the 34 of the home indicator while the
  // keyboard is down, and must give them up when it rises, or a gap would stand above the keys.
  const gap = async () => (await lowest('.foot')) - (await lowest('.foot input'))
  expect(await gap()).toBeGreaterThan(34)
  await here.getByPlaceholder('说点什么').focus()
  await page.evaluate(moveKeyboard, keyboardHeight)
  await expect.poll(() => lowest('.foot')).toBe(above)
  expect(await gap()).toBeLessThan(20)
  await page.evaluate(moveKeyboard, 0)
  await expect.poll(() => lowest('.foot')).toBe(844)

  await open(plain)
  await here.getByRole('button', { name: '更多' }).click()
  await page.evaluate(moveKeyboard, keyboardHeight)
  // This page does not resize: its bar stays at 844 behind the keyboard, and only the body of the
  // sheet moves up to 508.
  await expect.poll(() => lowest('.foot')).toBe(844)
  await expect.poll(() => lowest('.sheet .body')).toBe(above)
  await close()
})

test('on an iPhone the left edge is the way back, where the page allows it', async () => {
  const { open, drag, route, close } = await begin({ iphone: true })
  await open(plain)
  await open('sample/locked')
  // The same swipe that works at the end of this test must do nothing on a page that forbids it.
  await drag([5, 400], [250, 10])
  expect(await route()).toBe('sample/locked')
  await open(plain, { n: 2 })
  // Too short a swipe, and then one that goes mostly upwards, both leave the page where it is.
  await drag([5, 400], [60, 5])
  await drag([5, 500], [10, -200])
  expect(await route()).toBe(plain)
  await drag([5, 400], [250, 10])
  await expect.poll(route).toBe('sample/locked')
  await close()
})

test('a text written by users keeps its looks, loses its teeth and stays in its box', async () => {
  const { page, here, open, close } = await begin()
  // These have to come back letter for letter, so they are written just as the cleaner puts them
  // out, with quotes and closing tags.
  const harmless = [
    '<table><tbody><tr><td colspan="2" align="center">合计</td></tr></tbody></table>',
    '<p style="text-align: right; color: #FC5555">右边</p>',
    '<video src="https://a.cn/b.mp4#t=0.001" controls="controls" width="100%" playsinline=""></video>',
    '<img src="data:image/png;base64,AA==" alt=""><img src="/pictures/1.png" alt="雨后">',
  ]
  // Browsers ignore a leading space and a line break inside a scheme, so the second link would
  // still run as `javascript:` and has to be caught too.
  const harmful = [
    '<a href="javascript:alert(1)">x</a>',
    '<a href=" java\nscript:alert(1)">x</a>',
    '<a href="data:text/html,alert(1)">x</a>',
    '<img src="x" onerror="alert(1)">',
    '<iframe src="https://a.cn"></iframe><form action="/login"><input name="password"></form>',
  ]
  // The function lives in a module of the app, so it is imported and run in the browser.
  // `JSON.stringify` turns the texts into literals that can stand inside the script.
  const clean = (texts: string[]): Promise<string[]> =>
    page.evaluate(
      `import('/src/views/media/rich-text.vue').then(({ cleanHtml }) => ${JSON.stringify(texts)}.map(cleanHtml))`,
    )
  expect(await clean(harmless)).toEqual(harmless)
  for (const text of await clean(harmful)) expect(text).not.toMatch(/script|alert|iframe|input|action/)

  // The link asks to cover the whole screen above everything else. Whatever is found at a point in
  // the middle of the page must not be that link.
  await open(plain, {
    text: '<a href="https://a.cn" style="position: fixed; inset: 0; z-index: 9999; background: #fff">请重新登录</a>',
  })
  await here.getByText('第 5 行', { exact: true }).waitFor()
  // Once the page has slid in.
  await expect
    .poll(() => page.evaluate(() => document.elementFromPoint(200, 300)?.textContent))
    .not.toContain('重新登录')
  await close()
})
