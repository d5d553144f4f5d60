// Places with a roof, and the table seen from above.
import { chance, pick } from '../core/world'
import { emoji } from './emoji'
import { ground, n } from './paint'
import { clouds, light, rect, type Stage } from './weather'

const walls = [
  ['#FBE6D4', '#FFF4EA'],
  ['#DDE9F8', '#F1F7FF'],
  ['#E3F1E4', '#F4FBF3'],
  ['#EEE5F8', '#FAF6FF'],
  ['#FBE4E8', '#FFF5F6'],
  ['#FCF0CF', '#FFFAEC'],
]

/** A window with the weather of the hour behind it. */
function window({ h, hour, below }: Stage, x: number, y: number, size: number) {
  const [width, height] = [size, size * 1.16]
  const pane = `<g transform="translate(${n(x)} ${n(y)})">`
  return (
    `${pane}${rect(-size * 0.05, -size * 0.05, width * 1.1, height + size * 0.1, '#fff', `rx="${n(size * 0.05)}"`)}` +
    `<defs><clipPath id="pane"><rect width="${n(width)}" height="${n(height)}"/></clipPath></defs><g clip-path="url(#pane)">` +
    ground({ w: width, h: height }, light[hour].sky, { id: 'outside', upright: true }) +
    `<circle cx="${n(width * 0.7)}" cy="${n(height * 0.3)}" r="${n(size * 0.12)}" fill="${light[hour].sun}"/>` +
    `${clouds({ w: width, h: height, seed: 'pane', hour, below: 0 }, 0.2, 0.3)}</g>` +
    `${rect(width / 2 - size * 0.02, 0, size * 0.04, height, '#fff')}${rect(0, height * 0.48, width, size * 0.04, '#fff')}</g>` +
    // Light that falls into the room.
    (hour === 'night'
      ? ''
      : `<path d="M${n(x)} ${n(y + height)}h${n(width)}L${n(x + width * 1.5)} ${n(h + below)}h${n(-width * 1.3)}z" fill="#fff" opacity=".16"/>`)
  )
}

function lamp({ w, h }: Stage, x: number) {
  const unit = Math.min(w, h)
  return (
    `<g transform="translate(${n(w * x)} 0)">${rect(-unit * 0.004, 0, unit * 0.008, h * 0.16, '#8A7F78')}` +
    `<path d="M${n(-unit * 0.1)} ${n(h * 0.16 + unit * 0.08)}a${n(unit * 0.1)} ${n(unit * 0.1)} 0 0 1 ${n(unit * 0.2)} 0z" fill="#F2A65A"/>` +
    `<circle cy="${n(h * 0.16 + unit * 0.08)}" r="${n(unit * 0.028)}" fill="#FFF3C4"/><circle cy="${n(h * 0.16 + unit * 0.08)}" r="${n(unit * 0.22)}" fill="#FFF3C4" opacity=".22"/></g>`
  )
}

const wall = (stage: Stage) =>
  ground(stage, walls[Math.floor(chance(`${stage.seed}wall`) * walls.length)]!, { id: 'wall', upright: true })

export function table(stage: Stage) {
  const { w, h, below } = stage
  const unit = Math.min(w, h)
  return (
    wall(stage) +
    window(stage, w * 0.1, h * 0.1, unit * 0.36) +
    lamp(stage, 0.72) +
    rect(0, h * 0.64, w, h * 0.36 + below, '#E2B583') +
    rect(0, h * 0.64, w, h * 0.018, '#F3D3AC') +
    [0.74, 0.85, 0.95].map((line) => rect(0, h * line, w, h * 0.004, '#C99560', 'opacity=".4"')).join('')
  )
}

export function room(stage: Stage) {
  const { w, h, below } = stage
  const unit = Math.min(w, h)
  const shelf = h * 0.32
  return (
    wall(stage) +
    window(stage, w * 0.56, h * 0.12, unit * 0.34) +
    rect(w * 0.07, shelf, w * 0.38, unit * 0.02, '#D9A871', `rx="${n(unit * 0.01)}"`) +
    emoji('books', w * 0.16, shelf - unit * 0.055, unit * 0.13) +
    emoji('potted-plant', w * 0.34, shelf - unit * 0.065, unit * 0.14) +
    rect(0, h * 0.72, w, h * 0.28 + below, '#E8C8A0') +
    rect(0, h * 0.71, w, h * 0.014, '#fff', 'opacity=".7"') +
    `<ellipse cx="${n(w / 2)}" cy="${n(h * 0.86)}" rx="${n(w * 0.42)}" ry="${n(h * 0.08)}" fill="#fff" opacity=".5"/>` +
    `<ellipse cx="${n(w / 2)}" cy="${n(h * 0.86)}" rx="${n(w * 0.36)}" ry="${n(h * 0.064)}" fill="#F4B9A7" opacity=".45"/>`
  )
}

/** A stall in an alley in the evening. */
export function stall(stage: Stage) {
  const { w, h, seed, below } = stage
  const unit = Math.min(w, h)
  const [wall, shade] = pick(
    [
      ['#4A4470', '#37325C'],
      ['#6B4A5E', '#523648'],
      ['#38576B', '#294253'],
    ] as const,
    `${seed}wall`,
  )
  const panes = Array.from({ length: 8 }, (_, index) =>
    rect(
      w * (0.05 + (index % 4) * 0.25),
      h * (0.25 + Math.floor(index / 4) * 0.19),
      w * 0.15,
      h * 0.12,
      chance(`${seed}pane${index}`) < 0.55 ? '#FFD98A' : shade,
      `rx="${n(unit * 0.012)}" opacity=".8"`,
    ),
  ).join('')
  const lanterns = [0, 1, 2, 3, 4]
    .map((index) => {
      const x = w * (0.08 + index * 0.21)
      const y = h * (0.185 + 0.035 * Math.sin(((index + 0.5) / 5) * Math.PI))
      return (
        `<circle cx="${n(x)}" cy="${n(y + unit * 0.05)}" r="${n(unit * 0.11)}" fill="#FFB45C" opacity=".2"/>` +
        emoji('red-paper-lantern', x, y + unit * 0.05, unit * 0.13, { turn: Math.sin(index) * 5 })
      )
    })
    .join('')
  const stripes = Array.from({ length: 10 }, (_, index) => {
    const width = w / 10
    return `<path d="M${n(index * width)} 0h${n(width)}v${n(h * 0.1)}a${n(width / 2)} ${n(width / 2)} 0 0 1 ${n(-width)} 0z" fill="${index % 2 ? '#FFF4E4' : '#E8584F'}"/>`
  }).join('')
  return (
    ground(stage, [shade, wall], { id: 'wall', upright: true }) +
    panes +
    `<path d="M0 ${n(h * 0.17)}Q${n(w / 2)} ${n(h * 0.25)} ${n(w)} ${n(h * 0.17)}" fill="none" stroke="#2A2540" stroke-width="${n(unit * 0.006)}"/>` +
    lanterns +
    stripes +
    rect(0, h * 0.7, w, h * 0.3 + below, '#A8683F') +
    rect(0, h * 0.7, w, h * 0.02, '#D08F5E') +
    Array.from({ length: 6 }, (_, board) =>
      rect((w * board) / 6, h * 0.72, unit * 0.005, h * 0.28 + below, '#8A5230'),
    ).join('')
  )
}

/** A table cloth from above. */
export function cloth(stage: Stage) {
  const { w, h, seed } = stage
  const unit = Math.min(w, h)
  const [light, deep] = pick(
    [
      ['#FDF1E3', '#F6D2AE'],
      ['#E9F3FC', '#BFDCF5'],
      ['#EAF6EC', '#BFE3C8'],
      ['#FDEBEE', '#F7C6CF'],
      ['#F2ECFB', '#D6C6F2'],
    ] as const,
    `${seed}cloth`,
  )
  const step = unit / 8
  const bands = (length: number, upright: boolean) =>
    Array.from({ length: Math.ceil(length / step / 2) }, (_, index) =>
      upright
        ? rect(index * step * 2, 0, step, h, deep, 'opacity=".38"')
        : rect(0, index * step * 2, w, step, deep, 'opacity=".38"'),
    ).join('')
  return (
    rect(0, 0, w, h, light) +
    bands(w, true) +
    bands(h, false) +
    `<circle cx="${n(w / 2)}" cy="${n(h * 0.5 + unit * 0.02)}" r="${n(unit * 0.37)}" fill="#1B2340" opacity=".1"/>` +
    `<circle cx="${n(w / 2)}" cy="${n(h * 0.5)}" r="${n(unit * 0.37)}" fill="#fff"/><circle cx="${n(w / 2)}" cy="${n(h * 0.5)}" r="${n(unit * 0.29)}" fill="${light}" opacity=".7"/>`
  )
}
