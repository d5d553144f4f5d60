// How a team is sorted: by one figure at a time, one way, the other way, then not at all.
import type { TeamSort } from '@/api/mall/teams'

export const figures = { spread_count: '团队排序', pay_price: '金额排序', pay_count: '订单排序' }
export type Figure = keyof typeof figures

export interface Sorting {
  /** The one tapped last. */
  by: Figure
  /** 0 not sorted, 1 the first way, 2 the other. */
  way: 0 | 1 | 2
}

export const press = ({ by, way }: Sorting, figure: Figure): Sorting => ({
  by: figure,
  way: by === figure ? ([1, 2, 0] as const)[way] : 1,
})
type Way = 'ASC' | 'DESC'
export const sortText = ({ by, way }: Sorting, [first, other]: readonly [Way, Way] = ['ASC', 'DESC']): TeamSort =>
  way ? `${by} ${way === 1 ? first : other}` : ''
