import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { showPart } from '../../../tests/show-part'
import DaysSheet from './days-sheet.vue'

test.each([
  ['a day of the past alone', [8], 8],
  ['what lies between two days', [8, 11], 11],
  ['the same when the later day is tapped first', [11, 8], 11],
])('the calendar opens on the present month, and takes %s', async (_, days, last) => {
  const pick = vi.fn()
  const { text, tap, view } = await showPart(() => h(DaysSheet, { show: true, onPick: pick }))
  const month = (at: dayjs.Dayjs) => at.format('YYYY年M月')
  expect(text()).toContain(month(dayjs()))

  for (let year = 0; year < 4; year++) await tap('上一年')
  const then = dayjs().subtract(4, 'year')
  expect(text()).toContain(month(then))
  for (const day of days) {
    ;[...view().querySelectorAll<HTMLElement>('.van-calendar__day')]
      .find(({ textContent }) => textContent?.trim() === String(day))!
      .click()
  }
  await nextTick()
  await tap('确认')
  expect(pick).toHaveBeenCalledWith([then.date(8).format('YYYY-MM-DD'), then.date(last).format('YYYY-MM-DD')])
})
