// What a finished purchase brings besides points: contribution at once, rice grains or coupons with credit a month later.
import { amountOf, cents, sum } from '../core/amounts'
import { day, slice, type World } from '../core/world'
import { couponRate } from './coupon-market'
import { when } from './hooks'
import { kept } from './orders'
import { isUnfinished, newId, storeBy, trade } from './records'
import { balanceOf, pay } from './wallets'

/** Promised to somebody now and paid when it is due. */
export interface Sediment {
  id: number
  person: string
  /** The order's number. */
  sn: string
  source: string
  /** Rice grains, or coupons worth so many yuan. */
  kind: 'rice grains' | 'exchange coupons'
  amount: number
  credit: number
  at: number
  due: number
}

const waitingTime = 30 * day

const sediments = slice((): Sediment[] => [])

/** Not yet due, the newest first. */
export const sedimentsOf = (world: World, person: string) =>
  sediments(world)
    .filter((one) => one.person === person && one.due > world.now())
    .toReversed()

function handOver(world: World, { id, person, sn, kind, amount, credit }: Sediment) {
  const reason = { cause: `sediment ${id} due`, title: '沉淀到期发放', note: `订单 ${sn}` }
  pay(world, person, kind, kind === 'rice grains' ? amount : cents(amount / couponRate(world)), reason)
  pay(world, person, 'credit', credit, reason)
  const used = Math.min(cents(amount / 5), balanceOf(world, person, 'contribution'))
  pay(world, person, 'contribution', -used, { ...reason, title: '沉淀发放销毁' })
}

/** A fifth of its worth comes as credit. */
export function promise(world: World, gain: Pick<Sediment, 'person' | 'sn' | 'source' | 'kind'>, worth: number) {
  const sediment: Sediment = {
    ...gain,
    id: newId(world),
    amount: cents(worth * 0.1),
    credit: cents(worth * 0.2),
    at: world.now(),
    due: world.now() + waitingTime,
  }
  sediments(world).push(sediment)
  world.plan(sediment.due, () => handOver(world, sediment))
}

/** Where contribution comes from; it counts for each by itself. */
export const contributions = {
  person_contribution: '消费共献值',
  team_contribution: '分享共献值',
  merchant_contribution: '商家共献值',
}

when('finished', (world, order) => {
  const amount = kept(world, order)
  if (order.buys_for || amount < 1) return
  const { owner, salesman } = storeBy(world, order.store)
  const contribute = (person: string, value: number, title: string) =>
    pay(world, person, 'contribution', cents(value), {
      cause: `order ${order.id} finished: ${title}`,
      title,
      note: `订单 ${order.sn}`,
    })
  contribute(order.buyer, amount, contributions.person_contribution)
  if (owner !== order.buyer) contribute(owner, amount * 0.5, contributions.merchant_contribution)
  if (salesman && salesman !== order.buyer) contribute(salesman, amount * 0.1, contributions.team_contribution)
  const kind = order.zone === 'premium' ? 'exchange coupons' : 'rice grains'
  promise(world, { person: order.buyer, sn: order.sn, source: `${storeBy(world, order.store).name}消费`, kind }, amount)
})

export const comingContributions = (world: World, person: string) =>
  trade(world)
    .orders.filter((order) => order.buyer === person && !order.buys_for && isUnfinished(order))
    .map((order) => ({ order, amount: kept(world, order) }))
    .toReversed()

export const sedimentSums = (world: World, person: string) => {
  const waiting = sedimentsOf(world, person)
  return { price: amountOf(waiting), credit: sum(waiting.map(({ credit }) => credit)) }
}
