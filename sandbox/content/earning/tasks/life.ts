// What happens to a task that is running: people sign up, hand in, are reviewed and paid. Time limits end by themselves.
import { refuse } from '../../../core/server'
import { day, drop, minute, type World } from '../../../core/world'
import { cents } from '../../../core/amounts'
import { pay } from '../../../trade/wallets'
import { inviters } from '../../../world/inviters'
import type { Person } from '../../../world/people'
import { amountFor } from './amounts'
import { entries, entriesOf, left, newId, refusalOf, taskBy, type Task, type TaskEntry } from './record'

/** For handing in, for a review, and for handing in again. */
export const limit = day

/** The entry waits in a state, for a day at most. */
function waitIn(world: World, entry: TaskEntry, state: 1 | 2 | 4) {
  const deadline = world.now() + limit
  Object.assign(entry, { state, deadline })
  world.plan(deadline, () => {
    if (entry.deadline !== deadline) return
    // A publisher who says nothing agrees.
    if (entry.state === 2) review(world, entry, true)
    else Object.assign(entry, { state: 5, deadline: 0, completed: world.now() })
  })
}

export function signUp(world: World, task: Task, person: Person) {
  const refusal = refusalOf(world, task, person)
  if (refusal) throw refuse(500, refusal)
  const entry: TaskEntry = {
    id: newId(world),
    task: task.id,
    doer: person.user_code,
    state: 1,
    deadline: 0,
    signed: world.now(),
    submitted: 0,
    reviewed: 0,
    completed: 0,
    pictures: [],
    text: '',
    reason: '',
    earned: 0,
    hidden: false,
  }
  entries(world).unshift(entry)
  waitIn(world, entry, 1)
  return entry
}

export function submit(world: World, entry: TaskEntry, { pictures, text }: Pick<TaskEntry, 'pictures' | 'text'>) {
  const task = taskBy(world, entry.task)
  if (entry.state === 5) throw refuse(500, '任务已结束，无法提交')
  if (entry.state !== 1 && entry.state !== 4) throw refuse(500, '请勿重复提交')
  const wanted = task.verify.filter(({ type }) => Number(type) === 5).length
  if (pictures.length < wanted) throw refuse(500, `请上传${wanted}张验证图片`)
  if (!text.trim() && task.verify.some(({ type }) => Number(type) === 6)) throw refuse(500, '请填写核验信息')
  Object.assign(entry, { pictures, text, submitted: world.now() })
  waitIn(world, entry, 2)
  if (task.alone)
    world.plan(world.now() + minute, () => {
      if (entry.state === 2) review(world, entry, true)
    })
}

/** What the platform adds for whoever has invited the doer, in percent. */
export const commission = 10

/** Whoever passes is paid at once. The last place ends the task. */
export function review(world: World, entry: TaskEntry, passes: boolean, reason = '') {
  if (entry.state !== 2) throw refuse(500, '这条提交已经处理过了')
  const task = taskBy(world, entry.task)
  Object.assign(entry, { reviewed: world.now(), reason: passes ? '' : reason })
  if (!passes) return waitIn(world, entry, 4)
  Object.assign(entry, { state: 3, deadline: 0, completed: world.now(), earned: task.price })
  pay(world, entry.doer, 'yuan', task.price, {
    cause: `reward entry ${entry.id}`,
    title: '悬赏任务奖励',
    note: task.name,
  })
  const inviter = inviters(world).get(entry.doer)
  if (inviter && inviter !== task.publisher) {
    pay(world, inviter, 'yuan', cents((task.price * commission) / 100), {
      cause: `reward entry ${entry.id} of a friend`,
      title: '好友任务佣金',
      note: task.name,
    })
  }
  if (!left(world, task)) end(world, task)
}

/** Somebody gives up, or deletes what is over. */
export function leave(world: World, entry: TaskEntry) {
  if (entry.state === 2) throw refuse(500, '审核中的任务无法放弃')
  if (entry.state === 3 || entry.state === 5) {
    entry.hidden = true
    return
  }
  entry.deadline = 0
  drop(entries(world), entry)
}

/** Who has handed in by then is paid as far as there are places; what is left of the money goes back. */
export function end(world: World, task: Task) {
  task.state = 4
  for (const entry of entriesOf(world, task).reverse()) {
    if (entry.state === 2 && left(world, task)) review(world, entry, true)
    else if (entry.state !== 3 && entry.state !== 5) Object.assign(entry, { state: 5, deadline: 0 })
  }
  const rest = amountFor(task.price, left(world, task))
  pay(world, task.publisher, 'yuan', cents(Math.min(rest, task.paid)), {
    cause: `reward task ${task.id} over`,
    title: '悬赏任务退款',
    note: task.name,
  })
}
