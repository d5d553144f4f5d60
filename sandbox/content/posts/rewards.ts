// Gold coins for what people do.
import type { taskCenterApi } from '@/api/earning/task-center'
import type { TaskReward } from '@/api/shared'
import { answer, operations, refuse, type Call } from '../../core/server'
import { dateText, slice } from '../../core/world'
import { giveCoins, openingCoins } from '../earning/coins'

export type Task = readonly [what: string, coins: number, times?: number]

/** What pays every day, once or so many times. */
export const tasks = {
  like: ['点赞一条动态', 2],
  comment: ['评论一条动态', 5],
  publish: ['发布一条动态', 10],
  // Whoever has too few coins for a red packet is sent to the videos.
  task_browse_video: ['看视频30秒', openingCoins, 5],
  task_browse_territory_content: ['浏览领地内容', 3],
} satisfies Record<string, Task>

/** What pays once and for all: leaving a group and joining it again earns nothing. */
const firsts = { profile: ['完善个人资料', 20], group: ['加入群聊', 20] } as const

/** How often each was done, by names such as "A10001 2027-01-01 like". */
export const finishedTasks = slice(() => new Map<string, number>())

function reward({ world, me }: Call, what: string, [task_desc, worth, times = 1]: Task, isDone: boolean): TaskReward {
  const entry = `${me.user_code} ${what}`
  const done = finishedTasks(world).get(entry) ?? 0
  const is_task_finish = isDone && done < times
  if (is_task_finish) finishedTasks(world).set(entry, done + 1)
  const task_gold = is_task_finish ? worth : 0
  giveCoins(world, me.user_code, task_gold, task_desc)
  return { status: true, task_desc, task_gold, is_task_finish }
}

/** `counts` is false for what takes an action back. */
export const earn = (call: Call, task: keyof typeof tasks, counts = true) =>
  reward(call, `${dateText(call.world.now())} ${task}`, tasks[task], counts)

export const earnOnce = (call: Call, first: keyof typeof firsts, isDone: boolean) =>
  reward(call, first, firsts[first], isDone)

/** What only the app can tell. */
const told = ['task_browse_video', 'task_browse_territory_content'] as const

export default operations({
  'POST task/center/completeTask': answer<typeof taskCenterApi.completeTaskApi>((call) => {
    // An invitation that was sent earns nothing yet: its coins come with the friend.
    if (call.data.task_tag === 'rights_invite_user')
      return { status: true, task_desc: '邀请好友', task_gold: 0, is_task_finish: false }
    const task = told.find((tag) => tag === call.data.task_tag)
    if (!task) throw refuse(500, '任务不存在')
    return earn(call, task)
  }),
})
