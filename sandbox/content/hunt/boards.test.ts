/*
 * Checks calendarSpan where a period crosses into the next year and where a month cuts its last
 * week short.
 */
import { expect, it } from 'vitest'
import type { RankPeriod } from '@/api/earning/hunt-records'
import { calendarSpan } from './boards'

it.each<[RankPeriod, string, number, string, string]>([
  ['day', '2026-12-31', 1, '2026-12-31', '2027-01-01'],
  ['week', '2026-12-01', 2, '2026-12-08', '2026-12-15'],
  ['week', '2026-12-01', 5, '2026-12-29', '2027-01-01'],
  ['month', '2026-12-01', 1, '2026-12-01', '2027-01-01'],
  ['year', '2026-01-01', 1, '2026-01-01', '2027-01-01'],
])('the %s of %s, %i, is from %s until %s', (period, date, week, from, to) => {
  // Without a zone the text is read as local time, like the dates calendarSpan builds.
  const midnight = (text: string) => new Date(`${text}T00:00`).getTime()
  expect(calendarSpan(period, new Date(midnight(date)), week)).toEqual({ from: midnight(from), to: midnight(to) })
})

it('a February without a fifth week has nothing in it', () => {
  // Month 1 is February; with 28 days, both ends fall on 1 March.
  const { from, to } = calendarSpan('week', new Date(2026, 1), 5)
  expect(from).toBe(to)
})
