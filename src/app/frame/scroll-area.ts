// Tells a page how far it has been scrolled, once a frame at most.
import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import type { Life } from '@/platform/pages'

export function useScrollArea(area: Ref<HTMLElement | null>, life: Life) {
  let frame = 0
  onMounted(() => {
    area.value!.addEventListener(
      'scroll',
      () => {
        frame ||= requestAnimationFrame(() => {
          frame = 0
          if (area.value) life.run('scroll', area.value.scrollTop)
        })
      },
      { passive: true },
    )
  })
  onBeforeUnmount(() => cancelAnimationFrame(frame))
}
