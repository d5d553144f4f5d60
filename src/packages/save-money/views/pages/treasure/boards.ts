// How the boards of the hunt are laid out, and how their values and times read.
import type { RankBoard, RankPeriod } from '@/api/earning/hunt-records'
import type { Amount } from '@/api/shared'

/** A place of a board: who has it, "vacant" while nobody has, nothing where the board has no such place. */
export type Seat<Row> = Row | 'vacant' | undefined

/** The first three stand on the podium, with the second at the left and the third at the right. */
export function layoutRankBoard<Row>({ list, num = 0 }: RankBoard<Row>): {
  podium: Seat<Row>[]
  rows: Seat<Row>[]
} {
  const seats = Array.from({ length: Math.max(list.length, num) }, (_, at): Seat<Row> => list[at] ?? 'vacant')
  return { podium: [seats[1], seats[0], seats[2]], rows: seats.slice(3) }
}

/** Tabs for the periods of a board. */
export const periodTabs = [
  ['day', '日榜'],
  ['week', '周榜'],
  ['month', '月榜'],
  ['year', '年榜'],
] as const satisfies [RankPeriod, string][]

/** 10000, 1.23万 */
export const formatRankValue = (value: Amount) =>
  Number(value) > 10_000 ? `${(Number(value) / 10_000).toFixed(2)}万` : value

/** "1天1小时", "1.5小时" */
export function formatRankDuration(seconds: number) {
  const days = Math.floor(seconds / 86_400)
  return `${days ? `${days}天` : ''}${Number(((seconds % 86_400) / 3600).toFixed(1))}小时`
}
