// Round avatars.
import { pick } from '../core/world'
import { emoji, kindOf } from './emoji'
import { hsl, n, svg, type Size } from './paint'

export function face({ w, h }: Size, name: string) {
  const size = Math.min(w, h)
  const hue = pick([28, 205, 215, 150, 265, 340, 45, 180], name)
  // People's heads stand on the lower rim, animals look out of the middle.
  const person = kindOf(name) === 'People & Body'
  return svg(
    { w: size, h: size },
    `<defs><clipPath id="round"><circle cx="${n(size / 2)}" cy="${n(size / 2)}" r="${n(size / 2)}"/></clipPath>` +
      `<linearGradient id="ground" x2=".4" y2="1"><stop stop-color="${hsl(hue, 76, 88)}"/><stop offset="1" stop-color="${hsl(hue, 82, 95)}"/></linearGradient></defs>` +
      `<g clip-path="url(#round)"><rect width="${size}" height="${size}" fill="url(#ground)"/>` +
      `${emoji(name, size / 2, size * (person ? 0.58 : 0.51), size * (person ? 0.84 : 0.68))}</g>`,
  )
}
