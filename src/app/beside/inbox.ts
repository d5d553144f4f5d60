// The SMS that the sandbox has "sent", and the field in which the phone waits for a code.
import { onScopeDispose, ref } from 'vue'
import { copyToClipboard } from '@/infrastructure/utils/phone-actions'
import { ask } from './controls'

export interface Sms {
  mobile: string
  code: string
  text: string
  sent_at: number
  used: boolean
}

/** Where a page asks for two codes, the second one leaves the first alone. */
export function codeField() {
  const fields = [...document.querySelectorAll<HTMLInputElement>('.page.on-top input[placeholder*="验证码"]')]
  return fields.find((field) => !field.value) ?? fields.at(-1)
}

export async function use({ code }: Sms) {
  const field = codeField()
  if (!field) return copyToClipboard(code, '验证码已复制')
  field.value = code
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** The newest first; nothing before the first look. `wanted` spares looks that nobody needs. */
export function useInbox(wanted = () => true) {
  const messages = ref<Sms[]>()
  async function look() {
    if (!document.hidden && wanted())
      messages.value = await ask<Sms[]>('inbox/messages').catch(() => messages.value ?? [])
  }
  void look()
  const timer = setInterval(look, 2000)
  onScopeDispose(() => clearInterval(timer))
  return messages
}
