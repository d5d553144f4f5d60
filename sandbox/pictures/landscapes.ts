// Places under the open sky.
import { between, chance } from '../core/world'
import { emoji } from './emoji'
import { n } from './paint'
import { clouds, light, mist, rect, ridge, row, sky, type Stage } from './weather'

export function mountains(stage: Stage) {
  const { ridges } = light[stage.hour]
  return (
    sky(stage, 0.36) +
    clouds(stage, 0.08, 0.2) +
    ridge(stage, 0.5, 0.2, ridges[0]!, { sharp: true, id: 'a' }) +
    mist(stage, 0.46) +
    ridge(stage, 0.6, 0.17, ridges[1]!, { sharp: true, id: 'b' }) +
    mist(stage, 0.58) +
    ridge(stage, 0.7, 0.1, ridges[2]!, { id: 'c' }) +
    row(stage, ['evergreen-tree'], 0.78, 0.1) +
    ridge(stage, 0.8, 0.035, ridges[3]!, { id: 'd' })
  )
}

export function sea(stage: Stage) {
  const { w, h, hour, seed } = stage
  const horizon = h * 0.48
  const waves = Array.from({ length: 13 }, (_, index) => {
    const y = horizon + h * 0.28 * (index / 12) ** 1.5 + 3
    const length = w * (0.05 + (0.1 * index) / 12)
    const x = (w * chance(`${seed}w${index}`) + Math.sin(index) * w * 0.03 + w) % w
    return `<path d="M${n(x)} ${n(y)}q${n(length / 4)} ${n(-h * 0.006)} ${n(length / 2)} 0t${n(length / 2)} 0" fill="none" stroke="#fff" stroke-width="${n(1 + (h * 0.004 * index) / 12)}" stroke-linecap="round" opacity=".55"/>`
  }).join('')
  return (
    sky(stage, 0.3) +
    clouds(stage, 0.07, 0.2) +
    ridge(stage, 0.475, 0.07, light[hour].ridges[0]!, { id: 'island' }) +
    `<defs><linearGradient id="water" x2="0" y2="1"><stop stop-color="${light[hour].water[0]}"/><stop offset="1" stop-color="${light[hour].water[1]}"/></linearGradient></defs>` +
    rect(0, horizon, w, h - horizon, 'url(#water)') +
    waves +
    ridge(stage, 0.768, 0.02, '#ffffffb0', { id: 'sand' }) +
    ridge(stage, 0.785, 0.02, hour === 'night' ? '#8C8399' : '#F8DFB4', { id: 'sand' })
  )
}

function towers({ w, h, seed, hour }: Stage, foot: number, tall: number, colour: string, lit: boolean) {
  const windows = hour === 'night' || hour === 'dusk' ? '#FFDF8F' : '#FFFFFF'
  let x = -w * 0.1
  let drawn = ''
  for (let index = 0; x < w * 1.05; index += 1) {
    const width = w * between(0.08, 0.14, `${seed}${tall}w${index}`)
    const height = h * tall * between(0.45, 1, `${seed}${tall}h${index}`)
    const top = h * foot - height
    drawn += rect(x, top, width * 0.94, height + 2, colour, `rx="${n(width * 0.06)}"`)
    if (chance(`${seed}top${index}${tall}`) < 0.3)
      drawn += rect(x + width * 0.42, top - height * 0.14, width * 0.1, height * 0.16, colour)
    if (lit) {
      const step = width * 0.22
      for (let row = 0; row < Math.min(11, height / step / 1.3 - 1); row += 1) {
        for (let column = 0; column < 3; column += 1) {
          if (chance(`${seed}${index}${row}${column}`) < 0.62) {
            drawn += rect(
              x + width * 0.14 + column * step * 1.1,
              top + step * (row * 1.3 + 0.7),
              step * 0.6,
              step * 0.74,
              windows,
              'opacity=".62"',
            )
          }
        }
      }
    }
    x += width
  }
  return drawn
}

export function city(stage: Stage) {
  const { w, h, hour, seed, below } = stage
  const unit = Math.min(w, h)
  const { ridges } = light[hour]
  const needle = w * between(0.3, 0.7, `${seed}needle`)
  const ride = (name: string, at: number, from: number) => emoji(name, w * (1.15 - from), h * at, unit * 0.13)
  return (
    sky(stage, 0.26) +
    clouds(stage, 0.06, 0.2) +
    towers(stage, 0.66, 0.34, ridges[0]!, false) +
    `<path d="M${n(needle - unit * 0.045)} ${n(h * 0.7)}L${n(needle - unit * 0.03)} ${n(h * 0.26)}L${n(needle)} ${n(h * 0.14)}L${n(needle + unit * 0.03)} ${n(h * 0.26)}L${n(needle + unit * 0.045)} ${n(h * 0.7)}z" fill="${ridges[1]}"/>` +
    towers(stage, 0.72, 0.26, ridges[2]!, true) +
    row(stage, ['deciduous-tree'], 0.75, 0.1) +
    rect(0, h * 0.74, w, h * 0.26 + below, hour === 'night' ? '#3A4263' : '#AEB6C6') +
    rect(0, h * 0.74, w, h * 0.012, '#fff', 'opacity=".5"') +
    Array.from({ length: 7 }, (_, dash) =>
      rect((w * dash) / 6, h * 0.845, w * 0.07, h * 0.006, '#fff', 'opacity=".7"'),
    ).join('') +
    ride('bus', 0.79, 0.1 + chance(seed) * 0.3) +
    ride('taxi', 0.8, 0.75)
  )
}

export function park(stage: Stage) {
  const { ridges } = light[stage.hour]
  return (
    sky(stage, 0.22) +
    clouds(stage, 0.07, 0.22) +
    ridge(stage, 0.56, 0.1, ridges[1]!, { id: 'a' }) +
    row(stage, ['deciduous-tree', 'evergreen-tree', 'deciduous-tree'], 0.63, 0.17) +
    ridge(stage, 0.64, 0.05, ridges[2]!, { id: 'b' }) +
    row(stage, ['tulip', 'blossom', 'sunflower', 'herb'], 0.74, 0.06) +
    ridge(stage, 0.76, 0.025, ridges[3]!, { id: 'c' })
  )
}
