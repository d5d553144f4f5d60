// Promoters' teams: whom they have invited, what those have bought, and what it has brought.
import type { getIncubationApi, getSpreadInfoApi, getSpreadListApi, SpreadTeamMember } from '@/api/mall/teams'
import { invitedBy } from '../../world/inviters'
import { cents, sum, yuan } from '../../core/amounts'
import { answer, mallPaged, operations } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { kept } from '../../trade/orders'
import { deny, isSold, trade, type Order } from '../../trade/records'
import { personBy, type Person } from '../../world/people'
import { mallUser } from '../session'

/** 1: invited by the person, 2: by one of those, and so on. */
const levelOf = (world: World, person: string, level: number): Person[] =>
  level === 1
    ? invitedBy(world, person)
    : levelOf(world, person, level - 1).flatMap(({ user_code }) => invitedBy(world, user_code))

export function wholeTeam(world: World, person: string) {
  const team: Person[] = []
  for (let level = 1, next = levelOf(world, person, 1); next.length; next = levelOf(world, person, (level += 1)))
    team.push(...next)
  return team
}

export const boughtBy = (world: World, people: readonly Person[]) => {
  const codes = new Set(people.map(({ user_code }) => user_code))
  return trade(world).orders.filter((order) => codes.has(order.buyer) && isSold(order))
}
export const worth = (world: World, orders: readonly Order[]) => sum(orders.map((order) => kept(world, order)))

function toMember(world: World, person: Person): SpreadTeamMember {
  const orders = boughtBy(world, [person])
  return {
    uid: person.mall_uid,
    nickname: person.nickname,
    avatar: person.avatar,
    phone: person.mobile,
    spread_time: timeText(person.registered_at),
    spread_count: invitedBy(world, person.user_code).length,
    pay_count: orders.length,
    pay_price: yuan(worth(world, orders)),
  }
}

/** What the incubation of new goods pays for the sales of a team, by whom. */
const parts = { direct: 0.03, exit: 0.01, agency: 0.02 }

export default operations({
  'GET user/spread_info': answer<typeof getSpreadInfoApi>(({ world, me }) => ({
    one_level_count: levelOf(world, me.user_code, 1).length,
    two_level_count: levelOf(world, me.user_code, 2).length,
  })),
  'GET user/spread_list': answer<typeof getSpreadListApi>(({ world, me, data }) => {
    const [start, stop] = [Number(data.start), Number(data.stop)]
    const rows = levelOf(world, me.user_code, Number(data.level) === 2 ? 2 : 1)
      .filter(
        ({ nickname, mobile, registered_at: at }) =>
          (nickname.includes(data.keyword ?? '') || mobile === data.keyword) &&
          (!stop || (at >= start * 1000 && at < (stop + 1) * 1000)),
      )
      .sort((one, other) => other.registered_at - one.registered_at)
      .map((person) => toMember(world, person))
    const [field, way] = String(data.sort ?? '').split(' ') as ['spread_count' | 'pay_price' | 'pay_count', string]
    if (way) rows.sort((one, other) => (Number(one[field]) - Number(other[field])) * (way === 'DESC' ? -1 : 1))
    return mallPaged(rows, data)
  }),
  'GET user/new-products/dashboard-data': answer<typeof getIncubationApi>(({ world, me }) => {
    if (!mallUser(world, personBy(world, 'user_code', me.user_code)!).is_auth_view_incub_stats)
      throw deny('您没有查看权限')
    const team = wholeTeam(world, me.user_code)
    const orders = boughtBy(world, team)
    const finished = orders.filter(({ stage }) => stage === 'finished')
    const { ledger } = trade(world)
    const codes = new Set(team.map(({ user_code }) => user_code))
    const part = (of: keyof typeof parts) => yuan(cents(worth(world, finished) * parts[of]))
    const causes = new Set(finished.map(({ id }) => `order ${id} finished`))
    return {
      total_team_num: team.length,
      total_sales_amount: yuan(worth(world, orders)),
      direct_promotion_amount: part('direct'),
      exit_amount: part('exit'),
      withdrawal_amount: yuan(
        -sum(
          ledger
            .filter(({ account, title }) => codes.has(account) && title.includes('提现'))
            .map(({ amount }) => amount),
        ),
      ),
      agency_amount: part('agency'),
      consumer_settlement_amount: yuan(
        sum(
          ledger
            .filter(
              ({ account, money, cause }) =>
                money === 'yuan' && /^(?:store|station) /.test(account) && causes.has(cause),
            )
            .map(({ amount }) => amount),
        ),
      ),
    }
  }),
})
