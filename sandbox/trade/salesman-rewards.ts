// What a salesman earns by the stores that they have brought in: exchange coupons for the first order that a buyer keeps, and for
// every further one that follows within a week.
import { day, slice } from '../core/world'
import { when } from './hooks'
import { storeBy } from './records'
import { pay } from './wallets'

export interface Reward {
  /** That of the order. */
  id: number
  salesman: string
  store: number
  kind: 'first' | 'following'
  tickets: number
  at: number
}

const week = 7 * day
export const rewardTitles = { first: '商户首笔订单奖励', following: '商户连续订单奖励' }
const worth = { first: 50, following: 5 }

/** When each store's last order was finished, also of those that came too late to earn anything. */
const lastOrders = slice(() => new Map<number, number>())
export const rewards = slice((): Reward[] => [])

when('finished', (world, { id, store, buyer }) => {
  const { salesman, name } = storeBy(world, store)
  // Who buys from a store that they brought in earns nothing by it, but still by its first customer.
  if (!salesman || salesman === buyer) return
  const last = lastOrders(world).get(store)
  const at = world.now()
  lastOrders(world).set(store, at)
  if (last !== undefined && at - last > week) return
  const kind = last === undefined ? 'first' : 'following'
  rewards(world).unshift({ id, salesman, store, kind, tickets: worth[kind], at })
  pay(world, salesman, 'exchange coupons', worth[kind], {
    cause: `order ${id} of a store brought in`,
    title: rewardTitles[kind],
    note: name,
  })
})
