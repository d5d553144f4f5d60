// The soft keyboard, in px. Some phones lay it over the app, others make the app's window smaller.
import { nextTick, reactive } from 'vue'
import { screen } from './metrics'

export const keyboard = reactive({
  /** 0 while it is down. */
  height: 0,
  /** How much of the app lies behind it. */
  covers: 0,
})

export function hideKeyboard() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/** Less than this is a browser bar that comes or goes. */
const least = 120
const atLeast = (height: number) => (height > least ? Math.round(height) : 0)

export function watchKeyboard() {
  const view = window.visualViewport
  view?.addEventListener('resize', async () => {
    // Zooming in makes the visual viewport smaller, too.
    const seen = view.height * view.scale
    keyboard.height = screen.simulated ? 0 : atLeast(screen.height - seen)
    keyboard.covers = atLeast(document.documentElement.clientHeight - seen)
    await nextTick()
    // Browsers move the whole app up to show the field. Pages and sheets that have made room for it need no such help,
    // and an iPhone may leave the app up there when the keyboard has gone.
    const field = document.activeElement?.getBoundingClientRect()
    if (!keyboard.covers || (field && field.bottom + scrollY <= seen)) scrollTo(0, 0)
  })
}
