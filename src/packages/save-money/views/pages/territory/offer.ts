// What a landlord may ask for a territory.
import { mul } from '@/infrastructure/utils/decimals'
import type { Check } from '@/views/forms/checks'

/** Between what it is worth and a fifth more. */
export const offerChecks = (price: string, least: number | string): Check[] => [
  [Number(price) >= Number(least), '不能低于最低出售价格'],
  [Number(price) <= mul(least, 1.2), '不能高于最低出售价格的20%'],
]
