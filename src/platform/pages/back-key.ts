// The system's back key, gesture or browser button. Overlays may take it before the page on top does.
import { shallowReactive } from 'vue'
import { callOffPage, goBack, openPages, topPage } from './stack'

type Taker = () => boolean | void
const takers = shallowReactive<Taker[]>([])

/** The returned function tells whether a dialog, a sheet or the like has opened since. */
export function watchOverlays() {
  const before = [...takers]
  return () => takers.some((taker) => !before.includes(taker))
}

/** The newest taker is asked first; true means that it has dealt with the key. */
export function takeBackKey(taker: Taker) {
  takers.push(taker)
  return () => {
    const at = takers.lastIndexOf(taker)
    if (at >= 0) takers.splice(at, 1)
  }
}

/** False when there is nothing to go back to, so that the app may be left. */
export function pressBack(): boolean {
  if (callOffPage()) return true
  if ([...takers].reverse().some((taker) => taker())) return true
  const page = topPage()
  if (page?.leaving) {
    page.leaving()
    return true
  }
  if (page?.life.run('backPress').includes(true)) return true
  if (openPages().length < 2) return false
  goBack()
  return true
}
