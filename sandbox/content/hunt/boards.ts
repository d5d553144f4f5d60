// The boards of the hunt: the most valuable treasures, the most generous sponsors, the best hunters.
//
// Those that people watch look back from now, so that no morning finds them empty. The archive and the prizes go by the calendar,
// where a month's weeks begin on its 1st, 8th, 15th, 22nd and 29th.
import type { huntApi } from '@/api/earning/hunt'
import type { BoardKind, LeaderboardRow, RankPeriod } from '@/api/earning/hunt-records'
import { cents } from '../../core/amounts'
import { answer, operations, refuse } from '../../core/server'
import { day, type World } from '../../core/world'
import { storeBy } from '../../trade/records'
import { personOrGone } from '../../world/people'
import { hunt, treasureBy } from './records'

/**
 * The length of a leaderboard. The board of treasures shows twice as many.
 */
const places = 10

/**
 * Milliseconds; from belongs to the span, to doesn't, so neighbouring spans share no moment.
 */
export interface Span {
  from: number
  to: number
}

/**
 * How far the live boards look back. Its keys also decide which period names are accepted.
 */
const reach: Record<RankPeriod, number> = { day, week: 7 * day, month: 30 * day, year: 365 * day }

/** A period of the calendar; `week` counts from 1. */
export function calendarSpan(period: RankPeriod, date: Date, week: number): Span {
  // Months count from 0. The Date constructor carries overflow, so the day after 31 December and
  // month 12 both land on 1 January of the next year.
  const [year, month] = [date.getFullYear(), date.getMonth()]
  if (period === 'day')
    return {
      from: new Date(year, month, date.getDate()).getTime(),
      to: new Date(year, month, date.getDate() + 1).getTime(),
    }
  if (period === 'year') return { from: new Date(year, 0).getTime(), to: new Date(year + 1, 0).getTime() }
  const next = new Date(year, month + 1).getTime()
  if (period === 'month') return { from: new Date(year, month).getTime(), to: next }
  // Week 2 begins on 2 * 7 - 6 = 8 and ends before the 15th. Week 5 begins on the 29th and would
  // end on the 36th day, so the minimum cuts it at the next month. In a February of 28 days both
  // ends meet and the span is empty.
  return {
    from: new Date(year, month, week * 7 - 6).getTime(),
    to: Math.min(next, new Date(year, month, week * 7 + 1).getTime()),
  }
}

/**
 * A store of 0 means that a person gave or found it, not a shop.
 */
interface Gift {
  person: string
  store: number
  value: number
  at: number
}

/** What counts on a board: pieces laid out in an activity, prizes of competitions, or what was found. */
function giftsOf(world: World, kind: BoardKind): Gift[] {
  const { placements, competitions, finds } = hunt(world)
  // Prices are looked up when a board is asked for; neither finds nor placements bring their own.
  const priceOf = (id: number) => treasureBy(world, id).price
  // Finds aren't filtered by source, so prizes won in competitions count for hunters too.
  if (kind === 'hunt')
    return finds.map(({ player, treasure, found_at }) => ({
      person: player,
      store: 0,
      value: priceOf(treasure),
      at: found_at,
    }))
  return [
    ...placements.map(({ sponsor: person, store, treasure, amount, placed_at }) => ({
      person,
      store,
      value: priceOf(treasure) * amount,
      at: placed_at,
    })),
    ...competitions
      .filter(({ cancelled }) => !cancelled)
      .map(({ owner, store, groups, made_at }) => ({
        person: owner,
        store,
        value: groups.flatMap(({ prizes }) => prizes).reduce((sum, id) => sum + priceOf(id), 0),
        at: made_at,
      })),
  ].filter(({ store }) => (store ? kind === 'merchant' : kind === 'personal'))
}

/**
 * One row before it is dressed for the app; since is the earliest gift inside the span.
 */
export interface Place {
  person: string
  store: number
  value: number
  since: number
}

/** Who has given or found the most in a span, the first place first. */
export function boardOf(world: World, kind: BoardKind, { from, to }: Span): Place[] {
  const all = new Map<string, Place>()
  for (const { person, store, value, at } of giftsOf(world, kind)) {
    if (at < from || at >= to) continue
    // Person and store together make the key, so somebody with two shops has a place for each.
    const key = `${person} ${store}`
    const place = all.get(key) ?? { person, store, value: 0, since: at }
    all.set(key, { ...place, value: cents(place.value + value), since: Math.min(place.since, at) })
  }
  // Of equal values, the one whose first gift came earlier stands higher.
  return [...all.values()].sort((one, other) => other.value - one.value || one.since - other.since).slice(0, places)
}

function rowFor(world: World, { person, store, value, since }: Place, at: number, end: number): LeaderboardRow {
  const { nickname, avatar } = personOrGone(world, person)
  // The seconds run from the first counted gift to the end of the span.
  const row = { id: at + 1, treasure_value: value, rank_seconds: Math.floor((end - since) / 1000) }
  if (!store) return { ...row, user: { nickname, avatar } }
  const { name, logo } = storeBy(world, store)
  return { ...row, merchant: { mer_name: name, mer_avatar: logo, nickname: name } }
}

export default operations({
  'GET hunt/rank/treasure': answer<typeof huntApi.getRankTreasureApi>(({ world }) => {
    const { placements } = hunt(world)
    const list = placements
      .filter(({ left }) => left > 0)
      .map(({ id, treasure, sponsor, store, amount, left }) => {
        const { name, describe, price } = treasureBy(world, treasure)
        const avatar = store ? storeBy(world, store).logo : personOrGone(world, sponsor).avatar
        return { id, name, describe, unit_price: price, amount, stock: left, user: { avatar } }
      })
      .sort((one, other) => other.unit_price - one.unit_price)
    // num is the room on the board, 20, even when fewer treasures are left.
    return { list: list.slice(0, 2 * places), num: 2 * places }
  }),
  'GET hunt/rank/leaderboard': answer<typeof huntApi.getLeaderboardApi>(({ world, data }) => {
    const now = world.now()
    const span = reach[data.rank_type as RankPeriod]
    if (!span) throw refuse(500, '榜单不存在')
    // The end is exclusive, so now + 1 lets a gift of this very millisecond count.
    return {
      list: boardOf(world, data.type, { from: now - span, to: now + 1 }).map((place, at) =>
        rowFor(world, place, at, now),
      ),
      num: places,
    }
  }),
  'GET hunt/rank/archived': answer<typeof huntApi.getArchivedApi>(({ world, data }) => {
    // This has to come first: calendarSpan takes any name it doesn't know for a week.
    if (!(data.rank_type in reach)) throw refuse(500, '榜单不存在')
    const span = calendarSpan(data.rank_type, new Date(`${data.date}T00:00`), Number(data.week))
    // A period that isn't over has no archive yet. The negation also catches a date or week that
    // can't be read: its span is NaN, every comparison with NaN is false, and the list is empty.
    if (!(span.to <= world.now())) return []
    return boardOf(world, data.type, span).map((place, at) => ({
      ...rowFor(world, place, at, span.to),
      type: data.type as BoardKind,
    }))
  }),
})
