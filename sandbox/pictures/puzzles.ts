// What the captcha shows: a scene with a hole and the piece that was cut out of it, or a scene with words to tap.
import { between, chance, pick } from '../core/world'
import { n, svg, type Size } from './paint'
import { scene } from './scenes'

export interface Point {
  x: number
  y: number
}

/** Answers are given in a frame of 310 × 155; the pictures are twice as sharp. */
const sharp = 2
const size: Size = { w: 310 * sharp, h: 155 * sharp }

const scenes = [
  'sunrise-over-mountains',
  'cityscape-at-dusk',
  'beach-with-umbrella',
  'steaming-bowl',
  'dog-face',
  'night-with-stars',
  'shortcake',
  'camping',
  'sunset',
  'water-wave',
  'kite',
  'duck',
]

/** Knobs at the top and at the right, a dent at the left. */
const piece = 'M0 20H27a12 12 0 1 1 20 0H74V47a12 12 0 1 1 0 20V94H0V67a12 12 0 1 0 0-20z'
const pieceSize = 94

export function jigsaw(seed: string) {
  const background = scene(size, pick(scenes, seed))
  // Never so near the left edge that the piece covers the hole from the start.
  const x = Math.round(between(80, 250, `${seed}x`))
  const y = between(12, size.h - pieceSize - 12, `${seed}y`)
  const cut = (look: string) => `<path d="${piece}" transform="translate(${x * sharp} ${n(y)})" ${look}/>`
  return {
    x,
    hole: svg(
      size,
      background + cut('fill="#101828" fill-opacity=".5" stroke="#fff" stroke-opacity=".85" stroke-width="3"'),
    ),
    piece: svg(
      size,
      `<defs><clipPath id="piece">${cut('')}</clipPath></defs><g clip-path="url(#piece)">${background}` +
        `${cut('fill="#fff" fill-opacity=".14" stroke="#fff" stroke-width="6"')}</g>`,
    ),
    /** The part of the picture that holds the piece, as high as the picture: it only has to move sideways. */
    strip: { left: x * sharp, right: x * sharp + pieceSize },
  }
}

/** Words as strokes within 100 × 100, so that drawing them takes no font. */
const words: Record<string, string> = {
  山: 'M50 10V84M14 36V84H86V36',
  日: 'M24 12H76V88H24zM24 50H76',
  田: 'M14 16H86V84H14zM14 50H86M50 16V84',
  木: 'M12 34H88M50 8V92M50 34Q38 64 12 80M50 34Q62 64 88 80',
  大: 'M12 36H88M50 8V36Q46 70 12 90M50 36Q56 70 88 90',
  王: 'M16 16H84M22 50H78M12 86H88M50 16V86',
  中: 'M14 28H86V64H14zM50 8V94',
  上: 'M46 10V86M46 42H82M10 86H90',
  人: 'M50 10Q48 64 12 90M50 34Q58 70 90 90',
  门: 'M22 26V92M30 8L40 20M50 16H84V84Q84 92 68 90',
}

export function wordPicture(seed: string) {
  const shown = Object.keys(words)
    .sort((one, other) => chance(seed + one) - chance(seed + other))
    .slice(0, 5)
    .map((word, index) => ({
      word,
      x: Math.round(36 + index * 52 + between(-8, 8, `${seed}x${index}`)),
      y: Math.round(between(32, 123, `${seed}y${index}`)),
    }))
  const drawn = shown.map(({ word, x, y }) => {
    const place = `translate(${x * sharp} ${y * sharp}) rotate(${n(between(-25, 25, seed + word))}) scale(.62) translate(-50 -50)`
    const strokes = (colour: string, width: number) =>
      `<path d="${words[word]}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
    return `<g transform="${place}">${strokes('#fff', 24)}${strokes('#1F3A6E', 12)}</g>`
  })
  const asked = shown.sort((one, other) => chance(one.word + seed) - chance(other.word + seed)).slice(0, 3)
  return {
    wordList: asked.map(({ word }) => word),
    points: asked.map(({ x, y }): Point => ({ x, y })),
    picture: svg(size, scene(size, pick(scenes, seed)) + drawn.join('')),
  }
}
