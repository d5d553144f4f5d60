// What the blocks of a designed page ask for.
import type {
  getAssistBlockApi,
  getAssistCountApi,
  getCouponBlockApi,
  getGroupBuyBlockApi,
  getPresellBlockApi,
  getSeckillBlockApi,
} from '@/api/mall/design'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { priceOf } from '../../trade/products'
import { productBy, type Product } from '../../trade/records'
import { assists, isComplete, joinedBy } from '../activities/assists'
import { campaignsOf, lowestPrice, type Campaign } from '../activities/campaigns'
import { groupSize } from '../activities/group-buys'
import { phaseOf } from '../activities/presells'
import { endsAt, running, soldOf } from '../activities/seckills'
import { offers } from '../shopping/coupons'
import { userOf } from '../users'

/** Those of the store whose page it is; all of them for the mall's own pages. */
function shown<Row>(
  { world, data }: Call,
  all: Campaign[],
  toRow: (campaign: Campaign, product: Product, price: string) => Row,
) {
  // A missing `mer_id` becomes NaN and a 0 stays 0. Both are falsy, so `!store` lets every
  // campaign through; with 12 only those remain whose product belongs to store 12. The filter runs
  // before the paging, so pages and totals count only what is shown.
  const store = Number(data.mer_id)
  return mallPaged(
    all.filter(({ product }) => !store || productBy(world, product).store === store),
    data,
    (campaign) => toRow(campaign, productBy(world, campaign.product), yuan(lowestPrice(world, campaign))),
  )
}

/**
 * Group buys, presells and assists are campaigns of kind 4, 2 and 3, and all go through `shown`.
 * Presells are first narrowed to those in phase 1. Coupons skip `shown` and compare the store
 * directly, so a `mer_id` of 0 picks the offers whose store is 0 and not those of every store.
 */
export default operations({
  'GET diy/seckill': answer<typeof getSeckillBlockApi>((call) => {
    const { world } = call
    // Taken for the whole mall and narrowed to the store only in `shown`, so the countdown is the
    // same on every page, even where a store has nothing in the round.
    const all = running(world)
    // Whole seconds, while the world's clock counts milliseconds. The end of the first campaign
    // serves for the block and for each of its rows. When nothing is running it is the present
    // moment, so a countdown has nothing left to count.
    const stop = Math.floor((all[0] ? endsAt(world, all[0]) : world.now()) / 1000)
    return {
      stop,
      list: shown(call, all, (campaign, product, price) => ({
        product_id: campaign.id,
        stop,
        image: product.pictures[0]!,
        store_name: product.name,
        price,
        ot_price: yuan(priceOf(product)),
        sales: soldOf(world, campaign),
        stock: campaign.stock,
      })).list,
    }
  }),
  'GET diy/group': answer<typeof getGroupBuyBlockApi>((call) =>
    shown(call, campaignsOf(call.world, 4), (campaign, product, price) => ({
      product_group_id: campaign.id,
      price,
      buying_count_num: groupSize(campaign),
      product: { image: product.pictures[0]!, store_name: product.name },
    })),
  ),
  'GET diy/presell': answer<typeof getPresellBlockApi>((call) =>
    shown(
      call,
      campaignsOf(call.world, 2).filter((campaign) => phaseOf(call.world, campaign) === 1),
      (campaign, product, price) => ({
        product_presell_id: campaign.id,
        store_name: product.name,
        price,
        product: { image: product.pictures[0]! },
      }),
    ),
  ),
  'GET diy/coupon': answer<typeof getCouponBlockApi>((call) =>
    mallPaged(
      offers(call, ({ store }) => store === Number(call.data.mer_id)),
      call.data,
    ),
  ),
  'GET diy/assist': answer<typeof getAssistBlockApi>((call) =>
    shown(call, campaignsOf(call.world, 3), (campaign, product, price) => ({
      product_assist_id: campaign.id,
      store_name: product.name,
      product: { image: product.pictures[0]!, store_name: product.name },
      assistSku: [{ assist_price: price }],
      user_count: joinedBy(call.world, campaign),
    })),
  ),
  'GET store/product/assist/count': answer<typeof getAssistCountApi>(({ world, data }) => {
    // Ids of the store's assist campaigns, needed because an assist knows its campaign but not the
    // store. Without such campaigns the list is empty, and the answer becomes a count of 0 with no
    // faces.
    const own = campaignsOf(world, 3)
      .filter(({ product }) => productBy(world, product).store === Number(data.mer_id))
      .map(({ id }) => id)
    // Finished and unfinished ones alike, as the helpers of both are shown below.
    const all = assists(world).filter(({ campaign }) => own.includes(campaign))
    // The Set keeps the first appearance of each person, so somebody who helped in two assists
    // shows up once.
    const helpers = [...new Set(all.flatMap((assist) => assist.helpers.map(({ person }) => person)))]
    // The two figures cover different things: `count` takes only complete assists, `list` the
    // first three helpers of all of them. With helpers A and B in a complete assist and B, C and D
    // in an open one, the count is 1 and the faces are A, B and C.
    return {
      count: all.filter((assist) => isComplete(world, assist)).length,
      list: helpers.slice(0, 3).map((code) => ({ avatar_img: userOf(world, code).avatar })),
    }
  }),
})
