// What the content server knows of somebody's store: whether there is one, and what it sells.
import { operations } from '../core/server'
import type { World } from '../core/world'
import { goods } from '../world/goods'
import type { Person } from '../world/people'
import { shops } from '../world/shops'
import { mounted } from './posts/as-sent'

const storesOf = (world: World, { id }: Person) => shops(world).filter(({ owner }) => owner === id).map(({ mer_id }) => mer_id)

export default operations({
  'GET mall/merchant/info': ({ world, me }) => ({ is_mer: storesOf(world, me).length > 0 }),
  'GET mall/merchant/products': ({ world, me, data }) => {
    const stores = storesOf(world, me)
    const own = goods(world).filter(({ mer_id }) => stores.includes(mer_id))
    const { page = 1, pageSize = 10 } = data
    return { list: mounted(world, own.slice((page - 1) * pageSize, page * pageSize).map(({ product_id }) => product_id)), count: own.length }
  },
})
