// Panes side by side that follow the finger. The one in view and the index are the same, whoever changes it.
import { watch, type Ref } from 'vue'

export function usePager(track: Ref<HTMLElement | null>, index: Ref<number>) {
  /** The pane that the track is scrolling to by itself. Panes on the way don't change the index. */
  let aim: number | undefined

  watch(
    index,
    (at, before) => {
      const element = track.value
      if (!element || Math.round(element.scrollLeft / (element.clientWidth || 1)) === at) return
      aim = at
      element.scrollTo({ left: at * element.clientWidth, behavior: Math.abs(at - before) === 1 ? 'smooth' : 'instant' })
    },
    { flush: 'post' },
  )

  return {
    touchstart() {
      aim = undefined
    },
    scroll() {
      const { scrollLeft, clientWidth } = track.value!
      const at = Math.round(scrollLeft / (clientWidth || 1))
      if (aim === undefined) index.value = at
      else if (aim === at) aim = undefined
    },
  }
}
