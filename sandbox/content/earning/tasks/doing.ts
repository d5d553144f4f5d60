// Reward tasks for those who do them.
import type { rewardTaskApi } from '@/api/earning/reward'
import type { AreaQuery } from '@/api/earning/shared'
import { yuan } from '../../../core/amounts'
import { answer, operations, paged, refuse, type Call } from '../../../core/server'
import { entryAsSent, personAsSent, taskAsSent, timeLeft } from './as-sent'
import { categoryOf } from './categories'
import { leave, signUp, submit } from './life'
import {
  entries,
  entriesOf,
  isOpen,
  isWithinReach,
  ownEntry,
  taken,
  taskBy,
  tasks,
  type Task,
  type TaskEntry,
} from './record'

/** What the caller could take where they are. Tasks for other roles are among them: the app tells how to get one. */
function offers({ world, viewer, data }: Call) {
  // Follows the same rules as refusalOf: an entry in state 1, 2 or 4 keeps the task out of the
  // list, one in state 5 doesn't, and one that has passed does so only if the task can be done
  // once. Without a viewer no entry matches, so nothing counts as done.
  const isDone = (task: Task) =>
    entriesOf(world, task).some(
      ({ doer, state }) => doer === viewer?.user_code && (state === 3 ? task.once : state !== 5),
    )
  // Gender and age aren't looked at here either; refusalOf turns people down when they sign up.
  return tasks(world).filter(
    (task) =>
      isOpen(task) && task.publisher !== viewer?.user_code && isWithinReach(task, data as AreaQuery) && !isDone(task),
  )
}

/** Most wanted, newest, best paid. */
const orders: Record<number, (call: Call) => (one: Task, other: Task) => number> = {
  // taken() includes the crowd, so a task with a crowd of 38 and one passed entry (39) comes
  // before one with 12. Sorting is stable: equals stay in the order of the record, newest first.
  1:
    ({ world }) =>
    (one, other) =>
      taken(world, other) - taken(world, one),
  2: () => (one, other) => other.created - one.created,
  3: () => (one, other) => other.price - one.price,
}

/**
 * Entries that their doer has deleted are left out. The rest keep the order of the record.
 */
const own = ({ world, me }: Call) => entries(world).filter(({ doer, hidden }) => doer === me.user_code && !hidden)

/** The one that ends first. */
function urgent({ world }: Call, all: TaskEntry[], idOf: (entry: TaskEntry) => number) {
  // Sorts a copy, as the order of the entries means something elsewhere. A deadline of 0 would
  // come first, so only entries in a state that runs out (1, 2 or 4) belong in here.
  const [first] = all.toSorted((one, other) => one.deadline - other.deadline)
  return first
    ? { id: idOf(first), time_remaining: timeLeft(world, first.deadline), reward_user_id: first.id }
    : undefined
}

export default operations({
  'GET reward/list': answer<typeof rewardTaskApi.rewardListApi>((call) => {
    // An unknown or missing type sorts like 1.
    const order = orders[call.data.type] ?? orders[1]!
    return paged(offers(call).toSorted(order(call)), call.data, (task) => taskAsSent(call, task))
  }),
  'GET reward/detail': answer<typeof rewardTaskApi.rewardDetailsApi>((call) => {
    // Neither the task's state nor its deletion matters here, so people can still open one they
    // have an entry for after it is over.
    const task = taskBy(call.world, call.data.id)
    return { ...taskAsSent(call, task), reward_id: task.id }
  }),
  'GET reward/more': answer<typeof rewardTaskApi.getRewardMoreApi>((call) =>
    offers(call)
      .slice(0, Number(call.data.limit) || 3)
      .map((task) => {
        // A kind without projects has no second title, so the task's own name takes that place
        // below.
        const { top, project } = categoryOf(task.category)!
        return {
          ...personAsSent(call.world, task.publisher),
          task: {
            id: task.id,
            unit_price: yuan(task.price),
            parent_category_title: top.title,
            category_title: project?.title ?? task.name,
            end_num: taken(call.world, task),
            num: task.places,
          },
        }
      }),
  ),
  'GET reward/rebroadcast': answer<typeof rewardTaskApi.getRewardRebroadcastApi>((call) =>
    entries(call.world)
      .filter(({ state }) => state === 3)
      .toSorted((one, other) => other.completed - one.completed)
      .slice(0, 12)
      .map((entry) => entryAsSent(call, entry)),
  ),
  'GET reward/hint': answer<typeof rewardTaskApi.getUrgentTaskApi>((call) => {
    const { world, me } = call
    // Goes through taskBy and not through `tasks`, which leaves out deleted ones: every entry has
    // to find its task.
    const waiting = entries(world).filter(
      ({ state, task }) => state === 2 && taskBy(world, task).publisher === me.user_code,
    )
    // `id` differs between the three: for a review it is the task's, for the caller's own entries
    // it is the entry's. `reward_user_id` is the entry's in all of them.
    return {
      audit_data: urgent(call, waiting, ({ task }) => task),
      sub_date: urgent(
        call,
        own(call).filter(({ state }) => state === 1),
        ({ id }) => id,
      ),
      refuse_data: urgent(
        call,
        own(call).filter(({ state }) => state === 4),
        ({ id }) => id,
      ),
    }
  }),
  'POST reward/participation_user': answer<typeof rewardTaskApi.participationUserApi>((call) =>
    // What they have handed in is for the publisher alone.
    entriesOf(call.world, taskBy(call.world, call.data.reward_id)).map((entry) => {
      // entryAsSent gives pictures, text and the reason for a refusal as well, so the fields are
      // picked one by one. Passing the whole result on would show them to everybody.
      const { id, user, status, rewards } = entryAsSent(call, entry)
      return { id, user, status, rewards }
    }),
  ),

  'POST reward/applet': answer<typeof rewardTaskApi.rewardAppletApi>(({ world, me, data }) => ({
    id: signUp(world, taskBy(world, data.reward_id), me).id,
  })),
  'GET reward/my_applet_list': answer<typeof rewardTaskApi.myAppletListApi>((call) => {
    // A status that is missing, 0 or not a number asks for entries in every state.
    const status = Number(call.data.status)
    const wanted = own(call).filter(({ state }) => !status || state === status)
    return paged(wanted, call.data, (entry) => entryAsSent(call, entry))
  }),
  'GET reward/userDetail': answer<typeof rewardTaskApi.rewardUserDetailsApi>((call) =>
    entryAsSent(call, ownEntry(call)),
  ),
  'POST reward/submit': answer<typeof rewardTaskApi.rewardSubmitApi>((call) => {
    // The app may send one picture, several or none: 'a' becomes ['a'], ['a', 'b'] stays as it is,
    // and nothing becomes an empty list. submit() then counts them against what the task wants.
    const { images, verify_text = '' } = call.data
    submit(call.world, ownEntry(call), { pictures: [images ?? []].flat().map(String), text: String(verify_text) })
  }),
  'POST reward/cancel_applet': answer<typeof rewardTaskApi.rewardCancelAppletApi>((call) =>
    leave(call.world, ownEntry(call)),
  ),
  /** What was overdue has been settled before any request is answered. */
  'POST reward/execute_reward_user': answer<typeof rewardTaskApi.rewardExecuteApi>(({ world, me, data }) => {
    // Changes nothing and only looks at whose entry it is: the doer and the publisher may ask. An
    // entry that can't be found raises no error; leave() takes out those given up before they were
    // handed in. Ids are compared as text, so a number and its string are the same.
    const entry = entries(world).find(({ id }) => String(id) === String(data.reward_user_id))
    if (entry && entry.doer !== me.user_code && taskBy(world, entry.task).publisher !== me.user_code)
      throw refuse(500, '报名记录不存在')
  }),
})
