// Keys in what lies over a page: Escape is the way back, and Tab goes round without leaving it.
import { pressBack } from '@/platform/pages'

export function pressKey(event: KeyboardEvent) {
  if (event.key === 'Escape') pressBack()
  if (event.key !== 'Tab') return
  const popup = event.currentTarget as HTMLElement
  const stops = [
    ...popup.querySelectorAll<HTMLElement>(':is(button, input, textarea, [href], [tabindex="0"]):not(:disabled)'),
  ]
  const [first, last] = event.shiftKey ? [stops.at(-1), stops[0]] : [stops[0], stops.at(-1)]
  if (document.activeElement !== last && !(event.shiftKey && document.activeElement === popup)) return
  event.preventDefault()
  first?.focus()
}
