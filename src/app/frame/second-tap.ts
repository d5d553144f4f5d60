// Drops the second of two quick taps at one place when the first has changed what lies there. It would open a row of the next page, go back twice,
// or close the sheet that the first one has opened.

const quick = 300
/** How far a finger strays between two taps, in px. */
const near = 30

/** What an element lies on: its page, or what stands fixed above it. */
function layerOf(element: Element | null) {
  let layer = element
  while (layer && !layer.matches('.page') && getComputedStyle(layer).position !== 'fixed') layer = layer.parentElement
  return layer
}

export function dropSecondTaps(root: HTMLElement) {
  /** The last tap that has acted: who taps steadily isn't held up for ever. */
  let last: { time: number; x: number; y: number; layer: Element | null } | undefined
  root.addEventListener(
    'click',
    (event) => {
      // Keys click as well, without a place.
      if (!event.isTrusted || !event.detail) return
      const { timeStamp: time, clientX: x, clientY: y } = event
      const layer = layerOf(event.target as Element)
      const isSecond =
        last && time - last.time < quick && Math.hypot(x - last.x, y - last.y) < near && layer !== last.layer
      if (isSecond) {
        event.preventDefault()
        event.stopImmediatePropagation()
      } else last = { time, x, y, layer }
    },
    true,
  )
}
