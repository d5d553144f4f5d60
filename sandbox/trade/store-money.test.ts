import { expect, it } from 'vitest'
import { createWorld, day } from '../core/world'
import './history'
import { lastStages, trade } from './records'
import { movementsOf, totals } from './store-money'
import { balanceOf } from './wallets'

it("a store's bills come to what it has got, to the cent, also of what was refunded or never paid in full", () => {
  const world = createWorld()
  const { stores, orders } = trade(world)
  world.advance(30 * day)
  const isOver = ({ stage }: (typeof orders)[number]) => lastStages.some((last) => last === stage)
  expect(orders.filter(isOver).length).toBeGreaterThan(100)
  for (const store of stores) {
    const { arrives } = totals(movementsOf(world, store).filter(({ order }) => isOver(order)))
    expect(balanceOf(world, `store ${store.id}`, 'yuan')).toBe(arrives)
  }
})
