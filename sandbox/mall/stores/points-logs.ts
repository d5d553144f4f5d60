// Where somebody's points came from and what they were spent on: those of a store, and exchange points.
import type {
  ExchangePointsLogEntry,
  getExchangePointsGainedApi,
  getStorePointsGainedApi,
  StorePointsLogEntry,
} from '@/api/mall/rooms'
import { yuan } from '../../core/amounts'
import { answer, operations, type Call } from '../../core/server'
import { dateText, timeText, type World } from '../../core/world'
import { orderBy, storeBy, trade, type Entry, type Money } from '../../trade/records'
import { codeOfRoom, purses, rooms } from '../../trade/rooms'
import { balanceOf, entriesOf } from '../../trade/wallets'

/** Those that came in, or went out, after the last one that the app has; the newest first. */
function page({ world, me, data }: Call, money: Money[], sign: 1 | -1) {
  const entries = money
    .flatMap((each) => entriesOf(world, me.user_code, each))
    .filter(({ amount }) => amount * sign > 0)
    .sort((one, other) => other.id - one.id)
  const from = Number(data.last_id) ? entries.findIndex(({ id }) => id === Number(data.last_id)) + 1 : 0
  return entries.slice(from, from + Number(data.limit))
}

const common = ({ id, at, title, amount }: Entry) => ({
  id,
  date: dateText(at),
  title,
  create_time: timeText(at),
  integral: yuan(Math.abs(amount)),
})

const storeLog = (sign: 1 | -1) =>
  answer<typeof getStorePointsGainedApi>((call) => ({
    list: page(call, purses(Number(call.params.mer_id)), sign).map((entry): StorePointsLogEntry => {
      const order = /^order (\d+) /.exec(entry.cause)?.[1]
      const bought = order ? orderBy(call.world, order) : undefined
      return {
        ...common(entry),
        integral_type: entry.money.startsWith('exit') ? 'out' : 'order',
        sn: bought?.sn ?? entry.note,
        ...(bought
          ? { link_table: 'store_order_product', price: yuan(bought.amount) }
          : entry.note && { link_table: 'explosive_room' }),
      }
    }),
  }))

/** The room or the order behind an entry, with the store. */
function sourceOf(world: World, { cause, note }: Entry) {
  const group = /^order group (\d+)/.exec(cause)?.[1]
  const order = trade(world).orders.find((one) => one.group === Number(group))
  const room = rooms(world).rooms.find((one) => codeOfRoom(one) === note)
  const store = order?.store ?? room?.type.store
  return { sn: order?.sn ?? note, mer_name: store ? storeBy(world, store).name : '' }
}

const remarkOf = ({ cause }: Entry) =>
  cause.startsWith('room') ? '爆单房奖励' : /^(order|refund)/.test(cause) ? '订单退回' : '平台赠送'

const exchangeLog = (sign: 1 | -1) =>
  answer<typeof getExchangePointsGainedApi>((call) => ({
    list: page(call, ['exchange points'], sign).map((entry): ExchangePointsLogEntry => ({
      ...common(entry),
      ...sourceOf(call.world, entry),
      remark: remarkOf(entry),
    })),
    super_integral: yuan(balanceOf(call.world, call.me.user_code, 'exchange points')),
  }))

export default operations({
  'GET explosive/integralLog/expIncomeList/:mer_id': storeLog(1),
  'GET explosive/integralLog/expOutList/:mer_id': storeLog(-1),
  'GET explosive/integralLog/superIncomeList': exchangeLog(1),
  'GET explosive/integralLog/superOutlayList': exchangeLog(-1),
})
