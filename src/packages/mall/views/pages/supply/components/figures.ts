// Figures of the wallet.
import { sub } from '@/infrastructure/utils/decimals'
import { formatLargeNumber } from '@/infrastructure/utils/numbers'
import type { Amount } from '@/api/shared'

/** As the server writes it, from ten thousand on in 万 or 亿. */
export const figure = (value?: Amount) => value ? formatLargeNumber(value) : '0'

/** What is left of the credit line. */
export const creditLeft = (line?: Amount, used?: Amount) => Number(line) ? figure(sub(line, used)) : '0'
