// A player's path through an activity: which shops it leads to, and how their boxes open.
import type { TreasureTask, TreasureTaskTag, TreasureType } from '@/api/earning/hunt-records'
import { refuse } from '../../core/server'
import { chance, day, type World } from '../../core/world'
import type { Person } from '../../world/people'
import { metres, pointIn, type Point } from '../../world/places'
import { award } from './prizes'
import {
  activityBy,
  hunt,
  huntId,
  placementBy,
  stageOf,
  treasureBy,
  type Activity,
  type Box,
  type Placement,
  type Road,
  type Stop,
} from './records'

/** Shops that a player hunts at a time. */
const stretch = 6
/** How near to its place somebody checks in, in metres. */
const reach = 1000

const year = 365.25 * day
const ages: [from: number, to: number][] = [
  [0, 200],
  [18, 25],
  [26, 35],
  [36, 50],
]

/** Whether the sponsor wants this player to find it. Who hasn't told an age or sex only finds what is for everybody. */
export function isFor(
  player: Pick<Person, 'gender' | 'birthday'>,
  { audience, spot }: Pick<Placement, 'audience' | 'spot'>,
  here: Point,
  now: number,
) {
  const [from, to] = ages[audience.age]!
  const age = Math.floor((now - Date.parse(player.birthday)) / year)
  const ofAge = !audience.age || (age >= from && age <= to)
  return (
    ofAge && (!audience.sex || audience.sex === player.gender) && (!spot || metres(here, spot) <= audience.distance)
  )
}

export const isFinished = ({ boxes }: Stop) => boxes.every(({ opened }) => opened)

/** One box for each placement, and up to two empty ones between them. */
function boxesFor(world: World, placements: Placement[]): Box[] {
  const boxes: Box[] = placements.map(({ id }) => ({ id: huntId(world), placement: id, opened: false }))
  const empty = Math.floor(chance(`${placements[0]!.id} empty boxes`) * 3)
  for (let at = 0; at < empty; at += 1) {
    const id = huntId(world)
    boxes.splice(Math.floor(chance(`box ${id}`) * (boxes.length + 1)), 0, { id, opened: false })
  }
  return boxes
}

function begin(world: World, player: string, activity: number): Road {
  // Finds from before the path was written down lie behind the player.
  const past = hunt(world).finds.flatMap((find): Stop[] => {
    const placement =
      find.player === player && 'placement' in find.source ? placementBy(world, find.source.placement) : undefined
    if (placement?.activity !== activity) return []
    const { id, sponsor, store } = placement
    return [{ id: huntId(world), sponsor, store, boxes: [{ id: huntId(world), placement: id, opened: true }] }]
  })
  const road = { player, activity, current: [], past }
  hunt(world).roads.push(road)
  return road
}

/** The path as it is now. Once every shop on it is finished, the next ones come, the nearest first. */
export function roadOf(world: World, me: Person, activity: Activity, here: Point): Road {
  if (!stageOf(world, activity)) throw refuse(500, '活动还没有开始，请耐心等待')
  const road =
    hunt(world).roads.find((one) => one.player === me.user_code && one.activity === activity.id) ??
    begin(world, me.user_code, activity.id)
  if (road.current.every(isFinished)) {
    road.past.unshift(...road.current.reverse())
    road.current = []
  }
  if (stageOf(world, activity) === 2) return road

  const met = new Set([...road.current, ...road.past].flatMap(({ boxes }) => boxes.map(({ placement }) => placement)))
  const far = ({ spot }: Placement) => (spot ? metres(here, spot) : Infinity)
  const groups = new Map<string, Placement[]>()
  const open = hunt(world).placements.filter(
    (one) =>
      one.activity === activity.id &&
      one.left &&
      one.sponsor !== me.user_code &&
      !met.has(one.id) &&
      isFor(me, one, here, world.now()),
  )
  for (const one of open.sort((a, b) => far(a) - far(b))) {
    const key = `${one.sponsor} ${one.store}`
    groups.set(key, [...(groups.get(key) ?? []), one])
  }
  for (const placements of [...groups.values()].slice(0, stretch - road.current.length)) {
    const { sponsor, store } = placements[0]!
    road.current.push({ id: huntId(world), sponsor, store, boxes: boxesFor(world, placements) })
  }
  return road
}

const ownStops = (world: World, me: Person) =>
  hunt(world)
    .roads.filter(({ player }) => player === me.user_code)
    .flatMap(({ current }) => current)

export function ownStop(world: World, me: Person, id: unknown) {
  const stop = ownStops(world, me).find((one) => one.id === Number(id))
  if (!stop) throw refuse(500, '这家店铺不在您的寻宝路线上')
  return stop
}

function ownBox(world: World, me: Person, id: unknown) {
  const box = ownStops(world, me)
    .flatMap(({ boxes }) => boxes)
    .find((one) => one.id === Number(id))
  if (!box) throw refuse(500, '宝箱不存在')
  if (box.opened) throw refuse(500, '这个宝箱已经打开过了')
  const placement = box.placement ? placementBy(world, box.placement) : undefined
  if (placement && stageOf(world, activityBy(world, placement.activity)) === 2) throw refuse(500, '活动已结束')
  return { box, placement }
}

/** Looks into a box. Only one at a time may have its tasks under way. */
export function openBox(world: World, me: Person, id: unknown): { is_win: 0 | 1; is_task: 1 | 2 } {
  const { box, placement } = ownBox(world, me, id)
  if (ownStops(world, me).some(({ boxes }) => boxes.some((one) => one !== box && one.task && !one.opened))) {
    throw refuse(8111, '存在进行中任务的宝箱，无法开启其他宝箱')
  }
  if (!placement?.left) {
    box.opened = true
    return { is_win: 0, is_task: 2 }
  }
  if (!placement.tasks.length) return { is_win: 1, is_task: 2 }
  box.task ??= { id: huntId(world), done: [] }
  return { is_win: 1, is_task: 1 }
}

export function boxWithTask(world: World, me: Person, id: unknown) {
  const { box, placement } = ownBox(world, me, id)
  if (!box.task || !placement) throw refuse(500, '这个宝箱没有进行中的任务')
  return { box, placement, task: box.task }
}

function taskIn({ tasks }: Placement, tag: unknown): TreasureTask {
  const task = tasks.find(({ task_tag }) => task_tag === tag)
  if (!task) throw refuse(500, '任务不存在')
  return task
}

/** Six digits that finish a task. */
const passwordFor = (task: number, tag: TreasureTaskTag) =>
  String(100_000 + Math.floor(chance(`${task} ${tag}`) * 900_000))

/** For a video that was watched, or a place that was reached. */
export function passwordAt(world: World, me: Person, id: unknown, tag: unknown, here: Point) {
  const { placement, task } = boxWithTask(world, me, id)
  const { task_tag, location, task_addr } = taskIn(placement, tag)
  if (task_tag === 'reach-store-card') throw refuse(500, '请到店扫描宝藏卡获取口令')
  const there = pointIn(location)
  if (task_tag === 'location-sign' && !(there && metres(here, there) <= reach))
    throw refuse(500, `您还没有到达打卡地点：${task_addr}`)
  return passwordFor(task.id, task_tag)
}

/** What is on a sponsor's card at the counter. */
export const cardOf = (sponsor: string) =>
  Math.floor(chance(`card of ${sponsor}`) * 2 ** 32)
    .toString(36)
    .toUpperCase()
    .padStart(7, '0')

export function passwordByCard(world: World, me: Person, task: unknown, card: unknown) {
  const box = ownStops(world, me)
    .flatMap(({ boxes }) => boxes)
    .find((one) => one.task?.id === Number(task))
  const { placement } = boxWithTask(world, me, box?.id)
  taskIn(placement, 'reach-store-card')
  if (card !== cardOf(placement.sponsor)) throw refuse(500, '这不是本店的宝藏卡')
  return passwordFor(Number(task), 'reach-store-card')
}

export function submitPassword(world: World, me: Person, id: unknown, tag: unknown, password: unknown) {
  const { placement, task } = boxWithTask(world, me, id)
  const { task_tag } = taskIn(placement, tag)
  if (String(password).trim() !== passwordFor(task.id, task_tag)) throw refuse(500, '宝藏口令不正确')
  if (!task.done.includes(task_tag)) task.done.push(task_tag)
}

export function giveUp(world: World, me: Person, id: unknown) {
  delete boxWithTask(world, me, id).box.task
}

/** The last piece may have gone to somebody who was quicker. */
export function extract(world: World, me: Person, id: unknown): TreasureType | 'empty' {
  const { box, placement } = ownBox(world, me, id)
  if (placement?.tasks.some(({ task_tag }) => !box.task?.done.includes(task_tag)))
    throw refuse(500, '请先完成宝箱的任务')
  box.opened = true
  if (!placement?.left) return 'empty'
  placement.left -= 1
  award(world, me.user_code, placement.treasure, { placement: placement.id })
  return treasureBy(world, placement.treasure).type
}
