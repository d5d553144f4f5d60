// What a prize of the boards is called, and how much of it there is.
import type { RankingAward } from '@/api/earning/hunt-records'

export const awardKinds: Partial<Record<string, string>> = { entity: '实物奖', ticket: '兑换券' }

export function awardContent({ award_type, award_value, award_count, ext }: RankingAward) {
  if (award_type === 'red_packet') return `价值${award_value}元`
  return award_type === 'entity' ? `${ext.item}一${award_count}份` : `价值${award_value}元一${award_count}份`
}

/** The second time that matters, after that of the win. */
export function awardTime({ status, issued_at, failure_at }: RankingAward) {
  return [`有效时间：${failure_at}`, '发放时间：--', `发放时间：${issued_at}`, `失效时间：${failure_at}`][status] ?? ''
}
