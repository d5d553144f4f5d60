// When something that was tapped is refused, its page brings itself up to date. What stands in its fields stays.
import { expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { fieldsOnTop, visitAll } from './all-pages'

const written = () => fieldsOnTop().map(({ value }) => value)

test('no page loses what is being typed there', { timeout: 600_000 }, async () => {
  // There is no canvas here.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const lost: unknown[] = []
  await visitAll(async (route, settled) => {
    for (const field of fieldsOnTop()) {
      if (field.readOnly || !['text', 'tel', 'number', 'textarea'].includes(field.type)) continue
      field.value = '3'
      field.dispatchEvent(new Event('input', { bubbles: true }))
    }
    await settled()
    const before = written()
    topPage()!.life.renew()
    await settled()
    if (String(written()) !== String(before)) lost.push([route, before, written()])
  })
  expect(lost).toEqual([])
})
