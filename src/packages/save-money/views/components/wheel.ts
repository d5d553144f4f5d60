// Where the lucky wheel comes to rest.

/**
 * Degrees, clockwise, that bring a sector under the pointer: eleven to fifteen whole turns, and somewhere within the
 * sector, not on its edge. Sector 0 is there at the start.
 */
export function restAt(sector: number, count: number, random = Math.random) {
  const turns = 11 + Math.floor(5 * random())
  const width = 360 / count
  return 360 * turns - sector * width + (random() - 0.5) * width * 0.8
}
