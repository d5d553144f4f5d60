// Gives a page's scroll area its events: scrolled, end reached, pulled down.
import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'
import type { Life } from '@/platform/pages'

const endDistance = 300
const pullToRefresh = 60
const pullLimit = 100

export function useScrollArea(area: Ref<HTMLElement | undefined>, life: Life) {
  /** How far the content is pulled down, in px. */
  const pulled = ref(0)
  const refreshing = ref(false)
  let heightTold = -1
  let frame = 0

  /** Tells of the end once for each height of the content, so a list that is still too short goes on loading. */
  function checkEnd() {
    const { scrollHeight, scrollTop, clientHeight } = area.value!
    if (!clientHeight || scrollHeight - scrollTop - clientHeight > endDistance || scrollHeight === heightTold) return
    heightTold = scrollHeight
    life.run('reachBottom')
  }

  function scrolled() {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      if (!area.value) return
      life.run('scroll', area.value.scrollTop)
      if (life.hooks.reachBottom.size) checkEnd()
    })
  }

  let startY = 0
  let pulling = false
  function touchStart(event: TouchEvent) {
    pulling = life.hooks.pullDown.size > 0 && !refreshing.value && area.value!.scrollTop <= 0
    startY = event.touches[0]!.clientY
  }
  function touchMove(event: TouchEvent) {
    if (!pulling) return
    const distance = event.touches[0]!.clientY - startY
    if (distance <= 0 && !pulled.value) pulling = false
    else {
      if (event.cancelable) event.preventDefault()
      pulled.value = Math.min(pullLimit, Math.max(0, distance) / 2)
    }
  }
  async function touchEnd() {
    if (!pulling) return
    pulling = false
    if (pulled.value >= pullToRefresh) {
      refreshing.value = true
      pulled.value = pullToRefresh
      await Promise.allSettled(life.run('pullDown'))
      refreshing.value = false
    }
    pulled.value = 0
  }

  let growth: ResizeObserver | undefined
  onMounted(() => {
    const element = area.value!
    element.addEventListener('scroll', scrolled, { passive: true })
    element.addEventListener('touchstart', touchStart, { passive: true })
    element.addEventListener('touchmove', touchMove, { passive: false })
    element.addEventListener('touchend', touchEnd)
    element.addEventListener('touchcancel', touchEnd)
    growth = new ResizeObserver(() => life.hooks.reachBottom.size && checkEnd())
    growth.observe(element.firstElementChild!)
  })
  onBeforeUnmount(() => {
    growth?.disconnect()
    cancelAnimationFrame(frame)
  })
  return { pulled, refreshing }
}
