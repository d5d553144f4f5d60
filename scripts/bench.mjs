// How fast the built app is, as a table. Nothing fails here; it tells what a change has cost.
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'
import { openPhone, startApp } from './phone.mjs'

const fans = 'packages/pexi/views/pages/mine/vermicelli-list'
const mall = 'packages/pexi/views/pages/mall-home/index'
const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]
const rows = []
const row = (what, value, goal) => rows.push({ what, value, goal })

/** For what is left in memory. The engine compiles nothing meanwhile, or its work would be taken for the app's. */
const launchForMemory = () =>
  chromium.launch({
    executablePath: findChromium(),
    args: ['--js-flags=--expose-gc --no-opt --no-sparkplug --no-maglev', '--enable-precise-memory-info'],
  })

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
        if (document.querySelector('.page .page-content > *'))
          requestAnimationFrame(() => {
            window.firstScreen = performance.now()
          })
        else requestAnimationFrame(look)
      }
      look()
    })
    await page.goto(app.url)
    await page.waitForTimeout(1500)
    starts.push(
      await page.evaluate(() => ({
        ms: window.firstScreen,
        bytes: performance
          .getEntriesByType('resource')
          .filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd < window.firstScreen)
          .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
      })),
    )
    await context.close()
  }
  row(
    'JavaScript before the first screen (compressed)',
    `${(median(starts.map(({ bytes }) => bytes)) / 1000).toFixed(0)} kB`,
    '100 kB',
  )
  row('first screen, processor slowed 4 times', `${median(starts.map(({ ms }) => ms)).toFixed(0)} ms`, '1500 ms')
}

const phone = await openPhone(app.url, { as: 'buyer', browser })
const { page } = phone

// What a page still has to fetch once the app has started.
{
  await page.waitForLoadState('networkidle')
  let files = 0
  const count = (request) => {
    files += /\.(js|css)$/.test(request.url())
  }
  page.on('request', count)
  await phone.open('packages/mall/views/pages/goods_details/index', { id: 1001 })
  await page.waitForSelector('.goods-page')
  page.off('request', count)
  row('files for the first page of goods', files, '12')
  await page.evaluate(() => window.quvaro.back())
}

// From the tap to the new page on the screen, pages being opened for the first and for further times.
{
  const times = []
  for (const route of [
    fans,
    'packages/pexi/views/pages/mine/follow-list',
    fans,
    'packages/pexi/views/pages/mine/login',
    fans,
  ]) {
    times.push(
      await page.evaluate(async (to) => {
        const start = performance.now()
        await window.quvaro.open(to)
        await new Promise((resolve) => {
          requestAnimationFrame(resolve)
        })
        return performance.now() - start
      }, route),
    )
    await page.evaluate(() => window.quvaro.back())
  }
  row('from the tap to a new page, median', `${median(times).toFixed(0)} ms`, '100 ms')
}

// Scrolling long lists, from their end to their beginning.
for (const { what, fill, route, area } of [
  { what: '1000 rows', fill: 'crowd', route: fans, area: '.page-scroll' },
  {
    what: '1000 posts in two columns',
    fill: 'posts',
    route: 'packages/pexi/views/pages/home/index',
    area: '.panes section',
  },
  { what: "1000 goods on the mall's tab", fill: 'goods', route: mall, area: '.pane' },
]) {
  await page.request.post(`${app.url}/sandbox/control/${fill}`, { data: { count: 1000 } })
  await phone.open(route)
  const list = `.page.on-top ${area}`
  await page.waitForFunction(
    (area) => {
      const list = document.querySelector(area)
      list.scrollTop = list.scrollHeight
      return (
        [...list.querySelectorAll('.end')].at(-1)?.textContent !== '加载中…' && !list.querySelector('[aria-busy=true]')
      )
    },
    list,
    { timeout: 120_000 },
  )
  const frames = await page.evaluate(async (area) => {
    const list = document.querySelector(area)
    const gaps = []
    let last = performance.now()
    for (let top = list.scrollHeight; top > 0; top -= 400) {
      list.scrollTop = top
      await new Promise((resolve) => {
        requestAnimationFrame(resolve)
      })
      gaps.push(performance.now() - last)
      last = performance.now()
    }
    return gaps.slice(1)
  }, list)
  row(`frames over 50 ms while scrolling ${what}`, `${frames.filter((ms) => ms > 50).length} of ${frames.length}`, '0')
  await page.evaluate(() => window.quvaro.back())
}

// A talk of 1000 messages, all that one holds: it opens at its end, and somebody reads up to its beginning.
{
  await page.request.post(`${app.url}/sandbox/control/messages`, { data: { count: 1000 } })
  const chat = ['packages/pexi/views/pages/message/chat', { user_id: 4, user_name: '苏小满' }]
  // The code of a page is there from the second time on.
  await phone.open(...chat)
  await page.evaluate(() => window.quvaro.back())
  const { opened, frames } = await page.evaluate(async ([route, query]) => {
    const frame = () =>
      new Promise((resolve) => {
        requestAnimationFrame(resolve)
      })
    const rows = () => document.querySelectorAll('.page.on-top .chat-scroll [data-row]')
    const start = performance.now()
    window.quvaro.open(route, query)
    while (!rows().length) await frame()
    await frame()
    const opened = performance.now() - start
    const area = document.querySelector('.page.on-top .chat-scroll')
    const frames = []
    while (rows().length < 999) {
      const last = performance.now()
      area.scrollTop -= 400
      await frame()
      frames.push(performance.now() - last)
    }
    return { opened, frames }
  }, chat)
  row('from the tap to the end of 1000 messages', `${opened.toFixed(0)} ms`, '100 ms')
  row(
    'frames over 50 ms while reading up to the first',
    `${frames.filter((ms) => ms > 50).length} of ${frames.length}`,
    '0',
  )
  await page.evaluate(() => window.quvaro.back())
}

// Buying, on a processor four times slower: goods with 200 SKUs and a cart of 100 lines.
{
  const answerWith = (path, change) =>
    page.route(path, async (route) => {
      const reply = await route.fetch()
      const body = await reply.json()
      change(body.data)
      await route.fulfill({ response: reply, json: body })
    })
  await answerWith('**/store/product/detail/*', (goods) => {
    const groups = ['颜色', '尺码'].map((attr_name, n) => ({
      attr_name,
      attr_values: Array.from({ length: n ? 20 : 10 }, (_, at) => `${attr_name}${at + 1}`),
    }))
    const [sku] = Object.values(goods.sku)
    goods.attr = groups.map((group) => ({ ...group, attr_value: group.attr_values.map((attr) => ({ attr })) }))
    goods.sku = Object.fromEntries(
      groups[0].attr_values.flatMap((one) =>
        groups[1].attr_values.map((other) => [`${one},${other}`, { ...sku, stock: 9 }]),
      ),
    )
  })
  await answerWith('**/user/cart/lst', ({ list }) => {
    const [{ list: lines }] = list
    for (let id = 1; id < 100; id++) lines.push({ ...lines[0], cart_id: id })
    list.splice(1)
  })
  const slow = await page.context().newCDPSession(page)
  await slow.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  /** From a step, or from the answer that it waits for, until a selector fits and a frame shows it. */
  const until = (step, selector) =>
    page.evaluate(
      async ([{ open, query, tap, answer }, wanted]) => {
        // Not by one selector for the whole document: what lies below would cost time with each look.
        const pages = document.querySelector('.page').parentElement.children
        const onTop = (what) => [...pages].findLast((page) => page.matches('.on-top'))?.querySelector(what)
        // No more than 250 are kept.
        performance.clearResourceTimings()
        const start = performance.now()
        if (open) window.quvaro.open(open, query)
        else onTop(tap).click()
        do {
          await new Promise((resolve) => {
            requestAnimationFrame(resolve)
          })
          // A picture counts once it can be drawn.
        } while (!onTop(wanted) || onTop(wanted).complete === false)
        // Runs when this frame has been drawn.
        await new Promise((resolve) => {
          setTimeout(resolve)
        })
        const answered = performance
          .getEntriesByType('resource')
          .findLast(({ name }) => answer && name.includes(answer))
        return performance.now() - (answered?.responseEnd ?? start)
      },
      [step, selector],
    )
  {
    await phone.open('packages/mall/views/pages/columnGoods/goods_list/index')
    await page.waitForSelector('.page.on-top .goods .shot')
    const times = []
    for (let n = 0; n < 8; n++) {
      await page.waitForTimeout(400)
      const ms = await until({ tap: '.goods .shot' }, '.goods-page:has(.prices + h1) .media img')
      if (n) times.push(ms)
      await page.evaluate(() => window.quvaro.back())
    }
    row('slowed 4 times: from the tap on a card to picture, name and price', `${median(times).toFixed(0)} ms`, '60 ms')
    await page.evaluate(() => window.quvaro.back())
  }
  const goods = { open: 'packages/mall/views/pages/goods_details/index', query: { id: 1001 } }
  const cart = { open: 'packages/mall/views/pages/order_addcart/order_addcart' }
  const steps = [
    ['from the tap to the page of goods', goods, '.goods-page', '100 ms', true],
    ['from the answer to goods with 200 SKUs', { ...goods, answer: 'product/detail' }, '.foot .buy', '100 ms'],
    ['until their sheet is open', { tap: '.foot .buy' }, '[role=radio]', '100 ms'],
    [
      'until another SKU is chosen',
      { tap: '[role=radio][aria-checked=false]' },
      '[role=radio]:nth-child(2)[aria-checked=true]',
      '50 ms',
      true,
    ],
    ['from the answer to a cart of 100 lines', { ...cart, answer: 'cart/lst' }, '.line:nth-of-type(8)', '200 ms'],
    ['until all 100 lines are unmarked', { tap: '.foot [role=checkbox]' }, '.line [aria-checked=false]', '50 ms'],
    ['until they are marked again', { tap: '.foot [role=checkbox]' }, '.line [aria-checked=true]', '50 ms', true],
  ]
  const times = steps.map(() => [])
  for (let n = 0; n < 8; n++) {
    for (const [at, [, step, selector, , leaves]] of steps.entries()) {
      // The page before has slid away, as it has when a person taps.
      await page.waitForTimeout(400)
      const ms = await until(step, selector)
      // The code of a page is there from the second time on.
      if (n) times[at].push(ms)
      if (leaves) await page.evaluate(() => window.quvaro.back())
    }
  }
  steps.forEach(([what, , , goal], at) => row(`slowed 4 times: ${what}`, `${median(times[at]).toFixed(0)} ms`, goal))
  await slow.detach()
  await page.unrouteAll()
}

// 300 unpaid orders, each with the time that is left for it.
{
  await page.route('**/order/group_order_list*', async (route) => {
    const reply = await route.fetch()
    const body = await reply.json()
    const [group] = body.data.list
    const list = Array.from({ length: 300 }, (_, at) => ({
      ...group,
      group_order_id: at + 1,
      close_order_str: group.close_order_str - at,
    }))
    body.data = { list, count: 1 }
    await route.fulfill({ response: reply, json: body })
  })
  await phone.open('packages/mall/views/pages/users/order_list/index', { status: 0 })
  await page.waitForFunction(() => document.querySelectorAll('.page.on-top .order-card').length === 300)
  const frames = await page.evaluate(async () => {
    const list = document.querySelector('.page.on-top .page-scroll')
    const gaps = []
    let last = performance.now()
    // Slowly: the clocks are to tick meanwhile.
    for (let top = 0; top < 60_000; top += 200) {
      list.scrollTop = top
      await new Promise((resolve) => {
        requestAnimationFrame(resolve)
      })
      gaps.push(performance.now() - last)
      last = performance.now()
    }
    return gaps.slice(1)
  })
  row(
    'frames over 50 ms while scrolling 300 countdowns',
    `${frames.filter((ms) => ms > 50).length} of ${frames.length}`,
    '0',
  )
  await page.evaluate(() => window.quvaro.back())
  await page.unrouteAll()
}

// Swiping through videos: from the finger's lifting to the first new picture of the next one, and what 200 of them leave behind.
{
  const slow = await launchForMemory()
  const viewer = await openPhone(app.url, { as: 'buyer', touch: true, browser: slow })
  await viewer.open('packages/pexi/views/pages/home/teaching-plaza')
  await viewer.page.getByRole('tab', { name: '视频' }).tap()
  const swipe = (count) =>
    viewer.page.evaluate(async (count) => {
      const frame = () =>
        new Promise((resolve) => {
          requestAnimationFrame(resolve)
        })
      const column = document.querySelector('section:not([inert]) .feed .column')
      const touch = (type, clientY) => {
        const changedTouches = [new Touch({ identifier: 1, target: column, clientX: 195, clientY })]
        column.dispatchEvent(
          new TouchEvent(type, { bubbles: true, touches: type === 'touchend' ? [] : changedTouches, changedTouches }),
        )
      }
      const waits = []
      for (let n = 0; n < count; n++) {
        const before = document.querySelector('.frame:not([inert])')
        touch('touchstart', 600)
        for (let y = 560; y >= 300; y -= 40) {
          touch('touchmove', y)
          await frame()
        }
        const lifted = performance.now()
        touch('touchend', 300)
        const playing = () => {
          const now = document.querySelector('.frame:not([inert])')
          // An advert is in the way of every fifth one.
          return now !== before && (document.querySelector('.advert') || now?.querySelector('video')?.currentTime > 0)
        }
        while (!playing() && performance.now() - lifted < 1000) await frame()
        waits.push(performance.now() - lifted)
        await new Promise((resolve) => {
          setTimeout(resolve, 320)
        })
      }
      window.gc()
      window.gc()
      return { waits, heap: performance.memory.usedJSHeapSize, players: document.querySelectorAll('video').length }
    }, count)
  const first = await swipe(20)
  row(
    'from lifting the finger to the next video playing, median of 20',
    `${median(first.waits).toFixed(0)} ms`,
    '100 ms',
  )
  const later = await swipe(180)
  row(
    'heap after 200 videos against 20',
    `${((later.heap / first.heap - 1) * 100).toFixed(1)} % with ${later.players} players`,
    'below 10 % with 3',
  )
  await slow.close()
}

// The earning map with 300 people on it, drawn to and fro by a finger.
{
  await page.route('**/money/nearbyUserLocation*', async (route) => {
    const reply = await route.fetch()
    const body = await reply.json()
    const { make_friend: people } = body.data
    body.data.make_friend = Array.from({ length: 300 }, (_, at) => {
      const [longitude, latitude] = people[0].location.split(',').map(Number)
      return {
        ...people[at % people.length],
        id: at,
        location: `${longitude + (at % 20) * 0.0004},${latitude + Math.floor(at / 20) * 0.0004}`,
      }
    })
    await route.fulfill({ response: reply, json: body })
  })
  await phone.open('packages/save-money/views/pages/tabbar/index')
  await page.getByRole('tab', { name: '交朋友' }).click()
  await page.waitForFunction(() => document.querySelectorAll('.map-marker').length > 100)
  await page.evaluate(() => {
    window.frameTimes = []
    let last = performance.now()
    requestAnimationFrame(function tick() {
      if (!window.frameTimes) return
      window.frameTimes.push(performance.now() - last)
      last = performance.now()
      requestAnimationFrame(tick)
    })
  })
  await page.mouse.move(200, 500)
  for (let turn = 0; turn < 6; turn++) {
    await page.mouse.down()
    await page.mouse.move(turn % 2 ? 320 : 80, 400, { steps: 30 })
    await page.mouse.up()
  }
  const frames = await page.evaluate(() => {
    const times = window.frameTimes
    window.frameTimes = undefined
    return times
  })
  row(
    'frames over 50 ms while moving a map of 300 markers',
    `${frames.filter((ms) => ms > 50).length} of ${frames.length}`,
    '0',
  )
  await page.evaluate(() => window.quvaro.home())
  await page.unrouteAll()
}

// Memory: pages that were closed must be gone.
{
  const slow = await launchForMemory()
  const visitor = await openPhone(app.url, { as: 'buyer', browser: slow })
  const visit = (count) =>
    visitor.page.evaluate(
      async ([to, times]) => {
        for (let n = 0; n < times; n++) {
          await window.quvaro.open(to)
          await window.quvaro.back()
        }
        // Some of it is held for a second or two.
        await new Promise((resolve) => {
          setTimeout(resolve, 3000)
        })
        // What the first round lets go may hold on to more.
        window.gc()
        window.gc()
        return performance.memory.usedJSHeapSize
      },
      ['packages/pexi/views/pages/mine/follow-list', count],
    )
  const early = await visit(20)
  const late = await visit(180)
  row('heap after 200 pages against 20', `${((late / early - 1) * 100).toFixed(1)} %`, 'below 10 %')
  await slow.close()
}

await phone.close()
await browser.close()
await app.stop()
console.table(rows)
