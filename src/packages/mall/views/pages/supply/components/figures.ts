// Figures of the wallet.
import { sub } from '@/infrastructure/utils/decimals'
import { figureOf, formatLargeNumber } from '@/infrastructure/utils/numbers'
import type { Amount } from '@/api/shared'

/** As the server writes it, from ten thousand on in 万 or 亿. */
export const figure = <Name extends string>(record: { [name in Name]?: Amount } | undefined, name: Name) =>
  formatLargeNumber(figureOf(record, name))

/** What is left of the credit line, written as the server writes amounts. */
export function creditLeft({
  total_expend_limit: line,
  expend_limit: used,
}: {
  total_expend_limit?: Amount
  expend_limit?: Amount
}) {
  const left = Number(line) ? sub(line, used) : 0
  return left && formatLargeNumber(left.toFixed(2))
}
