// The rows of each way into the mall.
import type { FormField } from '@/views/forms/com-form/rules'

interface Changing {
  asksInviter: boolean
  /** The button that asks for the SMS code. */
  code: NonNullable<FormField['attr']>['suffixConfig']
}

export function fieldsOf(way: 'phone' | 'account' | 'register', { asksInviter, code }: Changing): FormField[] {
  const number = (placeholder: string): FormField => ({
    name: 'account',
    attr: { type: 'number', maxlength: 11, placeholder },
  })
  const sms = (placeholder: string): FormField => ({
    name: 'captcha',
    attr: { placeholder, suffixConfig: { showSuffix: true, ...code } },
  })
  const password = (placeholder: string): FormField => ({
    name: 'password',
    attr: { placeholder, suffixConfig: { showSuffix: true, suffixIcon: true } },
  })
  const inviter: FormField = { name: 'spread', attr: { placeholder: '请输入邀请码' } }
  return {
    phone: [number('请输入手机号码'), sms('请输入验证码'), ...(asksInviter ? [inviter] : [])],
    account: [{ name: 'account', attr: { maxlength: 11, placeholder: '请输入账号' } }, password('请输入密码')],
    register: [number('输入手机号码'), sms('填写验证码'), password('请设置不少于六位长度的密码'), inviter],
  }[way]
}
