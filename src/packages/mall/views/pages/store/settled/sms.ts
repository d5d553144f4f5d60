// The code that proves an applicant's phone number: only for numbers that no other store uses, and after a captcha.
import { computed, reactive, ref, type Ref } from 'vue'
import { judgePhoneMerApi, sendIntentionSmsApi } from '@/api/mall/merchant'
import { toast } from '@/platform/ui'
import type { CaptchaProof } from '@/views/captcha/captcha'
import { holds } from '@/views/forms/checks'
import { isMobile } from '@/views/forms/patterns'
import type { Captcha } from '@/views/forms/sms-code'
import { useAction, useCountdown } from '@/views/page/timing'

/** `of` names the application that is being mended. */
export function useApplicationCode(
  captcha: Ref<Captcha | null>,
  { of, agreed }: { of?: string; agreed: Ref<boolean> },
) {
  const next = ref<number>()
  const left = useCountdown(next)
  let number = ''

  const check = useAction(async (phone: string) => {
    await judgePhoneMerApi(of ? { phone, ident: 1, mer_intention_id: of } : { phone, ident: 0 })
    number = phone
    captcha.value?.show()
  })

  return reactive({
    label: computed(() => (left.seconds ? `剩余 ${left.seconds}s` : next.value ? '重新获取' : '获取验证码')),
    ask(phone: string) {
      if (
        left.seconds ||
        !holds(
          [phone, '请输入手机号'],
          [isMobile(phone), '请输入正确的手机号码'],
          [agreed.value, '请勾选并同意入驻协议'],
        )
      )
        return
      void check.run(phone)
    },
    async send({ captchaVerification }: CaptchaProof) {
      const { message } = await sendIntentionSmsApi({
        phone: number,
        type: 'intention',
        captchaType: 'blockPuzzle',
        captchaVerification,
      })
      toast(message)
      next.value = Date.now() + 60_000
    },
  })
}
