// How long ago, how long until. Times come as the servers write them, "2024-03-10 12:00:00", which phones' own `Date` doesn't read.
import dayjs from 'dayjs'

export type Time = string | number | Date

const steps = [
  [1000, '秒'],
  [60, '分钟'],
  [60, '小时'],
  [24, '天'],
  [30, '个月'],
  [12, '年'],
] as const

/** In the largest unit of which one is full. A month has 30 days here, and a year 12 of them. */
export function timeAgo(time: Time) {
  let count = Date.now() - dayjs(time).valueOf()
  let label = '刚刚'
  for (const [size, unit] of steps) {
    count = Math.floor(count / size)
    if (!(count > 0)) break
    label = `${count}${unit}前`
  }
  return label
}

export const remainingMs = (time: Time) => Math.max(0, dayjs(time).valueOf() - Date.now())

/** When a time left of "HH:MM:SS" is over: `useCountdown(deadlineIn(entry.time_remaining), …)`. */
export const deadlineIn = (remaining: string) =>
  Date.now() + remaining.split(':').reduce((sum, part) => sum * 60 + Number(part), 0) * 1000
