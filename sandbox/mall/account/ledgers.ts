// Rice grains, credit and contribution, read from the ledger, and what waits to be handed out.
import type {
  ContributionBillType,
  getContributionLedgerApi,
  getCreditLedgerApi,
  getGrainsLedgerApi,
  getSedimentCreditsApi,
  getSedimentSumsApi,
  getSedimentValuesApi,
  BossPriceBillType,
  TimedLedgerRow,
} from '@/api/mall/ledgers'
import type { LedgerRow } from '@/api/mall/wallet'
import { cents, yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { dateText, timeText, type World } from '../../core/world'
import { betweenSeconds, within } from '../../trade/periods'
import type { Entry, Money } from '../../trade/records'
import { comingContributions, sedimentsOf, sedimentSums, type Sediment } from '../../trade/sediments'
import { balanceOf, entriesOf } from '../../trade/wallets'

/**
 * The fields left out exist on booked entries but not on gains still to come, so one row() can
 * show both.
 */
type Movement = Omit<Entry, 'id' | 'account' | 'money' | 'cause'>
/**
 * The sign moves into pm and the number is shown without it: -3 becomes pm false with 3. An amount
 * of 0 has pm false as well. An empty note falls back to the title.
 */
const row = ({ title, note, amount, balance, at }: Movement): LedgerRow & TimedLedgerRow => ({
  title,
  mark: note || title,
  pm: amount > 0,
  number: yuan(Math.abs(amount)),
  balance: yuan(balance),
  add_time_text: timeText(at),
  create_time: timeText(at),
})

/** What is still to come, each with what somebody will have by then. */
function coming(
  world: World,
  person: string,
  money: Money,
  gains: { title: string; note: string; amount: number; at: number }[],
) {
  // The running balance starts from what is there now and grows from the end of the list to its
  // start, so the callers' lists have to hold the latest gain first. With a balance of 10 and
  // gains of 3 and 2, the 2 is added first and shows 12, then the 3 shows 15; the second reversal
  // restores the order. The callback changes balance, so the order in which map() visits the gains
  // matters.
  let balance = balanceOf(world, person, money)
  return gains
    .toReversed()
    .map((gain) => ({ ...gain, balance: (balance = cents(balance + gain.amount)) }))
    .toReversed()
}

/**
 * Last entry first, on a copy, so the list that entriesOf() returns keeps its order.
 */
const entries = ({ world, me }: Call, money: Money) => entriesOf(world, me.user_code, money).toReversed()

/**
 * One reader for each tab. Tabs 0, 8 and 9 read booked entries, tab 5 what is still waiting.
 */
const grains: Record<BossPriceBillType, (call: Call) => Movement[]> = {
  0: (call) => entries(call, 'rice grains'),
  5: ({ world, me }) =>
    coming(
      world,
      me.user_code,
      'rice grains',
      sedimentsOf(world, me.user_code)
        .filter(({ kind }) => kind === 'rice grains')
        .map(({ source, sn, amount, at }) => ({ title: source, note: `订单 ${sn}`, amount, at })),
    ),
  // The cause tells where an entry comes from, by its first word. These prefixes have to agree
  // with the causes under which the entries are booked; if one changes there, the tab silently
  // loses its rows.
  8: (call) => entries(call, 'rice grains').filter(({ cause }) => /^(sediment|reward) /.test(cause)),
  9: (call) => entries(call, 'rice grains').filter(({ cause }) => cause.startsWith('gift ')),
}

/**
 * Tabs 1 and 2 split the ledger by sign, so an entry of 0 would show under tab 0 alone. Tab 3
 * dates a gain by the first moment in its order's history.
 */
const contribution: Record<ContributionBillType, (call: Call) => Movement[]> = {
  0: (call) => entries(call, 'contribution'),
  1: (call) => entries(call, 'contribution').filter(({ amount }) => amount > 0),
  2: (call) => entries(call, 'contribution').filter(({ amount }) => amount < 0),
  3: ({ world, me }) =>
    coming(
      world,
      me.user_code,
      'contribution',
      comingContributions(world, me.user_code).map(({ order, amount }) => ({
        title: '消费共献值',
        note: `订单 ${order.sn}`,
        amount,
        at: order.history[0]!.at,
      })),
    ),
}

/**
 * The part that both lists of waiting sums share. The list of credits spreads it first and then
 * sets type to 2, whatever kind the sediment has; that order of keys decides which type wins.
 */
const waiting = ({ sn, source, kind, at, due }: Sediment) =>
  ({
    order_sn: sn,
    remark: source,
    type: kind === 'rice grains' ? 1 : 2,
    create_time: timeText(at),
    expected_time: dateText(due),
  }) as const

export default operations({
  'GET user/boss_price_bill/:tab': answer<typeof getGrainsLedgerApi>((call) => {
    // A tab that isn't a key, or isn't a number, finds nothing and falls back to tab 0. The date
    // filter runs before paging, so pages are cut from the rows that fit.
    const rows = (grains[Number(call.params.tab) as BossPriceBillType] ?? grains[0])(call).filter(
      within(call.world, call.data.date),
    )
    return mallPaged(rows, call.data, row)
  }),
  'GET user/contribution_bill/:tab': answer<typeof getContributionLedgerApi>((call) => {
    // Same fallback as for the grains, but the period is read from the whole of the request's data
    // instead of its date field.
    const rows = (contribution[Number(call.params.tab) as ContributionBillType] ?? contribution[0])(call).filter(
      betweenSeconds(call.data),
    )
    return mallPaged(rows, call.data, row)
  }),
  'GET user/sediment/expendList': answer<typeof getCreditLedgerApi>((call) =>
    mallPaged(entries(call, 'credit'), call.data, row),
  ),
  'GET user/sediment/statistics': answer<typeof getSedimentSumsApi>(({ world, me }) => {
    // Waiting credit isn't part of the balance yet, so the total adds the two: 50 available and
    // 12.5 waiting make 62.5.
    const { price, credit } = sedimentSums(world, me.user_code)
    const available = balanceOf(world, me.user_code, 'credit')
    return {
      ticket: yuan(balanceOf(world, me.user_code, 'exchange coupons')),
      sedimentPrice: yuan(price),
      sedimentExpendLimit: yuan(credit),
      userExpendLimit: yuan(available),
      sumExpendLimit: yuan(available + credit),
    }
  }),
  'GET user/sediment/ticketList': answer<typeof getSedimentValuesApi>(({ world, me, data }) =>
    mallPaged(sedimentsOf(world, me.user_code), data, (one) => ({ ...waiting(one), price: yuan(one.amount) })),
  ),
  'GET user/sediment/sedimentExpendList': answer<typeof getSedimentCreditsApi>(({ world, me, data }) =>
    mallPaged(sedimentsOf(world, me.user_code), data, (one) => ({
      ...waiting(one),
      type: 2,
      sedimentExpendLimit: yuan(one.credit),
    })),
  ),
})
