// Rice grains that become money. They go at once, somebody looks at the request, and they come back when it is refused.
import { amountOf, cents } from '../core/amounts'
import { day, slice, type World } from '../core/world'
import { takings } from './orders'
import { settlementAccounts } from './payout-accounts'
import { boughtBy, deny, newId } from './records'
import { balanceOf, pay } from './wallets'

export type PayoutWay = 'bank card' | 'wechat' | 'alipay' | 'settlement account'

export interface Wish {
  way: PayoutWay
  amount: number
  /** Who is paid, where, and by which account there. */
  holder: string
  bank: string
  number: string
  /** The payee's code to scan, for those without a card. */
  picture: string
}

export interface Withdrawal extends Wish {
  id: number
  person: string
  fee: number
  /** Rice grains left after it. */
  balance: number
  /** What could still be withdrawn after it. */
  allowance: number
  state: 'under review' | 'paid' | 'refused'
  refusal: string
  at: number
  /** How far the payment provider is with it. */
  settlement?: { state: 'pending' | 'succeeded' | 'failed'; reason: string; at: number }
}

const reviewTime = 20_000

/** Percent. */
export const withdrawalFee = 5
export const leastWithdrawal = 100
const mostAtOnce = 5000

/** The newest last. */
export const withdrawals = slice((): Withdrawal[] => [])

/** People can withdraw up to nine tenths of what they have paid for goods. */
export function allowanceOf(world: World, person: string) {
  const taken = withdrawals(world).filter((one) => one.person === person && one.state !== 'refused')
  return Math.max(0, cents(takings(world, boughtBy(world, [person])) * 0.9 - amountOf(taken)))
}

function refuse(world: World, withdrawal: Withdrawal, reason: string) {
  const { id, person, amount } = withdrawal
  Object.assign(withdrawal, { state: 'refused', refusal: reason })
  pay(world, person, 'rice grains', amount, { cause: `withdrawal ${id} refused`, title: '提现退回', note: reason })
}

/** The provider pays on the next day, if the account is still there. */
function settle(world: World, withdrawal: Withdrawal) {
  withdrawal.settlement = { state: 'pending', reason: '', at: world.now() + day }
  world.plan(world.now() + day, () => {
    const isThere = settlementAccounts(world).get(withdrawal.person)?.card_no === withdrawal.number
    Object.assign(
      withdrawal.settlement!,
      isThere ? { state: 'succeeded' } : { state: 'failed', reason: '结算账户已注销，款项已退回' },
    )
    if (!isThere) refuse(world, withdrawal, '结算账户已注销')
  })
}

/** `name` is the one that the person has proved. */
export function withdraw(world: World, person: string, name: string, wish: Wish) {
  const { amount, way } = wish
  if (!(amount >= leastWithdrawal)) throw deny(`提现金额不能低于${leastWithdrawal}`)
  if (amount % 100) throw deny('提现金额需为100的整数倍')
  if (way === 'settlement account' && amount > mostAtOnce) throw deny(`单笔最多提现${mostAtOnce}`)
  if (amount > balanceOf(world, person, 'rice grains')) throw deny('米粒不足')
  if (amount > allowanceOf(world, person)) throw deny('折现额度不足')
  const id = newId(world)
  pay(world, person, 'rice grains', -amount, {
    cause: `withdrawal ${id}`,
    title: '米粒提现',
    note: `提现到${wish.bank}`,
  })
  const withdrawal: Withdrawal = {
    ...wish,
    id,
    person,
    fee: cents((amount * withdrawalFee) / 100),
    balance: balanceOf(world, person, 'rice grains'),
    allowance: 0,
    state: 'under review',
    refusal: '',
    at: world.now(),
  }
  withdrawals(world).push(withdrawal)
  withdrawal.allowance = allowanceOf(world, person)
  world.plan(world.now() + reviewTime, () => {
    if (wish.holder && wish.holder !== name) return refuse(world, withdrawal, '持卡人姓名与实名信息不一致')
    withdrawal.state = 'paid'
    if (way === 'settlement account') settle(world, withdrawal)
  })
}
