/*
 * Plays 300 random turns of buying, shipping, reviewing and refunding in a fresh world, then lets
 * time finish what is open. Orders and refunds are drawn from the live lists of trade(), and a
 * refused step simply counts as a turn. At the end the buyer's balance must agree with the
 * takings, and the stock of store and station with the goods delivered. All draws hang on the seed
 * and a running counter, so a failing run can be repeated.
 */
import { expect, it, vi } from 'vitest'
import { sum } from '../core/amounts'
import { Refusal } from '../core/server'
import { chance, createWorld, day, pick } from '../core/world'
import { buyer } from '../world/people'
import { addressesOf } from './addresses'
import { move, payByBalance, placeOrder, ship, takings, writeOff } from './orders'
import { quote } from './quotes'
import { isUnderWay, lastStages, reachedAt, trade, type Order, type Product, type Refund } from './records'
import { agree, askRefund, refundAll, sendBack, takeBack, turnDown, withdraw } from './refunds'
import { review } from './reviews'
import { onShelf } from './stations'
import { balanceOf, pay } from './wallets'

const parcel = [{ type: 1 as const, name: '顺丰速运', number: 'SF1', remark: '' }]
const back = { company: '顺丰速运', number: 'SF2', phone: '', note: '', pictures: [] }
const isOver = ({ stage }: Order) => lastStages.some((last) => last === stage)
const stockOf = ({ skus }: Product) => sum(skus.map(({ stock }) => stock))

it.each([1, 2, 3, 4])('whatever is done with each thing of an order, money and goods come out (%i)', (seed) => {
  // Catches errors that are only logged; the test ends by expecting none.
  const faults = vi.spyOn(console, 'error')
  const world = createWorld()
  const { orders, refunds, products } = trade(world)
  const goods = products.filter(({ store, station, kind }) => store === 1 && !station && kind === 'goods').slice(0, 3)
  // Plenty of stock, so that orders seldom fail for want of goods.
  for (const product of goods) for (const sku of product.skus) sku.stock = 1000
  const shelf = goods.map((product) => onShelf(world, 1, product))
  // Goods first, then their shelves. The last comparison needs the same order.
  const before = [...goods, ...shelf].map(stockOf)
  const me = buyer.user_code
  pay(world, me, 'yuan', 1e6, { cause: 'test', title: '' })

  let turn = 0
  // Each draw raises the turn and so has a key of its own. An added or removed draw changes all
  // that follow it.
  const next = () => chance(`${seed} ${(turn += 1)}`)
  const any = <Item>(list: readonly Item[]) => pick(list, `${seed} ${(turn += 1)}`)
  // Rounded up: a draw of 0.3 with 4 at most gives 2.
  const upTo = (most: number) => Math.ceil(next() * most)
  // May be empty, and gives the number 0 for a line with nothing open. Such requests are tried as
  // well.
  const some = ({ lines }: Order) =>
    lines.filter(() => next() < 0.6).map(({ id, open }) => ({ line: id, number: upTo(open) }))

  function order() {
    const lines = goods
      .filter(() => next() < 0.6)
      .map(({ id, skus }) => ({ id, product: id, sku: any(skus).unique, number: upTo(4) }))
    const wish = { lines, address: addressesOf(world, buyer)[0], pickup: any([[], [1]]), buys_for: any([0, 0, 1]) }
    // Paid at once, with the order's id in the payment's name.
    payByBalance(world, me, `mall-${placeOrder(world, quote(world, me, wish)).id}`)
  }
  const handOver = (one: Order) => (one.way === 'pickup' ? writeOff(world, one, one.code) : ship(world, one, parcel))
  // Picked without regard to the order's stage, so many of these are expected to be refused.
  const withOrder: ((one: Order) => unknown)[] = [
    handOver,
    (one) => writeOff(world, one, one.code, some(one)),
    (one) => one.stage === 'on its way' && move(world, one, 'received'),
    (one) => review(world, one, any(one.lines).id, { text: '好', stars: 5, pictures: [] }),
    (one) => askRefund(world, one, 'buyer', { pieces: some(one), goods_back: next() < 0.5 }),
    (one) => askRefund(world, one, any(['buyer', 'seller']), { pieces: some(one), amount: upTo(30) }),
    (one) => next() < 0.1 && refundAll(world, one, ''),
  ]
  const withRefund: ((one: Refund) => unknown)[] = [
    (one) => agree(world, one),
    (one) => turnDown(world, one, '不行'),
    (one) => withdraw(world, one),
    (one) => sendBack(world, one, back),
    (one) => takeBack(world, one),
  ]
  for (let n = 0; n < 300; n++) {
    // Listed anew each turn, because the turn before may have closed an order or answered a
    // refund.
    const [open, asked] = [orders.filter((one) => !isOver(one)), refunds.filter(isUnderWay)]
    try {
      if (next() < 0.1) world.advance(upTo(3) * day)
      // Keeps about five orders open. Beyond that, a waiting refund is handled in 0.4 of the
      // turns, and otherwise something is done with an order.
      if (open.length < 5) order()
      else if (asked.length && next() < 0.4) any(withRefund)(any(asked))
      else any(withOrder)(any(open))
    } catch (refused) {
      // A refusal is a proper answer; any other error fails the test.
      if (!(refused instanceof Refusal)) throw refused
    }
  }

  // Whatever is still asked is answered by time; then sellers hand over what is left, and time does the rest.
  world.advance(20 * day)
  orders.filter(({ stage }) => stage === 'to ship').forEach(handOver)
  world.advance(60 * day)
  expect(orders.filter((one) => !isOver(one))).toEqual([])
  expect(faults).not.toHaveBeenCalled()
  expect(balanceOf(world, me, 'yuan')).toBe(1e6 - takings(world, orders))
  const delivered = (to: Order[]) =>
    goods.map(({ id }) =>
      sum(to.flatMap(({ lines }) => lines.map((line) => (line.product === id ? line.delivered : 0)))),
    )
  // What was delivered has left the store, so it counts as negative.
  const out = delivered(orders).map((number) => -number)
  // Orders bought for the station fill its shelf once they are received: 4 pieces mean 4 less in
  // the store and 4 more on the shelf.
  const stocked = delivered(orders.filter((one) => one.buys_for && reachedAt(one, 'received')))
  expect([...goods, ...shelf].map((product, at) => stockOf(product) - before[at]!)).toEqual([...out, ...stocked])
})
