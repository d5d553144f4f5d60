// Moments in words: when, how long ago, how long until. Times come as the servers write them, "2024-03-10 12:00:00", which phones' own `Date` doesn't read.
//
// That is China's time, wherever the phone is, and all pages show it. What is compared with it, or counted down to, comes from these two.
import dayjs from 'dayjs'

/** What the servers' clock shows now. */
export const serverNow = () => dayjs(new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, -1))

/** When a time of theirs is, in ms. */
export const msOf = (time: string) => Date.parse(dayjs(time).format('YYYY-MM-DDTHH:mm:ss+08:00'))
export const remainingMs = (time: string) => Math.max(0, msOf(time) - Date.now())

export type Time = string | number | Date

const forms = {
  /** "2024-03-08" */
  day: 'YYYY-MM-DD',
  /** "2024年03月08日" */
  date: 'YYYY年MM月DD日',
  /** "2024-03-08 10:05" */
  minute: 'YYYY-MM-DD HH:mm',
  /** In lists of what is new, without the year: "03-08 10:05:00". */
  recent: 'MM-DD HH:mm:ss',
  /** From when on something can be paid: "03月08日 10:05:00". */
  due: 'MM月DD日 HH:mm:ss',
  /** In sentences: "3月8日10时5分". */
  words: 'M月D日H时m分',
  /** On its own, with room around the numbers: "3月 8日 10: 05". */
  opening: 'M月 D日 HH: mm',
}

/** Every moment that a page writes by itself. What a server has written in full may stand as it came. Empty without a time. */
export const momentText = (time: Time | undefined, form: keyof typeof forms = 'minute') =>
  time ? dayjs(time).format(forms[form]) : ''

const steps = [
  [1000, '秒'],
  [60, '分钟'],
  [60, '小时'],
  [24, '天'],
  [30, '个月'],
  [12, '年'],
] as const

/** In the largest unit of which one is full. A month has 30 days here, and a year 12 of them. */
export function timeAgo(time: string) {
  let count = Date.now() - msOf(time)
  let label = '刚刚'
  for (const [size, unit] of steps) {
    count = Math.floor(count / size)
    if (!(count > 0)) break
    label = `${count}${unit}前`
  }
  return label
}

/** When a time left of "HH:MM:SS" is over: `useCountdown(deadlineIn(entry.time_remaining), …)`. */
export const deadlineIn = (remaining: string) =>
  Date.now() + remaining.split(':').reduce((sum, part) => sum * 60 + Number(part), 0) * 1000
