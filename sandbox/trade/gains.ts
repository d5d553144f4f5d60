// What one piece brings its buyer, and how much of it points can pay, by the zone that it is sold in. Its prices decide, whoever sets them.
import type { ZoneType } from '@/api/mall/shared'
import { cents } from '../core/amounts'
import type { Sku } from './records'

/** By stock of a post station, and by what no zone sells. */
export const noGains = { points: 0, tickets: 0, exchange_points: 0 }

export function gainsIn(
  zone: ZoneType,
  { price, cost, more }: Pick<Sku, 'price' | 'cost' | 'more'>,
): Pick<Sku, 'tickets' | 'points' | 'exchange_points'> {
  /** In money, whatever somebody has in points. */
  const least = Math.min(price, Number(more?.min_payment_amount ?? price))
  const points: Partial<Record<ZoneType, number>> = {
    hot: price,
    premium: Math.max(0, cents(price - cost - Number(more?.share_benefit_price ?? 0))),
    exchange: least,
  }
  return {
    tickets: zone === 'general' ? cents(price * 0.02) : 0,
    points: points[zone] ?? 0,
    exchange_points: zone === 'exchange' ? Math.floor(cents(price - least)) : 0,
  }
}
