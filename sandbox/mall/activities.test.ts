import { expect, test } from 'vitest'
import { createSandbox } from '..'
import { bills, payBill } from '../core/bills'
import { minute, type World } from '../core/world'
import { addressesOf } from '../trade/addresses'
import { takeCoupon } from '../trade/coupons'
import { placeOrder, reprice } from '../trade/orders'
import { goodsBehind, quote } from '../trade/quotes'
import { newId, ordersOf, productBy, trade, type Activity, type Order } from '../trade/records'
import { askRefund } from '../trade/refunds'
import { buyer, newcomer } from '../world/people'
import { assists } from './activities/assists'
import { campaignsOf } from './activities/campaigns'
import { groups, groupSize } from './activities/group-buys'
import { phaseOf } from './activities/presells'
import { running, soldOf } from './activities/seckills'

function order(world: World, activity: Activity, number = 1, person = buyer) {
  const product = productBy(world, goodsBehind(world, activity))
  const sku = product.skus.find(({ stock }) => stock > 5)!.unique
  const made = quote(world, person.user_code, {
    lines: [{ id: newId(world), product: product.id, sku, number, activity }],
    address: addressesOf(world, buyer)[0],
  })
  return ordersOf(world, placeOrder(world, made))[0]!
}
function buy(world: World, ...what: [activity: Activity, number?: number, person?: typeof buyer]) {
  const ordered = order(world, ...what)
  payBill(world, `mall-${ordered.group}`)
  return ordered
}
const askBack = (world: World, order: Order) =>
  askRefund(world, order, 'buyer', { pieces: order.lines.map(({ id, open }) => ({ line: id, number: open })) })
const sandbox = () => createSandbox().world
const refusal = (message: string) => expect.objectContaining({ message: expect.stringContaining(message) })

test('a group fills up with others and is sent, or its time runs out and everybody is paid back', () => {
  const world = sandbox()
  const outcomes = campaignsOf(world, 4)
    .slice(0, 12)
    .map(({ id }) => buy(world, { kind: 4, id }))
  expect(new Set(outcomes.map(({ stage }) => stage))).toEqual(new Set(['filling']))
  world.advance(10 * minute)
  const stages = outcomes.map(({ stage }) => stage)
  expect(stages).toContain('to ship')
  expect(stages).toContain('filling')
  // Who has asked for the money before is paid back with the others.
  askBack(
    world,
    outcomes.find(({ stage }) => stage === 'filling')!,
  )
  world.advance(25 * 60 * minute)
  expect(outcomes.map(({ stage }) => stage)).not.toContain('filling')
  const failed = outcomes.find(({ stage }) => stage === 'refunded')!
  expect(trade(world).refunds.findLast(({ order }) => order === failed.id)).toMatchObject({
    state: 'paid',
    amount: failed.amount,
  })
})

test('whoever takes the last place of a group sets it off; nobody comes later', () => {
  const world = sandbox()
  const open = groups(world).find(({ members, size }) => members.length === size - 1)!
  const activity = { kind: 4 as const, id: open.campaign, group: open.id }
  expect(buy(world, { ...activity }).stage).toBe('to ship')
  expect(open).toMatchObject({
    state: 'full',
    members: { length: groupSize(campaignsOf(world, 4).find(({ id }) => id === open.campaign)!) },
  })
  expect(() => buy(world, { ...activity }, 1, newcomer)).toThrow(refusal('已满员'))
})

test('a seckill sells in its slot only, and to everybody the same few pieces', () => {
  const world = sandbox()
  // Tomorrow, ten minutes into a slot.
  world.advance(new Date(world.now()).setHours(34, 10, 0, 0) - world.now())
  const on = running(world).find((one) => soldOf(world, one) < one.stock - 5)!
  const off = campaignsOf(world, 1).find((one) => !running(world).includes(one))!
  const before = soldOf(world, on)
  const order = buy(world, { kind: 1, id: on.id }, on.most)
  expect(order.amount).toBeLessThan(productBy(world, on.product).skus[0]!.original_price * on.most)
  expect(soldOf(world, on)).toBeGreaterThanOrEqual(before + on.most)
  // What is asked back may still stay.
  askBack(world, order)
  expect(() => buy(world, { kind: 1, id: on.id })).toThrow(refusal('您已买满'))
  expect(() => buy(world, { kind: 1, id: off.id })).toThrow(refusal('秒杀'))
})

test('a presell takes a deposit, asks for the balance later, and closes without it', () => {
  const world = sandbox()
  const on = campaignsOf(world, 2).filter((one) => phaseOf(world, one) === 1)
  const [inTwo, atOnce] = [on.find(({ id }) => id % 2 === 0)!, on.find(({ id }) => id % 2)!]
  expect(buy(world, { kind: 2, id: atOnce.id }).stage).toBe('to ship')
  const [paid, forgotten] = [buy(world, { kind: 2, id: inTwo.id }), buy(world, { kind: 2, id: inTwo.id })]
  const offer = trade(world).offers.find(({ store, from }) => store === paid.store && !from)!
  takeCoupon(world, newcomer.user_code, offer.id)
  expect(buy(world, { kind: 2, id: inTwo.id }, 1, newcomer).amount).toBeCloseTo(paid.amount - offer.amount)
  expect(paid.stage).toBe('balance due')
  world.advance(paid.balance!.from - world.now() + minute)
  payBill(world, `mall-${paid.id}`)
  expect(paid.stage).toBe('to ship')
  world.advance(forgotten.balance!.until - world.now() + minute)
  expect(forgotten.stage).toBe('lapsed')
})

test('a seller who changes the price of a presell changes its balance, not its deposit', () => {
  const world = sandbox()
  const { id } = campaignsOf(world, 2).find((one) => phaseOf(world, one) === 1 && one.id % 2 === 0)!
  const booked = order(world, { kind: 2, id })
  const asked = (bill: number) => bills(world).get(`mall-${bill}`)!.amount
  const deposit = asked(booked.group)
  expect(() => reprice(world, booked, { goods: 0, coupon: 0, freight: 2 })).toThrow(refusal('定金'))
  reprice(world, booked, { goods: 20, coupon: 0, freight: 2 })
  payBill(world, `mall-${booked.group}`)
  expect([asked(booked.group), asked(booked.id)]).toEqual([deposit, 22 - deposit])
})

test('an assist can be bought by its owner, once, when enough friends have helped', () => {
  const world = sandbox()
  const own = assists(world).find(({ owner }) => owner === buyer.user_code)!
  const activity = { kind: 3 as const, id: own.id }
  expect(() => buy(world, activity)).toThrow(refusal('助力还未完成'))
  world.advance(20 * minute)
  expect(() => buy(world, activity, 1, newcomer)).toThrow(refusal('自己发起'))
  expect(buy(world, activity).stage).toBe('to ship')
  expect(() => buy(world, activity)).toThrow(refusal('已下单'))
})
