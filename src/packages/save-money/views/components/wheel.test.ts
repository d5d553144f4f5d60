import { expect, test } from 'vitest'
import { restAt } from './wheel'

test('the wheel stops with the drawn sector under the pointer, whatever chance adds', () => {
  for (const count of [4, 6, 8])
    for (let sector = 0; sector < count; sector++)
      for (const chance of [0, 0.5, 0.999]) {
        const turned = restAt(sector, count, () => chance)
        // What the pointer shows is where the disc has come from.
        const below = ((360 - (turned % 360)) / (360 / count) + count + 0.5) % count
        expect(Math.floor(below)).toBe(sector)
        expect(turned).toBeGreaterThan(360 * 10)
      }
})
