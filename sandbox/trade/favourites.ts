// Goods that people like and have looked at, and stores that they follow.
import { day, slice, timeText, type World } from '../core/world'
import { buyer, merchant, salesman, secondMerchant } from '../world/people'
import { newId, trade } from './records'

interface Favourite { person: string, kind: 'goods' | 'store', id: number, at: number }

/** The newest first. */
export const favourites = slice((world) => {
  const { products, stores } = trade(world)
  const people = [buyer, merchant, salesman, secondMerchant].map(({ user_code }) => user_code)
  const of = (kind: Favourite['kind'], ids: number[], each: number) => people.flatMap((person, at) =>
    ids.filter((_, n) => (n * 7 + at) % each === 0).map((id): Favourite => ({ person, kind, id, at: world.now() - (id % 30 + 1) * day })))
  return [...of('goods', products.filter(({ station }) => !station).map(({ id }) => id), 11), ...of('store', stores.map(({ id }) => id), 4)]
    .sort((one, other) => other.at - one.at)
})

export const favouritesOf = (world: World, kind: Favourite['kind'], id: number) =>
  favourites(world).filter((favourite) => favourite.kind === kind && favourite.id === id)

export const isFavourite = (world: World, person: string | undefined, kind: Favourite['kind'], id: number) =>
  favouritesOf(world, kind, id).some((favourite) => favourite.person === person)

export function setFavourite(world: World, person: string, kind: Favourite['kind'], ids: number[], on: boolean) {
  const all = favourites(world)
  for (const id of ids) {
    const at = all.findIndex((one) => one.person === person && one.kind === kind && one.id === id)
    if (on && at < 0) all.unshift({ person, kind, id, at: world.now() })
    if (!on && at >= 0) all.splice(at, 1)
  }
}

interface Visit { id: number, person: string, product: number, at: number }

/** The newest first. */
export const visits = slice((world) => {
  const { products } = trade(world)
  return [buyer, merchant, salesman, secondMerchant].flatMap(({ user_code: person, id: seed }) => Array.from({ length: 23 }, (_, at): Visit => {
    // Some evenings one looks at much, others at nothing.
    const days = [0, 1, 1, 2, 4, 5, 8][at % 7]!
    return { id: seed * 100 + at, person, product: products[(at * 37 + seed * 11) % 200]!.id, at: world.now() - days * day - at * 240_000 }
  })).sort((one, other) => other.at - one.at)
})

/** One entry a day for the same goods. */
export function visit(world: World, person: string, product: number) {
  const all = visits(world)
  const today = timeText(world.now()).slice(0, 10)
  const before = all.findIndex((one) => one.person === person && one.product === product && timeText(one.at).startsWith(today))
  if (before >= 0) all.splice(before, 1)
  all.unshift({ id: newId(world), person, product, at: world.now() })
}
