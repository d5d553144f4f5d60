// What a person does to get a code by SMS: the slider, and a look at the phone.
import type { Page } from 'playwright-core'
import { url } from './app'

/** Drags the piece to where the sandbox says that it belongs. */
export async function solveCaptcha(page: Page) {
  const handle = page.getByRole('slider')
  const picture = page.getByRole('dialog', { name: '安全验证' }).locator('img').first()
  await picture.waitFor()
  // Until the dialog stands still.
  await handle.hover()
  const [{ x }] = await (await fetch(`${url}/sandbox/control/captcha`)).json()
  const [from, { width }] = [(await handle.boundingBox())!, (await picture.boundingBox())!]
  const y = from.y + 20
  await page.mouse.move(from.x + 20, y)
  await page.mouse.down()
  // The piece is held by its middle, 25 px from its edge.
  await page.mouse.move(from.x + 25 + (x * width) / 310, y, { steps: 8 })
  await page.mouse.up()
}

export async function newestCode(mobile: string) {
  const [message] = await (await fetch(`${url}/sandbox/inbox/messages?mobile=${mobile}`)).json()
  return message.code as string
}
