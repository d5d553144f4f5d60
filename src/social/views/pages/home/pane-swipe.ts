// Panes side by side: a swipe of more than 100 px goes from one to the next.
import type { Ref } from 'vue'

const enough = 100
/** Smaller movements don't tell yet where the finger goes. */
const slack = 8

export function usePaneSwipe(pane: Ref<number>, count: () => number) {
  let start = { x: 0, y: 0 }
  /** A finger that sets out up or down scrolls, however far it drifts afterwards. */
  let scrolls: boolean | undefined
  const place = ({ changedTouches: [touch] }: TouchEvent) => ({ x: touch!.clientX, y: touch!.clientY })
  return {
    touchstart(event: TouchEvent) {
      start = place(event)
      scrolls = undefined
    },
    touchmove(event: TouchEvent) {
      const { x, y } = place(event)
      const [across, along] = [Math.abs(x - start.x), Math.abs(y - start.y)]
      if (Math.max(across, along) > slack) scrolls ??= across <= along
    },
    touchend(event: TouchEvent) {
      // Carousels handle swipes themselves.
      if ((event.target as Element).closest('.van-swipe')) return
      const { x } = place(event)
      if (scrolls || Math.abs(x - start.x) <= enough) return
      pane.value = Math.min(count() - 1, Math.max(0, pane.value + (x < start.x ? 1 : -1)))
    },
  }
}
