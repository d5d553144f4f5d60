// Where the picture lies under the frame. Lengths are in widths of the frame and points are counted from its middle, so
// neither the screen nor the picture's own size matters. `picture` and `frame` are heights to a width of 1.

export interface Point {
  x: number
  y: number
}

/** The middle of the picture, and how wide it is shown. */
export interface Placement extends Point {
  width: number
}

const mostZoom = 8

const within = (value: number, limit: number) => Math.min(limit, Math.max(-limit, value))

/** The nearest placement that fills the frame. */
export function fill({ x, y, width }: Placement, picture: number, frame: number): Placement {
  const least = Math.max(1, frame / picture)
  const shown = Math.min(least * mostZoom, Math.max(least, width))
  const change = shown / width
  return { x: within(x * change, (shown - 1) / 2), y: within(y * change, (shown * picture - frame) / 2), width: shown }
}

/** What is at the point stays there. */
export const zoom = ({ x, y, width }: Placement, at: Point, factor: number): Placement => ({
  x: at.x + (x - at.x) * factor,
  y: at.y + (y - at.y) * factor,
  width: width * factor,
})

const middle = (points: readonly Point[]): Point => ({
  x: points.reduce((sum, { x }) => sum + x, 0) / points.length,
  y: points.reduce((sum, { y }) => sum + y, 0) / points.length,
})
/** Two fingers on one spot still have a distance to compare with. */
const spread = (points: readonly Point[], from: Point) =>
  Math.max(0.01, ...points.map(({ x, y }) => Math.hypot(x - from.x, y - from.y)))

/** The picture follows the fingers: one moves it, two also zoom it. */
export function follow(placement: Placement, before: readonly Point[], after: readonly Point[]): Placement {
  const [from, to] = [middle(before), middle(after)]
  const moved = { ...placement, x: placement.x + to.x - from.x, y: placement.y + to.y - from.y }
  return zoom(moved, to, spread(after, to) / spread(before, from))
}

/** A quarter turn clockwise around the middle of the frame. */
export const turn = ({ x, y, width }: Placement, picture: number): Placement => ({
  x: -y,
  y: x,
  width: width * picture,
})
