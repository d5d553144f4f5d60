// Places under the open sky.
import { between, chance } from '../core/world'
import { emoji } from './emoji'
import { n } from './paint'
import { clouds, light, mist, rect, ridge, row, sky, type Stage } from './weather'

export function mountains(stage: Stage) {
  const { ridges } = light[stage.hour]
  return sky(stage, .36) + clouds(stage, .08, .2)
    + ridge(stage, .5, .2, ridges[0]!, { sharp: true, speed: .006, id: 'a' }) + mist(stage, .46)
    + ridge(stage, .6, .17, ridges[1]!, { sharp: true, speed: .012, id: 'b' }) + mist(stage, .58)
    + ridge(stage, .7, .1, ridges[2]!, { speed: .02, id: 'c' })
    + row(stage, ['evergreen-tree'], .78, .1, .02) + ridge(stage, .8, .035, ridges[3]!, { speed: .02, id: 'd' })
}

export function sea(stage: Stage) {
  const { w, h, t, hour, seed } = stage
  const horizon = h * .48
  const waves = Array.from({ length: 13 }, (_, index) => {
    const y = horizon + (h * .28) * (index / 12) ** 1.5 + 3
    const length = w * (.05 + .1 * index / 12)
    const x = (w * chance(`${seed}w${index}`) + Math.sin(t * 1.1 + index) * w * .03 + w) % w
    return `<path d="M${n(x)} ${n(y)}q${n(length / 4)} ${n(-h * .006)} ${n(length / 2)} 0t${n(length / 2)} 0" fill="none" stroke="#fff" stroke-width="${n(1 + h * .004 * index / 12)}" stroke-linecap="round" opacity=".55"/>`
  }).join('')
  const tide = Math.sin(t * .9) * .012
  return sky(stage, .3) + clouds(stage, .07, .2) + ridge(stage, .475, .07, light[hour].ridges[0]!, { id: 'island', speed: .003 })
    + `<defs><linearGradient id="water" x2="0" y2="1"><stop stop-color="${light[hour].water[0]}"/><stop offset="1" stop-color="${light[hour].water[1]}"/></linearGradient></defs>`
    + rect(0, horizon, w, h - horizon, 'url(#water)') + waves
    + ridge(stage, .768 + tide, .02, '#ffffffb0', { id: 'sand' }) + ridge(stage, .785 + tide * .7, .02, hour === 'night' ? '#8C8399' : '#F8DFB4', { id: 'sand' })
}

function towers({ w, h, t, seed, hour }: Stage, foot: number, tall: number, colour: string, lit: boolean, speed: number) {
  const windows = hour === 'night' || hour === 'dusk' ? '#FFDF8F' : '#FFFFFF'
  let x = -w * .1 - t * speed * w
  let drawn = ''
  for (let index = 0; x < w * 1.05; index += 1) {
    const width = w * between(.08, .14, `${seed}${tall}w${index}`)
    const height = h * tall * between(.45, 1, `${seed}${tall}h${index}`)
    const top = h * foot - height
    drawn += rect(x, top, width * .94, height + 2, colour, `rx="${n(width * .06)}"`)
    if (chance(`${seed}top${index}${tall}`) < .3) drawn += rect(x + width * .42, top - height * .14, width * .1, height * .16, colour)
    if (lit) {
      const step = width * .22
      for (let row = 0; row < Math.min(11, height / step / 1.3 - 1); row += 1) {
        for (let column = 0; column < 3; column += 1) {
          if (chance(`${seed}${index}${row}${column}`) < .62) {
            drawn += rect(x + width * .14 + column * step * 1.1, top + step * (row * 1.3 + .7), step * .6, step * .74, windows, 'opacity=".62"')
          }
        }
      }
    }
    x += width
  }
  return drawn
}

export function city(stage: Stage) {
  const { w, h, t, hour, seed, below } = stage
  const unit = Math.min(w, h)
  const { ridges } = light[hour]
  const needle = w * between(.3, .7, `${seed}needle`) - t * w * .004
  const ride = (name: string, speed: number, at: number, from: number) =>
    emoji(name, w * (1.15 - (from + t * speed) % 1.35), h * at, unit * .13)
  return sky(stage, .26) + clouds(stage, .06, .2) + towers(stage, .66, .34, ridges[0]!, false, .003)
    + `<path d="M${n(needle - unit * .045)} ${n(h * .7)}L${n(needle - unit * .03)} ${n(h * .26)}L${n(needle)} ${n(h * .14)}L${n(needle + unit * .03)} ${n(h * .26)}L${n(needle + unit * .045)} ${n(h * .7)}z" fill="${ridges[1]}"/>`
    + towers(stage, .72, .26, ridges[2]!, true, .008) + row(stage, ['deciduous-tree'], .75, .1, .012)
    + rect(0, h * .74, w, h * .26 + below, hour === 'night' ? '#3A4263' : '#AEB6C6') + rect(0, h * .74, w, h * .012, '#fff', 'opacity=".5"')
    + Array.from({ length: 7 }, (_, dash) => rect(w * (dash / 6 - (t * .03) % .166), h * .845, w * .07, h * .006, '#fff', 'opacity=".7"')).join('')
    + ride('bus', .07, .79, .1 + chance(seed) * .3) + ride('taxi', .1, .8, .75)
}

export function park(stage: Stage) {
  const { ridges } = light[stage.hour]
  return sky(stage, .22) + clouds(stage, .07, .22) + ridge(stage, .56, .1, ridges[1]!, { id: 'a', speed: .006 })
    + row(stage, ['deciduous-tree', 'evergreen-tree', 'deciduous-tree'], .63, .17, .008)
    + ridge(stage, .64, .05, ridges[2]!, { id: 'b', speed: .012 }) + row(stage, ['tulip', 'blossom', 'sunflower', 'herb'], .74, .06, .018)
    + ridge(stage, .76, .025, ridges[3]!, { id: 'c', speed: .02 })
}
