// Stretches of time by which the mall's lists are filtered. Days are the phone's own.
import dayjs, { type Dayjs } from 'dayjs'

/** Unix seconds, both within it. 0 and 0 is no limit. */
export interface TimeRange { start: number, stop: number }

const days = (first: Dayjs, last: Dayjs): TimeRange => ({ start: first.startOf('day').unix(), stop: last.endOf('day').unix() })

export const timeRanges = {
  all: { name: '全部', range: () => ({ start: 0, stop: 0 }) },
  today: { name: '今日', range: (now: Dayjs) => days(now, now) },
  yesterday: { name: '昨日', range: (now: Dayjs) => days(now.subtract(1, 'day'), now.subtract(1, 'day')) },
  seven: { name: '近7日', range: (now: Dayjs) => days(now.subtract(6, 'day'), now) },
} satisfies Record<string, { name: string, range: (now: Dayjs) => TimeRange }>

/** Days that somebody has picked, in whatever order, with what they are called. */
export function pickedRange(...picked: readonly string[]) {
  const [first = '', last = first] = [...picked].sort()
  return { range: days(dayjs(first), dayjs(last)), label: picked.join(' 至 ') }
}
