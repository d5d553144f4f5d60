// Where the hunt is on, where it is coming, and who has signed up for what.
import type { huntApi } from '@/api/earning/hunt'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { notify } from '../chats/news'
import { competitionBy, groupOf, isOn, join } from './competitions'
import { gameFor } from './games'
import { activityBy, hunt, stageOf, type Activity } from './records'

/**
 * The crowd from outside the sample world takes up places just as the players do, so the limit is
 * held against this sum.
 */
const signedUp = ({ players, crowd }: Activity) => players.size + crowd

/**
 * Counts pieces laid out, found or not. When an activity ends, the pieces nobody found are taken
 * off the amounts, and this falls to what was found.
 */
const treasuresIn = (world: World, activity: number) =>
  hunt(world)
    .placements.filter((one) => one.activity === activity)
    .reduce((sum, { amount }) => sum + amount, 0)

/**
 * The viewer may be missing, so this can serve the public lists as well as the player's own. The
 * status is worked out now and not stored, so it can differ from one request to the next.
 */
const activityFor = ({ world, viewer }: Call, activity: Activity) => ({
  id: activity.id,
  name: activity.name,
  image: activity.picture,
  city_code: activity.city,
  city_name: activity.city_name,
  treasure_num: treasuresIn(world, activity.id),
  apply_num: signedUp(activity),
  total_apply_num: activity.limit,
  is_apply: activity.players.has(viewer?.user_code ?? ''),
  status: stageOf(world, activity),
})

/**
 * The stage is 0 before the opening, 1 while it runs and 2 after the end. The city's code is made
 * text, as the activities keep it.
 */
const activitiesOf = ({ world, data }: Call, stage: number) =>
  hunt(world).activities.filter((one) => one.city === String(data.city_code) && stageOf(world, one) === stage)

/** One card a city, by the activity that opens first; the asker's own city leads. */
function cities({ world, data }: Call) {
  // Without a status the cities still to come are meant. filter makes a new list, so sorting it
  // leaves the order of the activities alone.
  const all = hunt(world)
    .activities.filter((one) => stageOf(world, one) === Number(data.status ?? 0))
    .sort((one, other) => one.opens - other.opens)
  // Keeping the first of each city works only because the list is already sorted by opening. The
  // second sort is stable, so the others stay in that order: running now are 深圳市, 广州市 and 成都市, and
  // somebody in 成都市 sees that one first, then the other two as before.
  return all
    .filter(({ city }, at) => all.findIndex((one) => one.city === city) === at)
    .sort((one, other) => Number(other.city === data.city_code) - Number(one.city === data.city_code))
}

/**
 * A negative status asks for everything. It needs finished rows, since the status is not on the
 * records themselves.
 */
const wanted = <Row extends { status: number }>({ data }: Call, rows: Row[]) =>
  rows.filter(({ status }) => Number(data.status) < 0 || status === Number(data.status))

export default operations({
  'GET hunt/activity/homepage': answer<typeof huntApi.getActivityHomePageApi>((call) =>
    paged(activitiesOf(call, 1), call.data, (one) => activityFor(call, one)),
  ),
  'GET hunt/activity/city': answer<typeof huntApi.getActivityCityApi>((call) =>
    paged(cities(call), call.data, ({ city, city_name, picture, opens }) => ({
      city_code: city,
      city_name,
      image: picture,
      make_time: timeText(opens).slice(0, 16),
      start_time: timeText(opens).slice(0, 16),
    })),
  ),
  'GET hunt/activity/cityList': answer<typeof huntApi.getPreActivityCityApi>((call) => {
    const list = activitiesOf(call, 0).map((one) => activityFor(call, one))
    return { city_name: list[0]?.city_name ?? '', list }
  }),

  'POST hunt/apply/activity': answer<typeof huntApi.activityApplyApi>(({ world, me, data }) => {
    const activity = activityBy(world, data.id)
    // Only an activity that is over is refused: one that has not opened yet takes sign-ups in
    // advance.
    if (stageOf(world, activity) === 2) throw refuse(500, '活动已结束')
    if (activity.players.has(me.user_code)) throw refuse(500, '您已报名该活动')
    // A limit of 0 skips the check. With 500 places and a crowd of 418, the 82nd player still gets
    // in and the 83rd does not. Being signed up already is checked before this, so such a player
    // is not told that it is full.
    if (activity.limit && signedUp(activity) >= activity.limit) throw refuse(500, '活动已满员')
    activity.players.add(me.user_code)
    // Stage 0 is the falsy one: only those who sign up in advance get a message, planned for the
    // opening.
    if (!stageOf(world, activity))
      world.plan(activity.opens, () =>
        notify(world, me.user_code, '寻宝活动开始了', `您预报名的“${activity.name}”开启了，现在就可以去寻宝。`),
      )
    return { id: activity.id }
  }),
  'POST hunt/apply/game': answer<typeof huntApi.gameApplyApi>(({ world, me, data }) => {
    const game = competitionBy(world, data.id)
    // join is an argument and so runs first; isOn answers for the competition as it stands after
    // the sign-up.
    return { is_hunt: isOn(world, game, join(world, game, Number(data.num), me.user_code)) }
  }),
  'GET hunt/apply/myActivity': answer<typeof huntApi.myActivityApi>((call) => {
    const own = hunt(call.world).activities.filter(({ players }) => players.has(call.me.user_code))
    return paged(
      wanted(
        call,
        own.map((one) => activityFor(call, one)),
      ),
      call.data,
    )
  }),
  'GET hunt/apply/myGame': answer<typeof huntApi.applyMyGameApi>((call) => {
    // Cancelled competitions drop out of the list even for those who had joined them.
    const own = hunt(call.world).competitions.filter((game) => !game.cancelled && groupOf(game, call.me.user_code))
    return paged(
      wanted(
        call,
        own.map((game) => gameFor(call, game)),
      ),
      call.data,
    )
  }),
})
