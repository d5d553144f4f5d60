// A browser that plays a phone with the app on it. Used by the browser tests, the benchmark and the picture command.
import { rm } from 'node:fs/promises'
import { createServer as createSocket } from 'node:net'
import { chromium } from 'playwright-core'
import { createServer, preview } from 'vite'
import { findChromium } from './chromium.mjs'

export const freePort = () =>
  new Promise((resolve) => {
    const probe = createSocket().listen(0, () => {
      const { port } = probe.address()
      probe.close(() => resolve(port))
    })
  })

/**
 * A running app: the one on the given port, or a new one that goes with `stop`. With `built` it serves that folder. What Vite has
 * prepared is kept for the next time under the name `cache`.
 */
export async function startApp(port, { built = '', cache = '' } = {}) {
  if (port) return { url: `http://localhost:${port}`, stop: async () => {} }
  if (built) {
    const server = await preview({ build: { outDir: built }, preview: { port: 4173, open: false } })
    return { url: server.resolvedUrls.local[0].replace(/\/$/, ''), stop: () => server.close() }
  }
  // A port, and mostly a cache of its own: several may run side by side. Files are not watched, so nothing changes under a test.
  const free = await freePort()
  const cacheDir = `.cache/vite/${cache || free}`
  const server = await createServer({
    server: { port: free, strictPort: true, watch: null, hmr: false },
    cacheDir,
    logLevel: 'error',
  })
  await server.listen()
  const stop = async () => {
    await server.close()
    if (!cache) await rm(cacheDir, { recursive: true, force: true })
  }
  return { url: server.resolvedUrls.local[0].replace(/\/$/, ''), stop }
}

/** Failed requests and errors that a page must not have, whatever it shows. Only a test takes the network away. */
function collectProblems(page) {
  const problems = []
  const isMeant = (text) => /net::ERR_(ABORTED|INTERNET_DISCONNECTED)/.test(text)
  page.on('pageerror', (error) => problems.push(`uncaught: ${error.stack ?? error}`))
  page.on('console', (message) => {
    if (message.type() === 'error' && !isMeant(message.text())) problems.push(`console: ${message.text()}`)
  })
  page.on('requestfailed', (request) => {
    if (!isMeant(request.failure()?.errorText)) problems.push(`no answer: ${request.url()}`)
  })
  page.on('response', (reply) => reply.status() >= 400 && problems.push(`${reply.status()}: ${reply.url()}`))
  return problems
}

/**
 * A phone of its own: storage and login are not shared.
 * @param {string} url
 * @param {{ as?: string, greeting?: boolean, width?: number, height?: number, touch?: boolean, browser?: import('playwright-core').Browser, prepare?: (page: import('playwright-core').Page) => Promise<unknown> }} options
 * With `greeting` the start page shows its pop-ups. `prepare` comes before the app.
 */
export async function openPhone(
  url,
  { as = 'guest', greeting = false, width = 390, height = 844, touch = false, browser: given, prepare } = {},
) {
  const browser = given ?? (await chromium.launch({ executablePath: findChromium(), args: ['--disable-quic'] }))
  const context = await browser.newContext({
    viewport: { width, height },
    deviceScaleFactor: 2,
    locale: 'zh-CN',
    hasTouch: touch,
    isMobile: touch,
    geolocation: { latitude: 22.5431, longitude: 114.0579 },
    permissions: ['geolocation', 'clipboard-read', 'clipboard-write'],
    extraHTTPHeaders: greeting ? {} : { 'x-no-greeting': '1' },
  })
  context.setDefaultTimeout(90_000)
  await context.addInitScript(() =>
    window.addEventListener(
      'click',
      () => {
        window.tappedAt = performance.now()
      },
      true,
    ),
  )
  const page = await context.newPage()
  const problems = collectProblems(page)
  await prepare?.(page)
  await page.goto(url)
  await page.waitForFunction(() => window.quvaro)
  if (as !== 'guest') await page.evaluate((who) => window.quvaro.loginAs(who), as)
  return {
    page,
    context,
    problems,
    open: (route, query = {}) => page.evaluate(([to, values]) => window.quvaro.open(to, values), [route, query]),
    /** Taps a button of the page on top, once that page has come. */
    tap: async (name) => {
      await page.evaluate(() => window.quvaro.settled())
      // Sooner, the app takes it for the second half of a double tap.
      await page.waitForFunction(() => performance.now() - (window.tappedAt ?? -Infinity) > 300)
      await page
        .locator('.page.on-top')
        .getByRole('button', { name, exact: typeof name === 'string' })
        .first()
        .click()
    },
    close: () => (given ? context.close() : browser.close()),
  }
}
