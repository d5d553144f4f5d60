// The focus follows the pages, so that keyboards and screen readers do: the page that comes takes it and tells its name,
// the one that shows again gets it back where it was.
import { onMounted, watch, type Ref } from 'vue'
import { screen } from '@/platform/metrics'
import type { PageEntry } from '@/platform/pages'
import { tabBar } from '@/platform/tab-bar'

/** Puts the focus back where it was, or on the page on top when that is gone or covered. */
export function returnFocus(to: Element | null) {
  const target =
    to?.isConnected && !to.closest('[inert], .page:not(.on-top)') && to !== document.body
      ? to
      : document.querySelector('.page.on-top')
  if (target instanceof HTMLElement) target.focus({ preventScroll: true })
}

export function useFocus(frame: Ref<HTMLElement | null>, entry: PageEntry, covered: Ref<boolean>) {
  let left: Element | null = null

  function take(wanted: Element | null) {
    const page = frame.value!
    page.setAttribute(
      'aria-label',
      entry.title || page.querySelector('h1')?.textContent?.trim() || tabBar.texts[entry.row.tab!] || 'Quvaro',
    )
    // A field of the page has it already, or a message above the pages waits for its answer.
    if (page.contains(document.activeElement) || document.activeElement?.closest('.overlays')) return
    returnFocus(wanted ?? page)
  }
  /** On phones a field would bring up the keyboard again. */
  const bringsKeyboard = () => !screen.simulated && left?.matches('input, textarea, [contenteditable]')

  // Before the page is covered and loses it.
  watch(covered, (now) => {
    if (now) left = frame.value!.contains(document.activeElement) ? document.activeElement : null
  })
  watch(
    covered,
    (now) => {
      if (!now) take(bringsKeyboard() ? null : left)
    },
    { flush: 'post' },
  )
  // Browsers see to `autofocus` only once, for the first page. The next frame lays the page out anyway.
  onMounted(() =>
    requestAnimationFrame(() => {
      if (frame.value && !covered.value) take(frame.value.querySelector('[autofocus]'))
    }),
  )
}
