// What somebody and their team have bought, month by month.
import type { getUserPerformanceApi } from '@/api/mall/user'
import { yuan } from '../../core/amounts'
import { answer, operations } from '../../core/server'
import { timeText } from '../../core/world'
import type { Order } from '../../trade/records'
import { boughtBy, wholeTeam, worth } from './teams'

const monthOf = ({ history }: Order) => timeText(history[0]!.at).slice(0, 7)

export default operations({
  'GET user/yeji': answer<typeof getUserPerformanceApi>(({ world, me }) => {
    const [own, team] = [boughtBy(world, [me]), boughtBy(world, wholeTeam(world, me.user_code))]
    const months = [...new Set([...own, ...team].map(monthOf))].sort().reverse()
    return {
      list: months.map((time) => {
        const [self, group] = [own, team].map((orders) => orders.filter((order) => monthOf(order) === time)) as [
          Order[],
          Order[],
        ]
        return {
          time,
          self_yeji: yuan(worth(world, self)),
          group_yeji: yuan(worth(world, group)),
          group_order_num: group.length,
        }
      }),
    }
  }),
})
