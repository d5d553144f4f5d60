// Goods as their seller looks at them before or while buyers do: also those that are off the shelf, or not yet approved.
import type { getProductPreviewApi, PreviewProduct } from '@/api/mall/activities'
import { yuan } from '../../core/amounts'
import { answer, operations } from '../../core/server'
import type { World } from '../../core/world'
import { stockOf } from '../../trade/products'
import { productBy } from '../../trade/records'
import { activityGoods, campaignBy, priceIn, type Campaign, type Kind } from './campaigns'
import { groupSize } from './group-buys'
import { terms } from './presells'
import { endsAt } from './seckills'

/**
 * Answers what a seller sees of a product, either plain or as part of a campaign. The request's
 * kind decides: kind 0 takes the id as a product's own and keeps ordinary prices, while any other
 * kind takes it as a campaign's id and goes from there to the product. This table adds what single
 * kinds need on top, and a kind without an entry adds nothing.
 */
const more: Partial<Record<Kind, (world: World, campaign: Campaign) => Partial<PreviewProduct>>> = {
  1: (world, campaign) => ({ stop: Math.floor(endsAt(world, campaign) / 1000) }),
  2(world, campaign) {
    // The end comes out of terms as end_time but is handed on as p_end_time; the other times keep
    // their names.
    const { end_time: p_end_time, ...times } = terms(world, campaign)
    return { ...times, p_end_time }
  },
  4: (_, campaign) => ({ buying_count_num: groupSize(campaign) }),
}

export default operations({
  'GET store/product/preview': answer<typeof getProductPreviewApi>(({ world, viewer, data }) => {
    const kind = Number(data.product_type) as Kind | 0
    const campaign = kind ? campaignBy(world, kind, data.id) : undefined
    const product = productBy(world, campaign?.product ?? data.id)
    const price = (ordinary: number) => (campaign ? priceIn(campaign, ordinary) : ordinary)
    const goods = activityGoods(world, product, viewer?.user_code, {
      price: (sku) => price(sku.price),
      left: campaign?.stock ?? stockOf(product),
    })
    // Later entries win: the stop of 0 stands unless the kind's own extras, as for a seckill,
    // replace it.
    return {
      ...goods,
      price: yuan(price(Number(goods.price))),
      product_type: kind,
      stop: 0,
      ...(campaign && more[campaign.kind]?.(world, campaign)),
    }
  }),
})
