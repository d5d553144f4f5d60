import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { showPart } from '../../../tests/show-part'
import DaysSheet from './days-sheet.vue'

test('the calendar opens on the present month, and any day of the past can be picked', async () => {
  const pick = vi.fn()
  const { text, tap, view } = await showPart(() => h(DaysSheet, { show: true, onPick: pick }))
  const month = (at: dayjs.Dayjs) => at.format('YYYY年M月')
  expect(text()).toContain(month(dayjs()))

  for (let year = 0; year < 4; year++) await tap('上一年')
  const then = dayjs().subtract(4, 'year')
  expect(text()).toContain(month(then))
  for (const day of [8, 11]) {
    [...view().querySelectorAll<HTMLElement>('.van-calendar__day')].find(({ textContent }) => textContent?.trim() === String(day))!.click()
  }
  await nextTick()
  await tap('确认')
  expect(pick).toHaveBeenCalledWith([then.date(8).format('YYYY-MM-DD'), then.date(11).format('YYYY-MM-DD')])
})
