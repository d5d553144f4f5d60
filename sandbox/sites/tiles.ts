// Map tiles of the sample city: /tiles/:z/:x/:y.svg
import { Hono } from 'hono'
import { chance } from '../core/world'
import {
  bend,
  blocks,
  coast,
  farCoast,
  isGreen,
  isPark,
  isSea,
  lots,
  streetName,
  toBlocks,
  type Point,
} from '../pictures/city-map'
import { font, n, svg } from '../pictures/paint'
import { places } from '../world/places'
import { drawn } from './pictures'

const colours = {
  land: '#F4F2EC',
  sea: '#B5DAF0',
  shore: '#EADFBE',
  park: '#CFE8C4',
  tree: '#B4D9A8',
  house: '#E7E2D8',
  highway: '#FCD893',
  highwayEdge: '#E9BC69',
  road: '#FFFFFF',
  roadEdge: '#DEDAD0',
  text: '#6C7280',
}

/**
 * Sides in blocks of the city, not in pixels.
 */
type Frame = [left: number, top: number, right: number, bottom: number]
/**
 * One square of the map. Its left, top and size are in blocks; `at` turns a point in blocks into
 * pixels of the picture.
 */
interface Tile {
  z: number
  left: number
  top: number
  size: number
  at: (point: Point) => Point
}

/**
 * Path data for an SVG: a move to the first point, then straight lines. A closing 'z' turns the
 * line into an area.
 */
const path = (tile: Tile, points: Point[], closed = '') =>
  `M${points.map((point) => tile.at(point).map(n).join(' ')).join('L')}${closed}`

/** Whole numbers from a to b, both included. */
const range = (from: number, to: number) =>
  Array.from({ length: Math.max(0, Math.floor(to) - Math.ceil(from) + 1) }, (_, index) => Math.ceil(from) + index)

/** A street of the plain grid, drawn crooked. Its corners lie at fixed places, whatever the tile. */
function street(tile: Tile, line: number, upright: boolean, from: number, to: number) {
  // Close zooms get more corners. Each corner is a whole multiple of the step, so neighbouring
  // tiles bend the same points and a street meets itself at their border. At zoom 14, from 3 to 4,
  // the indexes are 24 to 32: nine corners.
  const step = tile.z > 12 ? 0.125 : tile.z > 9 ? 0.5 : 4
  return path(
    tile,
    range(from / step, to / step).map((index) => bend(upright ? [line, index * step] : [index * step, line])),
  )
}

/** An area between four corners of the plain grid, its sides as crooked as the streets along them. */
function area(tile: Tile, left: number, top: number, right: number, bottom: number, steps = 1) {
  // Four steps give 0, 0.25, 0.5 and 0.75. The 1 is left out because the next side begins with
  // that corner.
  const parts = range(0, steps - 1).map((step) => step / steps)
  const between = (from: number, to: number, part: number) => from + (to - from) * part
  // Runs round from the top left: along the top, down the right, back along the bottom and up the
  // left.
  return path(
    tile,
    [
      ...parts.map((part): Point => [between(left, right, part), top]),
      ...parts.map((part): Point => [right, between(top, bottom, part)]),
      ...parts.map((part): Point => [between(right, left, part), bottom]),
      ...parts.map((part): Point => [left, between(bottom, top, part)]),
    ].map(bend),
    'z',
  )
}

/**
 * Thirty-four trees for a park block. Places and sizes hang on the block and the tree's number,
 * not on the tile, so a tree cut by a border fits together again.
 */
function trees(tile: Tile, x: number, y: number) {
  return range(0, 33)
    .map((tree) => {
      // 256 / size is the number of pixels a block takes. A chance of 0.5 makes the radius 0.018
      // of a block.
      const size = (256 / tile.size) * (0.012 + 0.012 * chance(`size ${x}${y}${tree}`))
      const [left, top] = tile.at(
        bend([x + 0.06 + 0.88 * chance(`tree ${x} ${y} ${tree}`), y + 0.06 + 0.88 * chance(`${tree} tree ${x} ${y}`)]),
      )
      // Two half circles, there and back: an arc that ends where it starts would not be drawn.
      return `M${n(left - size)} ${n(top)}a${n(size)} ${n(size)} 0 1 0 ${n(size * 2)} 0a${n(size)} ${n(size)} 0 1 0 ${n(-size * 2)} 0`
    })
    .join('')
}

/**
 * Shapes of one kind are gathered over all cells into a single path. Parks lie lowest, then trees,
 * alleys and houses.
 */
function parksAndHouses(tile: Tile, cells: Point[]) {
  const parks: string[] = []
  const woods: string[] = []
  const houses: string[] = []
  const alleys: string[] = []
  for (const [x, y] of cells) {
    if (isPark(x, y)) {
      parks.push(area(tile, x, y, x + 1, y + 1, 4))
      if (tile.z > 13) woods.push(trees(tile, x, y))
      continue
    }
    const [across, down] = lots(x, y)
    if (tile.z > 13) {
      // Only the borders inside a block, since its outer sides are streets that roads() draws.
      // Three lots across give alleys at 1/3 and 2/3; a single lot gives an empty range and no
      // alley.
      for (const lot of range(1, across - 1)) alleys.push(street(tile, x + lot / across, true, y, y + 1))
      for (const lot of range(1, down - 1)) alleys.push(street(tile, y + lot / down, false, x, x + 1))
    }
    if (tile.z < 15) continue
    // Three by three houses a lot, some places left free.
    for (const row of range(0, down * 3 - 1)) {
      for (const column of range(0, across * 3 - 1)) {
        // One draw decides both whether a house stands here and its shape, so it looks the same on
        // every tile that shows it.
        const free = chance(`house ${x} ${y} ${row} ${column}`)
        if (free < 0.3) continue
        // In thirds of a lot: a draw of 0.5 puts the house 0.3 from the left and 0.3 from the top
        // of its place, 0.5 wide and 0.52 high.
        const [left, top] = [(column + 0.2 + free * 0.2) / across / 3, (row + 0.2 + (1 - free) * 0.2) / down / 3]
        houses.push(
          area(
            tile,
            x + left,
            y + top,
            x + left + (0.4 + free * 0.2) / across / 3,
            y + top + (0.62 - free * 0.2) / down / 3,
          ),
        )
      }
    }
  }
  // Zooms above 18 keep the width of 18. Below 14 there are no alleys to draw, so 0 does no harm.
  const alley = { 14: 1.2, 15: 3, 16: 6, 17: 11, 18: 18 }[Math.min(18, tile.z)] ?? 0
  return (
    `<path d="${parks.join('')}" fill="${colours.park}"/><path d="${woods.join('')}" fill="${colours.tree}"/>` +
    `<path d="${alleys.join('')}" fill="none" stroke="${colours.road}" stroke-width="${alley}"/><path d="${houses.join('')}" fill="${colours.house}"/>`
  )
}

/** How often streets come and how wide they are, at the zooms where they can be told apart. */
function roads(tile: Tile, [left, top, right, bottom]: Frame) {
  // `every` counts blocks. Later grades are painted over earlier ones, so each fourth street
  // covers the plain one at the same place. At zoom 14 a plain street is 5 wide and a main one 8.
  // A zoom outside a list of widths gives 40, which matters only if the filter lets that grade
  // through.
  const grades = [
    { every: 64, from: 5, to: 8, width: 1, main: true },
    { every: 16, from: 9, to: 10, width: 2, main: true },
    { every: 1, from: 12, to: 20, width: [1.5, 3, 5, 8, 13, 20, 30][tile.z - 12] ?? 40, main: false },
    { every: 4, from: 11, to: 20, width: [2.5, 4, 6, 8, 12, 18, 26][tile.z - 11] ?? 40, main: true },
  ]
  return grades
    .filter(({ from, to }) => tile.z >= from && tile.z <= to)
    .map(({ every, width, main }) => {
      // Dividing by `every` leaves only its multiples: with 4, a frame from 5 to 11 gives index 2
      // alone, the street at 8.
      const lines = [
        ...range(left / every, right / every).map((index) => street(tile, index * every, true, top, bottom)),
        ...range(top / every, bottom / every).map((index) => street(tile, index * every, false, left, right)),
      ].join('')
      const stroke = (colour: string, wide: number) =>
        `<path d="${lines}" fill="none" stroke="${colour}" stroke-width="${n(wide)}" stroke-linejoin="round"/>`
      const [edge, inner] = main ? [colours.highwayEdge, colours.highway] : [colours.roadEdge, colours.road]
      // The wider edge goes under the whole grade first, so crossings stay open. It shows 1 pixel
      // on each side from zoom 14, 0.4 before.
      return stroke(edge, width + (tile.z > 13 ? 2 : 0.8)) + stroke(inner, width)
    })
    .join('')
}

function water(tile: Tile, left: number, right: number) {
  // At most about 32 pieces a tile, and none shorter than a sixteenth of a block.
  const step = Math.max(0.0625, tile.size / 32)
  const xs = range(left / step - 1, right / step + 1).map((index) => index * step)
  // Out along the near coast and back along the far one, so that the two lines enclose the water.
  const sea = path(
    tile,
    [...xs.map((x): Point => [x, coast(x)]), ...xs.toReversed().map((x): Point => [x, farCoast(x)])],
    'z',
  )
  // The beach is the outline of the sea. Its width doubles with each zoom: 1 at 12, 2 at 13, 8 at
  // 15, then 14 at most.
  const beach = tile.z > 11 ? `stroke="${colours.shore}" stroke-width="${n(Math.min(14, 2 ** (tile.z - 12)))}"` : ''
  return `<path d="${sea}" fill="${colours.sea}" ${beach} stroke-linejoin="round"/>`
}

interface Writing {
  /**
   * In degrees, clockwise.
   */
  turn?: number
  colour?: string
  bold?: boolean
  upright?: boolean
}

function label(
  x: number,
  y: number,
  size: number,
  text: string,
  { turn = 0, colour = colours.text, bold, upright }: Writing,
) {
  const look = `font-size="${size}" ${font} fill="${colour}"${bold ? ' font-weight="600"' : ''}${upright ? ' writing-mode="vertical-rl"' : ''}`
  // The white outline is painted before the letters, which keeps them readable over roads and
  // houses.
  return `<text transform="translate(${n(x)} ${n(y)}) rotate(${n(turn)})" ${look} text-anchor="middle" dominant-baseline="central" stroke="#fff" stroke-width="3" stroke-linejoin="round" paint-order="stroke">${text}</text>`
}

const districts = [
  ['南山区', 113.945, 22.55],
  ['福田区', 114.05, 22.56],
  ['罗湖区', 114.14, 22.575],
  ['盐田区', 114.27, 22.61],
] as const

/**
 * Nothing below zoom 10, districts up to 12, places and the bay from 13, street names from 14.
 */
function names(tile: Tile, cells: Point[]) {
  if (tile.z < 10) return ''
  if (tile.z < 13) {
    return districts
      .map(([name, longitude, latitude]) =>
        label(...tile.at(toBlocks(longitude, latitude)), 15, name, { colour: '#59617A', bold: true }),
      )
      .join('')
  }
  const known = Object.values(places).flatMap(({ name, longitude, latitude }) => {
    const [x, y] = tile.at(toBlocks(longitude, latitude))
    // Places just outside stay in, as their names may reach into this tile: 120 pixels at the
    // sides, 40 above and below.
    if (x < -120 || x > 376 || y < -40 || y > 296) return []
    const green = isGreen(name)
    return (
      `<circle cx="${n(x)}" cy="${n(y)}" r="4" fill="${green ? '#5BA85A' : '#5B8DEF'}" stroke="#fff" stroke-width="1.5"/>` +
      label(x, y + 15, 12, name, { colour: green ? '#3E7D45' : '#3F4A63', bold: true })
    )
  })
  // Every second block tells the street's name, in the middle between two crossings.
  const streets =
    tile.z < 14
      ? []
      : cells
          .filter(([x, y]) => (x + y) % 2 === 0)
          .flatMap(([x, y]) =>
            [false, true].flatMap((upright) => {
              // A short piece around the middle of the block's side, bent like the street, gives
              // both the spot and the slant of the name.
              const [from, to] = (
                upright
                  ? [
                      [x, y + 0.4],
                      [x, y + 0.6],
                    ]
                  : [
                      [x + 0.4, y],
                      [x + 0.6, y],
                    ]
              ).map((point) => bend(point as Point)) as [Point, Point]
              const middle: Point = [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2]
              if (isSea(middle)) return []
              // Vertical writing already runs downwards. A street straight down has an angle of
              // 90, so 90 is taken off and its name is not turned.
              const turn = (Math.atan2(to[1] - from[1], to[0] - from[0]) * 180) / Math.PI
              const text = streetName(upright ? x : y, upright)
              return label(...tile.at(middle), tile.z > 15 ? 12 : 10, text, {
                turn: upright ? turn - 90 : turn,
                upright,
              })
            }),
          )
  const bay = label(...tile.at(toBlocks(113.99, 22.494)), 14, '深圳湾', { colour: '#5B9CC4' })
  return [...streets, ...known, bay].join('')
}

function draw(z: number, x: number, y: number) {
  const size = blocks / 2 ** z
  const [left, top] = [x * size, y * size]
  const tile: Tile = {
    z,
    left,
    top,
    size,
    // The left border becomes pixel 0, the middle 128 and the right border 256.
    at: ([across, down]) => [((across - left) / size) * 256, ((down - top) / size) * 256],
  }
  // Streets and names reach in from the blocks around.
  const edge = z > 10 ? 1 : 2 * Math.max(1, size / 64)
  // Rounded outwards to whole blocks, as the cells are counted from these sides.
  const frame: Frame = [
    Math.floor(left - edge),
    Math.floor(top - edge),
    Math.ceil(left + size + edge),
    Math.ceil(top + size + edge),
  ]
  // Below zoom 11 no single blocks are drawn, so the cells of such wide tiles are not listed at
  // all.
  const cells =
    z < 11
      ? []
      : range(frame[0], frame[2]).flatMap((column) => range(frame[1], frame[3]).map((row): Point => [column, row]))
  // The order matters: the sea covers the streets that run into it, and names lie on top of
  // everything.
  return svg(
    { w: 256, h: 256 },
    `<rect width="256" height="256" fill="${colours.land}"/>` +
      parksAndHouses(tile, cells) +
      roads(tile, frame) +
      water(tile, frame[0], frame[2]) +
      names(tile, cells),
  )
}

export default () =>
  new Hono().get('/tiles/:z{[0-9]+}/:x{[0-9]+}/:y{[0-9]+\\.svg}', (http) => {
    const { z, x, y } = http.req.param()
    // parseInt stops at the dot, so '12.svg' gives 12, where Number would give NaN.
    return drawn(http, draw(Number(z), Number(x), parseInt(y)))
  })
