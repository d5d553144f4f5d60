// Videos in full size, in a browser that plays them.
import { expect, test } from 'vitest'
import { takePhone } from './app'

const pages = 'packages/pexi/views/pages'

test('one video plays at a time: the one on the screen, and none while something lies over it or the page is left', async () => {
  const phone = await takePhone({ as: 'buyer', touch: true })
  const { page } = phone
  // Playwright's tap() can't drag, so the swipes are sent as raw touch events through the DevTools
  // protocol.
  const finger = await phone.context.newCDPSession(page)
  // Moves one finger up or down in five even steps. From 600 to 300 it passes 540, 480, 420 and
  // 360. The end of a touch carries no points, which is why y may be left out.
  async function swipe(from: number, to: number) {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      finger.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 195, y }] })
    await touch('touchStart', from)
    for (let step = 1; step <= 5; step++) await touch('touchMove', from + ((to - from) * step) / 5)
    await touch('touchEnd')
    // Until the next one may begin.
    await page.waitForTimeout(300)
  }
  // Gives the words beside each video that isn't paused. As it is a list, two videos playing at
  // once show up as two entries and fail the comparison.
  const playing = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('video')]
        .filter((video) => !video.paused)
        .map((video) => video.closest('.frame')!.querySelector('.words')!.textContent),
    )
  const onScreen = () => page.locator('.frame:not([inert]) .words').textContent()
  // Waits until the video on the screen has moved past its first moment. No video at all and a
  // time of 0 both count as not yet.
  const settled = () =>
    page.waitForFunction(() => document.querySelector<HTMLVideoElement>('.frame:not([inert]) video')?.currentTime)

  await phone.open(`${pages}/home/teaching-plaza`)
  expect(await playing()).toEqual([])
  await page.getByRole('tab', { name: '视频' }).tap()
  await settled()
  const first = await onScreen()
  await expect.poll(playing).toEqual([first])
  // 30 pixels are too short a way to turn the page, so the same video stays. The 300 pixels
  // further down lead to the next one.
  await swipe(600, 570)
  expect(await onScreen()).toBe(first)
  await swipe(600, 300)
  // A tap counts right after the swipe.
  const heart = page.locator('.frame:not([inert])').getByRole('button', { name: /点赞/ })
  // Read before the tap, so the check holds whether or not the video was liked already.
  const liked = await heart.getAttribute('aria-pressed')
  await heart.tap()
  await expect.poll(() => heart.getAttribute('aria-pressed')).not.toBe(liked)
  await settled()
  const second = await onScreen()
  expect(second).not.toBe(first)
  await expect.poll(playing).toEqual([second])

  await phone.open(`${pages}/home/search`)
  // Leaving the page takes its videos out of the document, so nothing can go on playing behind the
  // search. Going back has to bring up the second video again, not the first.
  expect(await page.locator('video').count()).toBe(0)
  await page.evaluate(() => window.quvaro!.back())
  await settled()
  await expect.poll(playing).toEqual([second])

  // One that can't be loaded says so, and the next one plays.
  await page.route('**/sandbox/media/**', (route) => route.abort('internetdisconnected'))
  await swipe(600, 300)
  await swipe(600, 300)
  await page.locator('.frame:not([inert])').getByText('这个视频加载不出来').waitFor()
  await page.unroute('**/sandbox/media/**')
  const retry = page.locator('.frame:not([inert])').getByText('重试')
  // The browser remembers a failure for a second.
  await expect
    .poll(
      async () => {
        // A try may fail again, so the button is tapped anew in each round for as long as it
        // shows.
        if (await retry.isVisible()) await retry.tap()
        return playing()
      },
      { interval: 1500 },
    )
    .toEqual([await onScreen()])
})

test("who watches a sponsor's video to its end gets the password of the treasure, also after a glance at another app", async () => {
  const phone = await takePhone({ as: 'buyer' })
  await phone.open('packages/save-money/views/pages/treasure/food-treasure-unt/index', {
    code: '4403',
    title: '深圳美食寻宝季',
    type_id: 1,
  })
  await phone.tap(/南风制衣/)
  await phone.tap('宝箱1')
  await phone.tap('去观看')
  // Makes the page believe that the app was put away or brought back. The value is set on the
  // document itself and stays configurable, or the second call couldn't change it. Setting it
  // tells nobody, so the event is sent by hand.
  const comesToFront = (state: 'hidden' | 'visible') =>
    phone.page.evaluate((now) => {
      Object.defineProperty(document, 'visibilityState', { value: now, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  // The video has to be running first; otherwise the check for a pause below would pass without
  // the glance away having done anything.
  await phone.page.waitForFunction(() => document.querySelector('video')?.paused === false)
  await comesToFront('hidden')
  expect(await phone.page.evaluate(() => document.querySelector('video')!.paused)).toBe(true)
  await comesToFront('visible')
  // Nobody taps play again, so the message comes only if the video goes on by itself and reaches
  // its end.
  await phone.page.getByText('恭喜你，完成观看视频任务！').waitFor()
})
