// A red packet opens for whoever stays with it for five seconds. Another page above doesn't stop that, leaving does.
import { onScopeDispose, reactive } from 'vue'

const seconds = 5

export function useTimedDraw(draw: () => unknown) {
  let timer: ReturnType<typeof setTimeout> | undefined

  function tick() {
    clock.left -= 1
    if (clock.left) return plan()
    clock.state = 'over'
    // When the packet could not be opened, the card shows the full time again.
    timer = setTimeout(() => {
      clock.left = seconds
    }, 500)
    void draw()
  }
  const plan = () => {
    timer = setTimeout(tick, 1000)
  }
  const clock = reactive({
    left: seconds,
    state: 'idle' as 'idle' | 'running' | 'paused' | 'over',
    /** From the beginning, or from where it was paused. What is over stays so. */
    run() {
      if (clock.state !== 'idle' && clock.state !== 'paused') return
      clock.state = 'running'
      plan()
    },
    /** The packet is still closed: it may be tried again. */
    reset() {
      if (clock.state === 'over') clock.state = 'idle'
    },
    pause() {
      clearTimeout(timer)
      if (clock.state === 'running') clock.state = 'paused'
    },
  })
  onScopeDispose(() => clearTimeout(timer))
  return clock
}
