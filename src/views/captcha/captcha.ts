// What both kinds of captcha do: fetch a puzzle, have its one answer judged, hand on the proof of a pass.
import { onScopeDispose, reactive } from 'vue'
import { userCenterApi, type CaptchaPuzzle } from '@/api/content/user'

export interface CaptchaProps {
  captchaType: string
  /** In px, as texts. */
  imgSize?: { width: string; height: string }
}

export interface CaptchaProof {
  captchaVerification: string
}

/** Answers are given in a picture of this size, however large it is drawn. */
export const answerFrame = { width: 310, height: 155 }

interface Pauses {
  /** In ms: after a pass, so that the user sees that it worked, and after a failure, before the next puzzle. */
  passed: number
  failed: number
}

export function useCaptcha(captchaType: string, pauses: Pauses, onPass: (proof: CaptchaProof) => void) {
  const captcha = reactive({
    puzzle: undefined as CaptchaPuzzle | undefined,
    phase: 'loading' as 'loading' | 'broken' | 'open' | 'checking' | 'passed' | 'failed',
    refresh,
    judge,
  })
  let newest = 0
  let timer: ReturnType<typeof setTimeout>
  const pause = (ms: number) =>
    new Promise((resolve) => {
      timer = setTimeout(resolve, ms)
    })
  onScopeDispose(() => clearTimeout(timer))

  async function refresh() {
    const mine = (newest += 1)
    captcha.phase = 'loading'
    try {
      const { data } = await userCenterApi.getAjcaptcha({ captchaType, clientUid: '', ts: Date.now() })
      if (mine === newest) Object.assign(captcha, { puzzle: data, phase: 'open' })
    } catch (failure) {
      if (mine === newest) Object.assign(captcha, { puzzle: undefined, phase: 'broken' })
      throw failure
    }
  }

  /** A puzzle takes one answer. After a wrong one comes the next puzzle. */
  async function judge(answer: object, after = 0) {
    const { token } = captcha.puzzle!
    const pointJson = JSON.stringify(answer)
    captcha.phase = 'checking'
    await pause(after)
    const passed = await userCenterApi.ajcaptchaCheck({ captchaType, pointJson, token }).then(
      ({ data }) => data.verify_status,
      () => false,
    )
    captcha.phase = passed ? 'passed' : 'failed'
    await pause(passed ? pauses.passed : pauses.failed)
    if (passed) onPass({ captchaVerification: `${token}---${pointJson}` })
    else await refresh()
  }

  void refresh()
  return captcha
}
