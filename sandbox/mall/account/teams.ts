// Promoters' teams: whom they have invited, what those have bought, and what it has brought.
import type { getIncubationApi, getSpreadInfoApi, getSpreadListApi, SpreadTeamMember } from '@/api/mall/teams'
import { invitedBy } from '../../world/inviters'
import { amountOf, cents, yuan } from '../../core/amounts'
import { answer, mallPaged, operations } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { takings } from '../../trade/orders'
import { betweenSeconds } from '../../trade/periods'
import { boughtBy, deny, trade } from '../../trade/records'
import { operator, type Person } from '../../world/people'

/** 1: invited by the person, 2: by one of those, and so on. */
const levelOf = (world: World, person: string, level: number): Person[] =>
  level === 1
    ? invitedBy(world, person)
    : levelOf(world, person, level - 1).flatMap(({ user_code }) => invitedBy(world, user_code))

/**
 * Collects level after level until one is empty; the person isn't in the result. If A invited B
 * and C, and B invited D, the levels are [B, C], [D] and [], which gives B, C, D. Invitations must
 * not form a circle, as no level would then be empty and the loop wouldn't end.
 */
export function wholeTeam(world: World, person: string) {
  const team: string[] = []
  for (let level = 1, next = levelOf(world, person, 1); next.length; next = levelOf(world, person, (level += 1)))
    team.push(...next.map(({ user_code }) => user_code))
  return team
}

/**
 * Costs a search of orders and of invitations for each person, and the list builds it for all who
 * match before it cuts a page, because it may sort by these figures.
 */
function toMember(world: World, person: Person): SpreadTeamMember {
  // The person's own purchases, without those of people they invited.
  const orders = boughtBy(world, [person.user_code])
  return {
    uid: person.mall_uid,
    nickname: person.nickname,
    avatar: person.avatar,
    phone: person.mobile,
    spread_time: timeText(person.registered_at),
    spread_count: invitedBy(world, person.user_code).length,
    pay_count: orders.length,
    pay_price: yuan(takings(world, orders)),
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
    // Takes an object with a moment called at, hence the wrapped registered_at below.
    const joined = betweenSeconds(data)
    // Any level but 2 counts as 1. A nickname matches in part, a mobile number in full. Without a
    // keyword the empty text matches all nicknames.
    const rows = levelOf(world, me.user_code, Number(data.level) === 2 ? 2 : 1)
      .filter(
        ({ nickname, mobile, registered_at: at }) =>
          (nickname.includes(data.keyword ?? '') || mobile === data.keyword) && joined({ at }),
      )
      .sort((one, other) => other.registered_at - one.registered_at)
      .map((person) => toMember(world, person))
    // The sort arrives as field and direction in one text, such as 'pay_price DESC'. If it is
    // missing or has no direction, way is undefined and the rows stay with the latest to join
    // first.
    const [field, way] = String(data.sort ?? '').split(' ') as ['spread_count' | 'pay_price' | 'pay_count', string]
    // Number() makes the sums compare by value and not as text, where 9 would come after 10. The
    // sort is stable, so equal rows keep the order of joining. It has to run before paging, or
    // each page would be sorted by itself.
    if (way) rows.sort((one, other) => (Number(one[field]) - Number(other[field])) * (way === 'DESC' ? -1 : 1))
    return mallPaged(rows, data)
  }),
  'GET user/new-products/dashboard-data': answer<typeof getIncubationApi>(({ world, me }) => {
    // The figures below span the operator's whole team, so nobody else gets them.
    if (me.user_code !== operator.user_code) throw deny('您没有查看权限')
    const team = wholeTeam(world, me.user_code)
    const orders = boughtBy(world, team)
    // The shares are reckoned from finished orders, while total_sales_amount takes in all that
    // boughtBy() returns.
    const finished = orders.filter(({ stage }) => stage === 'finished')
    const { ledger } = trade(world)
    // Finished sales of 1,000 give 30 direct, 10 exit and 20 agency.
    const part = (of: keyof typeof parts) => yuan(cents(takings(world, finished) * parts[of]))
    // Ledger entries are tied to orders by this text alone, so it has to equal the cause booked
    // when an order finishes. A set keeps the lookup quick for each entry.
    const causes = new Set(finished.map(({ id }) => `order ${id} finished`))
    // Withdrawals are found by the word 提现 in the title, and their sum is negated so that money
    // taken out shows as a positive figure. The settlement sum takes yuan entries of store and
    // station accounts that stem from the finished orders.
    return {
      total_team_num: team.length,
      total_sales_amount: yuan(takings(world, orders)),
      direct_promotion_amount: part('direct'),
      exit_amount: part('exit'),
      withdrawal_amount: yuan(
        -amountOf(ledger.filter(({ account, title }) => team.includes(account) && title.includes('提现'))),
      ),
      agency_amount: part('agency'),
      consumer_settlement_amount: yuan(
        amountOf(
          ledger.filter(
            ({ account, money, cause }) => money === 'yuan' && /^(?:store|station) /.test(account) && causes.has(cause),
          ),
        ),
      ),
    }
  }),
})
