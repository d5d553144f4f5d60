// Goods that people like and have looked at, and stores that they follow.
import { between, dateText, day, pick, shuffled, slice, timeText, type World } from '../core/world'
import { players } from '../world/people'
import { productsForSale } from './products'
import { newId, trade } from './records'

interface Favourite {
  person: string
  kind: 'goods' | 'store'
  id: number
  at: number
}

/** The newest first. */
export const favourites = slice((world) => {
  const of = (kind: Favourite['kind'], things: { id: number; name: string }[], count: number) =>
    players.flatMap(({ user_code: person }) =>
      shuffled(things, ({ name }) => `${person} likes ${name}`)
        .slice(0, count)
        .map(({ id, name }): Favourite => ({
          person,
          kind,
          id,
          at: world.now() - between(1, 30, `${person} ${name}`) * day,
        })),
    )
  return [
    ...of(
      'goods',
      productsForSale(world).filter(({ station }) => !station),
      18,
    ),
    ...of('store', trade(world).stores, 5),
  ].sort((one, other) => other.at - one.at)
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

interface Visit {
  id: number
  person: string
  product: number
  at: number
}

/** The newest first. */
export const visits = slice((world) => {
  const goods = productsForSale(world).filter(({ station }) => !station)
  return players
    .flatMap(({ user_code: person, id }) =>
      shuffled(goods, ({ name }) => `${person} sees ${name}`)
        .slice(0, 23)
        .map((product, at): Visit => {
          // Some evenings one looks at much, others at nothing.
          const days = pick([0, 1, 1, 2, 4, 5, 8], `${person} ${product.name}`)
          return { id: id * 100 + at, person, product: product.id, at: world.now() - days * day - at * 240_000 }
        }),
    )
    .sort((one, other) => other.at - one.at)
})

/** One entry a day for the same goods. */
export function visit(world: World, person: string, product: number) {
  const all = visits(world)
  const today = dateText(world.now())
  const before = all.findIndex(
    (one) => one.person === person && one.product === product && timeText(one.at).startsWith(today),
  )
  if (before >= 0) all.splice(before, 1)
  all.unshift({ id: newId(world), person, product, at: world.now() })
}
