// A store looks at its money: what has moved it, with bills by day and month, and what came in by the code at its counter.
import type {
  createSettleApi,
  getBillStatisticsApi,
  getCapitalBillDetailApi,
  getCapitalBillsApi,
  getCapitalRecordsApi,
  getDaySettleApi,
  getSettleInfoApi,
  getSplitRecordsApi,
  refreshSettleApi,
  setMallSettleTypeApi,
  setSettleTypeApi,
} from '@/api/mall/merchant-finance'
import { amountOf, yuan } from '../../core/amounts'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { timeText } from '../../core/world'
import { changeMode, modeOf, settle, settleable, settlements, splitsOf } from '../../trade/counter-money'
import { within } from '../../trade/periods'
import { deny } from '../../trade/records'
import { ownedStore, staffedStore } from '../../trade/rights'
import { billsBy, movementsOf, payerOf, totals, type Movement } from '../../trade/store-money'

const movements = (call: Call) => movementsOf(call.world, staffedStore(call))
/**
 * The first 10 characters of a time text are its day and the first 7 its month, so cutting it to
 * this length gives the name of the bill it belongs to. Type 2 asks for months, anything else for
 * days.
 */
const lengthOf = ({ data }: Call) => (Number(data.type) === 2 ? 7 : 10)
/**
 * The order here is the order of the rows in a bill's details. The Record type makes the compiler
 * ask for a name when a kind is added.
 */
const kinds: Record<Movement['kind'], string> = { order: '订单支付', refund_order: '退款订单', give_price: '商家让利' }

/** One side of a bill, by what it was for. */
function side(title: string, all: readonly Movement[]) {
  // Expenses are negative, and the title already tells the direction, so signs are dropped: -300
  // and -200 are shown as 500 would be, with a count of 2.
  const number = yuan(Math.abs(amountOf(all)))
  const data = Object.entries(kinds).flatMap(([kind, name]): [string, string, string][] => {
    const own = all.filter((one) => one.kind === kind)
    // A kind that didn't occur gets no row instead of a row of zeros.
    return own.length ? [[name, `${yuan(Math.abs(amountOf(own)))}元`, `${own.length}笔`]] : []
  })
  return { title, number, count: `${all.length}笔`, data }
}

/**
 * The numbers by which the app knows the state of a settlement.
 */
const states = { done: 2, 'under review': 1, failed: -1 } as const

export default operations({
  'POST h5/merchant/get_capital_record': answer<typeof getCapitalRecordsApi>((call) => {
    const keyword = String(call.data.keyword ?? '').trim()
    // Rows are made before the search because the keyword also looks at the payer, whom a movement
    // doesn't name itself.
    const rows = movements(call).map(({ kind, order, amount, serial, at }) => ({
      order_sn: order.sn,
      financial_record_sn: serial,
      user_info: payerOf(call.world, order),
      financial_type: kind,
      number: yuan(amount),
      create_time: timeText(at),
    }))
    // Either the order number or the payer may contain the keyword. An empty one finds everything.
    return mallPaged(
      rows.filter(({ order_sn, user_info }) => order_sn.includes(keyword) || user_info.includes(keyword)),
      call.data,
    )
  }),
  'POST h5/merchant/get_capital_bill_statistics': answer<typeof getBillStatisticsApi>((call) => {
    const all = movements(call)
    const today = timeText(call.world.now())
    // Movements belong to today or to this month if their time text begins like today's, cut to 10
    // or 7 characters.
    const since = (length: number) => totals(all.filter(({ at }) => timeText(at).startsWith(today.slice(0, length))))
    return {
      stat: [
        { name: '今日收入（元）', count: yuan(since(10).income) },
        { name: '本月收入（元）', count: yuan(since(7).income) },
        { name: '本月支出（元）', count: yuan(since(7).expense) },
        { name: '累计到账（元）', count: yuan(totals(all).arrives) },
      ],
    }
  }),
  'POST h5/merchant/get_capital_bill': answer<typeof getCapitalBillsApi>((call) =>
    mallPaged(
      billsBy(movements(call).filter(within(call.world, call.data.date)), lengthOf(call)),
      call.data,
      ({ time, income, expense, due, fee, arrives }) => ({
        time,
        income: yuan(income),
        expend: yuan(expense),
        charge: yuan(due),
        commission: yuan(fee),
        actual_arrival: yuan(arrives),
      }),
    ),
  ),
  'POST h5/merchant/get_capital_bill_details': answer<typeof getCapitalBillDetailApi>((call) => {
    const date = String(call.data.date)
    // The date has to be as long as the cut: a month needs type 2, since a text of 10 characters
    // never equals one of 7. The bills are told apart by the same lengthOf, so the time of a
    // listed bill fits when it is sent back with the same type.
    const own = movements(call).filter(({ at }) => timeText(at).slice(0, lengthOf(call)) === date)
    // A bill exists only through its movements, so a date without any has none.
    if (!own.length) throw deny('账单不存在')
    // The sign puts a movement on its side, and an amount of 0 is on neither. The fee is taken
    // from all movements of the date.
    return {
      date,
      income: side(
        '收入金额',
        own.filter(({ amount }) => amount > 0),
      ),
      expend: side(
        '支出金额',
        own.filter(({ amount }) => amount < 0),
      ),
      charge: { title: '手续费', number: yuan(totals(own).fee) },
    }
  }),

  'GET h5/mer_offline/settle/info': answer<typeof getSettleInfoApi>((call) => {
    const { own, automatic, threshold } = modeOf(call.world, staffedStore(call))
    // The app counts these differently: settle_type is 1 or 0, while mall_settle_type is 2 for
    // automatic and 1 for by hand. The setters below read them the same way.
    return { settle_type: own ? 1 : 0, mall_settle_type: automatic ? 2 : 1, auto_settle_amount: threshold }
  }),
  'POST h5/mer_offline/settle/refresh': answer<typeof refreshSettleApi>((call) => ({
    settle_amount: yuan(settleable(call.world, staffedStore(call))),
  })),
  'POST h5/mer_offline/settle/create': answer<typeof createSettleApi>((call) => {
    // Asking for a settlement goes through ownedStore; working out what could be settled needs no
    // more than staffedStore.
    settle(call.world, ownedStore(call), Number(call.data.settle_price))
    return saying('结算申请已提交')
  }),
  'POST h5/mer_offline/settle/mall_settle_type': answer<typeof setMallSettleTypeApi>((call) => {
    // Mode and threshold are changed together. The threshold goes on as text, and as an empty one
    // if it wasn't sent.
    changeMode(
      call.world,
      ownedStore(call),
      Number(call.data.mall_settle_type) === 2,
      String(call.data.full_price ?? ''),
    )
    return saying('保存成功')
  }),
  'POST h5/mer_offline/settle/set_settle_type': answer<typeof setSettleTypeApi>((call) => {
    // Writes straight into what modeOf returns, so this relies on getting the kept record and not
    // a copy.
    modeOf(call.world, ownedStore(call)).own = Number(call.data.settle_type) === 1
  }),
  'GET h5/mer_offline/settle/get_day_settle': answer<typeof getDaySettleApi>((call) => {
    const { id } = staffedStore(call)
    // A settlement belongs to the day on which it was asked for, even if it was done on a later
    // one.
    const list = settlements(call.world).filter(
      ({ store, asked_at }) => store === id && timeText(asked_at).startsWith(String(call.data.day)),
    )
    // Failed settlements stay in the list but don't count towards the total, and nothing is
    // remitted for them. Otherwise the fee comes off: 10000 with a fee of 60 remits 9940.
    return {
      total_amount: yuan(amountOf(list.filter(({ state }) => state !== 'failed'))),
      list: list.map(({ sn, state, amount, fee, card, asked_at, done_at }) => ({
        order_no: sn,
        status: states[state],
        settle_amount: yuan(amount),
        fee_amount: yuan(fee),
        remit_amount: yuan(state === 'failed' ? 0 : amount - fee),
        bank_account_no: card,
        trade_time: timeText(done_at),
        create_time: timeText(asked_at),
      })),
    }
  }),
  'GET h5/mer_offline/order/lst': answer<typeof getSplitRecordsApi>((call) => {
    const all = splitsOf(call.world, staffedStore(call))
    const { month, order_sn = '' } = call.data
    // Month and order number both have to fit. The number may be a part of the whole, and without
    // one the month decides alone.
    const found = all.filter(
      ({ sn, at }) => timeText(at).startsWith(String(month)) && sn.includes(String(order_sn).trim()),
    )
    const total = (rows: typeof all) => yuan(amountOf(rows))
    // total_price covers all that came in, whatever was searched for, while month_total_price
    // covers what was found and so shrinks with the order number too. Both are taken before
    // paging.
    return {
      ...mallPaged(found, call.data, ({ sn, amount, serial, at }) => ({
        order_sn: sn,
        price: yuan(amount),
        trade_no: serial,
        pay_time: timeText(at),
      })),
      total_price: total(all),
      month_total_price: total(found),
    }
  }),
})
