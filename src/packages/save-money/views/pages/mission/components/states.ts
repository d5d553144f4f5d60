// What the states of a reward task, and of what somebody does for it, are called on each page. One that servers add later has no name.
import type { OwnEntry, RewardEntryStatus, RewardTask, RewardTaskEntry, RewardTaskStatus } from '@/api/earning/reward'
import { deadlineIn } from '@/infrastructure/utils/time'

/** In lists, and on the task's own page. */
export const taskStates: Partial<Record<RewardTaskStatus, { label: string; headline: string }>> = {
  0: { label: '待支付', headline: '待支付' },
  1: { label: '发布中', headline: '任务发布中' },
  2: { label: '已暂停', headline: '任务已暂停' },
  3: { label: '审核中', headline: '任务审核中' },
  4: { label: '已结束', headline: '任务已结束' },
  5: { label: '审核失败', headline: '任务审核失败' },
}

interface EntryState {
  /** To the publisher. */
  label: string
  /** To the doer, in the list of what they take part in: how it stands, what follows, and the words at the end of the row. */
  mine: readonly [state: string, then: string, offer: string]
  /** What the time left is for. */
  clock?: string
}
export const entryStates: Partial<Record<RewardEntryStatus, EntryState>> = {
  1: { label: '待提交', mine: ['已报名', '提交剩余时间：', '提交'], clock: '任务完成剩余时间：' },
  2: { label: '待审核', mine: ['等待发布者审核', '剩余时间：', '审核中'], clock: '等待发布者审核剩余时间：' },
  3: { label: '审核通过', mine: ['恭喜你', '获得悬赏！', '审核通过'] },
  4: { label: '已拒绝', mine: ['审核失败', '提交剩余时间：', '重新提交'], clock: '任务完成剩余时间：' },
  5: { label: '已结束', mine: ['任务结束', '提交时间已过期', '删除'] },
}

/** An entry with the moment, in ms, at which its time is over. */
export type TimedEntry<Entry = RewardTaskEntry> = Entry & { deadline?: number }
export const timed = <Entry extends RewardTaskEntry>(entry: Entry): TimedEntry<Entry> => ({
  ...entry,
  deadline: entry.time_remaining ? deadlineIn(entry.time_remaining) : undefined,
})

/** The task was over before there was a place for this entry. */
export const cameTooLate = ({ reward_with_trashed, complete_at }: OwnEntry) =>
  reward_with_trashed?.status === 4 && !complete_at

/** What a task is called by. Of a deleted one only the name is left. */
export type NamedTask = Pick<RewardTask, 'project_name'> & Partial<Pick<RewardTask, 'category'>>
/** Kind of task, project, and the task's own name. Tasks of a project are called like it. */
export const taskTitles = ({ category, project_name }: NamedTask) =>
  [...new Set([category?.p_category?.title, category?.title, project_name])].filter(Boolean) as string[]
/** "视频号互动 点赞并关注", "探店体验 拍一张刚出炉的面包". */
export const taskTypeLine = (task: NamedTask) => taskTitles(task).join(' ')
