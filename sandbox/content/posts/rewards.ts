// Gold coins for what people do with posts: the first time each day completes the task.
import type { TaskReward } from '@/api/shared'
import type { Call } from '../../core/server'
import { slice, timeText } from '../../core/world'

const tasks = { like: ['点赞一条动态', 2], comment: ['评论一条动态', 5], publish: ['发布一条动态', 10] } as const

/** Such as "A10001 2027-01-01 like". */
export const finishedTasks = slice(() => new Set<string>())

/** `counts` is false for what takes an action back. */
export function earn({ world, me }: Call, task: keyof typeof tasks, counts = true): TaskReward {
  const entry = `${me.user_code} ${timeText(world.now()).slice(0, 10)} ${task}`
  const is_task_finish = counts && !finishedTasks(world).has(entry)
  if (is_task_finish) finishedTasks(world).add(entry)
  const [task_desc, coins] = tasks[task]
  return { status: true, task_desc, task_gold: is_task_finish ? coins : 0, is_task_finish }
}
