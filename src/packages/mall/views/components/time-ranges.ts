// Stretches of time by which the mall's lists are filtered. Days are China's, as all that servers write.
import dayjs, { type Dayjs } from 'dayjs'
import { msOf } from '@/infrastructure/utils/time'
import type { Days } from '@/views/forms/days-sheet.vue'

export interface TimeRange {
  /** Unix seconds, both within it. 0 and 0 is no limit. */
  start: number
  stop: number
  /** The same in words, for operations that want them: "today", or two days as "2024/02/27-2024/03/02". Empty for no limit. */
  date: string
}

const secondOf = (time: Dayjs) => msOf(time.format('YYYY-MM-DD HH:mm:ss')) / 1000
const days = (first: Dayjs, last: Dayjs, date = ''): TimeRange => ({
  start: secondOf(first.startOf('day')),
  stop: secondOf(last.endOf('day')),
  date,
})

export type TimeRanges = Record<string, { name: string; range: (now: Dayjs) => TimeRange }>

export const timeRanges = {
  all: { name: '全部', range: () => ({ start: 0, stop: 0, date: '' }) },
  today: { name: '今日', range: (now: Dayjs) => days(now, now, 'today') },
  yesterday: { name: '昨日', range: (now: Dayjs) => days(now.subtract(1, 'day'), now.subtract(1, 'day'), 'yesterday') },
  seven: { name: '近7日', range: (now: Dayjs) => days(now.subtract(6, 'day'), now, 'lately7') },
} satisfies TimeRanges

/** With the present month in place of all time. */
export const recentRanges = {
  today: { ...timeRanges.today, name: '今天' },
  yesterday: { ...timeRanges.yesterday, name: '昨天' },
  seven: { ...timeRanges.seven, name: '最近7天' },
  month: { name: '本月', range: (now: Dayjs) => days(now.startOf('month'), now.endOf('month'), 'month') },
} satisfies TimeRanges

/** Days from a calendar. */
export const pickedRange = ([first, last]: Days) =>
  days(dayjs(first), dayjs(last), [first, last].map((day) => day.replaceAll('-', '/')).join('-'))
