import type { Check } from '@/views/forms/checks'

/** When the server's answer to a new one got lost. */
export const payPasswordUnsure = '没有收到答复，支付密码可能已经设好，请先用新密码试试'

/** Every entry of a pay password, digits first. */
export const payPasswordChecks = (...entries: string[]): Check[] => [
  [entries.every((entry) => /^\d*$/.test(entry)), '请输入六位数字的密码'],
  [entries.every(({ length }) => length === 6), '请输入六位长度的密码'],
  [new Set(entries).size === 1, '两次输入的密码不一致！'],
]
