/*
 * Sells one district between three people and checks who owns it, what it costs and where the
 * money goes. Orders are placed by request and paid separately with payBill, so two buyers can
 * hold an order at once and the payment decides. The tests count on a new world each time: the
 * first gives the district away, and the later ones find it with the buyer again.
 */
import { expect, test } from 'vitest'
import type { LandlordDetail, LandlordSellRecord } from '@/api/earning/territory'
import type { PagedList } from '@/api/shared'
import { askContent, freshSandbox } from '../../../tests/ask-content'
import { payBill } from '../../core/bills'
import { balanceOf } from '../../trade/wallets'
import { buyer, newcomer, salesman, type Person } from '../../world/people'

const area_code = '440309'
/**
 * The buyer's district is valued at 199, so 219 lies between the lowest price and the highest,
 * 238.8.
 */
const offer = { area_code, sell_price: '219', status: 1, remit_bank_id: 1 }

const sandbox = freshSandbox()
const ask = askContent(sandbox)
const detail = async (who: Person) => (await ask<LandlordDetail>(who, 'GET landlord/detail', { area_code })).data
const order = (who: Person) =>
  ask<{ order_id: number }>(who, 'POST landlord/createOrder', { area_code, location_area_code: '' })

test('a territory is for sale only when its landlord says so, then changes hands for their price', async () => {
  expect((await order(newcomer)).message).toBe('该领地已有领主，暂未出售')
  expect((await ask(newcomer, 'POST landlord/sell', offer)).message).toBe('你不是这里的领主')
  await ask(buyer, 'POST landlord/sell', offer)
  expect(await detail(newcomer)).toMatchObject({ price: '219.00', is_belong: false })

  // Both orders are placed while the offer is open; after the first payment the second would be
  // turned down.
  const [first, second] = [await order(newcomer), await order(salesman)]
  payBill(sandbox.world, `earning-${first.data.order_id}`)
  expect(await detail(newcomer)).toMatchObject({
    price: '219.00',
    is_belong: true,
    user: { nickname: newcomer.nickname },
  })
  const { data: sale } = await ask<LandlordSellRecord>(buyer, 'GET landlord/sellDetail', { area_code })
  // The seller had paid 199, so the platform keeps a fifth of the 20 profit: 219 - 4 = 215.
  expect([sale.remit_price, sale.sell_plan[1]!.remark]).toEqual(['215.00', '已售出'])

  // Whoever paid too late has the money back.
  const before = balanceOf(sandbox.world, salesman.user_code, 'yuan')
  payBill(sandbox.world, `earning-${second.data.order_id}`)
  expect(balanceOf(sandbox.world, salesman.user_code, 'yuan') - before).toBe(219)
  expect((await detail(salesman)).is_belong).toBe(false)
})

// The bounds are 199 and 199 * 1.2 = 238.8, and the upper one is still allowed. What isn't a
// number gets the answer for too low a price.
test.each([
  ['198.99', '不能低于最低出售价格'],
  ['238.81', '不能高于最低出售价格的20%'],
  ['12.3.4', '不能低于最低出售价格'],
  ['238.8', '操作成功'],
])('an offer for %s is answered "%s"', async (sell_price, message) => {
  expect((await ask(buyer, 'POST landlord/sell', { ...offer, sell_price })).message).toBe(message)
})

test('an offer that was withdrawn is in the list of what is not for sale again', async () => {
  const listed = async (status: number) =>
    (await ask<PagedList<{ area_code: string }>>(buyer, 'GET landlord/list', { status })).data.items.length
  await ask(buyer, 'POST landlord/sell', offer)
  // Status 1 lists what is not for sale, 2 what is. The buyer owns a single district, so it moves
  // from one list to the other.
  expect([await listed(1), await listed(2)]).toEqual([0, 1])
  const { data } = await ask<LandlordSellRecord>(buyer, 'GET landlord/sellDetail', { area_code })
  await ask(buyer, 'POST landlord/withdrewSell', { id: data.id })
  expect([await listed(1), await listed(2)]).toEqual([1, 0])
})
