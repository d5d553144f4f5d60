// What exchange coupons are worth, and what somebody has exchanged.
import type { getTicketOutDetailApi, getTicketPriceExpectApi, getTicketRateApi } from '@/api/mall/wallet'
import { sum, yuan } from '../../core/amounts'
import { answer, mallPaged, operations } from '../../core/server'
import { day, timeText, type World } from '../../core/world'
import { couponExchanges, couponRate, exchangeable, exchangeFee, rateText } from '../../trade/coupon-market'
import { couponHolders } from '../../trade/coupon-trades'
import { takings } from '../../trade/orders'
import { within } from '../../trade/periods'
import { trade } from '../../trade/records'
import { balanceOf, entriesOf } from '../../trade/wallets'

const days: Record<string, number> = { day: 1, week: 7, month: 30, year: 365 }

/** Shares of what the mall has sold so far that stand behind the coupons. */
function pools(world: World) {
  const sold = takings(
    world,
    trade(world).orders.filter(({ stage }) => stage === 'finished'),
  )
  return { profit_share_num: yuan(sold * 0.05), bond_treasury_num: yuan(sold * 0.03), insurance_num: yuan(sold * 0.02) }
}

export default operations({
  'POST ticket/rate/change': answer<typeof getTicketRateApi>(({ world, data }) => {
    const rate = couponRate(world)
    const before = couponRate(world, world.now() - (days[data.type] ?? 1) * day)
    return {
      rate: rateText(rate),
      is_rise: rate >= before,
      percentage: `${(Math.abs(rate / before - 1) * 100).toFixed(2)}%`,
      ...pools(world),
      ticket_num: yuan(sum(couponHolders(world).map(({ coupons }) => coupons))),
    }
  }),
  'GET ticket/user/price/expect': answer<typeof getTicketPriceExpectApi>(({ world, me }) => {
    const expend = balanceOf(world, me.user_code, 'credit')
    const gained = sum(entriesOf(world, me.user_code, 'credit').map(({ amount }) => Math.max(0, amount)))
    return {
      remain_ticket_num: yuan(balanceOf(world, me.user_code, 'exchange coupons')),
      out_ticket_num: exchangeable(world, me.user_code),
      fee_rate: `${exchangeFee}%`,
      expend: yuan(expend),
      is_tip: expend < gained / 10,
    }
  }),
  'GET ticket/user/out/detail': answer<typeof getTicketOutDetailApi>(({ world, me, data }) => {
    const own = couponExchanges(world)
      .filter(({ person }) => person === me.user_code)
      .filter(within(world, data.date))
    const { list, count } = mallPaged(own.toReversed(), data)
    return {
      count,
      paging_info: { count },
      list: list.map(({ coupons, rate, money, balance, at }) => ({
        create_time: timeText(at),
        add_time_text: timeText(at),
        rate: rateText(rate),
        conversion_num: coupons,
        money: yuan(money),
        title: '兑换券兑出',
        mark: `${coupons} 张，汇率 ${rateText(rate)}，手续费 ${exchangeFee}%`,
        pm: true,
        number: yuan(money),
        balance: yuan(balance),
      })),
    }
  }),
})
