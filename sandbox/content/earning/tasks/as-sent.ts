// Reward tasks and entries as the app gets them.
import type { OwnEntry, ReleasedTask, RewardTask } from '@/api/earning/reward'
import { yuan } from '../../../core/amounts'
import type { Call } from '../../../core/server'
import { timeText, type World } from '../../../core/world'
import { personOrGone } from '../../../world/people'
import { wholeLink } from '../../partner-links'
import { categoryOf } from './categories'
import { entriesOf, left, taken, taskBy, type Task, type TaskEntry } from './record'

/**
 * Copies five fields by name, so anything else on the person's record stays behind. That includes
 * `user_code`, by which tasks and entries refer to people here: the app gets `id` instead.
 */
export function personAsSent(world: World, user_code: string) {
  const { id, avatar, nickname, gender, member_level } = personOrGone(world, user_code)
  return { id, avatar, nickname, gender, member_level }
}

/**
 * Builds new steps and leaves the stored ones alone. checkOf needs that, because it compares
 * against the paths as the task keeps them. A step without `image_list` comes out with an empty
 * list.
 */
const linked = (call: Call, steps: Task['procedure']) =>
  steps.map(({ link = '', image_list = [], ...step }) => ({
    ...step,
    link: wholeLink(call, link),
    image_list: image_list.map((path) => wholeLink(call, path)),
  }))

export function taskAsSent(call: Call, task: Task): RewardTask & ReleasedTask & { task_name: string } {
  const { world } = call
  // categoryOf gives nothing for an id it doesn't know, and taking it apart would then throw. So
  // the category of every stored task has to be an id from `categories`.
  const { top, project } = categoryOf(task.category)!
  // All the counts come from these entries and the crowd. With a crowd of 38 and three entries in
  // states 1, 2 and 3, `apply_num` is 41, `submit_num` 40, `end_num` 39 and `audit_num` 1. A
  // refused entry still counts as submitted.
  const own = entriesOf(world, task)
  const waiting = own.filter(({ state }) => state === 2).length
  return {
    id: task.id,
    user_id: personAsSent(world, task.publisher).id,
    user: personAsSent(world, task.publisher),
    status: task.state,
    category_id: task.category,
    top_category: top,
    category: project ? { title: project.title, p_category: { title: top.title } } : { title: top.title },
    project_name: task.name,
    task_name: top.title,
    template: { procedure: linked(call, task.procedure), verify: task.verify },
    unit_price: yuan(task.price),
    num: task.places,
    end_num: taken(world, task),
    remaining_num: left(world, task),
    is_repetition: task.once ? 1 : 0,
    apply_num: task.crowd + own.length,
    submit_num: task.crowd + own.filter(({ submitted }) => submitted).length,
    audit_num: waiting,
    reward_user_count: waiting,
    created_at: timeText(task.created),
    ...task.audience,
  }
}

/** "HH:MM:SS" to a deadline. It never ends before its moment has come. */
export function timeLeft(world: World, deadline: number) {
  // A deadline of 0 means that nothing is running out, which is not the same as "00:00:00".
  if (!deadline) return ''
  // Rounded up, so a single millisecond left still shows as one second. A deadline that has passed
  // gives 0, not a negative time.
  const rest = Math.max(0, Math.ceil((deadline - world.now()) / 1000))
  // Hours don't wrap into days: a full day reads "24:00:00", and 3725 seconds read "01:02:05".
  return [Math.floor(rest / 3600), Math.floor(rest / 60) % 60, rest % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
}

/** What the automatic check says of the proof: who hands in the example has not done much. */
function checkOf(world: World, { task, pictures }: TaskEntry) {
  const examples = taskBy(world, task).verify.flatMap(({ image_list = [] }) => image_list)
  if (!pictures.length) return { verify_merchant_status: 0, verify_merchant_result: '' }
  // Only the end has to match, so a picture counts as the example even with something in front of
  // the stored path. A task without example pictures never gets status 2.
  return pictures.some((picture) => examples.some((example) => picture.endsWith(example)))
    ? { verify_merchant_status: 2, verify_merchant_result: '提交的图片与示例图相同，请仔细核对' }
    : { verify_merchant_status: 1, verify_merchant_result: '图片清晰，未发现异常' }
}

export function entryAsSent(call: Call, entry: TaskEntry): OwnEntry {
  const { world } = call
  // taskBy finds deleted tasks too, so an entry can still be shown after its publisher has removed
  // the task. Once the entry has passed, `rewards` shows what was earned in place of the task's
  // present price.
  const task = taskAsSent(call, taskBy(world, entry.task))
  return {
    id: entry.id,
    reward_id: entry.task,
    project_name: task.project_name,
    unit_price: yuan(entry.earned || taskBy(world, entry.task).price),
    status: entry.state,
    time_remaining: timeLeft(world, entry.deadline),
    user: personAsSent(world, entry.doer),
    images: entry.pictures,
    verify_text: entry.text,
    audit_result: entry.reason,
    submit_at: timeText(entry.submitted),
    audit_at: timeText(entry.reviewed),
    complete_at: timeText(entry.completed),
    rewards: entry.state === 3 ? { ...task, unit_price: yuan(entry.earned) } : task,
    reward_with_trashed: task,
    ...checkOf(world, entry),
  }
}
