import { expect, test } from 'vitest'
import { createWorld, day } from '../core/world'
import { merchant, salesman, type Person } from '../world/people'
import { settleable, takePayment } from './counter-money'
import { storeBy } from './records'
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
  takePayment(world, store, 100)
  const after = [has(merchant), has(salesman), settleable(world, store)] as const
  expect(after.map((sum, at) => sum - before[at]!)).toEqual([3, 6, 70].map((gain) => expect.closeTo(gain, 2)))
  world.advance(2 * day)
  expect(has(salesman)).toBeGreaterThan(after[1])
})
