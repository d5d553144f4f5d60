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

  /** Before Chromium 108 a track that was swiped back while it still glided stays between two panes. */
  let held = false
  let rest: ReturnType<typeof setTimeout> | undefined
  function settle() {
    clearTimeout(rest)
    rest = setTimeout(() => {
      const element = track.value
      const left = index.value * (element?.clientWidth ?? 0)
      if (!held && element && Math.abs(element.scrollLeft - left) > 1) element.scrollTo({ left, behavior: 'smooth' })
    }, 200)
  }

  return {
    touchstart() {
      aim = undefined
      held = true
    },
    touchend() {
      held = false
      settle()
    },
    scroll() {
      const { scrollLeft, clientWidth } = track.value!
      const at = Math.round(scrollLeft / (clientWidth || 1))
      if (aim === undefined) index.value = at
      else if (aim === at) aim = undefined
      settle()
    },
  }
}
