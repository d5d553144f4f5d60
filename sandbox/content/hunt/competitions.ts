// Competitions that merchants run inside an activity: who takes part, how they rank, and who gets the prizes.
//
// One begins as soon as a group has the players it needs, and runs for its days. What its players find meanwhile counts.
import type { Stage } from '@/api/earning/hunt-records'
import { cents } from '../../core/amounts'
import { refuse } from '../../core/server'
import { day, type World } from '../../core/world'
import { notify } from '../chats/news'
import { award, originOf } from './prizes'
import { activityBy, hunt, huntId, restock, treasureBy } from './records'
import { sampleCompetitions } from './sample-competitions'

export interface Group {
  /** The most players there can be, 0 for any number, and the least it needs. */
  size: number
  least: number
  /** A treasure for each place, from the first. */
  prizes: number[]
  ranked_by: 'number' | 'value'
  /** The least number or value that puts a player on the list. */
  from: number
  players: { code: string; at: number }[]
}

export interface Competition {
  id: number
  owner: string
  store: number
  activity: number
  name: string
  days: number
  groups: Group[]
  made_at: number
  begins?: number
  ends?: number
  /** Off its owner's list. A competition that hadn't ended is off for everybody. */
  hidden: boolean
  cancelled: boolean
}

/** What the shops of the sample world have started so far. */
export function openCompetitions(world: World) {
  const { competitions } = hunt(world)
  competitions.push(...sampleCompetitions(world))
  for (const game of competitions) {
    if (stageOfGame(world, game) === 2) settle(world, game)
    else world.plan(endOf(world, game), () => settle(world, game))
  }
}

export function competitionBy(world: World, id: unknown) {
  const found = hunt(world).competitions.find((one) => one.id === Number(id) && !one.cancelled)
  if (!found) throw refuse(500, '比赛不存在')
  return found
}

/** When its list is settled, at the latest. */
export const endOf = (world: World, { ends, activity }: Competition) => ends ?? activityBy(world, activity).ends

export function stageOfGame(world: World, game: Competition): Stage {
  if (world.now() >= endOf(world, game)) return 2
  return game.begins === undefined ? 0 : 1
}

const nameOfGroup = (size: number) => (size ? `${size}人组` : '不限人数组')

const hasEnough = ({ players, least }: Group) => players.length >= Math.max(1, least)

/** Whether a group can hunt now. */
export const isOn = (world: World, game: Competition, group: Group) =>
  stageOfGame(world, game) === 1 && hasEnough(group)

export const groupOf = (game: Competition, player: string | undefined) =>
  game.groups.find(({ players }) => players.some(({ code }) => code === player))

type Terms = Pick<Competition, 'store' | 'activity' | 'name' | 'days'> & { groups: Omit<Group, 'players'>[] }

/** Sets its prizes aside, so that they are there for the winners. */
export function setUp(world: World, owner: string, terms: Terms) {
  const prizes = terms.groups.flatMap((group) => group.prizes).map((id) => treasureBy(world, id))
  const short = prizes.find((treasure) => prizes.filter((one) => one === treasure).length > treasure.stock)
  if (short) throw refuse(500, `“${short.name}”的库存不够，请先增加库存`)
  for (const treasure of prizes) treasure.stock -= 1

  const game: Competition = {
    ...terms,
    id: huntId(world),
    owner,
    groups: terms.groups.map((group) => ({ ...group, players: [] })),
    made_at: world.now(),
    hidden: false,
    cancelled: false,
  }
  hunt(world).competitions.unshift(game)
  // If nobody comes, it ends with its activity.
  world.plan(endOf(world, game), () => {
    if (game.begins === undefined) settle(world, game)
  })
  return game
}

export function join(world: World, game: Competition, size: number, player: string) {
  if (stageOfGame(world, game) === 2) throw refuse(500, '比赛已结束')
  if (groupOf(game, player)) throw refuse(500, '您已报名该比赛')
  const group = game.groups.find((one) => one.size === size)
  if (!group) throw refuse(500, '该比赛没有这个组别')
  if (size && group.players.length >= size) throw refuse(500, '该组别已满员')

  const wasOn = isOn(world, game, group)
  group.players.push({ code: player, at: world.now() })
  activityBy(world, game.activity).players.add(player)
  if (wasOn || !hasEnough(group)) return group
  if (game.begins === undefined) begin(world, game)
  for (const { code } of group.players) {
    if (code !== player)
      notify(world, code, '寻宝比赛开始了', `您报名的“${game.name}”${nameOfGroup(size)}人数已够，现在就可以去寻宝。`)
  }
  return group
}

function begin(world: World, game: Competition) {
  game.begins = world.now()
  game.ends = Math.min(game.begins + game.days * day, activityBy(world, game.activity).ends)
  world.plan(game.ends, () => settle(world, game))
}

/** Those who have found enough, the best first; of equals the one who got there sooner. */
export function ranksOf(world: World, game: Competition, group: Group) {
  if (game.begins === undefined || !hasEnough(group)) return []
  const { begins } = game
  const end = endOf(world, game)
  // Prizes are won, not found.
  const finds = hunt(world).finds.filter(
    (find) => 'placement' in find.source && find.found_at <= end && originOf(world, find).activity === game.activity,
  )
  return group.players
    .map(({ code, at }) => {
      const own = finds.filter(({ player, found_at }) => player === code && found_at >= Math.max(begins, at))
      const score =
        group.ranked_by === 'number'
          ? own.length
          : cents(own.reduce((sum, { treasure }) => sum + treasureBy(world, treasure).price, 0))
      return { code, score, last: Math.max(0, ...own.map(({ found_at }) => found_at)) }
    })
    .filter(({ score }) => score > 0 && score >= group.from)
    .sort((one, other) => other.score - one.score || one.last - other.last)
}

/** The prizes of all groups, each with the player who has got its place. */
export const prizesOf = (world: World, game: Competition) =>
  game.groups.flatMap((group) => {
    const ranks = ranksOf(world, game, group)
    return group.prizes.map((treasure, place) => ({ group, treasure, place: place + 1, winner: ranks[place]?.code }))
  })

function settle(world: World, game: Competition) {
  if (game.cancelled) return
  const at = endOf(world, game)
  for (const { group, treasure, place, winner } of prizesOf(world, game)) {
    const prize = treasureBy(world, treasure)
    if (winner) {
      award(world, winner, treasure, { game: game.id, activity: game.activity, store: game.store }, at)
      notify(
        world,
        winner,
        '恭喜您在寻宝比赛中获奖',
        `您在“${game.name}”${nameOfGroup(group.size)}获得第${place}名，奖品“${prize.name}”已放进“我的宝藏”。`,
        at,
      )
    } else restock(world, prize, 1)
  }
}

/** Its owner doesn't want it any longer. Players who are hunting can't be sent home. */
export function remove(world: World, game: Competition) {
  const stage = stageOfGame(world, game)
  if (stage === 1) throw refuse(500, '比赛正在进行，结束后才能删除')
  game.hidden = true
  if (stage === 2) return
  game.cancelled = true
  for (const { prizes, players } of game.groups) {
    for (const treasure of prizes) restock(world, treasureBy(world, treasure), 1)
    for (const { code } of players)
      notify(world, code, '寻宝比赛已取消', `您报名的“${game.name}”因参与人数不够，已由发起人取消。`)
  }
}
