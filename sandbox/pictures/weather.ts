// Sky, hills and light of scenes.
import { between, chance } from '../core/world'
import { emoji } from './emoji'
import { ground, n, type Size } from './paint'

export type Hour = 'dawn' | 'day' | 'dusk' | 'night'
export interface Stage extends Size {
  seed: string
  hour: Hour
  /** Upright pictures go on below their foot by this much, since players write there. */
  below: number
}

export const light: Record<Hour, { sky: string[]; ridges: string[]; sun: string; cloud: number; water: string[] }> = {
  dawn: {
    sky: ['#86A9E3', '#FFC7A6', '#FFEBC9'],
    ridges: ['#D9A9BC', '#A795C4', '#6F86B0', '#47737F'],
    sun: '#FFF1B8',
    cloud: 0.6,
    water: ['#F6C3AE', '#7FA8CF'],
  },
  day: {
    sky: ['#86C9FB', '#DFF4FF'],
    ridges: ['#B9E0EA', '#93D3BE', '#66BD8F', '#43A06D'],
    sun: '#FFE27A',
    cloud: 0.9,
    water: ['#8FDDF0', '#3FA9DC'],
  },
  dusk: {
    sky: ['#5F62B5', '#EE8E8C', '#FFD59B'],
    ridges: ['#C887A9', '#8C68A6', '#5B4E8B', '#3B3B6C'],
    sun: '#FFE3A1',
    cloud: 0.5,
    water: ['#F2A48F', '#5C5FA8'],
  },
  night: {
    sky: ['#141C46', '#41508F'],
    ridges: ['#3A4987', '#2C3A72', '#212C5B', '#182146'],
    sun: '#FFF6D6',
    cloud: 0.14,
    water: ['#33447F', '#18224C'],
  },
}

export const rect = (x: number, y: number, w: number, h: number, colour: string, more = '') =>
  `<rect x="${n(x)}" y="${n(y)}" width="${n(w)}" height="${n(h)}" fill="${colour}" ${more}/>`

export function clouds({ w, h, seed, hour }: Stage, top: number, height: number) {
  const unit = Math.min(w, h)
  return [0, 1, 2]
    .map((index) => {
      const size = unit * between(0.1, 0.17, `${seed}cloud${index}`)
      const x = w * (index * 0.42 + between(0, 0.2, `${seed}x${index}`) - 0.15)
      const y = h * (top + height * between(0, 1, `${seed}y${index}`))
      const puff = (dx: number, dy: number, r: number) =>
        `<circle cx="${n(x + dx * size)}" cy="${n(y + dy * size)}" r="${n(r * size)}"/>`
      return (
        `<g fill="#fff" opacity="${light[hour].cloud}">${puff(-0.7, 0.1, 0.32)}${puff(-0.2, -0.16, 0.5)}${puff(0.42, -0.02, 0.4)}` +
        `<rect x="${n(x - size)}" y="${n(y + size * 0.04)}" width="${n(size * 1.9)}" height="${n(size * 0.38)}" rx="${n(size * 0.19)}"/></g>`
      )
    })
    .join('')
}

export function sky(stage: Stage, sunHeight: number) {
  const { w, h, seed, hour } = stage
  const unit = Math.min(w, h)
  const x = w * between(0.28, 0.72, `${seed}sun`)
  const y = h * sunHeight
  const stars =
    hour !== 'night'
      ? ''
      : Array.from({ length: 46 }, (_, star) => {
          const bright = 0.5 + 0.5 * Math.sin(star * 1.7)
          return `<circle cx="${n(w * chance(`${seed}${star}a`))}" cy="${n(h * 0.6 * chance(`${seed}${star}b`))}" r="${n(unit * 0.0035 * (1 + (star % 3) / 2))}" fill="#fff" opacity="${(0.35 + bright * 0.55).toFixed(2)}"/>`
        }).join('')
  const round = (size: number, opacity: number) =>
    `<circle cx="${n(x)}" cy="${n(y)}" r="${n(unit * size)}" fill="${light[hour].sun}" opacity="${opacity}"/>`
  return (
    ground(stage, light[hour].sky, { id: 'sky', upright: true }) +
    stars +
    round(0.19, 0.22) +
    round(0.13, 0.35) +
    round(0.082, 1)
  )
}

/** A hilly line across the picture, filled down to its foot. `sharp` makes peaks out of hills. */
export function ridge(
  { w, h, seed, below }: Stage,
  at: number,
  height: number,
  colour: string,
  { sharp = false, id = '' } = {},
) {
  const points: string[] = []
  const waves = [1.1, 2.3, 4.7].map((often, index) => ({
    often,
    from: chance(`${seed}${id}${index}`) * 9,
    part: 1 / (index * 1.1 + 1),
  }))
  for (let step = 0; step <= 60; step += 1) {
    const place = step / 60
    const sum = waves.reduce((total, { often, from, part }) => {
      if (!sharp) return total + part * Math.sin(place * often * 3.4 + from)
      return total + part ** 1.6 * (1 - 4 * Math.abs(((place * often * 0.9 + from) % 1) - 0.5))
    }, 0)
    points.push(`${n((w * step) / 60)} ${n(h * (at - (height * sum) / 2))}`)
  }
  return `<path d="M${points.join('L')}V${n(h + below)}H0z" fill="${colour}"/>`
}

export const mist = ({ w, h }: Stage, at: number) =>
  `<defs><linearGradient id="mist${at * 100}" x2="0" y2="1"><stop stop-color="#fff" stop-opacity="0"/><stop offset=".6" stop-color="#fff" stop-opacity=".36"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>` +
  rect(0, h * at, w, h * 0.2, `url(#mist${at * 100})`)

/** Things in a row at the foot of a place. */
export function row({ w, h, seed }: Stage, names: string[], at: number, size: number) {
  const unit = Math.min(w, h)
  return Array.from({ length: 7 }, (_, index) => {
    const x = w * ((((index + between(-0.25, 0.25, `${seed}${at}${index}`)) / 6 + 2.1) % 1.2) - 0.1)
    const scale = unit * size * between(0.75, 1.2, `${seed}s${at}${index}`)
    return emoji(names[index % names.length]!, x, h * at - scale * 0.42, scale)
  }).join('')
}
