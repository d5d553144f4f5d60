// Where everything stands on the path through the shops, in design units from its upper left corner.
import type { RoadmapShop } from '@/api/earning/hunt-records'

/** A stone to step on, or a place for the boxes of a shop. */
export interface Step {
  top: number
  left: number
  isPlace: boolean
  shop?: RoadmapShop
}

/** The first screen. Below it the last fourteen repeat. */
const first: [top: number, left: number, isPlace?: true][] = [
  [40, 72, true],
  [150, 158],
  [192, 242],
  [234, 324],
  [218, 420, true],
  [323, 319],
  [366, 242],
  [410, 162],
  [396, 82, true],
  [502, 168],
  [542, 258],
  [524, 354, true],
  [630, 254],
  [678, 174],
  [664, 86, true],
  [774, 166],
  [816, 250],
  [858, 332],
  [842, 420, true],
]
const [period, periodHeight] = [14, 624]

/** The shops to be hunted, from the lowest place up. */
const currentSlots = [18, 14, 11, 8, 4, 0]

/** Finished shops go on below, four in a period. */
export const pastSlot = (at: number) => 22 + period * Math.floor(at / 4) + [0, 3, 6, 10][at % 4]!

function slotAt(index: number): Step {
  if (index >= first.length) {
    const above = slotAt(index - period)
    return { ...above, top: above.top + periodHeight }
  }
  const [top, left, isPlace = false] = first[index]!
  return { top, left, isPlace }
}

export const isFinished = ({ status }: RoadmapShop) => status >= 2

export function layPath(current: readonly RoadmapShop[], past: readonly RoadmapShop[]): Step[] {
  const length = past.length ? pastSlot(past.length - 1) + 1 : first.length
  const slots = Array.from({ length }, (_, index) => slotAt(index))
  currentSlots.forEach((index, at) => {
    slots[index]!.shop = current[at]
  })
  past.forEach((shop, at) => {
    slots[pastSlot(at)]!.shop = shop
  })
  return slots
}

/** Down to the foot of the last place. */
export const heightOf = (slots: readonly Step[]) => slots.at(-1)!.top + 190
