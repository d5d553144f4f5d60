// Who taps the button while the wheel still rolls gets what it shows.
import { expect, test, vi } from 'vitest'
import { callLog } from '#sandbox/core/controls'
import { dialogs } from '@/platform/ui'
import { showPage } from '../../../tests/show-page'

/** Far enough for the wheel to roll on to its end. There is no animation here, so it never comes to rest by itself. */
function swipe(column: Element) {
  const touch = (type: string, clientY: number) =>
    column.dispatchEvent(
      Object.assign(new Event(type, { bubbles: true, cancelable: true }), { touches: [{ clientX: 0, clientY }] }),
    )
  touch('touchstart', 600)
  touch('touchmove', 300)
  touch('touchend', 300)
}

test('members are silenced for as long as the rolling wheel shows, and the question says how long', async () => {
  const { sandbox, tap, waitFor, view } = await showPage('packages/pexi/views/pages/group-chat/add-mute', {
    group_id: 8,
  })
  await waitFor('木木')
  await tap('木木')
  await tap('确认')
  await waitFor('永久')
  swipe(view().querySelector('.van-picker-column')!)
  ;[...view().querySelectorAll<HTMLElement>('.sheet button')].find(({ textContent }) => textContent === '确认')!.click()
  await vi.waitFor(() => expect(dialogs[0]?.content).toContain('永久'))
  dialogs[0]!.answer(true)
  await vi.waitFor(() =>
    expect(callLog(sandbox.world).find(({ operation }) => operation === 'POST v1/mute/add')?.data).toMatchObject({
      day: 3650,
    }),
  )
})
