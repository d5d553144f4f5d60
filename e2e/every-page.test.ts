// Opens every page that is built, with sample data: none may fail, lack a picture, stay empty or hold something out of reach.
import { afterAll, beforeAll, expect, test } from 'vitest'
import { chromium, type Browser } from 'playwright-core'
import { findChromium } from '../scripts/chromium.mjs'
import { openPhone } from '../scripts/phone.mjs'
import { url } from './app'
import { samples } from './sample-queries'

const phones = 4
/** So low that most pages don't fit. */
const height = 600

let browser: Browser
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium() })
})
afterAll(() => browser.close())

/** What is wrong with the page on top, once it has settled. */
function judge() {
  const page = document.querySelector('.page.on-top')!
  const faults: string[] = []
  if (page.querySelector('.page-failed')) faults.push('could not be drawn')
  if (page.querySelector('.retry')) faults.push('has not loaded')
  for (const image of page.querySelectorAll('img')) {
    if (image.src && image.complete && !image.naturalWidth) faults.push(`broken picture ${image.src}`)
  }
  const content = page.querySelector('.page-content')!
  if (!content.textContent?.trim() && !content.querySelector('img, svg, video, canvas, iframe, input'))
    faults.push('is empty')

  const scrolls = (element: Element) =>
    element.scrollHeight > element.clientHeight && /auto|scroll/.test(getComputedStyle(element).overflowY)
  /** Nor can a swipe bring it, as it does the next video. */
  const isOutOfReach = (element: Element) => {
    if (element.getBoundingClientRect().top < innerHeight || !element.checkVisibility({ visibilityProperty: true }))
      return false
    for (let around = element.parentElement; around && around !== page; around = around.parentElement) {
      if (scrolls(around) || around.matches('.feed')) return false
    }
    return true
  }
  const lost = [...page.querySelectorAll('button, input, textarea, img, p')].find(isOutOfReach)
  if (lost) faults.push(`no scrolling leads to ${lost.outerHTML.slice(0, 200)}`)
  return faults
}

test('every page opens', { timeout: 600_000 }, async () => {
  const first = await openPhone(url, { browser })
  const routes = await first.page.evaluate(() => window.quvaro!.builtPages())
  await first.close()
  const waiting = routes.filter((route) => !samples[route]?.skip)
  const faults: string[] = []
  const own = (await (await fetch(`${url}/sandbox/control/own`)).json()) as Record<string, string | number>

  await Promise.all(
    Array.from({ length: phones }, async () => {
      const opened = new Map<string, Awaited<ReturnType<typeof openPhone>>>()
      for (let route = waiting.shift(); route; route = waiting.shift()) {
        const { query = {}, as = 'buyer', after } = samples[route] ?? {}
        const phone = opened.get(as) ?? (await openPhone(url, { browser, as, height }))
        opened.set(as, phone)
        phone.problems.length = 0
        try {
          if (after) await phone.open(after, samples[after]?.query)
          await phone.open(
            route,
            Object.fromEntries(Object.entries(query).map(([name, value]) => [name, own[value] ?? value])),
          )
          await phone.page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => {})
          await phone.page.waitForTimeout(150)
          await phone.page
            .waitForFunction(() => !document.querySelector('.page.on-top [aria-busy=true]'), undefined, {
              timeout: 5000,
            })
            .catch(() => {})
          // A busy machine draws it late.
          const wrong = () => phone.page.evaluate(judge)
          await expect
            .poll(wrong)
            .toEqual([])
            .catch(() => {})
          faults.push(...(await wrong()).map((fault) => `${route}: ${fault}`))
          await phone.page.evaluate(() => window.quvaro!.home())
        } catch (error) {
          faults.push(`${route}: ${error}`)
        }
        faults.push(...phone.problems.map((problem) => `${route}: ${problem}`))
      }
    }),
  )
  expect(faults).toEqual([])
})
