// What a salesman earns by the stores that they have brought in: exchange coupons for the first order that a buyer receives, and for
// every further one that follows within a week.
import { day, drop, slice } from '../core/world'
import { when } from './hooks'
import { storeBy } from './records'
import { balanceOf, pay } from './wallets'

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

/** When each store's last order was received, also of those that came too late to earn anything. */
const lastOrders = slice(() => new Map<number, number>())
export const rewards = slice((): Reward[] => [])

when('received', (world, { id, store, buyer }) => {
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

// What is given back after all has earned nothing; coupons that are spent by then stay spent.
when('refunded', (world, { id }) => {
  const reward = rewards(world).find((one) => one.id === id)
  if (!reward) return
  const { salesman, tickets } = reward
  drop(rewards(world), reward)
  pay(world, salesman, 'exchange coupons', -Math.min(tickets, balanceOf(world, salesman, 'exchange coupons')), {
    cause: `order ${id} of a store brought in, refunded`,
    title: '订单退款，奖励收回',
  })
})
