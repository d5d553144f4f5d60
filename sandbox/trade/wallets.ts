// Who has how much of what. Every change is an entry in the ledger, so every balance can be explained.
import { cents } from '../core/amounts'
import { slice, type World } from '../core/world'
import { deny, newId, trade, type Account, type Entry, type Money } from './records'

export const entriesOf = (world: World, account: Account, money: Money) =>
  trade(world).ledger.filter((entry) => entry.account === account && entry.money === money)

export const balanceOf = (world: World, account: Account, money: Money) =>
  trade(world).ledger.findLast((entry) => entry.account === account && entry.money === money)?.balance ?? 0

const names: Partial<Record<Money, string>> = {
  yuan: '余额',
  points: '积分',
  'exchange points': '兑换积分',
  'rice grains': '米粒',
  'exchange coupons': '兑换券',
  credit: '信用额度',
}

/** What stands in the ledger, by account, money and cause. */
const booked = slice(() => new Set<string>())

/** Gives, or takes with an amount below 0. What isn't there can't be taken, and the same cause counts once. */
export function pay(
  world: World,
  account: Account,
  money: Money,
  amount: number,
  reason: Pick<Entry, 'cause' | 'title'> & { note?: string },
) {
  const { cause, title, note = '' } = reason
  const name = `${account} ${money} ${cause}`
  if (!amount || booked(world).has(name)) return
  const balance = cents(balanceOf(world, account, money) + amount)
  // Stores may owe: a refund can come after their money has gone.
  if (balance < 0 && amount < 0 && !account.startsWith('store ')) throw deny(`${names[money] ?? '积分'}不足`)
  booked(world).add(name)
  trade(world).ledger.push({
    id: newId(world),
    account,
    money,
    amount: cents(amount),
    balance,
    title,
    note,
    cause,
    at: world.now(),
  })
}
