import { expect, test } from 'vitest'
import { ref } from 'vue'
import { usePaneSwipe } from './pane-swipe'

test.each<[string, [x: number, y: number][], number]>([
  [
    'to the left',
    [
      [-30, 2],
      [-150, 20],
    ],
    1,
  ],
  [
    'to the left, after a trembling start',
    [
      [0, 0],
      [-1, 1],
      [-150, 20],
    ],
    1,
  ],
  [
    'too short',
    [
      [-30, 2],
      [-90, 2],
    ],
    0,
  ],
  [
    'up, drifting to the left',
    [
      [-2, -30],
      [-150, -120],
    ],
    0,
  ],
])('a finger goes %s', (_, moves, shown) => {
  const pane = ref(0)
  const swipe = usePaneSwipe(pane, () => 2)
  const at = ([clientX, clientY]: [x: number, y: number]) =>
    ({ target: document.body, changedTouches: [{ clientX, clientY }] }) as unknown as TouchEvent
  swipe.touchstart(at([0, 0]))
  moves.forEach((move) => swipe.touchmove(at(move)))
  swipe.touchend(at(moves.at(-1)!))
  expect(pane.value).toBe(shown)
})
