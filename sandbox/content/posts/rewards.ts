// Gold coins for what people do: the first time each day completes the task.
import type { taskCenterApi } from '@/api/earning/task-center'
import type { TaskReward } from '@/api/shared'
import { answer, operations, refuse, type Call } from '../../core/server'
import { slice, timeText } from '../../core/world'
import { giveCoins } from '../earning/coins'

export const tasks = {
  like: ['点赞一条动态', 2], comment: ['评论一条动态', 5], publish: ['发布一条动态', 10],
  task_browse_video: ['看视频30秒', 5], task_browse_territory_content: ['浏览领地内容', 3], rights_invite_user: ['邀请好友', 10],
} as const

/** Such as "A10001 2027-01-01 like". */
export const finishedTasks = slice(() => new Set<string>())

/** `counts` is false for what takes an action back. */
export function earn({ world, me }: Call, task: keyof typeof tasks, counts = true): TaskReward {
  const entry = `${me.user_code} ${timeText(world.now()).slice(0, 10)} ${task}`
  const is_task_finish = counts && !finishedTasks(world).has(entry)
  if (is_task_finish) finishedTasks(world).add(entry)
  const [task_desc, worth] = tasks[task]
  const task_gold = is_task_finish ? worth : 0
  giveCoins(world, me.user_code, task_gold, task_desc)
  return { status: true, task_desc, task_gold, is_task_finish }
}

/** What only the app can tell. */
const told = ['task_browse_video', 'task_browse_territory_content', 'rights_invite_user'] as const

export default operations({
  'POST task/center/completeTask': answer<typeof taskCenterApi.completeTaskApi>((call) => {
    const task = told.find((tag) => tag === call.data.task_tag)
    if (!task) throw refuse(500, '任务不存在')
    return earn(call, task)
  }),
})
