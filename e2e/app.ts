// The app that this test runs against, and phones with it. Every process of tests has an app of its own, with its own sandbox.
import { expect, inject, onTestFinished } from 'vitest'
import { openPhone } from '../scripts/phone.mjs'

export const url = inject('urls')[Number(process.env.VITEST_POOL_ID) - 1]!

/** What `/sandbox/control/…` offers, see sandbox/sites/controls.ts. */
export async function control(what: string, data: object = {}) {
  const { ok } = await fetch(`${url}/sandbox/control/${what}`, { method: 'POST', body: JSON.stringify(data) })
  if (!ok) throw new Error(`the sandbox refuses ${what} ${JSON.stringify(data)}`)
}

/** A picture for somebody's album. */
export const photo = (colour = 'tomato') => ({
  name: `${colour}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="800"><rect width="100%" height="100%" fill="${colour}"/></svg>`,
  ),
})

/** A phone that goes with its test. None of its pages may have had a problem by then. */
export async function takePhone(how?: Parameters<typeof openPhone>[1]) {
  const phone = await openPhone(url, how)
  onTestFinished(async () => {
    const problems = [...phone.problems]
    await phone.close()
    expect(problems).toEqual([])
  })
  const { page, tap } = phone
  return {
    ...phone,
    /** The page on top. */
    top: page.locator('.page.on-top'),
    /** Until the app tells this above its pages. */
    hears: (text: string) => page.getByRole('status').getByText(text).waitFor(),
    /** Until the page is on top whose route ends like this. */
    isAt: (route: string) => page.locator(`.page.on-top[data-route$="${route}"]`).waitFor(),
    /** Taps a button and chooses these from the album. */
    async pick(button: string | RegExp, ...files: ReturnType<typeof photo>[]) {
      const chooser = page.waitForEvent('filechooser')
      await tap(button)
      await page.getByText('从相册选择').click()
      await (await chooser).setFiles(files)
    },
  }
}
export type Phone = Awaited<ReturnType<typeof takePhone>>
