import { h, ref } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { captchaAnswer, redeemCaptcha } from '#sandbox/content/captcha'
import { callLog } from '#sandbox/core/controls'
import { showPart } from '../../../tests/show-part'
import VerifyPopup from './verify-popup.vue'

afterEach(() => {
  vi.useRealTimers()
})

test('a wrong answer brings another puzzle, a right one a proof that counts once', async () => {
  const popup = ref<InstanceType<typeof VerifyPopup>>()
  const success = vi.fn<(proof: { captchaVerification: string }) => void>()
  const { world } = await showPart(() =>
    h(VerifyPopup, {
      ref: popup,
      captchaType: 'blockPuzzle',
      imgSize: { width: '330px', height: '155px' },
      onSuccess: success,
    }),
  )
  vi.useFakeTimers({ shouldAdvanceTime: true })
  popup.value!.show()

  const answers = () => callLog(world).filter(({ operation }) => operation === 'POST captcha/check')
  async function slideTo(x: number) {
    await vi.waitFor(() => expect(document.querySelector('.slide.open')).toBeTruthy())
    const handle = document.querySelector('[role=slider]')!
    // The bar lies at the left edge, and the finger holds the piece by its middle.
    for (const [name, clientX] of [
      ['pointerdown', 20],
      ['pointermove', x + 25],
      ['pointerup', x + 25],
    ] as const) {
      handle.dispatchEvent(new PointerEvent(name, { clientX, bubbles: true }))
    }
    const before = answers().length
    await vi.waitFor(() => expect(answers()).toHaveLength(before + 1))
    await vi.advanceTimersByTimeAsync(1100)
  }

  await slideTo(0)
  expect(success).not.toHaveBeenCalled()
  await slideTo((captchaAnswer(world)![0]!.x * 330) / 310)
  expect(success).toHaveBeenCalledOnce()

  const proof = success.mock.calls[0]![0].captchaVerification
  expect(redeemCaptcha(world, proof)).toBe(true)
  expect(redeemCaptcha(world, proof)).toBe(false)
})
