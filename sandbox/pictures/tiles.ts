// The square pictures of shortcuts: a thing on a pale ground.
import { emoji, hueOf } from './emoji'
import { hsl, svg, type Size } from './paint'

export function tile({ w }: Size, name: string, hue = hueOf(name) ?? 210) {
  return svg(
    { w, h: w },
    `<rect width="${w}" height="${w}" fill="${hsl(hue, 78, 95)}"/>${emoji(name, w / 2, w / 2, w * 0.654)}`,
  )
}
