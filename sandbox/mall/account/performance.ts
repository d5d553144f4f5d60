// What somebody and their team have bought, month by month.
import type { getUserPerformanceApi } from '@/api/mall/user'
import { yuan } from '../../core/amounts'
import { answer, operations } from '../../core/server'
import { timeText } from '../../core/world'
import { takings } from '../../trade/orders'
import { boughtBy, type Order } from '../../trade/records'
import { wholeTeam } from './teams'

/**
 * An order belongs to the month of the first moment in its history, whenever it was paid or
 * finished. The cut relies on timeText() beginning with year and month in seven characters.
 */
const monthOf = ({ history }: Order) => timeText(history[0]!.at).slice(0, 7)

export default operations({
  'GET user/yeji': answer<typeof getUserPerformanceApi>(({ world, me }) => {
    // wholeTeam() leaves out the person, so own and team sums don't overlap.
    const [own, team] = [boughtBy(world, [me.user_code]), boughtBy(world, wholeTeam(world, me.user_code))]
    // Months of both lists are merged, so one in which just the team bought still gets a row, with
    // nothing for the person. Sorting as text puts them in order of time; reversed, the latest
    // leads.
    const months = [...new Set([...own, ...team].map(monthOf))].sort().reverse()
    return {
      list: months.map((time) => {
        const then = (orders: Order[]) => orders.filter((order) => monthOf(order) === time)
        return {
          time,
          self_yeji: yuan(takings(world, then(own))),
          group_yeji: yuan(takings(world, then(team))),
          group_order_num: then(team).length,
        }
      }),
    }
  }),
})
