/*
 * Checks the bounds of named and picked ranges, their wording for operations, and that days are
 * China's wherever the user is.
 */
import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { serverNow } from '@/infrastructure/utils/time'
import { pickedRange, recentRanges, timeRanges, type TimeRange } from './time-ranges'

const now = dayjs('2024-03-10 15:30:00')
/**
 * Formats in the process's own time zone, so the rows below need that to agree with China's time.
 */
const text = ({ start, stop }: TimeRange) =>
  [start, stop].map((second) => dayjs.unix(second).format('MM-DD HH:mm:ss')).join(' ~ ')

// Seven days include today: the 10th less 6 is the 4th. The month runs to its end, past now.
test.each([
  ['today', timeRanges.today.range(now), '03-10 00:00:00 ~ 03-10 23:59:59'],
  ['yesterday', timeRanges.yesterday.range(now), '03-09 00:00:00 ~ 03-09 23:59:59'],
  ['seven days', timeRanges.seven.range(now), '03-04 00:00:00 ~ 03-10 23:59:59'],
  ['picked days', pickedRange(['2024-03-05', '2024-03-20']), '03-05 00:00:00 ~ 03-20 23:59:59'],
  ['this month', recentRanges.month.range(now), '03-01 00:00:00 ~ 03-31 23:59:59'],
])('%s', (_, range, expected) => expect(text(range)).toBe(expected))

test('operations are told picked days with slashes', () => {
  expect(pickedRange(['2024-03-05', '2024-03-20']).date).toBe('2024/03/05-2024/03/20')
})

test('abroad "today" is the day in China', () => {
  vi.stubEnv('TZ', 'America/New_York')
  // In New York this moment is still 13:00 on 9 May, so a range built from the local day would
  // start a day early.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-05-10T01:00:00+08:00') })
  expect(timeRanges.today.range(serverNow()).start).toBe(Date.parse('2024-05-10T00:00:00+08:00') / 1000)
  vi.useRealTimers()
  vi.unstubAllEnvs()
})
