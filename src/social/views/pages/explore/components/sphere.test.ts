import { expect, test } from 'vitest'
import { layoutSphere, rotateSphere, shakeDetector, slowDown } from './sphere'

test('people keep their distance from the middle while the ball turns', () => {
  const points = layoutSphere(30, 140)
  rotateSphere(points, 37, -12)
  for (const { x, y, z } of points) expect(Math.hypot(x, y, z)).toBeCloseTo(140)
})

test.each([
  [
    { x: 50, y: 0.3 },
    { x: 48, y: 0.3 },
  ],
  [
    { x: 0.1, y: -0.2 },
    { x: 0.1, y: -0.25 },
  ],
  [
    { x: 0, y: 0 },
    { x: 0, y: -0.25 },
  ],
])('a throw of %o goes on with %o', (speed, next) => expect(slowDown(speed)).toEqual(next))

test('three shakes in a row are meant, a calm moment between them counts anew', () => {
  const tell = shakeDetector()
  const told = [0, 30, 0, 0, 30, 0, 30].map((x, at) => tell({ x, y: 0, z: 0 }, (at + 1) * 200))
  expect(told).toEqual(['calm', 'shaken', 'shaken', 'calm', 'shaken', 'shaken', 'meant'])
})
