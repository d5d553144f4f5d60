// What fingers, keyboards and screen readers rely on, whatever the page.
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { control, takePhone } from './app'

/**
 * Checks touch, focus, layout and scrolling on pages from several parts of the app, with a new
 * phone from `begin` for each test. Where timing or the path of a finger matters, touches go
 * through a raw protocol session instead of Playwright's own taps. Geometry is measured inside the
 * page and mostly polled, because pages slide in and lists fill up after `open`. Replies that are
 * delayed, cut off or multiplied are set up before the page that needs them is opened.
 */
const mine = 'packages/pexi/views/pages/mine'

async function begin(as = 'buyer', touch = true) {
  const phone = await takePhone({ as, touch })
  // `route` is a function because the page on top changes: it reads the attribute anew at each
  // call.
  return { ...phone, route: () => phone.top.getAttribute('data-route') }
}

test('a second tap acts on nothing that the first one has brought', async () => {
  const { page, context, top, open, route } = await begin()
  // The raw protocol takes a timestamp with a touch, which Playwright's `tap` does not offer.
  const finger = await context.newCDPSession(page)
  /** As a nervous finger does it: twice within 150 ms by the time of its touches, however long a busy machine takes for them. */
  async function tapTwice(name: string, brings: Locator) {
    const button = top.getByRole('button', { name, exact: true }).last()
    // Until its page stands still.
    await button.tap({ trial: true })
    const { x, y, width, height } = (await button.boundingBox())!
    const point = { x: x + width / 2, y: y + height / 2 }
    const now = Date.now() / 1000
    // Times are in seconds. The second touch is dated 0.15 s after the first, though in real time
    // the wait at the end of the round lies between them, so it falls on what the first one has
    // brought.
    for (const timestamp of [now, now + 0.15]) {
      await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point], timestamp })
      await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: timestamp + 0.02 })
      await brings.waitFor()
    }
    // What a second one has set off would show by now.
    await page.waitForTimeout(500)
  }
  await open(`${mine}/logout`)
  await tapTwice('账号安全', top.getByRole('button', { name: '修改登录密码' }))
  expect(await route()).toBe(`${mine}/pages/account_securec`)
  await tapTwice('返回', top.getByRole('button', { name: '退出登录' }))
  expect(await route()).toBe(`${mine}/logout`)
  await open(`${mine}/login`)
  const terms = top.getByRole('dialog', { name: '用户协议' })
  await tapTwice('《用户协议》', terms)
  expect(await terms.isVisible()).toBe(true)
})

test('the focus goes with the pages, and dialogs keep it', async () => {
  const { page, top, open } = await begin('buyer', false)
  const takesFocus = (name: string) =>
    page.getByRole('main', { name, exact: true }).and(page.locator(':focus')).waitFor()
  await open(`${mine}/logout`)
  await takesFocus('设置')
  await top.getByRole('button', { name: '账号安全' }).focus()
  await page.keyboard.press('Enter')
  await takesFocus('账号安全')
  await expect.poll(() => page.locator('main:not([inert])').count()).toBe(1)
  // The back arrow is the first stop.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await top.getByRole('button', { name: '账号安全' }).and(page.locator(':focus')).waitFor()

  await open('packages/pexi/views/pages/personal-data/edit', { name: 'nickname', value: '小满' })
  await top.getByRole('textbox').and(page.locator(':focus')).waitFor()
  await top.getByRole('button', { name: '返回' }).click()

  await top.getByRole('button', { name: '退出登录' }).click()
  const dialog = page.getByRole('alertdialog')
  await dialog.and(page.locator(':focus')).waitFor()
  for (let n = 0; n < 3; n++) await page.keyboard.press('Tab')
  // Looks for the focus among the dialog's descendants, so after three Tabs it must be on
  // something inside, neither behind the dialog nor on the dialog element itself.
  expect(await dialog.locator(':focus').count()).toBe(1)
  await page.keyboard.press('Escape')
  await top.getByRole('button', { name: '退出登录' }).and(page.locator(':focus')).waitFor()
})

test('headers answer to thumbs, and a page knows the room that its bars leave', async () => {
  const { page, open } = await begin()
  for (const route of [
    'packages/pexi/views/pages/home/revision-index',
    `${mine}/logout`,
    `${mine}/pages/about_mine`,
    'packages/mall/views/pages/users/user_address_list/index',
  ]) {
    await open(route)
    const judge = () =>
      page.evaluate(() => {
        const top = document.querySelector('.page.on-top')!
        // A button counts as small when a point 21 px above or below its centre hits something
        // else, so it must answer over about 42 px. `elementFromPoint` also notices what lies over
        // the button.
        const small = [...top.querySelectorAll('header button')].filter((button) => {
          const { x, y, width, height } = button.getBoundingClientRect()
          return [-21, 21].some(
            (down) => document.elementFromPoint(x + width / 2, y + height / 2 + down)?.closest('button') !== button,
          )
        })
        const area = top.querySelector('.page-scroll')!
        // `100cqh` is the height that the size container around the content reports. If that were
        // 700 while the scroll area shows 644, `room` would be 56, and content sized by it would
        // be too tall for the visible area.
        const probe = area.firstElementChild!.appendChild(
          Object.assign(document.createElement('i'), { style: 'display:block;height:100cqh' }),
        )
        const room = probe.getBoundingClientRect().height - area.clientHeight
        // `judge` runs again at each poll, so its probe must not stay and alter the next
        // measurement.
        probe.remove()
        return { small: small.map((button) => button.outerHTML), room: Math.round(room) }
      })
    // Until the page has slid in.
    await expect.poll(judge, { message: route }).toEqual({ small: [], room: 0 })
  }
})

test('what is written stays above the bar at the foot when the keyboard comes', async () => {
  const { page, top, open } = await begin()
  await open('packages/save-money/views/pages/packet/send-packet')
  const field = top.getByPlaceholder('请输入要发布的内容...')
  await field.tap()
  const { width, height } = page.viewportSize()!
  await page.setViewportSize({ width, height: height - 300 })
  const room = async () => {
    const [text, foot] = [(await field.boundingBox())!, (await top.locator('footer').boundingBox())!]
    // The gap between the field's lower edge and the footer: with the footer at 500 and a field
    // 380 high that begins at 100 it is 20, and below 0 they overlap.
    return foot.y - text.y - text.height
  }
  await expect.poll(room).toBeGreaterThanOrEqual(0)
  await field.pressSequentially('一\n二\n三\n四\n五\n六\n七')
  await expect.poll(room).toBeGreaterThanOrEqual(0)
})

test('a finger turns the pages of the mall, and each keeps its place', async () => {
  const { page, top, open, context } = await begin()
  await open('packages/pexi/views/pages/mall-home/index')
  const cdp = await context.newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 600 }] })
  async function swipe(from: number, to: number) {
    await touch('touchStart', from)
    // Ten moves, not one jump: from 340 to 40 they pass 310, 280 and so on, as a finger would.
    for (let step = 1; step <= 10; step++) await touch('touchMove', from + ((to - from) * step) / 10)
    await touch('touchEnd')
  }
  const marked = top.locator('.tabs [aria-current]')
  const goods = top.locator('.pane').first()
  await goods.locator('article').first().waitFor()
  await goods.evaluate((pane) => {
    pane.scrollTop = 500
  })
  await swipe(340, 40)
  await expect.poll(() => marked.textContent()).toBe('新品孵化')
  await swipe(40, 340)
  await expect.poll(() => marked.textContent()).toBe('商城首页')
  expect(await goods.evaluate((pane) => pane.scrollTop)).toBe(500)
})

test('a long list shows its goods wherever one scrolls, and stays where it was under another page', async () => {
  const { page, top, open } = await begin()
  await control('goods', { count: 200 })
  await open('packages/pexi/views/pages/mall-home/index')
  const goods = top.locator('.pane').first()
  const scroll = (to: number) =>
    goods.evaluate((pane, top) => {
      pane.scrollTop = top
    }, to)
  await expect
    .poll(async () => {
      // The browser cuts 1e6 down to the lowest position there is. Repeating it at each poll
      // reaches the new end whenever more goods have come, until the list is tall enough for the
      // positions below.
      await scroll(1e6)
      return goods.evaluate((pane) => pane.scrollHeight)
    })
    .toBeGreaterThan(20_000)
  const cards = () => goods.locator('article:visible').count()
  // Undefined where no card lies under the point, so a blank stretch fails the check for something
  // truthy.
  const seen = () => page.evaluate(() => document.elementFromPoint(100, 400)!.closest('article')?.textContent)
  // Down, further down and back up, since cards that have been left behind must return too.
  for (const top of [5000, 18_000, 9000]) {
    await scroll(top)
    await expect.poll(seen).toBeTruthy()
    await expect.poll(cards).toBeLessThan(80)
  }
  const before = await seen()
  await open('packages/mall/views/pages/order_addcart/order_addcart')
  await top.getByRole('button', { name: '返回' }).click()
  await expect.poll(seen).toBe(before)
})

test('pictures that got lost on the way come when the phone is online again', async () => {
  const { context, top, open } = await begin()
  const pictures = '**/sandbox/pictures/**'
  await context.route(pictures, (route) => route.abort('internetdisconnected'))
  await open('packages/mall/views/pages/goods_details/index', { id: 1001 })
  const lost = top.locator('img[data-lost]')
  await lost.first().waitFor()
  await context.unroute(pictures)
  // The requests were aborted while the browser still counted itself online, so it has to go
  // offline first for its `online` event to fire.
  await context.setOffline(true)
  await context.setOffline(false)
  await expect.poll(() => lost.count()).toBe(0)
})

test("on the mall's tab nothing moves when one of its parts comes late", async () => {
  const { page, context, top, open } = await begin()
  await context.route('**/diy/seckill*', async (route) => {
    await page.waitForTimeout(700)
    await route.continue()
  })
  // Counts from before the page is opened. The sum lives on `window`, so it holds only as long as
  // `open` does not load the document anew.
  await page.evaluate(() => {
    const moved = Object.assign(window, { moved: 0 })
    new PerformanceObserver((list) => {
      for (const shift of list.getEntries()) moved.moved += (shift as PerformanceEntry & { value: number }).value
    }).observe({ type: 'layout-shift' })
  })
  await open('packages/pexi/views/pages/mall-home/index')
  await top.getByText('限时秒杀').waitFor()
  await top.getByText('进店').first().waitFor()
  expect(await page.evaluate(() => (window as unknown as { moved: number }).moved)).toBeLessThan(0.05)
})
