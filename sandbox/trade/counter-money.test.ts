/*
 * Takes a payment of 100 yuan at the counter of store 1 and compares balances before and after it.
 * Then the world's clock runs on, to see that further customers pay without being called.
 */
import { expect, test } from 'vitest'
import { createWorld, day } from '../core/world'
import { merchant, newcomer, salesman, type Person } from '../world/people'
import { regionPath } from '../world/regions'
import { agencies } from './agents'
import { settleable, takePayment } from './counter-money'
import { storeBy, trade } from './records'
import { balanceOf } from './wallets'

test('whoever shares in the payments at a counter has their part at once, and customers keep coming', () => {
  const world = createWorld()
  const store = storeBy(world, 1)
  const has = ({ user_code }: Person) => balanceOf(world, user_code, 'exchange coupons')
  const before = [has(merchant), has(salesman), settleable(world, store)] as const
  const { settings } = store
  const change = { total_ratio: '30', merchant_ratio: '10', platform_ratio: '10', salesman_ratio: '20' }
  // The merchant may have invited the customer, too.
  settings.allotted = { ...settings.allotted, ...change, purchaser_superior_type: 1 }
  // The agent of another district has no part in a counter of this one.
  const [nanshan] = regionPath(['广东省', '深圳市', '南山区']).slice(-1)
  // Put in front, so that the search for an area agent meets it first and its district alone keeps
  // it out.
  agencies(world).unshift({ id: 1, store: 1, person: newcomer.user_code, category: 'area', area: nanshan!.id })
  takePayment(world, store, 100)
  const after = [has(merchant), has(salesman), settleable(world, store)] as const
  // Of the 100 yuan, 30 are shared: a tenth (3) for the merchant, a fifth (6) for the salesman,
  // and 70 remain with the store.
  expect(after.map((sum, at) => sum - before[at]!)).toEqual([3, 6, 70].map((gain) => expect.closeTo(gain, 2)))
  expect(trade(world).ledger.some(({ account }) => account === newcomer.user_code)).toBe(false)
  world.advance(2 * day)
  expect(has(salesman)).toBeGreaterThan(after[1])
})
