// The days by which rewards are listed, as "2026-05-01".
import dayjs, { type Dayjs } from 'dayjs'
import type { RewardQuery } from '@/api/mall/salesman'

type Stretch = Pick<RewardQuery, 'begin_date' | 'end_date'>

export const monthOf = (now: Dayjs): Stretch => ({
  begin_date: now.startOf('month').format('YYYY-MM-DD'),
  end_date: now.endOf('month').format('YYYY-MM-DD'),
})

/** "2026年5月（5月1日-5月31日）", by the month of the first day. */
export const daysText = ({ begin_date, end_date }: Stretch) =>
  `${dayjs(begin_date).format('YYYY年M月（M月D日')}-${dayjs(end_date).format('M月D日')}）`
