// When something that was tapped is refused, or gets no answer, its page brings itself up to date: things have changed since it was
// loaded, or are done all the same.
import { isDeniedTap } from '@/infrastructure/request/failure'
import { topPage, type Life } from '@/platform/pages'

let isTapped = false
for (const act of ['pointerdown', 'click', 'keydown'])
  window.addEventListener(
    act,
    () => {
      isTapped = true
      topPage()?.life.tapped()
    },
    true,
  )

/** Once a tap at most. Without a network a renewal may fail like the tap, and would set off the next one for ever. */
export function renewAfter(failure: unknown, when: string, life: Life) {
  if (!isTapped || !isDeniedTap(failure, when)) return
  isTapped = false
  life.renew()
}
