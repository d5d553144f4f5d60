// Figures of the wallet.
import { sub } from '@/infrastructure/utils/decimals'
import { formatLargeNumber } from '@/infrastructure/utils/numbers'
import type { Amount } from '@/api/shared'

/** As the server writes it, from ten thousand on in 万 or 亿. */
export const figure = (value?: Amount) => value ? formatLargeNumber(value) : '0'

/** What is left of the credit line, written as the server writes amounts. */
export function creditLeft(line?: Amount, used?: Amount) {
  const left = Number(line) ? sub(line, used) : 0
  return left && figure(left.toFixed(2))
}
