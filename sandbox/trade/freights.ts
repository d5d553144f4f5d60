// What sending costs, and where goods are sent at all: by the freight template that their store has chosen for them.
import { cents } from '../core/amounts'
import type { Freight } from './records'

/** What goes to one place by one template. `place` holds its regions, province first; unknown it is empty. */
interface Load {
  place: readonly number[]
  pieces: number
  /** In kg and m³. */
  weight: number
  volume: number
  /** What the goods cost. */
  amount: number
}

const liesIn = (place: readonly number[], { city_id }: { city_id: readonly number[] }) =>
  city_id.some((id) => id === 0 || place.includes(id))

export function reaches({ undelivery, undelives, region }: Freight, place: readonly number[]) {
  if (!place.length || !undelivery) return true
  return undelivery === 1
    ? !undelives.city_id.some((id) => place.includes(id))
    : region.slice(1).some((rate) => liesIn(place, rate))
}

export function freightPrice(
  { type, appoint, region, free }: Freight,
  { place, pieces, weight, volume, amount }: Load,
) {
  const isFree =
    appoint === 1 &&
    free.some((row) => liesIn(place, row) && pieces >= Number(row.number) && amount >= Number(row.price))
  const rate = region.slice(1).find((row) => liesIn(place, row)) ?? region[0]
  if (isFree || !rate) return 0
  const further = Math.max(0, [pieces, weight, volume][type]! - Number(rate.first))
  const steps = Number(rate.continue) > 0 ? Math.ceil(further / Number(rate.continue)) : 0
  return cents(Number(rate.first_price) + steps * Number(rate.continue_price))
}

/** Free for any goods, to any place. */
export const isAlwaysFree = ({ region }: Freight) =>
  region.every((rate) => !Number(rate.first_price) && !Number(rate.continue_price))

const everywhere = { city_id: [0], city_name: [] }
const oneParcel = (price: number) => ({ ...everywhere, first: 1, first_price: price, continue: 1, continue_price: 0 })

/** One price for each parcel, and free from an amount on. */
export const flatFreight = (id: number, name: string, info: string, price: number, freeFrom = 0): Freight => ({
  id,
  name,
  info,
  type: 0,
  appoint: freeFrom ? 1 : 0,
  undelivery: 0,
  sort: 0,
  region: [oneParcel(price)],
  free: freeFrom ? [{ ...everywhere, number: 1, price: freeFrom }] : [],
  undelives: { city_id: [0], city_name: [] },
})

/** What every store has from the start: goods that are sent for nothing. */
export const freeOfCharge = () => flatFreight(1, '包邮', '本商品包邮。', 0)
