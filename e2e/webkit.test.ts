// Everything else is tried in Chromium. This finds out early when the engine of iPhones can't start the app or lay it out.
import { expect, onTestFinished, test } from 'vitest'
import { url } from './app'
import { hasWebkit, openWebkit } from './webkit'

// There are two ways to skip: here when the programs aren't installed, and inside the test when
// they are there but the engine doesn't start.
test.skipIf(!hasWebkit)(
  'iPhones show start page, goods, a chat and a form down to their foot, and take what is typed',
  async ({ skip }) => {
    const phone = await openWebkit(url)
    if (!phone) return skip('WebKit does not start here')
    const { run, tap, type, close } = phone
    // Registered before the first step that can fail, so the browser and its screen are shut down
    // after a failure too.
    onTestFinished(close)
    // The function travels to the page as text and can't see variables of this file. Whatever it
    // needs has to be handed over as an argument, as open and judge do.
    await run(async () => {
      // Kept on the window, so that errors from any later step add up there and each judgement
      // sees them.
      const faults: string[] = Object.assign(window, { faults: [] }).faults
      addEventListener('error', ({ message }) => faults.push(message))
      addEventListener('unhandledrejection', ({ reason }) => faults.push(String(reason)))
      while (!window.quvaro) await new Promise((resolve) => setTimeout(resolve, 50))
      await window.quvaro.loginAs('buyer')
    })
    const open = (route: string, query = {}) => run((to, values) => window.quvaro!.open(to, values), route, query)
    // Measures the foot of the page on top against the page itself. A foot that ends at 880 in a
    // page that ends at 900 gives -20 below, and 0 means flush. If there is no foot, both figures
    // are undefined and the polling goes on.
    const judge = (selector: string) =>
      run((wanted) => {
        const page = document.querySelector('.page.on-top')!
        const foot = page.querySelector(wanted)?.getBoundingClientRect()
        const { bottom, width } = page.getBoundingClientRect()
        const { faults } = window as never as { faults: string[] }
        return {
          below: foot && Math.round(foot.bottom - bottom),
          beside: foot && Math.round(foot.width - width),
          slides: page.getAnimations().length > 0,
          faults,
        }
      }, selector)
    // What a finished page looks like: foot flush with the lower edge and as wide as the page, no
    // animation still running, no error so far.
    const whole = { below: 0, beside: 0, slides: false, faults: [] }

    await expect.poll(() => judge('.tab-bar')).toEqual(whole)
    await open('packages/mall/views/pages/goods_details/index', { id: 1001 })
    await expect.poll(() => judge('.goods-page ~ .foot, .goods-page .foot')).toEqual(whole)

    await open('packages/pexi/views/pages/message/chat', { user_id: 4, user_name: '苏小满' })
    await expect.poll(() => judge('.chat-bar')).toEqual(whole)
    // The prefix keeps to the page on top, as another page may still lie below it in the document.
    await type('.on-top .chat-bar textarea', '明天见')
    await tap('.on-top .chat-bar .button')
    await expect.poll(() => run(() => document.querySelector('.on-top .message-list')!.textContent)).toContain('明天见')

    await open('packages/pexi/views/pages/publish/s_notes')
    await expect.poll(() => judge('.foot')).toEqual(whole)
    await type('.on-top textarea', '雨后的公园')
    // Read back from the field itself, to see that the typed text has arrived and was not reset by
    // the app.
    expect(await run(() => document.querySelector<HTMLTextAreaElement>('.on-top textarea')!.value)).toBe('雨后的公园')
  },
)
