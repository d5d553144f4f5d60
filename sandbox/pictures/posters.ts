// Backgrounds of posters: a scene with a call in large letters above it.
import { breadth, escape, font, hsl, n, type Size } from './paint'
import { scene } from './scenes'

export function poster(size: Size, name: string, text: string, note: string) {
  const { w, h } = size
  const letter = Math.min(w * 0.13, (w * 0.84) / Math.max(1, breadth(text)))
  const line = (y: number, high: number, weight: number, words: string) =>
    `<text x="${n(w / 2)}" y="${n(y)}" font-size="${n(high)}" font-weight="${weight}" text-anchor="middle" fill="${hsl(212, 72, 24)}"` +
    ` stroke="#fff" stroke-width="${n(high * 0.22)}" stroke-linejoin="round" paint-order="stroke" ${font}>${escape(words)}</text>`
  const call =
    line(h * 0.12 + letter * 0.5, letter, 800, text) + line(h * 0.12 + letter * 1.5, letter * 0.46, 500, note)
  return scene(size, name).replace(/<\/svg>$/, `${call}</svg>`)
}
