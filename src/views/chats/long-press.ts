// A long press. The element under the finger gets no click when the finger leaves.
import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** Slow thumbs take half a second for a tap. */
const pressMs = 700
/** Less than this is a trembling finger. */
const slack = 8

/** `selector` names what can be pressed in the area. */
export function useLongPress(
  area: Readonly<Ref<HTMLElement | null>>,
  selector: string,
  pressed: (element: HTMLElement) => void,
) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let from = { x: 0, y: 0 }

  const cancel = () => clearTimeout(timer)
  function dropClick(event: Event) {
    event.stopPropagation()
    event.preventDefault()
  }
  function press(element: HTMLElement) {
    addEventListener('click', dropClick, { capture: true, once: true })
    addEventListener('pointerup', () => setTimeout(() => removeEventListener('click', dropClick, { capture: true })), {
      once: true,
    })
    pressed(element)
  }
  const handlers: Record<string, (event: PointerEvent) => void> = {
    pointerdown({ target, clientX: x, clientY: y, button }) {
      cancel()
      const element = (target as Element).closest<HTMLElement>(selector)
      if (!element || button) return
      from = { x, y }
      timer = setTimeout(press, pressMs, element)
    },
    pointermove({ clientX, clientY }) {
      if (Math.hypot(clientX - from.x, clientY - from.y) > slack) cancel()
    },
    pointerup: cancel,
    pointercancel: cancel,
    // The browser's own menu for links and pictures.
    contextmenu(event) {
      if ((event.target as Element).closest(selector)) event.preventDefault()
    },
  }
  onMounted(() => {
    for (const [name, handler] of Object.entries(handlers)) area.value?.addEventListener(name, handler as EventListener)
  })
  onBeforeUnmount(cancel)
}
