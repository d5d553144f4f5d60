// Goods open where their kind wants: ordinary ones, seckills, presells and group buys have pages of their own.
//
// Each opens with what its user has tapped: picture, name and price stand there at once, and its record brings the rest.
import { createAssistApi } from '@/api/mall/activities'
import type { StoreName } from '@/api/mall/shared'
import type { Amount, Id } from '@/api/shared'
import { openPage, type Page } from '@/platform/pages'
import { whileWanted } from '@/platform/ui'

/** What a card shows of its goods. */
export interface GoodsGlimpse {
  image?: string
  store_name?: string
  price?: Amount
  merchant?: StoreName
}

/** What cards, order lines and goods on posts have in common. */
export interface Goods extends GoodsGlimpse {
  product_type: number | string
  /** Presells and group buys are known by their activity alone. */
  product_id?: Id
  activity_id?: Id
  stop_time?: Id
  welfareType?: { title?: string } | null
}

/** The last one that was tapped. */
let tapped: { route: string; id: string; goods: GoodsGlimpse } | undefined

/** For a page of goods: what has led to it, if that was a card. */
export const glimpseOf = ({ route, query }: Page) =>
  tapped?.route === route && tapped.id === query.id ? tapped.goods : undefined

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
 * `spid` names the user who has recommended them; `go` may replace the present page instead.
 */
export async function openGoodsDetail(goods: Goods, { spid, go = openPage }: { spid?: Id; go?: typeof openPage } = {}) {
  const [route, query] = pageOf(goods) ?? []
  if (!route) return false
  tapped = { route, id: String(query?.id), goods }
  await go(route, spid ? { ...query, spid } : query)
  return true
}

/** Ordinary goods, in lists that hold no others. */
export const openGoods = (goods: Omit<Goods, 'product_type'>, go?: typeof openPage) =>
  openGoodsDetail({ ...goods, product_type: 0 }, { go })

interface Offer {
  price: Amount
  /** Presells have names of their own. */
  store_name?: string
  product: { image: string; store_name?: string }
}
export const openGroupBuy = ({ product_group_id: activity_id, product, price }: Offer & { product_group_id: Id }) =>
  openGoodsDetail({ ...product, price, product_type: 4, activity_id })
export const openPresell = ({ product_presell_id, product, ...offer }: Offer & { product_presell_id: Id }) =>
  openGoodsDetail({ ...product, ...offer, product_type: 2, activity_id: product_presell_id })

/** For cards in lists: a tap on an assist starts one of the user's own. A guest is sent to the login by the mall client. */
export async function openGoodsOrAssist(goods: Goods) {
  if (await openGoodsDetail(goods)) return
  const { data } = await whileWanted(() => createAssistApi(goods.activity_id!))
  await openPage('packages/mall/views/pages/activity/assist_detail/index', { id: data.product_assist_set_id })
}
