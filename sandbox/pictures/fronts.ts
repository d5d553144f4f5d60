// Shops seen from the street, their round signs, and banners with a text.
import { chance, pick } from '../core/world'
import { emoji, hueOf } from './emoji'
import { breadth, escape, font, ground, hsl, n, shadow, svg, type Size } from './paint'

const neighbours = ['potted-plant', 'deciduous-tree', 'bicycle', 'motor-scooter', 'cat', 'dog', 'cactus', 'sunflower']

export function shopFront(size: Size, name: string, text: string) {
  const { w, h } = size
  const unit = Math.min(w / 1.15, h)
  const hue = hueOf(name) ?? pick([210, 20, 150, 340], text || name)
  const dark = hsl(hue, 56, 42)
  const house = { x: w / 2 - unit * 0.43, y: h - unit * 0.9, w: unit * 0.86, h: unit * 0.78 }
  const foot = house.y + house.h
  const at = (x: number) => house.x + house.w * x
  const box = (x: number, y: number, width: number, height: number, colour: string, more = '') =>
    `<rect x="${n(x)}" y="${n(y)}" width="${n(width)}" height="${n(height)}" fill="${colour}" ${more}/>`

  const awningTop = house.y + house.h * 0.3
  const stripe = (house.w * 1.06) / 9
  const awning = Array.from({ length: 9 }, (_, index) => {
    const x = at(-0.03) + index * stripe
    const colour = index % 2 ? '#fff' : hsl(hue, 74, 60)
    return `<path d="M${n(x)} ${n(awningTop)}h${n(stripe)}v${n(house.h * 0.13)}a${n(stripe / 2)} ${n(stripe / 2)} 0 0 1 ${n(-stripe)} 0z" fill="${colour}"/>`
  }).join('')

  const label = text || 'OPEN'
  const letter = Math.min(house.h * 0.13, (house.w * 0.78) / breadth(label))
  const windowBottom = foot - house.h * 0.12
  return svg(
    size,
    ground(size, [hsl(hue + 180, 62, 88), hsl(hue + 200, 70, 96)], { upright: true }) +
      `<circle cx="${n(w * 0.84)}" cy="${n(h * 0.16)}" r="${n(unit * 0.07)}" fill="#fff" opacity=".7"/>` +
      box(0, foot, w, h - foot, '#DCDDE4') +
      box(0, foot, w, unit * 0.016, '#C6C8D2') +
      box(house.x, house.y, house.w, house.h, hsl(hue, 46, 93), `rx="${n(unit * 0.025)}"`) +
      box(at(0.06), house.y + house.h * 0.07, house.w * 0.88, house.h * 0.19, dark, `rx="${n(unit * 0.02)}"`) +
      `<text x="${n(w / 2)}" y="${n(house.y + house.h * 0.165 + letter * 0.36)}" font-size="${n(letter)}" font-weight="600" fill="#fff" text-anchor="middle" ${font}>${escape(label)}</text>` +
      // The window with the goods, and the door.
      box(
        at(0.07),
        awningTop + house.h * 0.1,
        house.w * 0.54,
        windowBottom - awningTop - house.h * 0.1,
        '#CFEBFA',
        `rx="${n(unit * 0.012)}"`,
      ) +
      `<path d="M${n(at(0.12))} ${n(windowBottom)}L${n(at(0.3))} ${n(awningTop)}h${n(house.w * 0.08)}L${n(at(0.2))} ${n(windowBottom)}z" fill="#fff" opacity=".45"/>` +
      emoji(name, at(0.34), (awningTop + house.h * 0.17 + windowBottom) / 2, house.h * 0.34) +
      box(at(0.05), windowBottom, house.w * 0.58, house.h * 0.035, dark) +
      box(
        at(0.69),
        awningTop + house.h * 0.1,
        house.w * 0.23,
        foot - awningTop - house.h * 0.1,
        dark,
        `rx="${n(unit * 0.012)}"`,
      ) +
      box(at(0.72), awningTop + house.h * 0.2, house.w * 0.17, house.h * 0.27, '#CFEBFA', `rx="${n(unit * 0.01)}"`) +
      `<circle cx="${n(at(0.73))}" cy="${n(foot - house.h * 0.13)}" r="${n(unit * 0.011)}" fill="#FFD35C"/>` +
      awning +
      shadow(at(-0.02), foot + unit * 0.03, unit * 0.16) +
      emoji(pick(neighbours, `${text}${name}`), at(-0.02), foot - unit * 0.055, unit * 0.18) +
      shadow(at(1.02), foot + unit * 0.03, unit * 0.13) +
      emoji('potted-plant', at(1.02), foot - unit * 0.045, unit * 0.15),
  )
}

/** The round sign that stands for a shop in lists. */
export function shopSign({ w, h }: Size, name: string) {
  const size = Math.min(w, h)
  const hue = hueOf(name) ?? 210
  return svg(
    { w: size, h: size },
    ground({ w: size, h: size }, [hsl(hue, 80, 84), hsl(hue + 24, 84, 91)]) +
      `<circle cx="${n(size / 2)}" cy="${n(size / 2)}" r="${n(size * 0.39)}" fill="#fff" opacity=".85"/>` +
      emoji(name, size / 2, size / 2, size * 0.52),
  )
}

export function banner(size: Size, names: string[], text: string, note: string) {
  const { w, h } = size
  const seed = names.join()
  const hue = hueOf(names[0]!) ?? 212
  // On flat banners too, letters stay large enough to read.
  const fit = (high: number, words: string) => Math.min(high, (w * 0.52) / Math.max(4, breadth(words)))
  const letter = fit(Math.max(h * 0.19, 34), text)
  const small = fit(Math.max(letter * 0.52, 22), note)
  const [first, second, third] = [
    names[0]!,
    names[1] ?? 'sparkles',
    names[2] ?? pick(['shopping-bags', 'wrapped-gift', 'party-popper'], seed),
  ]
  const big = Math.min(h * 0.74, w * 0.3)
  const centre = text ? w * 0.8 : w * 0.5
  return svg(
    size,
    ground(size, [hsl(hue, 84, 80), hsl(hue + 22, 88, 91)]) +
      `<circle cx="${n(centre)}" cy="${n(h * 0.52)}" r="${n(big * 0.78)}" fill="#fff" opacity=".28"/>` +
      `<circle cx="${n(centre)}" cy="${n(h * 0.52)}" r="${n(big * 0.56)}" fill="#fff" opacity=".34"/>` +
      `<circle cx="${n(w * (0.04 + chance(seed) * 0.1))}" cy="${n(h * 1.02)}" r="${n(h * 0.3)}" fill="#fff" opacity=".2"/>` +
      emoji(second, centre - big * 0.62, h * 0.25, big * 0.3, { turn: -14 }) +
      emoji(third, centre + big * 0.56, h * 0.76, big * 0.42, { turn: 10 }) +
      emoji(first, centre, h * 0.52, big * 0.86) +
      (text &&
        `<text x="${n(w * 0.06)}" y="${n(h * (note ? 0.47 : 0.56))}" font-size="${n(letter)}" font-weight="700" fill="${hsl(hue, 62, 24)}" ${font}>${escape(text)}</text>`) +
      (note &&
        `<text x="${n(w * 0.06)}" y="${n(h * 0.47 + letter * 0.25 + small * 1.55)}" font-size="${n(small)}" fill="${hsl(hue, 42, 34)}" ${font}>${escape(note)}</text>`),
  )
}
