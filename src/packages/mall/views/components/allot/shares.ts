// Who gets what of the payments that a store's counter code brings in.
import type { AllotContent, AllotRole } from '@/api/mall/merchant-payments'

export const allotRoles: readonly { role: AllotRole; label: string; colour: string }[] = [
  { role: 'superiors', label: '商户上级返佣', colour: '#FF6B6B' },
  { role: 'platform', label: '平台返佣', colour: '#4ECDC4' },
  { role: 'purchaser_superior', label: '消费者上级返佣', colour: '#45B7D1' },
  { role: 'purchaser', label: '消费者返佣', colour: '#96CEB4' },
  { role: 'merchant', label: '商家自身返佣', colour: '#FFE66D' },
  { role: 'salesman', label: '业务员返佣', colour: '#008000' },
  { role: 'province_agent', label: '省代理返佣', colour: '#808080' },
  { role: 'city_agent', label: '市代理返佣', colour: '#FFA500' },
  { role: 'area_agent', label: '区代理返佣类型', colour: '#800080' },
]

/** Each role's ratio with its part of the whole, in percent with one decimal. Without a split all are 0. */
export function sharesOf(content: Partial<AllotContent> | undefined) {
  const rows = allotRoles.map((known) => ({ ...known, value: Number(content?.[`${known.role}_ratio`] ?? 0) }))
  const total = rows.reduce((sum, { value }) => sum + value, 0)
  return rows.map((row) => ({ ...row, percentage: (total ? (row.value / total) * 100 : 0).toFixed(1) }))
}

/** A fifth nearer to white: the part that was tapped. */
export const lighten = (colour: string) =>
  `#${(colour.match(/[\da-f]{2}/gi) ?? [])
    .map((part) =>
      Math.min(255, parseInt(part, 16) + 51)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
