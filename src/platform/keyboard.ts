// The height of the soft keyboard in px, 0 while it is down.
import { reactive } from 'vue'

export const keyboard = reactive({ height: 0 })

export function watchKeyboard() {
  const view = window.visualViewport
  view?.addEventListener('resize', () => {
    const height = Math.round(innerHeight - view.height)
    // Less than this is a browser bar that comes or goes.
    keyboard.height = height > 120 ? height : 0
  })
}
