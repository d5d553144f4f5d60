// Reward tasks: people pay others for small jobs. Every task and every entry for one stands here once, for whoever looks at them.
import type { RewardEntryStatus, RewardTaskStatus, TaskStep } from '@/api/earning/reward'
import type { AreaQuery, ReceiveRange } from '@/api/earning/shared'
import { refuse, type Call } from '../../../core/server'
import { slice, type World } from '../../../core/world'
import { trade } from '../../../trade/records'
import type { Person } from '../../../world/people'
import { metres, pointIn } from '../../../world/places'
import { roleNames, rolesOf } from '../roles'

export interface Task {
  id: number
  /** `user_code`, as for all people here. */
  publisher: string
  /** Project, or the kind of task where it has none. */
  category: number
  name: string
  /** What is to be done, and what is to be handed in. */
  procedure: TaskStep[]
  verify: TaskStep[]
  places: number
  /** Yuan for each who does it. */
  price: number
  /** Nobody does it twice. */
  once: boolean
  audience: ReceiveRange & { role: number[] }
  /** Where it was published: longitude and latitude. */
  location: string
  state: RewardTaskStatus
  /** Milliseconds, like all times here. */
  created: number
  /** What the publisher has paid, the fee included. */
  paid: number
  /** People from outside the sample world who have done it. */
  crowd: number
  /** The publisher belongs to the sample world and reviews without being asked. */
  alone?: boolean
  /** Gone from its publisher's list. Who has done it still sees it. */
  deleted?: boolean
}

export interface TaskEntry {
  id: number
  task: number
  doer: string
  state: RewardEntryStatus
  /** When its state ends by itself; 0 for never. */
  deadline: number
  signed: number
  submitted: number
  reviewed: number
  /** 0 also for those that ended because no place was left. */
  completed: number
  pictures: string[]
  text: string
  /** Why it was refused. */
  reason: string
  /** Yuan, once it has passed. */
  earned: number
  /** Deleted by its doer. */
  hidden: boolean
}

/** The newest first, both. The samples begin together with the trade, whose ledger pays them. */
export const records = slice(
  () => ({ tasks: [] as Task[], entries: [] as TaskEntry[], lastId: 500 }),
  (world) => {
    trade(world)
  },
)
export const tasks = (world: World) => records(world).tasks.filter(({ deleted }) => !deleted)
export const entries = (world: World) => records(world).entries
export const newId = (world: World) => (records(world).lastId += 1)

/** Deleted ones too, for the entries that belong to them. */
export function taskBy(world: World, id: unknown) {
  const task = records(world).tasks.find((one) => String(one.id) === String(id))
  if (!task) throw refuse(500, '任务不存在或已被删除')
  return task
}

/** The caller's own task that a request names by `reward_id`. */
export function ownTask({ world, me, data }: Call) {
  const task = taskBy(world, data.reward_id)
  if (task.publisher !== me.user_code || task.deleted) throw refuse(500, '只能管理自己发布的任务')
  return task
}

const entryBy = ({ world, data }: Call, fits: (entry: TaskEntry) => boolean) => {
  const entry = entries(world).find((one) => String(one.id) === String(data.reward_user_id) && fits(one))
  if (!entry) throw refuse(500, '报名记录不存在')
  return entry
}
/** The caller's own entry that a request names by `reward_user_id`. */
export const ownEntry = (call: Call) => entryBy(call, ({ doer, hidden }) => doer === call.me.user_code && !hidden)
/** An entry for one of the caller's tasks. */
export const handedIn = (call: Call) =>
  entryBy(call, ({ task }) => taskBy(call.world, task).publisher === call.me.user_code)

export const entriesOf = (world: World, task: Task) => entries(world).filter((entry) => entry.task === task.id)

/** Only what has passed takes a place. */
export const taken = (world: World, task: Task) =>
  task.crowd + entriesOf(world, task).filter(({ state }) => state === 3).length
export const left = (world: World, task: Task) => Math.max(0, task.places - taken(world, task))

export const isOpen = (task: Task) => task.state === 1

/** Whether a task is meant for where somebody is. */
export function isWithinReach({ audience: { range_type, range_value = '' }, location }: Task, area: AreaQuery) {
  const [, city, district] = range_value.split(',')
  if (range_type === 1) return city === area.city_code
  if (range_type === 2) return district === area.area_code
  if (range_type !== 3) return true
  const [there, here] = [pointIn(location), pointIn(area.location)]
  return Boolean(there && here && metres(there, here) <= Number(range_value) * 1000)
}

/** Whether somebody is of an age like "18-23" or "50+". Who hasn't told a birthday is of none; nothing and "0" mean everybody. */
export function isAged(world: World, birthday: string, span: ReceiveRange['age']) {
  if (!span || span === '0') return true
  const [youngest, oldest] = span.split(/[-+]/)
  const age = Math.floor((world.now() - Date.parse(birthday)) / 31_557_600_000)
  return age >= Number(youngest) && age <= (Number(oldest) || Infinity)
}

export const ageText = (span: ReceiveRange['age']) => (span === '50+' ? '50岁以上' : `${span}岁`)

/** Why somebody can't take a task, or nothing. */
export function refusalOf(world: World, task: Task, person: Person) {
  const { gender, age, role } = task.audience
  const own = entriesOf(world, task).filter(({ doer }) => doer === person.user_code)
  if (!isOpen(task)) return task.state === 2 ? '任务已暂停，暂时无法报名' : '任务已结束'
  if (task.publisher === person.user_code) return '不能报名自己发布的任务'
  if (own.some(({ state }) => state !== 3 && state !== 5)) return '你已经报名了这个任务'
  if (task.once && own.some(({ state }) => state === 3)) return '这个任务每人只能完成一次'
  if (gender && gender !== person.gender) return `这个任务仅限${gender === 1 ? '男' : '女'}性参加`
  if (!isAged(world, person.birthday, age)) return `这个任务仅限${ageText(age)}的用户参加`
  if (role.length && !role.some((one) => rolesOf(world, person).includes(one)))
    return `这个任务仅限${role.map((one) => roleNames[one]).join('、')}参加`
  return ''
}
