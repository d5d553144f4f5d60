// What the blocks of a designed page ask for.
import type { getGroupBuyBlockApi, getPresellBlockApi, getSeckillBlockApi } from '@/api/mall/design'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { priceOf } from '../../trade/products'
import { groupBuys, groupSize, presells, roundEnd, seckills, type Campaign } from './campaigns'

/** Those of the store whose page it is; all of them for the mall's own pages. */
const ofStore = ({ data }: Call, all: Campaign[]) => all.filter(({ product }) => !Number(data.mer_id) || product.store === Number(data.mer_id))

export default operations({
  'GET diy/seckill': answer<typeof getSeckillBlockApi>((call) => {
    const stop = roundEnd(call.world) / 1000
    return {
      stop,
      list: mallPaged(ofStore(call, seckills(call.world)), call.data).list.map(({ product, price, stock, sold }) => ({
        product_id: product.id, stop, image: product.pictures[0]!, store_name: product.name, price: yuan(price), ot_price: yuan(priceOf(product)),
        sales: sold, stock,
      })),
    }
  }),
  'GET diy/group': answer<typeof getGroupBuyBlockApi>((call) => {
    const { list, count } = mallPaged(ofStore(call, groupBuys(call.world)), call.data)
    return {
      count,
      list: list.map((campaign) => ({
        product_group_id: campaign.id, price: yuan(campaign.price), buying_count_num: groupSize(campaign),
        product: { image: campaign.product.pictures[0]!, store_name: campaign.product.name },
      })),
    }
  }),
  'GET diy/presell': answer<typeof getPresellBlockApi>((call) => {
    const { list, count } = mallPaged(ofStore(call, presells(call.world)), call.data)
    return {
      count,
      list: list.map(({ id, price, product }) => ({
        product_presell_id: id, store_name: product.name, price: yuan(price), product: { image: product.pictures[0]! },
      })),
    }
  }),
})
