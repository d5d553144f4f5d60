// What has moved a store's money, from the buyers' payments on, and the bills that add it up.
import { amountOf, cents, sum } from '../core/amounts'
import { timeText, type World } from '../core/world'
import { personOrGone } from '../world/people'
import { when } from './hooks'
import { groupBy, lastStages, orderBy, refundsOf, trade, type Order, type Store } from './records'
import { entriesOf, pay } from './wallets'

/** What the payment provider keeps of each payment. It gives that back with a refund. */
export const providerRate = 0.006
const feeOf = (amount: number) => cents(amount * providerRate)

export interface Movement {
  kind: 'order' | 'refund_order' | 'give_price'
  order: Order
  /** Below 0 it went out. */
  amount: number
  serial: string
  at: number
}

const serial = (at: number, id: number) => `${timeText(at).replace(/\D/g, '')}${id}`

/** What buyers have paid, a presell in two parts, and what they have got back. */
function paymentsOf(world: World, order: Order) {
  const { paid_at } = groupBy(world, order.group)
  const { amount: second = 0, paid_at: second_at } = order.balance ?? {}
  const paid = [
    { amount: order.amount - second, at: paid_at },
    { amount: second, at: second_at },
  ].flatMap(({ amount, at }, n): Movement[] =>
    at && amount ? [{ kind: 'order', order, amount: cents(amount), serial: serial(at, order.id * 10 + n), at }] : [],
  )
  const refunds = refundsOf(world, order).filter(({ state }) => state === 'paid')
  return [
    ...paid,
    ...refunds.map(({ id, amount, history }): Movement => {
      const { at } = history.at(-1)!
      return { kind: 'refund_order', order, amount: -amount, serial: serial(at, id), at }
    }),
  ]
}

/** The newest first. Sales of post stations are not the store's. */
export function movementsOf(world: World, { id: store }: Store): Movement[] {
  const orders = trade(world).orders.filter((order) => order.store === store && !order.station)
  const given = entriesOf(world, `store ${store}`, 'yuan').filter(({ cause }) => cause.endsWith(' award'))
  return [
    ...orders.flatMap((order) => paymentsOf(world, order)),
    ...given.map(({ id, cause, amount, at }): Movement => ({
      kind: 'give_price',
      order: orderBy(world, cause.split(' ')[1]),
      amount,
      serial: serial(at, id),
      at,
    })),
  ].sort((one, other) => other.at - one.at)
}

/** The buyer, as a store may see them. */
export function payerOf(world: World, { buyer }: Order) {
  const { nickname, mall_uid } = personOrGone(world, buyer)
  return `${nickname}（ID:${mall_uid}）`
}

export function totals(movements: readonly Movement[]) {
  const income = amountOf(movements.filter(({ amount }) => amount > 0))
  const expense = -amountOf(movements.filter(({ amount }) => amount < 0))
  const fee = sum(movements.filter(({ kind }) => kind !== 'give_price').map(({ amount }) => feeOf(amount)))
  const due = cents(income - expense)
  return { income, expense, due, fee, arrives: cents(due - fee) }
}

/** A bill for each day ("2024-05-01") or month ("2024-05") on which something has moved. */
export function billsBy(movements: readonly Movement[], length: 7 | 10) {
  const bills = new Map<string, Movement[]>()
  for (const movement of movements) {
    const time = timeText(movement.at).slice(0, length)
    bills.set(time, [...(bills.get(time) ?? []), movement])
  }
  return [...bills].map(([time, own]) => ({ time, ...totals(own) }))
}

for (const stage of lastStages) {
  when(stage, (world, order) => {
    if (order.station) return
    pay(world, `store ${order.store}`, 'yuan', -totals(paymentsOf(world, order)).fee, {
      cause: `order ${order.id} fee`,
      title: '支付手续费',
      note: order.sn,
    })
  })
}
