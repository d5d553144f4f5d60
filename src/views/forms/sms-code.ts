// A code by SMS: a right phone number, a solved captcha, the message, and a minute until the next one.
//
//     const captcha = useTemplateRef('captcha')
//     const sms = useSmsCode('login', captcha)
//
//     <button @click="sms.ask(form.mobile)">{{ sms.label }}</button>
//     <verify-popup ref="captcha" captcha-type="blockPuzzle" @success="sms.send" />
import { computed, reactive, ref, type Ref } from 'vue'
import type { SmsEvent } from '@/api/content/user'
import { phoneProblem } from '@/infrastructure/utils/phone'
import { toast } from '@/platform/ui'
import { useMineStore } from '@/store/modules/mine'
import type { CaptchaProof } from '@/views/captcha/captcha'
import type { FormField } from './com-form/rules'
import { useCountdown } from '@/views/page/timing'

export interface Captcha {
  show: () => void
}

interface Options {
  /** The label is a bare number while one waits, and shows 0 for a second. */
  bare?: boolean
}

export function useSmsCode(event: SmsEvent, captcha: Ref<Captcha | null>, { bare = false }: Options = {}) {
  const mine = useMineStore()
  const deadline = ref<number>()
  const left = useCountdown(deadline)
  let number = ''
  let sending = false

  const sms = reactive({
    label: computed(() => {
      if (!left.seconds) return '获取验证码'
      return bare ? left.seconds - 1 : `${left.seconds}s`
    }),
    /** The page sends the code when the captcha reports its success. */
    ask(mobile: string) {
      const problem = phoneProblem(mobile)
      if (problem) return toast(problem)
      if (left.seconds || sending) return
      number = mobile
      captcha.value?.show()
    },
    async send({ captchaVerification }: CaptchaProof) {
      sending = true
      try {
        await mine.sendSmsApi({ mobile: number, event, captchaVerification })
      } finally {
        sending = false
      }
      toast('验证码发送成功')
      sms.wait()
    },
    /** Starts the minute. */
    wait() {
      if (!left.seconds) deadline.value = Date.now() + (bare ? 61_000 : 60_000)
    },
  })
  return sms
}

/** The row of a form for the code. Its button asks for one. */
export const codeField = (
  sms: { label: string | number },
  ask: () => unknown,
  row: Partial<FormField> = {},
): FormField => ({
  name: 'code',
  ...row,
  attr: {
    type: 'number',
    maxlength: 50,
    placeholder: '请输入验证码',
    suffixConfig: { showSuffix: true, suffixText: sms.label, suffixHandle: ask },
  },
})
