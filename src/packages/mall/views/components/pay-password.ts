import type { Check } from '@/views/forms/checks'

/** Every entry of a pay password, digits first. */
export const payPasswordChecks = (...entries: string[]): Check[] => [
  [entries.every((entry) => /^\d*$/.test(entry)), '请输入六位数字的密码'],
  [entries.every(({ length }) => length === 6), '请输入六位长度的密码'],
  [new Set(entries).size === 1, '两次输入的密码不一致！'],
]
