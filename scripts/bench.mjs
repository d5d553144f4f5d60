// How fast the built app is, as a table. Nothing fails here; it tells what a change has cost.
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'
import { openPhone, startApp } from './phone.mjs'

const fans = 'packages/pexi/views/pages/mine/vermicelli-list'
const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]
const rows = []
const row = (what, value, goal) => rows.push({ what, value, goal })

const app = await startApp(undefined, { built: process.env.BUILD_DIR ?? 'dist' })
const browser = await chromium.launch({ executablePath: findChromium() })

// The first screen, on a processor four times slower. The page looks at its own clock: asked from outside it would have more to do.
{
  const starts = []
  for (let n = 0; n < 7; n++) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    const page = await context.newPage()
    const session = await context.newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await page.addInitScript(() => {
      const look = () => {
        if (document.querySelector('.page .page-content > *')) requestAnimationFrame(() => { window.firstScreen = performance.now() })
        else requestAnimationFrame(look)
      }
      look()
    })
    await page.goto(app.url)
    await page.waitForTimeout(1500)
    starts.push(await page.evaluate(() => ({
      ms: window.firstScreen,
      bytes: performance.getEntriesByType('resource')
        .filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd < window.firstScreen)
        .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
    })))
    await context.close()
  }
  row('JavaScript before the first screen (compressed)', `${(median(starts.map(({ bytes }) => bytes)) / 1000).toFixed(0)} kB`, '150 kB')
  row('first screen, processor slowed 4 times', `${median(starts.map(({ ms }) => ms)).toFixed(0)} ms`, '1500 ms')
}

const phone = await openPhone(app.url, { as: 'buyer', browser })
const { page } = phone

// From the tap to the new page on the screen, pages being opened for the first and for further times.
{
  const times = []
  for (const route of [fans, 'packages/pexi/views/pages/mine/follow-list', fans, 'packages/pexi/views/pages/mine/login', fans]) {
    times.push(await page.evaluate(async (to) => {
      const start = performance.now()
      await window.quvaro.open(to)
      await new Promise((resolve) => { requestAnimationFrame(resolve) })
      return performance.now() - start
    }, route))
    await page.evaluate(() => window.quvaro.back())
  }
  row('from the tap to a new page, median', `${median(times).toFixed(0)} ms`, '100 ms')
}

// Scrolling a list of 1000 rows.
{
  await page.request.post(`${app.url}/sandbox/control/crowd`, { data: { count: 1000 } })
  await phone.open(fans)
  await page.waitForFunction(() => {
    const area = document.querySelector('.page:not([inert]) .page-scroll')
    area.scrollTop = area.scrollHeight
    return area.querySelectorAll('li').length >= 1000
  }, undefined, { timeout: 60_000 })
  const frames = await page.evaluate(async () => {
    const area = document.querySelector('.page:not([inert]) .page-scroll')
    const gaps = []
    let last = performance.now()
    for (let top = area.scrollHeight; top > 0; top -= 400) {
      area.scrollTop = top
      await new Promise((resolve) => { requestAnimationFrame(resolve) })
      gaps.push(performance.now() - last)
      last = performance.now()
    }
    return gaps.slice(1)
  })
  row('frames over 50 ms while scrolling 1000 rows', `${frames.filter((ms) => ms > 50).length} of ${frames.length}`, '0')
  await page.evaluate(() => window.quvaro.back())
}

// Memory: pages that were closed must be gone. The engine must compile nothing meanwhile, or its work would be taken for theirs.
{
  const slow = await chromium.launch({
    executablePath: findChromium(), args: ['--js-flags=--expose-gc --no-opt --no-sparkplug --no-maglev', '--enable-precise-memory-info'],
  })
  const visitor = await openPhone(app.url, { as: 'buyer', browser: slow })
  const visit = (count) => visitor.page.evaluate(async ([to, times]) => {
    for (let n = 0; n < times; n++) {
      await window.quvaro.open(to)
      await window.quvaro.back()
    }
    await new Promise((resolve) => { setTimeout(resolve, 500) })
    // What the first round lets go may hold on to more.
    window.gc()
    window.gc()
    return performance.memory.usedJSHeapSize
  }, ['packages/pexi/views/pages/mine/follow-list', count])
  const early = await visit(20)
  const late = await visit(180)
  row('heap after 200 pages against 20', `${((late / early - 1) * 100).toFixed(1)} %`, 'below 10 %')
  await slow.close()
}

await phone.close()
await browser.close()
await app.stop()
console.table(rows)
