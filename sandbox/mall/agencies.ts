// Who is an agent for which regions, and the points for what is ordered there.
import type { getAgencyPointsApi, getAgencySummaryApi, getRegionTreeApi, RegionTreeNode } from '@/api/mall/agencies'
import { answer, mallPaged, operations } from '../core/server'
import { dateText, timeText, type World } from '../core/world'
import { regionsOf as regionsOfOrder } from '../trade/agents'
import { kept } from '../trade/orders'
import { trade, type Order } from '../trade/records'
import { buyer, salesman } from '../world/people'
import { regionPath, regionsBelow } from '../world/regions'

/** By `user_code`. */
const agencies: Record<string, string[]> = {
  [buyer.user_code]: ['广东省/深圳市/福田区', '广东省/深圳市/南山区'],
  [salesman.user_code]: ['广东省/深圳市'],
}
/**
 * Whoever has no entry is agent for nothing and gets an empty list, not an error.
 */
const regionsOf = (user_code: string) => (agencies[user_code] ?? []).map((text) => regionPath(text.split('/')))

/**
 * Each step down lowers levels by one, and the lowest regions carry no children key at all. From
 * id 0 with levels 2 come the top regions and those right below them.
 */
const below = (id: number, levels: number): RegionTreeNode[] =>
  regionsBelow(id).map((region) => ({
    id: region.id,
    title: region.name,
    ...(levels > 1 && { children: below(region.id, levels - 1) }),
  }))

/** One for every ten yuan. */
const pointsFor = (world: World, order: Order) => Math.floor(kept(world, order) / 10)

export default operations({
  'GET user/profit/agent/info': answer<typeof getAgencySummaryApi>(({ me }) => {
    const regions = regionsOf(me.user_code)
    // The length of a path is its level, so a path of three names such as 广东省/深圳市/福田区 counts under
    // 3.
    const count = (level: number) => regions.filter(({ length }) => length === level).length
    return {
      count: { 1: count(1), 2: count(2), 3: count(3) },
      details: regions.map((path) => ({ area_path: path.map(({ name }) => name).join('') })),
    }
  }),
  /** Down to the districts, whatever is asked for: below them it is too much for one answer. */
  'GET system/city/level/:levels': answer<typeof getRegionTreeApi>(({ params }) =>
    below(0, Math.min(3, Number(params.levels))),
  ),
  'GET user/profit/agent/order/integral': answer<typeof getAgencyPointsApi>(({ world, me, data }) => {
    // The last region of a path is the one the agency is for; those before it only lead there.
    const own = regionsOf(me.user_code).map((path) => path.at(-1)!.id)
    // Filters that are missing or 0 drop out here, and the rest must all fit the order.
    const wanted = [data.province_id, data.city_id, data.district_id].map(Number).filter(Boolean)
    // An order carries the ids of its whole path, so an agent for a city also gets what is ordered
    // in its districts. Regions that overlap still count an order once.
    const found = trade(world).orders.filter((order) => {
      const ids = regionsOfOrder(order).map(({ id }) => id)
      // The first entry of the history dates the order, and both days of the asked range belong to
      // it.
      const day = dateText(order.history[0]!.at)
      return (
        order.stage === 'finished' &&
        own.some((id) => ids.includes(id)) &&
        wanted.every((id) => ids.includes(id)) &&
        (!data.start_time || (day >= data.start_time && day <= data.end_time))
      )
    })
    // The filter made a new array, so turning it round leaves the world's own orders in place.
    const rows = found.reverse().map((order) => ({
      id: order.id,
      integral: pointsFor(world, order),
      address: regionsOfOrder(order)
        .map(({ name }) => name)
        .join(''),
      create_time: timeText(order.history[0]!.at),
    }))
    // The total covers all rows found, not just the page. Each order is rounded down by itself: 19
    // and 19 yuan give 1 + 1 = 2 points, not 3.
    return { ...mallPaged(rows, data), total_integral: rows.reduce((sum, { integral }) => sum + integral, 0) }
  }),
})
