/*
 * Withdrawals run against a fresh world where one buyer holds 7000 rice grains and has received an
 * order of 7000, so nine tenths of it, 6300, can be withdrawn. Advancing the world's clock sets
 * off the planned review and then the provider's payout, and the tests compare the request's state
 * with the grains left.
 */
import { beforeEach, expect, test } from 'vitest'
import { createWorld, day, type World } from '../core/world'
import { buyer } from '../world/people'
import { trade, type Order } from './records'
import { saveSettlementAccount, settlementAccounts } from './payout-accounts'
import { balanceOf, pay } from './wallets'
import { allowanceOf, withdraw, withdrawals, type Wish } from './withdrawals'

const me = buyer.user_code
const wish = (amount: number, more: Partial<Wish> = {}): Wish => ({
  way: 'bank card',
  amount,
  holder: '林一舟',
  bank: '招商银行',
  number: '6214837550019289',
  picture: '',
  ...more,
})
const grains = () => balanceOf(world, me, 'rice grains')

let world: World
beforeEach(() => {
  world = createWorld()
  pay(world, me, 'rice grains', 7000, { cause: 'test', title: '' })
  trade(world).orders.push({ id: 1, buyer: me, stage: 'received', amount: 7000 } as Order)
})

// Each amount gets past the checks before the one it is meant for: 6400 is covered by the 7000
// grains but not by the allowance of 6300, and 5100 breaks only the limit for settlement accounts.
test.each<[Wish, string]>([
  [wish(0), '提现金额不能低于100'],
  [wish(NaN), '提现金额不能低于100'],
  [wish(250), '提现金额需为100的整数倍'],
  [wish(7100), '米粒不足'],
  [wish(6400), '折现额度不足'],
  [wish(5100, { way: 'settlement account' }), '单笔最多提现5000'],
])('%o is refused', (wrong, message) => {
  expect(() => withdraw(world, me, '林一舟', wrong)).toThrow(expect.objectContaining({ message }))
  expect([grains(), withdrawals(world)]).toEqual([7000, []])
})

test.each<[holder: string, state: string, left: number, allowance: number]>([
  ['林一舟', 'paid', 6000, 5300],
  ['别人', 'refused', 7000, 6300],
])('money goes at once, and comes back when it is refused: %s', (holder, state, left, allowance) => {
  withdraw(world, me, '林一舟', wish(1000, { holder }))
  expect([withdrawals(world)[0]!.state, grains()]).toEqual(['under review', 6000])
  // Goes past the 20 seconds after which the review is planned.
  world.advance(60_000)
  expect([withdrawals(world)[0]!.state, grains(), allowanceOf(world, me)]).toEqual([state, left, allowance])
})

test.each([
  [false, 'succeeded', 6000],
  [true, 'failed', 7000],
])('the provider pays a day later, unless the account is closed: %s', (isClosed, state, left) => {
  const account = {
    name: '林一舟',
    cert_no: '440300199504121234',
    cert_validity_type: 0,
    cert_begin_date: '20180612',
    cert_end_date: '20380612',
  } as const
  const card_no = '6217850000123456787'
  saveSettlementAccount(world, me, {
    ...account,
    mobile_no: '13800000001',
    card_no,
    bank_code: '0304',
    prov_id: '440000',
    area_id: '440300',
  })
  // The number has to equal the saved card_no, because the payout compares the two a day later and
  // refuses the withdrawal when they differ.
  withdraw(world, me, '林一舟', wish(1000, { way: 'settlement account', number: card_no }))
  world.advance(60_000)
  expect(withdrawals(world)[0]!.settlement!.state).toBe('pending')
  // Deleted after the review but before the payout, so the request is already paid when it turns
  // to refused and the 1000 grains return.
  if (isClosed) settlementAccounts(world).delete(me)
  world.advance(day)
  expect([withdrawals(world)[0]!.settlement!.state, grains()]).toEqual([state, left])
})
