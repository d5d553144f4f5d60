// Pull to refresh. Only an indicator comes down: the page and its fixed elements stay where they are.
import { ref, watch, type Ref } from 'vue'
import type { Life } from '@/platform/pages'

const pullToRefresh = 60
const pullLimit = 100

export function usePullDown(area: Ref<HTMLElement | null>, life: Life) {
  /** How far the indicator has come down, in px. */
  const pulled = ref(0)
  const refreshing = ref(false)
  let start: Touch | undefined

  /** Whether the page is at its top, and the finger neither on a sheet nor in an inner list that can scroll up. */
  function isAtTop(touched: Element) {
    for (let element = touched; element !== area.value; element = element.parentElement!) {
      if (element.scrollTop > 0 || getComputedStyle(element).position === 'fixed') return false
    }
    return area.value.scrollTop <= 0
  }

  function begin({ touches, target }: TouchEvent) {
    start = touches.length === 1 && !refreshing.value && isAtTop(target as Element) ? touches[0] : undefined
  }
  function move(event: TouchEvent) {
    if (!start) return
    const { clientX, clientY } = event.touches[0]!
    const down = clientY - start.clientY
    // The first move tells what the finger is up to.
    if (!pulled.value && down <= Math.abs(clientX - start.clientX)) start = undefined
    else {
      if (event.cancelable) event.preventDefault()
      pulled.value = Math.min(pullLimit, Math.max(0, down) / 2)
    }
  }
  async function end({ type }: TouchEvent) {
    if (!start) return
    start = undefined
    if (type === 'touchend' && pulled.value >= pullToRefresh) {
      refreshing.value = true
      pulled.value = pullToRefresh
      await Promise.allSettled(life.run('pullDown'))
      refreshing.value = false
    }
    pulled.value = 0
  }

  // Only on pages that use it: browsers delay scrolling while a touch listener could still cancel it.
  watch(
    () => life.hooks.pullDown.size > 0 && area.value,
    (element, before) => {
      for (const [name, step] of Object.entries({
        touchstart: begin,
        touchmove: move,
        touchend: end,
        touchcancel: end,
      })) {
        if (before) before.removeEventListener(name, step as EventListener)
        if (element) element.addEventListener(name, step as EventListener, { passive: name !== 'touchmove' })
      }
    },
    { flush: 'post' },
  )
  return { pulled, refreshing }
}
