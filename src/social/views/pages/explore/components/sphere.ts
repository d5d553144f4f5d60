// A ball of people: where each of them is, and how the ball turns. Lengths in points of a screen that is 375 wide.

export interface Point {
  x: number
  y: number
  z: number
}

export const fullRadius = 140
const depth = 500
/** How far a finger moves on the screen to turn the ball by one radian. */
const grip = 140

/** Evenly over the ball, on a spiral from pole to pole. */
export function layoutSphere(count: number, radius: number): Point[] {
  return Array.from({ length: count }, (_, at) => {
    const height = (2 * (at + 1) - 1) / count - 1
    const polar = Math.acos(height)
    const around = polar * Math.sqrt(count * Math.PI)
    return {
      x: radius * Math.sin(polar) * Math.cos(around),
      y: radius * Math.sin(polar) * Math.sin(around),
      z: radius * Math.cos(polar),
    }
  })
}

/** Points at the front follow the finger. */
export function rotateSphere(points: Point[], dx: number, dy: number) {
  const [sinA, cosA, sinB, cosB] = [
    Math.sin(-dy / grip),
    Math.cos(-dy / grip),
    Math.sin(-dx / grip),
    Math.cos(-dx / grip),
  ]
  for (const point of points) {
    const { x, y, z } = point
    const turned = z * cosA + y * sinA
    point.y = y * cosA - z * sinA
    point.z = turned * cosB + x * sinB
    point.x = x * cosB - turned * sinB
  }
}

/** Nearer is larger, clearer and on top. */
export const lookOf = ({ z }: Point, radius: number) => ({
  scale: depth / (depth - z),
  opacity: Math.min(1, (z + radius) / (2 * radius) + 0.2),
})

/** A thrown ball slows down, but never stands still. */
export function slowDown({ x, y }: { x: number; y: number }) {
  const speed = { x: Math.abs(x) > 0.3 ? x * 0.96 : x, y: Math.abs(y) > 0.3 ? y * 0.96 : y }
  if (Math.abs(speed.x) >= 0.25 || Math.abs(speed.y) >= 0.25) return speed
  const axis = Math.abs(speed.x) > Math.abs(speed.y) ? 'x' : 'y'
  return { ...speed, [axis]: speed[axis] > 0 ? 0.25 : -0.25 }
}

/** Judges each reading of the motion sensor. The third shake in a row is `meant`, so that a jolt does nothing. */
export function shakeDetector() {
  let last = { at: 0, sum: 0 }
  let count = 0
  return ({ x, y, z }: Point, now: number): 'calm' | 'shaken' | 'meant' => {
    if (now - last.at <= 100) return 'calm'
    const sum = x + y + z
    const strength = (Math.abs(sum - last.sum) / (now - last.at)) * 10_000
    last = { at: now, sum }
    count = strength > 300 ? count + 1 : 0
    if (count < 3) return count ? 'shaken' : 'calm'
    count = 0
    return 'meant'
  }
}
