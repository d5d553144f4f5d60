// How many exchange coupons, in whole ones.
import type { Amount } from '@/api/shared'
import { formatTicketAmount } from '@/infrastructure/utils/decimals'

export const formatTicketCount = (value: Amount) =>
  Number(value) >= 10_000 ? formatTicketAmount(value) : String(Math.trunc(Number(value)))

/** So many percent of what can be exchanged; empty for none. */
export const partOf = (most: number, percent: number) => (percent ? String(Math.floor((most * percent) / 100)) : '')
