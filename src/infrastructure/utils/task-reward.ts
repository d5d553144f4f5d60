// Gold coins for actions that finish one of the earning area's tasks.
import { taskCenterApi } from '@/api/earning/task-center'
import type { Id, TaskReward } from '@/api/shared'
import { storage } from '@/platform/storage'
import { showReward } from '@/platform/ui'

/** Shows what an action has earned, if it finished a task. Takes the data of the action's reply as they are. */
export function showTaskReward({ is_task_finish, task_gold = 0, task_desc = '' }: Partial<TaskReward>) {
  if (is_task_finish) showReward({ text1: `+${task_gold}金币`, text2: task_desc })
}

/** For what happens in the app alone, such as having watched a video: tells the server, then shows what that has earned. */
export async function reportTask(
  task_tag: 'rights_invite_user' | 'task_browse_video' | 'task_browse_territory_content',
  link_id: Id,
) {
  if (!storage.get('isLogin')) return
  const reply = await taskCenterApi.completeTaskApi({ task_tag, link_id }).catch(() => undefined)
  showTaskReward(reply?.data ?? {})
}
