// What the kinds of treasures are called: as a sponsor's stock, and as a player's prize.
import type { TreasureType } from '@/api/earning/hunt-records'

const kinds: Record<TreasureType, { stock: string; prize: string }> = {
  coupon: { stock: '优惠券', prize: '优惠券' },
  voucher: { stock: '抵扣券', prize: '抵扣券' },
  entity: { stock: '实物', prize: '实物奖' },
  red_packet: { stock: '红包', prize: '红包券' },
}

/** Those that a sponsor can choose. Servers have names of their own for them, and may offer others. */
export const usualKinds = Object.entries(kinds).map(([type, { stock: name }]) => ({ type: type as TreasureType, name }))

export const kindOf = (type: TreasureType) => kinds[type] ?? { stock: '宝藏', prize: '宝藏' }
