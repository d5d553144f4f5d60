// What the content server knows of somebody's stores: whether there are any, and what they sell.
import type { publishApi } from '@/api/content/publish'
import { answer, mallPaged, operations } from '../core/server'
import { productsForSale } from '../trade/products'
import { trade } from '../trade/records'
import { mounted } from './posts/as-sent'

/**
 * Both answers go by who owns a store.
 */
export default operations({
  'GET mall/merchant/info': answer<typeof publishApi.userIsMerchantApi>(({ world, me }) => ({
    is_mer: trade(world).stores.some(({ owner }) => owner === me.user_code),
  })),
  'GET mall/merchant/products': answer<typeof publishApi.getMerHasMountGoodListApi>(({ world, me, data }) => {
    const stores = trade(world)
      .stores.filter(({ owner }) => owner === me.user_code)
      .map(({ id }) => id)
    // Products with a station are left out even when the store is the caller's own. Somebody
    // without stores has an empty id list, which matches nothing and gives an empty page.
    const own = productsForSale(world).filter(({ store, station }) => stores.includes(store) && !station)
    return mallPaged(own, data, mounted)
  }),
})
