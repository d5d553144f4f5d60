// Tests of a form in the order of its fields. The first that fails is told:
//
//     if (!holds([form.name, '请填写姓名'], [isMobile(form.phone), '请输入正确的手机号码'])) return
import { toast } from '@/platform/ui'

export type Check = readonly [passes: unknown, otherwise: string]

export function holds(...checks: readonly Check[]) {
  const broken = checks.find(([passes]) => !passes)
  if (broken) toast(broken[1])
  return !broken
}

/**
 * For `maxlength` of <van-field>, which would cut a text that it is given. One from a server may be longer than fits: it stays whole
 * and can only get shorter.
 */
export const roomFor = (text: unknown, most?: number | string) =>
  most === undefined ? undefined : Math.max(Number(most), [...String(text ?? '')].length)

// What may stand in a field while somebody types, see `valid-input.vue`.
/** Up to eight digits and two decimals. */
export const moneyText = /^(?:\d{0,8}|\d{1,8}\.\d{0,2})$/
export const wholeText = /^\d{0,9}$/
