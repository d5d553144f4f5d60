// Pictures as people take them: a thing or a person where it belongs, with some company.
import { chance, pick } from '../core/world'
import { emoji, kindOf } from './emoji'
import { n, shadow, svg, type Size } from './paint'
import { places, type PlaceName } from './places'
import type { Hour, Stage } from './weather'

interface Scene {
  place: PlaceName
  hour?: Hour
  /** The thing in the middle comes first. What flies is put into the sky. */
  things: string
}

const known: Record<string, Scene> = {
  'sunrise-over-mountains': { place: 'mountains', hour: 'dawn', things: 'woman-walking tent backpack bird' },
  'hiking-boot': { place: 'mountains', hour: 'day', things: 'hiking-boot backpack camera bird' },
  camping: { place: 'mountains', hour: 'night', things: 'tent fire guitar' },
  mountain: { place: 'mountains', hour: 'day', things: 'man-walking dog bird' },
  'beach-with-umbrella': { place: 'sea', hour: 'day', things: 'umbrella-on-ground coconut thong-sandal bird' },
  sunset: { place: 'sea', hour: 'dusk', things: 'sailboat spiral-shell bird' },
  'water-wave': { place: 'sea', hour: 'day', things: 'woman-surfing coconut bird' },
  'cityscape-at-dusk': { place: 'city', hour: 'dusk', things: 'person-biking' },
  'night-with-stars': { place: 'city', hour: 'night', things: 'woman-walking black-cat' },
  cityscape: { place: 'city', hour: 'day', things: 'man-running dog' },
  bicycle: { place: 'city', hour: 'dawn', things: 'person-biking bird' },
  'running-shoe': { place: 'park', hour: 'dawn', things: 'woman-running dog butterfly' },
  'steaming-bowl': { place: 'stall', things: 'steaming-bowl chopsticks hot-pepper' },
  shortcake: { place: 'table', hour: 'day', things: 'shortcake strawberry hot-beverage' },
  'potted-plant': { place: 'room', hour: 'day', things: 'potted-plant cactus tulip' },
  books: { place: 'room', hour: 'dusk', things: 'books hot-beverage cat' },
  'dog-face': { place: 'park', hour: 'day', things: 'dog bone tennis butterfly' },
  'cat-face': { place: 'room', hour: 'day', things: 'cat yarn fish' },
  kite: { place: 'park', hour: 'day', things: 'playground-slide dog kite' },
  bouquet: { place: 'room', hour: 'dawn', things: 'bouquet sunflower scissors' },
  rose: { place: 'room', hour: 'day', things: 'rose candle love-letter' },
  wood: { place: 'room', hour: 'day', things: 'wood carpentry-saw hammer' },
  train: { place: 'city', hour: 'night', things: 'train umbrella' },
  'ferris-wheel': { place: 'city', hour: 'dusk', things: 'ferris-wheel balloon soft-ice-cream' },
  luggage: { place: 'city', hour: 'day', things: 'luggage backpack bird' },
  duck: { place: 'park', hour: 'dawn', things: 'duck camera herb' },
  fireworks: { place: 'city', hour: 'night', things: 'people-hugging fireworks' },
}

const flying = new Set(['bird', 'butterfly', 'kite', 'balloon', 'airplane', 'honeybee', 'fireworks'])
const afloat = new Set(['woman-surfing', 'sailboat', 'speedboat', 'canoe'])
const hot = new Set([
  'steaming-bowl',
  'hot-beverage',
  'pot-of-food',
  'teapot',
  'teacup-without-handle',
  'curry-rice',
  'shallow-pan-of-food',
  'oden',
  'fondue',
  'cooked-rice',
  'dumpling',
  'spaghetti',
  'bowl-with-spoon',
  'bread',
  'croissant',
  'pizza',
])

/** Where a thing belongs that has no scene of its own, and who keeps it company there. */
const habits: Record<string, { place: PlaceName[]; company: string[] }> = {
  'Food & Drink': {
    place: ['table', 'cloth', 'stall', 'cloth'],
    company: ['chopsticks', 'hot-beverage', 'lemon', 'tulip', 'teapot', 'herb', 'cup-with-straw', 'cookie'],
  },
  'Animals & Nature': {
    place: ['park', 'park', 'room'],
    company: ['butterfly', 'tulip', 'mushroom', 'sunflower', 'herb'],
  },
  'Travel & Places': { place: ['city', 'mountains', 'sea'], company: ['luggage', 'camera', 'bird', 'backpack'] },
  Activities: { place: ['park', 'room'], company: ['balloon', 'trophy', 'water-wave', 'tennis', 'cup-with-straw'] },
  'People & Body': { place: ['park', 'city', 'sea', 'mountains'], company: ['dog', 'bird', 'backpack', 'bicycle'] },
  Objects: {
    place: ['room', 'table'],
    company: ['hot-beverage', 'books', 'cat', 'potted-plant', 'notebook', 'candle'],
  },
}

function sceneOf(name: string, variant: number): Scene {
  const scene = known[name]
  if (scene && variant === 1) return scene
  const main = scene?.things.split(' ')[0] ?? name
  const { place, company } = habits[kindOf(main)] ?? habits.Objects!
  const seed = `${name}${variant}`
  const [first, second] = [pick(company, seed), pick(company, `${seed}again`)]
  return {
    place: scene && variant < 4 ? scene.place : pick(place, seed),
    hour: pick(['day', 'day', 'dawn', 'dusk'] as const, `${seed}hour`),
    things: [...new Set([main, first, second])].join(' '),
  }
}

function steam(x: number, y: number, size: number) {
  return [-0.22, 0, 0.22]
    .map((side, index) => {
      const rise = index / 3
      const from = y - size * (0.1 + rise * 0.3)
      const sway = size * 0.07 * Math.sin(index * 2)
      return `<path d="M${n(x + side * size)} ${n(from)}c${n(size * 0.1 + sway)} ${n(-size * 0.1)} ${n(-size * 0.1 + sway)} ${n(-size * 0.2)} ${n(sway)} ${n(-size * 0.32)}" fill="none" stroke="#fff" stroke-width="${n(size * 0.045)}" stroke-linecap="round" opacity="${(0.75 * Math.sin(Math.PI * (rise * 0.8 + 0.2))).toFixed(2)}"/>`
    })
    .join('')
}

/** Gulls far away. */
function birds({ w, h }: Stage) {
  const unit = Math.min(w, h)
  return [
    [0.2, 0.2, 1],
    [0.29, 0.16, 0.7],
    [0.36, 0.21, 0.8],
  ]
    .map(([x, y, size], index) => {
      const wing = unit * 0.022 * size!
      const lift = wing * (0.7 + 0.5 * Math.sin(index * 2))
      return `<path d="M${n(w * x! - wing * 2)} ${n(h * y!)}q${n(wing)} ${n(-lift)} ${n(wing * 2)} 0q${n(wing)} ${n(-lift)} ${n(wing * 2)} 0" fill="none" stroke="#fff" stroke-width="${n(unit * 0.006)}" stroke-linecap="round" stroke-linejoin="round"/>`
    })
    .join('')
}

/** Where things stand (across, below the floor) and how large: the main one, one to each side, a small one in front. */
const seats = [
  [0.5, 0.015, 0.39],
  [0.16, -0.025, 0.21],
  [0.84, -0.005, 0.22],
  [0.31, 0.06, 0.13],
] as const

/** Around a plate, as somebody sees them who stands at the table. */
function lying({ w, h }: Stage, [main, ...company]: string[]) {
  const unit = Math.min(w, h)
  const corners = [
    [0.14, 0.13, -18],
    [0.86, 0.87, 14],
    [0.85, 0.14, 20],
    [0.15, 0.86, -12],
  ] as const
  return (
    company
      .map((thing, index) => {
        const [x, y, turn] = corners[index % 4]!
        return emoji(thing, w * x, h * y, unit * 0.24, { turn: turn + Math.sin(index) * 2 })
      })
      .join('') +
    emoji(main!, w / 2, h / 2, unit * 0.46) +
    (hot.has(main!) ? steam(w / 2, h / 2, unit * 0.46) : '')
  )
}

export function scene(size: Size, name: string, variant = 1) {
  const { place, hour = 'day', things } = sceneOf(name, variant)
  const { floor, draw, near, view } = places[place]
  const below = size.h > size.w * 1.6 && view !== 'above' ? size.h * 0.13 : 0
  const stage: Stage = { w: size.w, h: size.h - below, hour, seed: `${name}${variant}`, below }
  const { w, h } = stage
  const unit = Math.min(w, h)
  const [main, ...company] = things.split(' ')
  if (view === 'above') return svg(size, draw(stage) + lying(stage, [main!, ...company]))

  const stand = (thing: string, [x, lower, part]: readonly [number, number, number]) => {
    const swims = afloat.has(thing)
    const goes = view === 'outside' && /walking|running|biking|^dog$/.test(thing)
    const tall = unit * part * near
    const left = w * x
    const foot = h * (swims ? 0.71 : floor + lower)
    return (
      (swims ? '' : shadow(left, foot, tall * 0.8, 0.16)) +
      emoji(thing, left, foot - tall * 0.45, tall, {
        flip: goes || chance(thing + name) < 0.3,
        turn: swims ? 4.2 : 0,
      }) +
      (hot.has(thing) ? steam(left, foot - tall * 0.78, tall) : '')
    )
  }
  const standing = things.split(' ').filter((thing) => !flying.has(thing))
  const flyers = company.filter((thing) => flying.has(thing) && thing !== 'bird')
  return svg(
    size,
    draw(stage) +
      (company.includes('bird') ? birds(stage) : '') +
      flyers
        .map((thing, index) =>
          emoji(thing, w * (0.24 + index * 0.4), h * (0.26 + index * 0.07 + Math.sin(index) * 0.012), unit * 0.13),
        )
        .join('') +
      // From the back to the front.
      [1, 2, 0, 3]
        .filter((index) => standing[index])
        .map((index) => stand(standing[index]!, seats[index]!))
        .join(''),
  )
}
