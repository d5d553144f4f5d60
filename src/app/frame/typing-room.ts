// Browsers keep in sight what is being typed, but don't reckon with a bar that lies above it at the foot of the page.
import { watch, type Ref } from 'vue'
import { keyboard } from '@/platform/keyboard'

/** How much of the lower end is taken by a bar that stays while the area scrolls, and a little room above it. */
function footOf(area: HTMLElement) {
  const { left, width, bottom } = area.getBoundingClientRect()
  let foot = document.elementFromPoint(left + width / 2, bottom - 1)
  while (foot && foot !== area && !/sticky|fixed/.test(getComputedStyle(foot).position)) foot = foot.parentElement
  return foot && foot !== area ? bottom - foot.getBoundingClientRect().top + 12 : 0
}

/** Where the keyboard makes the app's window smaller. Where it covers the app, it covers such bars as well. */
export function useTypingRoom(area: Ref<HTMLElement | null>, covered: Ref<boolean>) {
  watch(
    () => !covered.value && keyboard.height > 0 && !keyboard.covers,
    (isUp) => {
      const { style, clientHeight } = area.value!
      style.scrollPaddingBottom = isUp ? `${footOf(area.value!)}px` : ''
      const field = document.activeElement
      // In a long text only the browser knows which line is being written.
      if (isUp && field && field.clientHeight < clientHeight / 2) field.scrollIntoView({ block: 'nearest' })
    },
    { flush: 'post' },
  )
}
