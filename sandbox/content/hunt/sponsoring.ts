// Sponsors lay out their treasures in an activity, and see who has found and redeemed them.
import type { huntApi } from '@/api/earning/hunt'
import type { TreasureTask } from '@/api/earning/hunt-records'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { staffedStore } from '../../trade/rights'
import { storeBy } from '../../trade/records'
import { pointIn } from '../../world/places'
import { codePicture } from '../../world/pictures'
import { cardOf } from './paths'
import {
  hunt,
  huntId,
  activityBy,
  placementBy,
  stageOf,
  takeBackLater,
  treasureBy,
  type Find,
  type Placement,
} from './records'
import { ownTreasure, storesOf } from './treasures'
import { playerOf } from './winnings'

/**
 * Somebody else's placement is refused in the same words as a missing one, so the answer does not
 * tell that it exists.
 */
function ownPlacement({ world, me }: Call, id: unknown) {
  const placement = placementBy(world, id)
  if (placement.sponsor !== me.user_code) throw refuse(500, '赞助记录不存在')
  return placement
}

/** What players would need to do their task. */
function mustBeWhole(tasks: TreasureTask[]) {
  for (const { task_tag, location, video_url } of tasks) {
    // A video needs its address, and the other kinds of task need a place.
    if (!(task_tag === 'watch-video' ? video_url : location)) throw refuse(500, '请完善任务信息')
  }
  // A box notes its finished tasks by tag, so two tasks with the same tag could not be told apart.
  if (new Set(tasks.map(({ task_tag }) => task_tag)).size < tasks.length) throw refuse(500, '同一种任务只能设置一次')
}

/**
 * Checks everything and builds the placement, but lays nothing out: the stock and the list are
 * changed by addSponsor afterwards, so a refusal here leaves no half-made sponsoring behind.
 */
function placed(call: Call): Placement {
  const { world, me, data } = call
  const { cate, address = '', location, sex, age, distance, is_task, task_data = [] } = data
  const treasure = ownTreasure(call, data.treasure_set_id)
  const amount = Number(data.treasure_amount)
  // Tasks that are sent along without the switch are dropped, not checked.
  const tasks = Number(is_task) === 1 ? (task_data as TreasureTask[]) : []
  // A merchant's store comes from the caller's rights and not from the request; 0 stands for a
  // person, who may then give only red packets.
  const store = cate === 'merchant' ? staffedStore(call).id : 0
  if (stageOf(world, activityBy(world, data.activity_id)) !== 1) throw refuse(500, '活动不在进行中，请选择其他活动')
  if (treasure.review !== 'approved') throw refuse(500, '宝藏通过审核后才能投放')
  if (!store && treasure.type !== 'red_packet') throw refuse(500, '个人仅支持投放红包宝藏')
  // Has to come before the comparison with the stock: text that is no number becomes NaN, which is
  // never greater than anything and would slip past it. 2.5 and 0 stop here too.
  if (!Number.isInteger(amount) || amount < 1) throw refuse(500, '请输入正确的奖励数量')
  if (amount > treasure.stock) throw refuse(500, `奖励数量不足，剩余库存 ${treasure.stock} 份`)
  mustBeWhole(tasks)
  return {
    id: huntId(world),
    treasure: treasure.id,
    activity: Number(data.activity_id),
    sponsor: me.user_code,
    store,
    address,
    spot: pointIn(location),
    amount,
    left: amount,
    audience: { sex: Number(sex), age: Number(age), distance: Number(distance) },
    tasks,
    placed_at: world.now(),
    hidden: false,
  }
}

/**
 * Prizes of competitions have a game as their source and no placement, so they never match.
 */
const foundAt = ({ source }: Find, placement: number) => 'placement' in source && source.placement === placement

/** Prizes that were handed over at the counter of somebody's stores. */
function redeemedAt({ world, me }: Call) {
  // A find from a box leads to its sponsor through the placement, a competition's prize to the
  // owner of the store that gives it.
  const giver = ({ source }: Find) =>
    'placement' in source ? placementBy(world, source.placement).sponsor : storeBy(world, source.store).owner
  // Red packets count as redeemed without anyone coming to a counter, so they are left out. The
  // filter also makes sure that each find has its `redeemed` before the sort reads it.
  return hunt(world)
    .finds.filter(
      (find) => find.redeemed && treasureBy(world, find.treasure).type !== 'red_packet' && giver(find) === me.user_code,
    )
    .sort((a, b) => b.redeemed!.at - a.redeemed!.at)
}

const won = (world: World, { player, found_at }: Find) => ({
  user: playerOf(world, player),
  created_at: timeText(found_at),
})

export default operations({
  'GET hunt/sponsor/list': answer<typeof huntApi.sponsorListApi>(({ world, me, data }) => {
    // Hidden placements are only missing from this list; the finds that came from them can still
    // be looked up.
    const own = hunt(world)
      .placements.filter(({ sponsor, hidden }) => sponsor === me.user_code && !hidden)
      .sort((a, b) => b.placed_at - a.placed_at)
    // The value follows the amount, which shrinks when the activity ends: 40 pieces at 39 show
    // 1560.00, and with 18 of them found it becomes 702.00.
    return paged(own, data, ({ id, store, treasure, amount, left, address, placed_at }) => {
      const { type, price } = treasureBy(world, treasure)
      return {
        id,
        ...(store
          ? ({ cate: 'merchant', merchant: { mer_name: storeBy(world, store).name } } as const)
          : ({ cate: 'personal' } as const)),
        treasure: { type },
        sum_value: (price * amount).toFixed(2),
        treasure_amount: amount,
        treasure_stock: left,
        address,
        created_at: timeText(placed_at),
      }
    })
  }),
  'GET hunt/sponsor/getSponsorAwardList': answer<typeof huntApi.getSponsorAwardListApi>((call) => {
    // Asked through ownPlacement, so only the sponsor sees who has won.
    const { id } = ownPlacement(call, call.data.win_sponsor_id)
    return paged(
      hunt(call.world).finds.filter((find) => foundAt(find, id)),
      call.data,
      (find) => won(call.world, find),
    )
  }),
  'GET hunt/sponsor/getSponsorAwardVerifyList': answer<typeof huntApi.getSponsorAwardVerifyListApi>((call) =>
    paged(redeemedAt(call), call.data, (find) => {
      const { type, name } = treasureBy(call.world, find.treasure)
      return {
        award: { ...won(call.world, find), treasure: { type, name } },
        created_at: timeText(find.redeemed!.at),
      }
    }),
  ),
  'DELETE hunt/sponsor/del': answer<typeof huntApi.sponsorDeleteApi>((call) => {
    const placement = ownPlacement(call, call.data.sponsor_id)
    // Nothing is left once every piece is found or the activity is over, when takeBackLater has
    // set it to 0. Until then a deletion would hide pieces that players can still find.
    if (placement.left) throw refuse(500, '宝藏未发放完，不可删除')
    // Marked and not removed, because finds and boxes point to the placement by its id.
    placement.hidden = true
  }),
  'GET hunt/sponsor/getSponsorQrCode': answer<typeof huntApi.getSponsorQrCodeApi>((call) => {
    const { world, me, http } = call
    // The code is handed out only to sponsors with a task that needs it; a hidden or ended
    // placement with such a task counts as well.
    const hasCard = hunt(world).placements.some(
      ({ sponsor, tasks }) => sponsor === me.user_code && tasks.some(({ task_tag }) => task_tag === 'reach-store-card'),
    )
    return { qrcode_url: hasCard ? new URL(codePicture(`zelpo:${cardOf(me.user_code)}`), http.req.url).href : '' }
  }),

  'POST hunt/sponsor/existsTreasure': answer<typeof huntApi.existsTreasureApi>(({ world, me }) => ({
    exists: hunt(world).treasures.some(
      ({ owner, deleted, review }) => owner === me.user_code && !deleted && review === 'approved',
    ),
  })),
  'GET hunt/sponsor/getMerList': answer<typeof huntApi.getMerListApi>((call) =>
    storesOf(call).map(({ id, name }) => ({ mer_id: id, mer_name: name })),
  ),
  'GET hunt/sponsor/getSponsorTreasureList': answer<typeof huntApi.getSponsorTreasureListApi>(({ world, me, data }) => {
    const { name: wanted = '', type } = data
    // Treasures with a stock of 0 are listed too; it is placed that refuses to lay out more than
    // there is.
    return paged(
      hunt(world).treasures.filter(
        (one) =>
          one.owner === me.user_code &&
          !one.deleted &&
          one.review === 'approved' &&
          (!type || one.type === type) &&
          one.name.includes(wanted),
      ),
      data,
      ({ id, name, stock }) => ({ id, name, stock }),
    )
  }),
  'GET hunt/activity/sponsorActivityList': answer<typeof huntApi.getActivityListApi>(({ world, data }) => {
    const { name: wanted = '', city_code } = data
    // Only running activities are offered, the same condition that placed checks again, as one may
    // end between the choice and the sending.
    const open = hunt(world).activities.filter(
      (one) => stageOf(world, one) === 1 && (!city_code || one.city === String(city_code)) && one.name.includes(wanted),
    )
    return paged(open, data, ({ id, name }) => ({ id, name }))
  }),
  'POST hunt/sponsor/addSponsor': answer<typeof huntApi.addSponsorApi>((call) => {
    const placement = placed(call)
    // The pieces leave the stock as they are laid out, and what nobody finds comes back at the
    // end: from 60 in stock 20 are laid out and 40 stay, and if 5 are found the other 15 bring it
    // to 55.
    ownTreasure(call, placement.treasure).stock -= placement.amount
    hunt(call.world).placements.push(placement)
    // Has to be planned for each new placement, since the records do this at the start only for
    // the sample ones.
    takeBackLater(call.world, placement)
  }),
})
