// The shape of the sample city. Everything is a rule over the whole world, so that neighbouring map tiles fit together.
//
// Positions are in blocks: main roads lie one block apart (about 1.1 km), crooked enough to look grown.
import { chance } from '../core/world'
import { places } from '../world/places'

/** Blocks around the world; a tile of zoom 15 is one block wide. */
export const blocks = 2 ** 15

export type Point = [x: number, y: number]

export const toBlocks = (longitude: number, latitude: number): Point => {
  const sine = Math.sin((latitude * Math.PI) / 180)
  return [((longitude + 180) / 360) * blocks, (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * blocks]
}

/** Where a crossing of the plain grid really lies, at most half a block away. */
export const bend = ([x, y]: Point): Point => [
  x + 0.24 * Math.sin(y * 0.83 + 1.1 * Math.sin(x * 0.31)) + 0.07 * Math.sin(y * 2.3 + x * 0.4),
  y + 0.22 * Math.sin(x * 0.71 + 1.3 * Math.sin(y * 0.27)) + 0.08 * Math.sin(x * 1.9 + y * 0.5),
]

const slope = (value: number) => 1 / (1 + Math.exp(-value))

/** The coast, as a height in blocks: a peninsula in the west, then a long bay, steep shores in the east. */
export function coast(x: number) {
  const longitude = (x / blocks) * 360 - 180
  const latitude =
    22.5145 -
    0.042 * Math.exp(-(((longitude - 113.913) / 0.022) ** 4)) +
    0.07 * slope((longitude - 114.268) / 0.018) +
    0.0014 * Math.sin(longitude * 97) +
    0.0011 * Math.sin(longitude * 223) +
    0.0004 * Math.sin(longitude * 611)
  return toBlocks(longitude, latitude)[1]
}

/** Far in the south the land begins again. */
export const farCoast = (x: number) => coast(x) + 34 + 3 * Math.sin(x * 0.13) + Math.sin(x * 0.41)

export const isSea = ([x, y]: Point) => y > coast(x) && y < farCoast(x)

/** The block that a position lies in: `bend` the other way round, near enough after a few steps. */
function blockOf(position: Point) {
  let [x, y] = position
  for (let step = 0; step < 4; step += 1) {
    const [bentX, bentY] = bend([x, y])
    x += position[0] - bentX
    y += position[1] - bentY
  }
  return [Math.floor(x), Math.floor(y)] as const
}

export const isGreen = (name: string) => /山|公园/.test(name)

const greens = new Set(
  Object.values(places)
    .filter(({ name }) => isGreen(name))
    .flatMap(({ name, longitude, latitude }) => {
      const [x, y] = blockOf(toBlocks(longitude, latitude))
      // A mountain takes more room than a park.
      const around = name.endsWith('山') ? [-1, 0, 1] : [0]
      return around.flatMap((right) => around.map((down) => `${x + right} ${y + down}`))
    }),
)

export const isPark = (x: number, y: number) => greens.has(`${x} ${y}`) || chance(`park ${x} ${y}`) < 0.07

/** Into how many lots a block is divided in both directions. */
export const lots = (x: number, y: number): [number, number] => [
  2 + Math.floor(chance(`across ${x} ${y}`) * 3),
  2 + Math.floor(chance(`down ${x} ${y}`) * 3),
]

const [centreX, centreY] = toBlocks(114.0596, 22.5431).map(Math.round) as Point
const eastWest = ['北环大道', '莲花路', '红荔路', '深南大道', '福华路', '滨河大道', '滨海大道']
const northSouth = [
  '南海大道',
  '科苑路',
  '沙河西路',
  '侨城东路',
  '香蜜湖路',
  '新洲路',
  '益田路',
  '彩田路',
  '皇岗路',
  '华强路',
  '红岭路',
  '东门路',
  '文锦路',
]
const nameAt = (names: string[], index: number) => names[((index % names.length) + names.length) % names.length]!

export const streetName = (line: number, upright: boolean) =>
  upright ? nameAt(northSouth, line - centreX + 6) : nameAt(eastWest, line - centreY + 3)
