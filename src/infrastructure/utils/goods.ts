// Goods open where their kind wants: ordinary ones, seckills, presells and group buys have pages of their own.
import { createAssistApi } from '@/api/mall/activities'
import type { Id } from '@/api/shared'
import { openPage } from '@/platform/pages'
import { whileWanted } from '@/platform/ui'

/** What cards, order lines and goods on posts have in common. */
export interface Goods {
  product_type: number | string
  product_id: Id
  activity_id?: Id
  stop_time?: Id
  welfareType?: { title?: string } | null
}

function pageOf({
  product_type,
  product_id,
  activity_id,
  stop_time,
  welfareType,
}: Goods): Parameters<typeof openPage> | undefined {
  switch (Number(product_type)) {
    case 0:
    case 10:
      return [
        'packages/mall/views/pages/goods_details/index',
        { id: product_id, title: welfareType?.title || undefined },
      ]
    case 1:
      return ['packages/mall/views/pages/activity/goods_seckill_details/index', { id: product_id, time: stop_time }]
    case 2:
      return ['packages/mall/views/pages/activity/presell_details/index', { id: activity_id }]
    case 4:
      return ['packages/mall/views/pages/activity/combination_details/index', { id: activity_id }]
    // One assist or one group that somebody has shared, where 3 and 4 are the campaign that it belongs to.
    case 30:
      return ['packages/mall/views/pages/activity/assist_detail/index', { id: activity_id }]
    case 40:
      return ['packages/mall/views/pages/activity/combination_status/index', { id: activity_id }]
  }
}

/**
 * False for goods without a page of their own, such as an assist: what those open is the caller's choice.
 * `spid` names the user who has recommended them.
 */
export async function openGoodsDetail(goods: Goods, { spid }: { spid?: Id } = {}) {
  const [route, query] = pageOf(goods) ?? []
  if (route) await openPage(route, spid ? { ...query, spid } : query)
  return route !== undefined
}

/** For cards in lists: a tap on an assist starts one of the user's own. A guest is sent to the login by the mall client. */
export async function openGoodsOrAssist(goods: Goods) {
  if (await openGoodsDetail(goods)) return
  const { data } = await whileWanted(() => createAssistApi(goods.activity_id!))
  await openPage('packages/mall/views/pages/activity/assist_detail/index', { id: data.product_assist_set_id })
}
