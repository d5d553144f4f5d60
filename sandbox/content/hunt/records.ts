// What the treasure hunt knows: its activities, what sponsors give away in them, and what players have found.
//
// Look at records here, change them through the rules in the files beside this one. People are named by their `user_code`,
// amounts are 元, moments are milliseconds.
import type {
  Stage,
  TreasureTask,
  TreasureTaskTag,
  TreasureType,
  Treasure as TreasureSetting,
} from '@/api/earning/hunt-records'
import { cents } from '../../core/amounts'
import { refuse } from '../../core/server'
import { slice, type World } from '../../core/world'
import { pay } from '../../trade/wallets'
import type { Point } from '../../world/places'
import { openCompetitions, type Competition } from './competitions'
import { sampleActivities, sampleFinds, samplePlacements, sampleTreasures } from './samples'

export interface Activity {
  id: number
  /** "4403" */
  city: string
  city_name: string
  name: string
  picture: string
  opens: number
  ends: number
  /** Registrations: who, how many from outside the sample world, and the most there can be (0 for no limit). */
  players: Set<string>
  crowd: number
  limit: number
}

/** What a sponsor gives away, before it lies anywhere. */
export interface Treasure {
  id: number
  owner: string
  cate: 'personal' | 'merchant'
  type: TreasureType
  name: string
  describe: string
  remark: string
  /** Of one piece. */
  price: number
  /** Pieces made, and pieces that lie nowhere yet. */
  amount: number
  stock: number
  discount: TreasureSetting['discount']
  review: 'waiting' | 'approved' | 'refused'
  refusal: string
  created_at: number
  /** For its owner. What was found of it is still known. */
  deleted: boolean
}

/** Pieces of a treasure that a sponsor has laid out in an activity. */
export interface Placement {
  id: number
  treasure: number
  activity: number
  sponsor: string
  /** The store that gives them, or 0 for a person. */
  store: number
  address: string
  /** An address typed by hand has none. */
  spot?: Point
  amount: number
  /** Not found yet. */
  left: number
  /** Who may find them: 0 for anybody, the distance in metres. */
  audience: { sex: number; age: number; distance: number }
  tasks: TreasureTask[]
  placed_at: number
  /** Taken off the sponsor's list. */
  hidden: boolean
}

/** Something that a player has won, from a box or as the prize of a competition. */
export interface Find {
  id: number
  player: string
  treasure: number
  source: { placement: number } | { game: number; activity: number; store: number }
  found_at: number
  /** It can be redeemed until then. Red packets are paid out at once. */
  until: number
  /** The text that is shown at the store. */
  code: string
  redeemed?: { at: number; by: string }
}

/** A box on a player's path. Those without a placement are empty. */
export interface Box {
  id: number
  placement?: number
  opened: boolean
  /** What has to be done for it, once it has begun. */
  task?: { id: number; done: TreasureTaskTag[] }
}

/** The boxes of one sponsor on a player's path. */
export interface Stop {
  id: number
  sponsor: string
  store: number
  boxes: Box[]
}

/** A player's path through an activity: what is to be hunted now, and what lies behind, the last first. */
export interface Road {
  player: string
  activity: number
  current: Stop[]
  past: Stop[]
}

export const hunt = slice(
  (world) => {
    const activities = sampleActivities(world.now())
    const treasures = sampleTreasures(world.now())
    const placements = samplePlacements(world.now())
    return {
      activities,
      treasures,
      placements,
      finds: sampleFinds(world, treasures, placements),
      competitions: [] as Competition[],
      roads: [] as Road[],
      lastId: 10_000,
    }
  },
  (world) => {
    for (const placement of hunt(world).placements) takeBackLater(world, placement)
    openCompetitions(world)
  },
)

/** One counter for everything here. */
export const huntId = (world: World) => (hunt(world).lastId += 1)

function finder<Name extends 'activities' | 'treasures' | 'placements' | 'finds'>(name: Name, missing: string) {
  type Item = ReturnType<typeof hunt>[Name][number]
  return (world: World, id: unknown): Item => {
    const found = (hunt(world)[name] as Item[]).find((item) => item.id === Number(id))
    if (!found) throw refuse(500, missing)
    return found
  }
}

export const activityBy = finder('activities', '活动不存在')
export const treasureBy = finder('treasures', '宝藏不存在')
export const placementBy = finder('placements', '赞助记录不存在')
export const findBy = finder('finds', '宝藏不存在')

/** Pieces that lie nowhere are there for the next time. Red packets have been paid for: who has deleted them has the money back. */
export function restock(world: World, treasure: Treasure, pieces: number) {
  const { id, owner, type, name, price, deleted } = treasure
  if (!deleted || type !== 'red_packet') treasure.stock += pieces
  else {
    pay(world, owner, 'yuan', cents(price * pieces), {
      cause: `treasure ${id} back ${huntId(world)}`,
      title: '寻宝红包退回',
      note: name,
    })
  }
}

/** What nobody has found when the activity ends is its sponsor's again, who may have paid for it. Its tasks end as well. */
export function takeBackLater(world: World, placement: Placement) {
  world.plan(activityBy(world, placement.activity).ends, () => {
    for (const { boxes } of hunt(world).roads.flatMap(({ current }) => current)) {
      for (const box of boxes) if (box.placement === placement.id) delete box.task
    }
    restock(world, treasureBy(world, placement.treasure), placement.left)
    placement.amount -= placement.left
    placement.left = 0
  })
}

export const stageOf = (world: World, { opens, ends }: Pick<Activity, 'opens' | 'ends'>): Stage =>
  world.now() < opens ? 0 : world.now() < ends ? 1 : 2
