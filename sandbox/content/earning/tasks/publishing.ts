// Reward tasks for those who publish them.
import type { rewardTaskApi } from '@/api/earning/reward'
import { answer, operations, paged, refuse } from '../../../core/server'
import { entryAsSent, taskAsSent } from './as-sent'
import { categories } from './categories'
import { explanations } from './explanations'
import { review } from './life'
import { entriesOf, handedIn, ownTask, tasks } from './record'
import { edit, faultIn, isWaiting, publish, topUp } from './writing'

/**
 * Requests about one task or entry get it through ownTask or handedIn, which throw if it isn't the
 * caller's. Whatever changes something has to do so after that.
 */
export default operations({
  'GET reward/category': answer<typeof rewardTaskApi.rewardCategoryApi>(({ data }) => {
    // Without a `pid`, or with 0, come the kinds; with 2 come the projects 201 to 203. A kind
    // without projects and an unknown id both give an empty list.
    if (!Number(data.pid)) return categories.map(({ top }) => top)
    return categories.find(({ top }) => top.id === Number(data.pid))?.projects ?? []
  }),
  'GET help/reward': answer<typeof rewardTaskApi.helpRewardApi>(({ data }) => paged(explanations, data)),
  'POST reward/auto_audit': answer<typeof rewardTaskApi.autoAuditApi>(({ me, data }) => {
    // What faultIn returns is shown to the caller as the refusal. Missing content is checked as
    // empty text.
    const fault = me && faultIn(String(data.content ?? ''))
    if (fault) throw refuse(500, fault)
  }),
  'POST reward/add': answer<typeof rewardTaskApi.rewardAddApi>(publish),
  'POST reward/is_can_edit': answer<typeof rewardTaskApi.isCanEditTaskApi>((call) => ({
    is_success: !isWaiting(call.world, ownTask(call)),
  })),
  'POST reward/edit': answer<typeof rewardTaskApi.rewardEditApi>((call) => edit(call, ownTask(call))),
  'POST reward/raiseOrder': answer<typeof rewardTaskApi.raiseOrderApi>((call) => topUp(call, ownTask(call))),
  'POST reward/modify_status': answer<typeof rewardTaskApi.modifyStatusApi>((call) => {
    const task = ownTask(call)
    const state = Number(call.data.status)
    // Only 1 and 2 can be swapped for each other, so a task that end() has put in state 4 can't be
    // started again. State 2 stops people from signing up, but entries already made can still be
    // handed in and reviewed, and their deadlines go on.
    if ((task.state !== 1 && task.state !== 2) || (state !== 1 && state !== 2))
      throw refuse(500, '当前状态不能暂停或启动')
    task.state = state
  }),
  'DELETE reward/delete': answer<typeof rewardTaskApi.rewardDeleteApi>((call) => {
    const task = ownTask(call)
    // States 1 to 3 can't be deleted. In state 4, end() has already paid or closed the open
    // entries and returned the rest of the money.
    if (task.state >= 1 && task.state <= 3) throw refuse(500, '任务结束后才能删除')
    // Only marked, never taken out of the record: entries look up their task by id and would fail
    // without it.
    task.deleted = true
  }),
  'GET reward/my_release_list': answer<typeof rewardTaskApi.myReleaseListApi>((call) => {
    const { world, me, data } = call
    const status = Number(data.status)
    // 0 stands for all states here, so tasks in state 0 can't be asked for alone.
    const own = tasks(world).filter(
      ({ publisher, state }) => publisher === me.user_code && (!status || state === status),
    )
    return paged(own, data, (task) => taskAsSent(call, task))
  }),
  'GET reward/history_task': answer<typeof rewardTaskApi.historyTaskApi>((call) => {
    const { world, me, data } = call
    // Leaves out tasks in state 0, which the release list above does show.
    const own = tasks(world).filter(({ publisher, state }) => publisher === me.user_code && state)
    return paged(own, data, (task) => taskAsSent(call, task))
  }),
  'GET reward/publish_detail': answer<typeof rewardTaskApi.publishDetailApi>((call) => taskAsSent(call, ownTask(call))),
  'GET reward/submit_record_list': answer<typeof rewardTaskApi.submitRecordListApi>((call) => {
    // `submitted` is 0 until something is handed in. Entries that have since passed or been
    // refused stay in. Sorting in place is fine, since the filters have made a new array.
    const submitted = entriesOf(call.world, ownTask(call))
      .filter((entry) => entry.submitted)
      .sort((a, b) => b.submitted - a.submitted)
    const waiting = submitted.filter(({ state }) => state === 2)
    // Those waiting come oldest first, as their time for a review runs out first; the full list
    // stays newest first. The copy keeps `waiting` as it was.
    const asked = Number(call.data.type) === 2 ? waiting.toReversed() : submitted
    // Both counts cover the whole task, whatever type or page was asked for.
    return {
      ...paged(asked, call.data, (entry) => entryAsSent(call, entry)),
      count: { submit: submitted.length, audit: waiting.length },
    }
  }),
  'GET reward/audit_detail': answer<typeof rewardTaskApi.auditDetailApi>((call) => entryAsSent(call, handedIn(call))),
  'POST reward/audit': answer<typeof rewardTaskApi.rewardAuditApi>((call) => {
    const { status, audit_result = '' } = call.data
    // Any status but 3 is a refusal and needs a reason that isn't blank. review() throws unless
    // the entry is in state 2, so a second verdict can't pay twice. Passing pays at once, and
    // filling the last place ends the task.
    const passes = Number(status) === 3
    if (!passes && !String(audit_result).trim()) throw refuse(500, '拒绝原因不能为空')
    review(call.world, handedIn(call), passes, String(audit_result))
  }),
})
