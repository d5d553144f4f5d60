// The soft keyboard, in px. Some phones lay it over the app, others make the app's window smaller.
import { reactive } from 'vue'
import { screen } from './metrics'

export const keyboard = reactive({
  /** 0 while it is down. */
  height: 0,
  /** How much of the app lies behind it. */
  covers: 0,
})

/** Less than this is a browser bar that comes or goes. */
const least = 120
const atLeast = (height: number) => (height > least ? Math.round(height) : 0)

export function watchKeyboard() {
  const view = window.visualViewport
  view?.addEventListener('resize', () => {
    // Who enlarges the page with two fingers sees less of it too.
    const seen = view.height * view.scale
    Object.assign(keyboard, { height: screen.simulated ? 0 : atLeast(screen.height - seen), covers: atLeast(innerHeight - seen) })
    // An iPhone may leave the app where it has moved it to show the field.
    if (!keyboard.covers) scrollTo(0, 0)
  })
}
