// Passes the slider that stands in front of every SMS.
import { expect, vi } from 'vitest'
import { captchaAnswer } from '#sandbox/content/captcha'
import type { World } from '#sandbox/core/world'

/** Moves the piece by its keys; each press is worth 4 of the picture's 330 px. */
export async function solveCaptcha(world: World) {
  const handle = await vi.waitFor(
    () => document.querySelector('.slide.open [role=slider]') ?? expect.fail('no captcha'),
  )
  const press = (key: string) => handle.dispatchEvent(new KeyboardEvent('keydown', { key }))
  for (let n = Math.round((captchaAnswer(world)![0]!.x * 330) / 310 / 4); n > 0; n--) press('ArrowRight')
  press('Enter')
}
