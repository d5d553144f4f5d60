// Balance and points, read from the ledger: every bill has its cause in the trade.
import type { BillType, getBillListApi, getIntegralInfoApi, getIntegralListApi } from '@/api/mall/balance'
import { amountOf, sum, yuan } from '../../core/amounts'
import { answer, mallPaged, operations } from '../../core/server'
import { timeText } from '../../core/world'
import { gainsOf } from '../../trade/orders'
import { isUnfinished, trade, type Entry } from '../../trade/records'
import { balanceOf, entriesOf } from '../../trade/wallets'

const isOf: Record<BillType, (entry: Entry) => boolean> = {
  0: () => true,
  1: ({ amount }) => amount < 0,
  2: ({ title }) => title === '余额充值',
  3: ({ title }) => title === '余额互转',
}

/** Points that an order or a refund has given back were neither spent nor gained. */
const isReturned = ({ title }: Entry) => title.includes('退回')

const flow = ({ amount, at }: Entry) => ({ pm: amount > 0 ? 1 : 0, create_time: timeText(at) }) as const

export default operations({
  'GET user/bill': answer<typeof getBillListApi>(({ world, me, data }) => {
    const fits = isOf[Number(data.type) as BillType] ?? isOf[0]
    return mallPaged(entriesOf(world, me.user_code, 'yuan').filter(fits).reverse(), data, (entry) => ({
      ...flow(entry),
      bill_id: entry.id,
      title: entry.title,
      mark: entry.note || entry.title,
      number: yuan(Math.abs(entry.amount)),
      balance: yuan(entry.balance),
    }))
  }),
  'GET user/integral/info': answer<typeof getIntegralInfoApi>(({ world, me }) => {
    const all = entriesOf(world, me.user_code, 'points')
    const gained = amountOf(all.filter((entry) => entry.amount > 0 && !isReturned(entry)))
    const integral = balanceOf(world, me.user_code, 'points')
    const coming = trade(world).orders.filter((order) => order.buyer === me.user_code && isUnfinished(order))
    return {
      integral,
      totalGainIntegral: gained,
      deductionIntegral: gained - integral,
      lockIntegral: sum(coming.map((order) => gainsOf(world, order).points)),
    }
  }),
  'GET user/integral/lst': answer<typeof getIntegralListApi>(({ world, me, data }) =>
    mallPaged(entriesOf(world, me.user_code, 'points').reverse(), data, (entry) => ({
      ...flow(entry),
      integral_id: entry.id,
      pm: entry.amount > 0,
      mark: entry.title,
      number: Math.abs(entry.amount),
    })),
  ),
})
