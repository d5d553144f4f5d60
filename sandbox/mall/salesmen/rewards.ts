// What salesmen have earned by the orders of their stores.
import type {
  getRewardTotalsApi,
  getSalesmanRewardApi,
  getSalesmanRewardsApi,
  SalesmanReward,
} from '@/api/mall/salesman'
import { sum } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { dateText, day, timeText, type World } from '../../core/world'
import { byId, storeBy } from '../../trade/records'
import { rewards, type Reward } from '../../trade/salesman-rewards'

const types = { first: 1, following: 2 } as const

const ownRewards = ({ world, me }: Call) => rewards(world).filter(({ salesman }) => salesman === me.user_code)

function toSent(world: World, { id, store, kind, tickets, at }: Reward): SalesmanReward {
  const { logo, name, address } = storeBy(world, store)
  return {
    id,
    type: types[kind],
    ticket: tickets,
    create_time: timeText(at),
    merchant: { mer_avatar: logo, mer_name: name, mer_address: address },
  }
}

export default operations({
  'GET h5/salesman/getSalesmanTicketTotal': answer<typeof getRewardTotalsApi>((call) => {
    const own = ownRewards(call)
    const on = (date: string) => sum(own.filter(({ at }) => dateText(at) === date).map(({ tickets }) => tickets))
    const now = call.world.now()
    return {
      sum_ticket: sum(own.map(({ tickets }) => tickets)),
      today_ticket: on(dateText(now)),
      yesterday_ticket: on(dateText(now - day)),
    }
  }),
  'GET h5/salesman/getSalesmanTicketList': answer<typeof getSalesmanRewardsApi>((call) => {
    const { begin_date = '', end_date = '9999', type } = call.data
    const found = ownRewards(call).filter(
      ({ at, kind }) =>
        dateText(at) >= begin_date && dateText(at) <= end_date && (!type || types[kind] === Number(type)),
    )
    return mallPaged(found, call.data, (reward) => toSent(call.world, reward))
  }),
  'GET h5/salesman/getSalesmanTicketDetails': answer<typeof getSalesmanRewardApi>((call) => {
    const reward = byId(ownRewards(call), call.data.id, '奖励记录不存在')
    return {
      ...toSent(call.world, reward),
      salesman: { nickname: call.me.nickname },
      remittance_date: timeText(reward.at),
    }
  }),
})
