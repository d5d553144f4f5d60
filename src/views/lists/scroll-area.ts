import type { InjectionKey, Ref } from 'vue'

/** For pages where a list may have other things below it: further rows come when this element, the last of the page, comes near. */
export const pageEnd: InjectionKey<Readonly<Ref<HTMLElement | null>>> = Symbol('page end')

/** What scrolls a list: the page, a sheet or an area of its own; nothing while all rows fit. */
export function scrollAreaOf(element: HTMLElement) {
  for (let area = element.parentElement; area; area = area.parentElement) {
    const { overflowY, position } = getComputedStyle(area)
    if (/auto|scroll/.test(overflowY) && area.scrollHeight > area.clientHeight + 1) return area
    // A sheet doesn't move with the page that it lies in.
    if (/fixed|absolute/.test(position)) break
  }
  return null
}

/** Below a header that stays in sight, another list begins with its first row, however far the last one was scrolled. */
export function scrollToStart(header: HTMLElement) {
  const area = scrollAreaOf(header)
  for (let pinned = header; area && pinned !== area; pinned = pinned.parentElement!) {
    const { position, top } = getComputedStyle(pinned)
    if (position !== 'sticky') continue
    const start = area.getBoundingClientRect().top + (parseFloat(top) || 0)
    const passed = start - pinned.parentElement!.getBoundingClientRect().top
    if (passed > 0) area.scrollBy({ top: -passed })
    return
  }
}
