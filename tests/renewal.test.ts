// When something that was tapped is refused, its page brings itself up to date. What stands in its fields stays, so does the page, and the
// reason for the refusal can be read.
import { expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { notice, toast } from '@/platform/ui'
import { fieldsOnTop, server, visitAll } from './all-pages'

const written = () => [topPage()!.route, ...fieldsOnTop().map(({ value }) => value)]

/** The server is busy for ten seconds, which pass in a hundredth of the time. */
async function busyForTenSeconds() {
  const pause = globalThis.setTimeout
  vi.stubGlobal('setTimeout', (step: () => void, ms = 0) => pause(step, ms / 100))
  server.isBusy = true
  topPage()!.life.renew()
  await new Promise((resolve) => {
    pause(resolve, 100)
  })
  server.isBusy = false
  vi.stubGlobal('setTimeout', pause)
}

test('nobody loses their page, or what they are typing there', { timeout: 600_000 }, async () => {
  // There is no canvas here.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const lost: unknown[] = []
  const covered: unknown[] = []
  await visitAll(async (route, settled) => {
    for (const field of fieldsOnTop()) {
      if (field.readOnly || !['text', 'tel', 'number', 'textarea'].includes(field.type)) continue
      field.value = '3'
      field.dispatchEvent(new Event('input', { bubbles: true }))
    }
    await settled()
    const before = written()
    toast('库存不足')
    await busyForTenSeconds()
    const meanwhile = written()
    if (notice.text !== '库存不足') covered.push([route, notice.text])
    topPage()!.life.renew()
    await settled()
    for (const now of [meanwhile, written()]) if (String(now) !== String(before)) lost.push([route, before, now])
  })
  expect({ lost, covered }).toEqual({ lost: [], covered: [] })
})
