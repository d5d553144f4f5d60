// Gives a page's scroll area its events: scrolled and end reached.
import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import type { Life } from '@/platform/pages'

const endDistance = 300

export function useScrollArea(area: Ref<HTMLElement | undefined>, life: Life) {
  let frame = 0
  /** How high the content was when its end was told last, 0 once the end is out of reach. */
  let told = 0

  /** Tells of each arrival at the end, and of each growth that leaves it in reach. */
  function checkEnd() {
    if (!life.hooks.reachBottom.size) return
    const { scrollHeight, scrollTop, clientHeight } = area.value!
    if (scrollHeight - scrollTop - clientHeight > endDistance) told = 0
    // Not for every other height: "loading" and "failed" differ in theirs, and a failing list would be asked without end.
    else if (clientHeight && scrollHeight > told) {
      told = scrollHeight
      life.run('reachBottom')
    }
  }

  function scrolled() {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      if (!area.value) return
      life.run('scroll', area.value.scrollTop)
      checkEnd()
    })
  }

  /** Lower than it was: the content is another one. */
  function touched() {
    if (area.value!.scrollHeight < told) told = 0
  }

  let growth: ResizeObserver | undefined
  onMounted(() => {
    const element = area.value!
    element.addEventListener('scroll', scrolled, { passive: true })
    element.addEventListener('pointerdown', touched, { passive: true })
    growth = new ResizeObserver(checkEnd)
    growth.observe(element.firstElementChild!)
  })
  onBeforeUnmount(() => {
    growth?.disconnect()
    cancelAnimationFrame(frame)
  })
}
