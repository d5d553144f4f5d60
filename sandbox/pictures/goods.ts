// Goods as a shop photographs them: in front, from the side, near, several together, at home.
import { chance, pick } from '../core/world'
import { emoji, hueOf } from './emoji'
import { ground, hsl, n, shadow, svg, type Size } from './paint'

export interface GoodsShot {
  name: string
  dye?: string
  /** 1 to 5. */
  shot: number
}

/** What lies beside the goods in the last picture. */
const company = [
  'potted-plant',
  'hot-beverage',
  'books',
  'wrapped-gift',
  'sunflower',
  'teapot',
  'candle',
  'tulip',
  'shopping-bags',
]

const backgroundHues = [28, 212, 340, 140, 265, 44, 190]

function studio(size: Size, hue: number) {
  const { w, h } = size
  return (
    ground(size, [hsl(hue, 88, 90), hsl(hue, 90, 96)]) +
    `<circle cx="${n(w * 0.5)}" cy="${n(h * 0.5)}" r="${n(Math.min(w, h) * 0.36)}" fill="#fff" opacity=".38"/>`
  )
}

export function goods(size: Size, { name, dye, shot }: GoodsShot) {
  const { w, h } = size
  const unit = Math.min(w, h)
  // Grey things stand on blue, as steel does; the others on a breath of their own colour.
  const own = hueOf(name, dye) ?? 212
  const hue = shot === 1 ? own : pick(backgroundHues, `${name}${shot}`)
  const thing = (x: number, y: number, part: number, turn = 0, flip = false) =>
    emoji(name, w * x, h * y, unit * part, { turn, flip, dye })

  const shots: Record<number, () => string> = {
    1: () => studio(size, hue) + shadow(w / 2, h / 2 + unit * 0.29, unit * 0.4) + thing(0.5, 0.5, 0.56),
    2: () => studio(size, hue) + thing(0.5, 0.5, 0.6, chance(name) < 0.5 ? -16 : 16, true),
    3: () => ground(size, [hsl(hue, 80, 88), hsl(hue, 88, 95)]) + thing(0.56, 0.58, 1.18, -8),
    4: () =>
      studio(size, hue) +
      thing(0.27, 0.4, 0.34, -12) +
      thing(0.74, 0.36, 0.3, 14, true) +
      shadow(w / 2, h / 2 + unit * 0.34, unit * 0.34) +
      thing(0.5, 0.62, 0.46),
    5: () => {
      const table = h / 2 + unit * 0.2
      const friend = pick(
        company.filter((other) => other !== name),
        name,
      )
      return (
        ground(size, [hsl(hue, 60, 92), hsl(hue, 70, 96)]) +
        `<rect y="${n(table)}" width="${n(w)}" height="${n(h - table)}" fill="#E9C9A2"/><rect y="${n(table)}" width="${n(w)}" height="${n(unit * 0.014)}" fill="#fff" opacity=".5"/>` +
        shadow(w * 0.76, table + unit * 0.085, unit * 0.24) +
        emoji(friend, w * 0.76, table - unit * 0.04, unit * 0.27) +
        shadow(w * 0.42, table + unit * 0.17, unit * 0.4) +
        thing(0.42, (table - unit * 0.07) / h, 0.5)
      )
    },
  }
  return svg(size, (shots[shot] ?? shots[1]!)())
}
