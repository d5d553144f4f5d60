// Money that a store takes by the code at its counter: shared out at once, kept on an account of its own and settled to the bank.
import type { AllotRole } from '@/api/mall/merchant-payments'
import { cents, spread } from '../core/amounts'
import { between, chance, day, hour, minute, pick, slice, type World } from '../core/world'
import { inviters } from '../world/inviters'
import { passersBy } from '../world/people'
import { regionPath } from '../world/regions'
import { agencies } from './agents'
import { when } from './hooks'
import { deny, newId, newSn, storeBy, trade, type Store } from './records'
import { balanceOf, entriesOf, pay } from './wallets'

const reviewTime = 20_000

export interface Settlement {
  sn: string
  store: number
  state: 'under review' | 'done' | 'failed'
  amount: number
  fee: number
  /** The account that it goes to, its number masked. */
  card: string
  asked_at: number
  done_at?: number
}

/** How a store has its money settled: by the mall or its own way, and then by hand or from a threshold on. */
interface SettleMode {
  own: boolean
  automatic: boolean
  threshold: string
}

export const settlements = slice((): Settlement[] => [])
const modes = slice(() => new Map<number, SettleMode>())
export function modeOf(world: World, { id }: Store) {
  const all = modes(world)
  if (!all.has(id)) all.set(id, { own: false, automatic: false, threshold: '' })
  return all.get(id)!
}

const account = ({ id }: Pick<Store, 'id'>) => `counter ${id}`
export const settleable = (world: World, store: Store) => balanceOf(world, account(store), 'yuan')

/** Who shares in what a customer pays at the counter, with the title that they read. What nobody stands for stays with the platform. */
function sharers(world: World, { id, owner, salesman, district }: Store, customer: string) {
  const regions = regionPath(['广东省', '深圳市', district]).map((region) => region.id)
  const agent = (category: string) =>
    agencies(world).find(
      (agency) => agency.store === id && agency.category === category && regions.includes(agency.area),
    )?.person
  const who: Record<AllotRole, [person: string | undefined, title: string]> = {
    superiors: [inviters(world).get(owner), '收款码商户上级返佣'],
    platform: [undefined, ''],
    purchaser_superior: [inviters(world).get(customer), '收款码消费者上级返佣'],
    purchaser: [customer, '扫码付款返佣'],
    merchant: [owner, '收款码商家返佣'],
    salesman: [salesman, '收款码业务员返佣'],
    province_agent: [agent('province'), '收款码省代理返佣'],
    city_agent: [agent('city'), '收款码市代理返佣'],
    area_agent: [agent('area'), '收款码区代理返佣'],
  }
  return Object.entries(who) as [AllotRole, (typeof who)[AllotRole]][]
}

/** From now on payments are shared out as the store's salesman has proposed. */
export function agreeToShares({ settings }: Store) {
  const { allot } = settings
  if (allot?.status !== 1) throw deny('暂无待确认的分配比例')
  allot.status = 2
  settings.allotted = allot.allot_content!
}

/** A customer has paid. Those who share in the store's counter payments get their part at once. */
export function takePayment(world: World, store: Store, amount: number) {
  const { allotted } = store.settings
  const sn = newSn(world, newId(world))
  const receipt = `receipt 4200${sn.slice(2)}`
  const shared = cents((amount * Number(allotted.total_ratio)) / 100)
  pay(world, account(store), 'yuan', amount, { cause: receipt, title: '收款码收款', note: sn })
  pay(world, account(store), 'yuan', -shared, { cause: `${receipt} shared`, title: '收款码分账', note: sn })

  const customers = passersBy(world).filter(({ user_code }) => user_code !== store.owner)
  const roles = sharers(world, store, pick(customers, sn).user_code)
  const parts = spread(
    shared,
    roles.map(([role]) => Number(allotted[`${role}_ratio`])),
  )
  roles.forEach(([role, [person, title]], at) => {
    if (!person) return
    const money = allotted[`${role}_type`] === 2 ? 'exchange coupons' : 'rice grains'
    pay(world, person, money, parts[at]!, { cause: `${receipt} ${role}`, title, note: store.name })
  })
  settleWhenFull(world, store)
}

/** What came in by the code and what was shared out of it, the newest first. */
export const splitsOf = (world: World, store: Store) =>
  entriesOf(world, account(store), 'yuan')
    .filter(({ cause }) => cause.startsWith('receipt '))
    .reverse()
    .map(({ note, amount, cause, at }) => ({ sn: note, amount, serial: cause.split(' ')[1]!, at }))

const limits = { least: 2, most: 50_000 }
const isAmount = (amount: number) => amount >= limits.least && amount <= limits.most

/** Companies pay more for a transfer than persons. */
const feeOf = ({ settings: { account: bank } }: Store) => (bank?.bank_acct_type === 1 ? 8 : 1.5)

export function settle(world: World, store: Store, asked: number) {
  const amount = cents(asked)
  const bank = store.settings.account
  if (!isAmount(amount)) throw deny('结算金额要求最少不能小于2元，最大不能大于50000元，请重新输入')
  if (!bank) throw deny('请先完善分账信息')
  const fee = feeOf(store)
  if (amount <= fee) throw deny(`结算金额须大于手续费${fee}元`)
  if (amount > settleable(world, store)) throw deny('可结算金额不足')
  const settlement: Settlement = {
    sn: newSn(world, newId(world)),
    store: store.id,
    state: 'under review',
    amount,
    fee,
    card: bank.card_no.replace(/^(.{4}).*(.{4})$/, '$1 **** **** $2'),
    asked_at: world.now(),
  }
  pay(world, account(store), 'yuan', -amount, { cause: `settlement ${settlement.sn}`, title: '结算到银行卡' })
  settlements(world).unshift(settlement)
  world.plan(world.now() + reviewTime, () => {
    settlement.state = store.settings.account?.status === 1 ? 'done' : 'failed'
    if (settlement.state === 'done') settlement.done_at = world.now()
    else
      pay(world, account(store), 'yuan', amount, { cause: `settlement ${settlement.sn} failed`, title: '结算失败退回' })
  })
}

function settleWhenFull(world: World, store: Store) {
  const { own, automatic, threshold } = modeOf(world, store)
  const amount = settleable(world, store)
  if (!own || !automatic || !store.settings.account) return
  // What the fee would eat up waits for more.
  if (amount >= Number(threshold) && amount > feeOf(store)) settle(world, store, Math.min(amount, limits.most))
}

export function changeMode(world: World, store: Store, automatic: boolean, threshold: string) {
  if (automatic && !isAmount(Number(threshold)))
    throw deny('结算金额要求最少不能小于2元，最大不能大于50000元，请重新输入')
  Object.assign(modeOf(world, store), { automatic, threshold })
  settleWhenFull(world, store)
}

/** Stores whose next customer is on the way. */
const awaited = slice(() => new Set<number>())

/** From now on people pay at the counter every few hours, for as long as its code is on. */
export function expectCustomers(world: World, store: Store) {
  const { id, settings } = store
  if (awaited(world).has(id) || !settings.counter.offline_pay_enabled) return
  awaited(world).add(id)
  const seed = `counter ${id} ${Math.floor(world.now() / minute)}`
  world.plan(world.now() + between(1, 7, `${seed} next`) * hour, () => {
    awaited(world).delete(id)
    const clock = new Date(world.now()).getHours()
    if (store.open && settings.counter.offline_pay_enabled && clock >= 9 && clock <= 20) {
      const isEven = chance(seed) < 0.3
      takePayment(world, store, isEven ? Math.ceil(between(5, 90, seed)) : cents(between(6, 260, seed)))
    }
    expectCustomers(world, store)
  })
}

/** For six weeks already, with a settlement every few days. */
when('opened', (world) => {
  for (const { id, settings } of trade(world).stores) {
    if (!settings.counter.offline_pay_enabled) continue
    const store = storeBy(world, id)
    modeOf(world, store).own = true
    world.plan(world.now() - 40 * day, () => expectCustomers(world, store))
    for (const ago of [40 * minute, 4 * day, 9 * day, 15 * day, 22 * day, 30 * day]) {
      world.plan(world.now() - ago, () => settle(world, store, Math.floor((settleable(world, store) * 0.8) / 10) * 10))
    }
  }
})
