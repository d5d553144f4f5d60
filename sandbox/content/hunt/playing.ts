// The treasure game as its players ask for it: the path, its boxes and their tasks.
import type { huntApi } from '@/api/earning/hunt'
import type { RoadmapShop } from '@/api/earning/hunt-records'
import { answer, operations, paged, type Call } from '../../core/server'
import type { World } from '../../core/world'
import { storeBy } from '../../trade/records'
import { personOrGone } from '../../world/people'
import type { Point } from '../../world/places'
import {
  boxWithTask,
  extract,
  giveUp,
  isFinished,
  openBox,
  ownStop,
  passwordAt,
  passwordByCard,
  roadOf,
  submitPassword,
} from './paths'
import { activityBy, hunt, placementBy, type Stop } from './records'

/**
 * More than a lookup: roadOf starts the path on first use, moves a finished stretch into the past
 * and adds new shops. Asking for the history therefore has the same effects as asking for the
 * path, and both are refused before the activity starts.
 */
const road = ({ world, me, data }: Call) =>
  roadOf(world, me, activityBy(world, data.activity_id), [Number(data.long), Number(data.lat)])

/**
 * A stop without a store belongs to a person and shows a nickname instead of a shop name. Status 2
 * means every box is opened; one closed box keeps it at 0.
 */
const shopAsSent = (world: World, stop: Stop): RoadmapShop => ({
  id: stop.id,
  status: isFinished(stop) ? 2 : 0,
  ...(stop.store
    ? { cate: 'merchant', merchant: { mer_name: storeBy(world, stop.store).name } }
    : { cate: 'personal', user: { nickname: personOrGone(world, stop.sponsor).nickname } }),
})

/**
 * Handlers pass ids on as they arrive, and paths.ts converts them with Number. Boxes are looked up
 * only among current stops, so a player must have asked for the path before opening anything.
 */
export default operations({
  'GET hunt/roadmap/getUserRoadmap': answer<typeof huntApi.getUserRoadmapApi>((call) =>
    road(call).current.map((stop) => shopAsSent(call.world, stop)),
  ),
  'GET hunt/roadmap/getUserRoadmapHistory': answer<typeof huntApi.getUserRoadmapHistoryApi>((call) =>
    paged(road(call).past, call.data, (stop) => shopAsSent(call.world, stop)),
  ),
  'GET hunt/roadmap/getTreasureTotal': answer<typeof huntApi.getTreasureTotalApi>(({ world, me, data }) => {
    const { placements, finds } = hunt(world)
    const here = placements.filter(({ activity }) => activity === Number(data.activity_id))
    // The sum covers all pieces left in the activity, including those this player may not find:
    // placements with 2, 0 and 3 left give 5. Finds whose source names no placement are not
    // counted.
    return {
      sumTreasure: here.reduce((sum, { left }) => sum + left, 0),
      countUserTreasure: finds.filter(
        ({ player, source }) =>
          player === me.user_code && 'placement' in source && here.includes(placementBy(world, source.placement)),
      ).length,
    }
  }),
  'GET hunt/roadmap/getRoadmapTreasure': answer<typeof huntApi.getRoadmapTreasureApi>(({ world, me, data }) =>
    ownStop(world, me, data.roadmap_id).boxes.map(({ id, opened, task }) => ({
      id,
      status: opened ? 2 : 1,
      task_status: task && !opened ? 1 : 0,
    })),
  ),

  'POST hunt/roadmap/openTreasure': answer<typeof huntApi.openTreasureApi>(({ world, me, data }) =>
    openBox(world, me, data.roadmap_treasure_id),
  ),
  'GET hunt/roadmap/getUserTask': answer<typeof huntApi.getUserTaskApi>(({ world, me, data }) => {
    // Refused unless the box has been opened and its task is still under way.
    const { placement, task } = boxWithTask(world, me, data.roadmap_treasure_id)
    const store = placement.store ? storeBy(world, placement.store) : undefined
    // The id is what the card scan later sends as user_task_id. In verify_code each tag has status
    // 1 when done and 2 when not, unlike a shop, where 2 means finished.
    return {
      task_user: {
        id: task.id,
        task_data: placement.tasks,
        verify_code: Object.fromEntries(
          placement.tasks.map(({ task_tag }) => [task_tag, { status: task.done.includes(task_tag) ? 1 : 2 }]),
        ),
      },
      roadmapTreasureInfo: { sponsor: store ? { merchant: { mer_name: store.name, mer_address: store.address } } : {} },
    }
  }),
  'POST hunt/roadmap/obtainThePassword': answer<typeof huntApi.obtainThePasswordApi>(({ world, me, data }) => {
    const here: Point = [Number(data.u_long), Number(data.u_lat)]
    // Only hands out the password; the task counts as done once submitTask sends it back.
    return { verify_code: passwordAt(world, me, data.roadmap_treasure_id, data.task_tag, here) }
  }),
  'POST hunt/userTask/getReachStoreCardVerifyCode': answer<typeof huntApi.getReachStoreCardVerifyCodeApi>(
    ({ world, me, data }) => ({
      command: { verify_code: passwordByCard(world, me, data.user_task_id, data.verify_code) },
    }),
  ),
  'POST hunt/roadmap/submitTask': answer<typeof huntApi.submitTaskApi>(({ world, me, data }) => {
    // Success has no data, and a wrong password is thrown as a refusal. Submitting a finished task
    // again changes nothing.
    submitPassword(world, me, data.roadmap_treasure_id, data.task_tag, data.verify_code)
  }),
  'POST hunt/roadmap/cancelUserTask': answer<typeof huntApi.cancelUserTaskApi>(({ world, me, data }) => {
    // Progress is lost with the task. Opening the box again starts one with a new id, on which the
    // passwords depend, but until then other boxes can be opened.
    giveUp(world, me, data.roadmap_treasure_id)
  }),
  'POST hunt/roadmap/extractTreasure': answer<typeof huntApi.extractTreasureApi>(({ world, me, data }) => ({
    type: extract(world, me, data.roadmap_treasure_id),
  })),
})
