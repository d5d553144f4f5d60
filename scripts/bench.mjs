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

// Scrolling long lists, from their end to their beginning.
for (const { what, fill, route, area, item } of [
  { what: '1000 rows', fill: 'crowd', route: fans, area: '.page-scroll', item: 'li' },
  { what: '1000 posts in two columns', fill: 'posts', route: 'packages/pexi/views/pages/home/index', area: '.panes section', item: 'article' },
]) {
  await page.request.post(`${app.url}/sandbox/control/${fill}`, { data: { count: 1000 } })
  await phone.open(route)
  const list = [`.page:not([inert]) ${area}`, item]
  await page.waitForFunction(([area, item]) => {
    const list = document.querySelector(area)
    list.scrollTop = list.scrollHeight
    return list.querySelectorAll(item).length >= 1000
  }, list, { timeout: 120_000 })
  const frames = await page.evaluate(async ([area]) => {
    const list = document.querySelector(area)
    const gaps = []
    let last = performance.now()
    for (let top = list.scrollHeight; top > 0; top -= 400) {
      list.scrollTop = top
      await new Promise((resolve) => { requestAnimationFrame(resolve) })
      gaps.push(performance.now() - last)
      last = performance.now()
    }
    return gaps.slice(1)
  }, list)
  row(`frames over 50 ms while scrolling ${what}`, `${frames.filter((ms) => ms > 50).length} of ${frames.length}`, '0')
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
