// What the app asks about competitions: players look for one and follow its ranks, merchants start theirs.
import type { huntApi } from '@/api/earning/hunt'
import type { GameGroupOption, GameGroupSetting, TreasureGame } from '@/api/earning/hunt-records'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { timeText } from '../../core/world'
import { storeBy } from '../../trade/records'
import { staffedStore } from '../../trade/rights'
import { personOrGone } from '../../world/people'
import {
  competitionBy,
  endOf,
  groupOf,
  isOn,
  ranksOf,
  remove,
  setUp,
  stageOfGame,
  type Competition,
  type Group,
} from './competitions'
import { activityBy, hunt, stageOf, treasureBy } from './records'

/** What a merchant can choose from, with the most places that can have a prize. */
const options: GameGroupOption[] = [
  { num: 0, name: '不限人数', rank_num: 0 },
  { num: 2, name: '2人组', rank_num: 1 },
  { num: 5, name: '5人组', rank_num: 3 },
  { num: 10, name: '10人组', rank_num: 5 },
  { num: 50, name: '50人组', rank_num: 10 },
]

/** A competition as players see it in lists. */
export function gameFor({ world, viewer }: Call, game: Competition): TreasureGame {
  const { id, name, store, activity: activity_id, groups } = game
  const { name: mer_name, logo } = storeBy(world, store)
  const activity = activityBy(world, activity_id)
  // Without a viewer no group matches, so is_apply and is_hunt are false and apply_group_num is 0.
  // is_hunt also needs the viewer's own group to have enough players; a competition begun by
  // another group isn't enough.
  const own = groupOf(game, viewer?.user_code)
  return {
    id,
    name,
    mer_name,
    mer_avatar: logo,
    activity_id,
    activity_name: activity.name,
    city_code: activity.city,
    status: stageOfGame(world, game),
    num_group: groups.map(({ size }) => size),
    reward_treasure: treasureBy(world, groups[0]!.prizes[0]).name,
    apply_num: groups.reduce((sum, { players }) => sum + players.length, 0),
    is_apply: Boolean(own),
    is_hunt: Boolean(own && isOn(world, game, own)),
    apply_group_num: own?.size ?? 0,
  }
}

/** Those of an activity. Whoever runs now comes first, and who is over last. */
function gamesIn({ world, data }: Call) {
  // activity_id goes before type_id. With neither, the number is NaN and the filter goes by the
  // city of the activity instead.
  const wanted = Number(data.activity_id ?? data.type_id)
  // The position is the rank: stage 1, running, comes first, then 0, waiting, then 2, over.
  const order = [1, 0, 2]
  // filter returns a new array, so sorting it leaves the stored competitions in their order. Those
  // of the same stage keep that order among themselves.
  return hunt(world)
    .competitions.filter(
      ({ activity, cancelled }) =>
        !cancelled && (wanted ? activity === wanted : activityBy(world, activity).city === String(data.city_code)),
    )
    .sort((one, other) => order.indexOf(stageOfGame(world, one)) - order.indexOf(stageOfGame(world, other)))
}

/**
 * Turns one group of the merchant's form into terms for setUp, or refuses it. It changes nothing
 * itself.
 */
function groupFrom({ world, me }: Call, setting: GameGroupSetting): Omit<Group, 'players'> {
  const option = options.find(({ num }) => num === Number(setting.num))
  if (!option) throw refuse(500, '请选择正确的比赛人数')
  const { num: size, name, rank_num } = option
  // The order of the rewards decides the places: the first treasure is for the winner.
  const prizes = setting.reward.map(({ treasure_id }) => treasureBy(world, treasure_id))
  // every is true for an empty list, so the next line has to ask for the length as well.
  const areOwn = prizes.every(({ owner, review }) => owner === me.user_code && review === 'approved')
  if (!prizes.length || !areOwn) throw refuse(500, `请完善${name}分组奖励信息`)
  // A rank_num of 0, as for the group without a limit, allows any number of prizes. The group of 5
  // can have 3.
  if (rank_num && prizes.length > rank_num) throw refuse(500, `${name}分组最多${rank_num}个奖励名次`)
  const ranked_by = Number(setting.rank_type) === 1 ? 'number' : 'value'
  // Only the minimum that belongs to the chosen ranking is read; the other one is ignored.
  const from = Number(ranked_by === 'number' ? setting.rank_min_num : setting.rank_min_price)
  const least = Number(setting.people_min_num)
  // Written as a negation so that a missing or unreadable minimum, which becomes NaN, is refused
  // too.
  if (!(from > 0)) throw refuse(500, `请输入${name}分组上榜最低要求`)
  // With a size of 0 there is no upper bound. A least of 0 is accepted, though the group still
  // waits for its first player.
  if (!Number.isInteger(least) || least < 0 || (size && least > size))
    throw refuse(500, `${name}分组最低参赛人数应在${size}人以内`)
  return { size, least, ranked_by, from, prizes: prizes.map(({ id }) => id) }
}

function ownGame({ world, me, data }: Call) {
  const game = competitionBy(world, data.game_id)
  // Somebody else's competition gets the same answer as one that doesn't exist, and so does one
  // its owner has taken off the list.
  if (game.owner !== me.user_code || game.hidden) throw refuse(500, '比赛不存在')
  return game
}

export default operations({
  'GET hunt/game/activity': answer<typeof huntApi.getActivityApi>(({ world, data }) =>
    hunt(world)
      .activities.filter((one) => one.city === String(data.city_code) && stageOf(world, one) === 1)
      .map(({ id, name }) => ({ activity_id: id, activity_name: name })),
  ),
  'GET hunt/game/list': answer<typeof huntApi.getGameListApi>((call) =>
    paged(gamesIn(call), call.data, (game) => gameFor(call, game)),
  ),
  'GET hunt/game/gameList': answer<typeof huntApi.gameListsApi>((call) => {
    // Status 0 is a real stage, so a missing status becomes -1, which stands for all stages.
    const status = Number(call.data.status ?? -1)
    // The stage depends on the clock and is worked out in gameFor, so the filter follows it. It
    // also precedes paged, so that pages are cut from the matches only.
    return paged(
      gamesIn(call)
        .map((game) => gameFor(call, game))
        .filter((game) => status < 0 || game.status === status),
      call.data,
    )
  }),
  'GET hunt/game/getGameGroup': answer<typeof huntApi.getGameGroupApi>((call) => {
    const game = competitionBy(call.world, call.data.game_id)
    const own = groupOf(game, call.viewer?.user_code)
    // num_group must stay behind the spread: it replaces the plain sizes from gameFor with an
    // object for each group. Without a viewer own is undefined and is_apply is false throughout.
    return {
      ...gameFor(call, game),
      num_group: game.groups.map((group) => ({
        num: group.size,
        apply_num: group.players.length,
        is_apply: group === own,
      })),
    }
  }),
  'GET hunt/game/rank': answer<typeof huntApi.getGameRankApi>(({ world, data }) => {
    const game = competitionBy(world, data.id)
    // Compared as text, so '0' finds the group without a limit. A missing or unknown size falls
    // back to the first group.
    const group = game.groups.find(({ size }) => String(size) === String(data.num)) ?? game.groups[0]!
    return {
      game_end_time: timeText(endOf(world, game)),
      status: stageOfGame(world, game),
      rank_type: group.ranked_by === 'number' ? 1 : 2,
      rank_amount: group.from,
      reward_treasure: treasureBy(world, group.prizes[0]).name,
      rank_list: ranksOf(world, game, group).map(({ code, score }) => {
        const { avatar, nickname } = personOrGone(world, code)
        return { avatar, nickname, rank_amount: score }
      }),
    }
  }),

  'GET hunt/game/number': answer<typeof huntApi.getGameMumberApi>(() => options),
  'POST hunt/game/addGame': answer<typeof huntApi.getGameMyAddGameApi>((call) => {
    const { world, me, data } = call
    const store = staffedStore(call)
    const activity = activityBy(world, data.activity_id)
    const name = String(data.name ?? '').trim()
    const days = Number(data.week_day)
    // Only an activity in stage 1, one that is running, takes new competitions.
    if (stageOf(world, activity) !== 1) throw refuse(500, '活动不在进行中，请选择其他活动')
    if (!name) throw refuse(500, '请输入比赛名称')
    if (!Number.isInteger(days) || days < 1) throw refuse(500, '比赛周期天数必须为正整数')
    // One bad group refuses the whole request. No stock has been touched by then, as prizes are
    // set aside only in setUp.
    const groups = (data.group as GameGroupSetting[]).map((setting) => groupFrom(call, setting))
    if (!groups.length) throw refuse(500, '至少选择一组人数')
    // setUp can still refuse when the stock is too short for the prizes of all groups together.
    return { id: setUp(world, me.user_code, { store: store.id, activity: activity.id, name, days, groups }).id }
  }),
  'GET hunt/game/adminMyList': answer<typeof huntApi.getGameMyListApi>((call) =>
    paged(
      hunt(call.world).competitions.filter(({ owner, hidden }) => owner === call.me.user_code && !hidden),
      call.data,
      (game) => gameFor(call, game),
    ),
  ),
  'GET hunt/game/details': answer<typeof huntApi.getGameDetailsApi>((call) => {
    const { world } = call
    const { name, days, activity, groups } = ownGame(call)
    // The reverse of groupFrom, in the field names of the form: least becomes people_min_num, and
    // a prize's index 0 becomes position 1. Only the minimum of the ranking in use is sent, next
    // to its rank_type.
    return {
      name,
      week_day: days,
      activity_name: activityBy(world, activity).name,
      group: groups.map(({ size, least, prizes, ranked_by, from }) => ({
        num: size,
        people_min_num: least,
        reward: prizes.map((id, at) => ({
          position: at + 1,
          treasure_id: id,
          treasure_name: treasureBy(world, id).name,
        })),
        ...(ranked_by === 'number'
          ? ({ rank_type: 1, rank_min_num: from } as const)
          : ({ rank_type: 2, rank_min_price: from } as const)),
      })),
    }
  }),
  'DELETE hunt/game/delete': answer<typeof huntApi.DeleteGameApi>((call) => remove(call.world, ownGame(call))),
})
