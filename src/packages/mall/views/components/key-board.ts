// What the keys of the mall's own keypad make of a text: an amount, or plain digits.

export interface KeyRules {
  /** Digits only. */
  number?: boolean
  maxLength?: number
}

/** Keys are digits, "." and "delete". */
export function pressKey(text: string, key: string, { number, maxLength }: KeyRules = {}) {
  if (key === 'delete') return text.slice(0, -1)
  if (maxLength !== undefined && text.length >= Math.min(maxLength, 10)) return text
  if (number) return key === '.' ? text : text + key
  const [whole = '', cents] = text.split('.')
  if (key === '.') return cents === undefined ? `${whole || '0'}.` : text
  if (cents !== undefined) return cents.length < 2 ? text + key : text
  if (!whole && key === '0') return '0.'
  return whole.startsWith('0') ? text : text + key
}
