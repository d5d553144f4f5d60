// The pictures of things, animals and faces that every drawing is made of.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { pick } from '../core/world'
import { n, svg } from './paint'

interface IconSet {
  icons: Record<string, { body: string }>
}

const require = createRequire(import.meta.url)
const read = <Content>(file: string) =>
  JSON.parse(readFileSync(require.resolve(`@iconify-json/${file}`), 'utf8')) as Content

const { icons } = read<IconSet>('fluent-emoji-flat/icons.json')
const { categories } = read<{ categories: Record<string, string[]> }>('fluent-emoji-flat/metadata.json')
const kinds = new Map(Object.entries(categories).flatMap(([kind, names]) => names.map((name) => [name, kind] as const)))

export const isEmoji = (name: string) => name in icons
/** "Food & Drink", "Animals & Nature" … */
export const kindOf = (name: string) => kinds.get(name) ?? 'Objects'

const pleasant = ['Food & Drink', 'Animals & Nature', 'Activities', 'Travel & Places'].flatMap((kind) =>
  categories[kind]!.filter(isEmoji),
)
/** Something nice for a name that nobody knows, always the same. */
export const anyEmoji = (seed: string) => pick(pleasant, seed)

/** The first emoji that a text names, words at its end left out one by one: "red-apple-box" gives "red-apple". */
export function emojiIn(text: string) {
  const words = text
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter(Boolean)
  for (let from = 0; from < words.length; from += 1) {
    for (let to = words.length; to > from; to -= 1) {
      const name = words.slice(from, to).join('-')
      if (isEmoji(name)) return name
    }
  }
  return undefined
}

type Hsl = [hue: number, saturation: number, lightness: number]

function toHsl(hex: string): Hsl {
  const full = hex.length === 4 ? [...hex.slice(1)].map((digit) => digit + digit).join('') : hex.slice(1)
  const [r, g, b] = [0, 2, 4].map((at) => parseInt(full.slice(at, at + 2), 16) / 255) as Hsl
  const max = Math.max(r, g, b)
  const spread = max - Math.min(r, g, b)
  const light = max - spread / 2
  if (!spread) return [0, 0, light * 100]
  const sixth = max === r ? (g - b) / spread : max === g ? 2 + (b - r) / spread : 4 + (r - g) / spread
  return [(sixth * 60 + 360) % 360, (spread / (1 - Math.abs(2 * light - 1))) * 100, light * 100]
}

const coloursOf = (body: string) => [...body.matchAll(/fill="(#[0-9a-f]+)"/gi)].map(([, hex]) => toHsl(hex!))
const isGrey = ([, saturation, lightness]: Hsl) => saturation < 22 || lightness < 14 || lightness > 96
/** The colour that a thing is remembered by: an apple is red, not green like its leaf. */
function mainColour(body: string) {
  const colours = coloursOf(body).filter((colour) => !isGrey(colour))
  return colours.find(([hue]) => hue < 75 || hue > 170) ?? colours[0]
}
const distance = (one: number, other: number) => Math.min(Math.abs(one - other), 360 - Math.abs(one - other))

/** Colours that goods come in: hue, saturation, and how much of the lightness stays (above 1 it grows paler). */
const dyes: Record<string, Hsl> = {
  red: [354, 84, 1],
  orange: [24, 92, 1],
  yellow: [44, 95, 1.05],
  green: [140, 52, 0.9],
  mint: [164, 48, 1.25],
  blue: [210, 82, 1],
  haze: [208, 34, 1.1],
  navy: [222, 52, 0.6],
  purple: [264, 58, 1.05],
  pink: [340, 80, 1.3],
  brown: [22, 42, 0.72],
  sand: [36, 42, 1.35],
  grey: [220, 8, 1.05],
  black: [230, 10, 0.42],
  white: [220, 20, 1.9],
}

/** Nothing for grey things. */
export function hueOf(name: string, dye = '') {
  const dyeColour = dyes[dye]
  if (dyeColour) return isGrey(dyeColour) ? undefined : dyeColour[0]
  return mainColour(icons[name]?.body ?? '')?.[0]
}

function dyed(body: string, dye: Hsl) {
  const main = mainColour(body)
  return body.replace(/fill="(#[0-9a-f]+)"/gi, (whole, hex: string) => {
    const colour = toHsl(hex)
    const belongs = main ? !isGrey(colour) && distance(colour[0], main[0]) < 40 : colour[2] > 14
    if (!belongs) return whole
    const light = dye[2] > 1 ? 100 - (100 - colour[2]) / dye[2] ** 1.6 : colour[2] * dye[2]
    return `fill="hsl(${dye[0]} ${dye[1]}% ${light.toFixed(0)}%)"`
  })
}

interface Look {
  turn?: number
  flip?: boolean
  dye?: string
  opacity?: number
}

/** An emoji with its middle at a point. */
export function emoji(name: string, x: number, y: number, size: number, { turn = 0, flip, dye, opacity }: Look = {}) {
  const body = icons[name]?.body ?? icons['wrapped-gift']!.body
  const scale = size / 32
  const steps = [
    `translate(${n(x)} ${n(y)})`,
    turn && `rotate(${n(turn)})`,
    `scale(${flip ? -scale.toFixed(3) : scale.toFixed(3)} ${scale.toFixed(3)})`,
    'translate(-16 -16)',
  ]
  const colour = dye && dyes[dye]
  return `<g transform="${steps.filter(Boolean).join(' ')}"${opacity ? ` opacity="${opacity}"` : ''}>${colour ? dyed(body, colour) : body}</g>`
}

export const isDye = (name: string | undefined) => name !== undefined && name in dyes

/** The faces that chats of the mall send, ten in a row. */
export function emojiSheet() {
  const known = categories['Smileys & Emotion']!.filter((name) => isEmoji(name) && /face|cat|monkey|heart$/.test(name))
  const isKind = (name: string) => /smil|grin|beam|joy|kiss|hug|wink|relie|hearts/.test(name) && !/cat|horns/.test(name)
  const faces = [...known.filter(isKind), ...known.filter((name) => !isKind(name))].slice(0, 95)
  return svg(
    { w: 640, h: 640 },
    faces.map((name, at) => emoji(name, (at % 10) * 64 + 32, Math.floor(at / 10) * 64 + 32, 56)).join(''),
  )
}
