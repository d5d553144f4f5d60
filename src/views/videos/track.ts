// A column of screens under one finger: it goes along with the finger and comes to rest on one of them.
import { computed, ref, type Ref } from 'vue'

/** How far a finger has to go for the next screen, in px. */
const enough = 50
/** Two ends of a touch that follow each other faster are one movement. */
const pauseMs = 300

export function useTrack(at: Ref<number>, count: () => number, pastEnd: () => void) {
  /** How far the finger has gone: upwards is below 0. */
  const distance = ref(0)
  let start: Touch | undefined
  let swiped = false
  let free = 0
  const hasNext = (step: number) => at.value + step >= 0 && at.value + step < count()

  function end(event: TouchEvent) {
    const gone = distance.value
    start = undefined
    distance.value = 0
    const now = Date.now()
    if (now < free || event.type === 'touchcancel') return
    free = now + pauseMs
    if (Math.abs(gone) <= enough) return
    const step = gone < 0 ? 1 : -1
    if (hasNext(step)) at.value += step
    else if (step > 0) pastEnd()
  }

  return {
    /** Where the column is drawn, in px from its place. Nothing comes after its ends, so there it gives way a little only. */
    offset: computed(() => (hasNext(-Math.sign(distance.value)) ? distance.value : distance.value / 3)),
    /** A mouse also sends a click after dragging. */
    click(event: MouseEvent) {
      if (swiped) event.stopPropagation()
    },
    touchstart({ touches }: TouchEvent) {
      start = touches.length === 1 ? touches[0] : undefined
      swiped = false
    },
    touchmove({ touches }: TouchEvent) {
      if (!start) return
      const down = touches[0]!.clientY - start.clientY
      // The first move tells what the finger is up to. To the side it turns to another tab.
      if (!swiped && Math.abs(touches[0]!.clientX - start.clientX) > Math.abs(down)) start = undefined
      else {
        swiped ||= Math.abs(down) > 5
        distance.value = down
      }
    },
    touchend: end,
    touchcancel: end,
  }
}
