// The N value: what somebody holds in a city's blocks, and how it has changed.
import type { userCenterApi } from '@/api/content/user'
import type { NValueLogEntry } from '@/api/content/user-records'
import { answer, operations, paged, type Call } from '../core/server'
import { between, day, pick, slice, timeText } from '../core/world'
import { regulars } from '../world/people'

const causes: [description: string, type: 1 | 2][] = [
  ['每日签到', 1],
  ['邀请好友', 1],
  ['任务奖励', 1],
  ['区块认购', 1],
  ['兑换权益', 2],
]

/** When somebody first asked: the changes keep their days from then on. */
const opened = slice((world) => ({ at: world.now() }))

/** The newest first. People have some where the sample world is. */
function changes({ world, me }: Call, city: unknown): NValueLogEntry[] {
  if (!regulars(world).includes(me) || (city !== '深圳' && city !== '深圳市')) return []
  return Array.from({ length: 46 }, (_, at) => {
    const [description, type] = pick(causes, `${me.user_code} n ${at}`)
    const value = Math.round(between(type === 2 ? 1 : 2, type === 2 ? 4 : 12, `${me.user_code} value ${at}`))
    return { id: 46 - at, description, type, value, created_at: timeText(opened(world).at - (at + 1) * 2 * day) }
  }).filter(({ created_at }) => created_at > timeText(me.registered_at))
}

export default operations({
  'GET middle/n_change_log': answer<typeof userCenterApi.block_n_detail>((call) =>
    paged(changes(call, call.data.area_name), call.data),
  ),
  'GET middle/block_n': answer<typeof userCenterApi.get_user_n>((call) => ({
    n: changes(call, call.data.area_name).reduce(
      (sum, { type, value }) => sum + (type === 2 ? -1 : 1) * Number(value),
      0,
    ),
  })),
})
