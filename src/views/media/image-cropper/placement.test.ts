import { expect, test } from 'vitest'
import { fill, follow, turn, type Placement, type Point } from './placement'

const at = (x: number, y: number, width: number): Placement => ({ x, y, width })

test.each<[string, Placement, number, number, Placement]>([
  ['a square lies exactly in a square frame', at(0, 0, 1), 1, 1, at(0, 0, 1)],
  ['a wide picture fills the frame by its height', at(0, 0, 1), 0.5, 1, at(0, 0, 2)],
  ['a high one by its width', at(0, 0, 1), 3, 1, at(0, 0, 1)],
  ['a low frame needs no more than its width', at(0, 0, 1), 0.5, 0.46, at(0, 0, 1)],
  ['pulled off to one side it comes back to its edge', at(3, 0, 2), 0.5, 1, at(0.5, 0, 2)],
  ['a high one can be moved up and down only', at(0.4, -5, 1), 3, 1, at(0, -1, 1)],
  ['what was in the middle stays there when it was made too small', at(0.1, 0, 0.5), 2, 1, at(0, 0, 1)],
  ['or too large', at(4, 0, 16), 1, 1, at(2, 0, 8)],
])('%s', (_, placement, picture, frame, filled) => {
  expect(fill(placement, picture, frame)).toEqual(filled)
})

test.each<[string, Point[], Point[], Placement]>([
  ['one finger moves it', [{ x: 0.2, y: 0 }], [{ x: 0.3, y: -0.1 }], at(0.1, -0.1, 2)],
  [
    'two fingers apart zoom around the point between them',
    [
      { x: 0, y: 0 },
      { x: 0.2, y: 0 },
    ],
    [
      { x: -0.1, y: 0 },
      { x: 0.3, y: 0 },
    ],
    at(-0.1, 0, 4),
  ],
  [
    'two fingers side by side move it',
    [
      { x: 0, y: 0 },
      { x: 0.2, y: 0 },
    ],
    [
      { x: 0, y: 0.5 },
      { x: 0.2, y: 0.5 },
    ],
    at(0, 0.5, 2),
  ],
])('%s', (_, before, after, expected) => {
  const { x, y, width } = follow(at(0, 0, 2), before, after)
  expect([x, y, width]).toEqual([expected.x, expected.y, expected.width].map((value) => expect.closeTo(value)))
})

test('four quarter turns bring the picture back', () => {
  const start = at(0.3, -0.2, 2)
  const turned = turn(start, 0.75)
  expect(turned).toEqual(at(0.2, 0.3, 1.5))
  const back = [1 / 0.75, 0.75, 1 / 0.75].reduce(turn, turned)
  expect(back).toEqual({ x: expect.closeTo(0.3), y: expect.closeTo(-0.2), width: expect.closeTo(2) })
})
