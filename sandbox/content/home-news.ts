// What the start page announces: a parcel on its way.
import type { homeApi } from '@/api/content/home'
import { answer, operations } from '../core/server'
import { slice } from '../core/world'
import { trade } from '../trade/records'

/** Orders whose parcel has been looked at from there. */
const seen = slice(() => new Set<number>())

export default operations({
  'GET home/orderLogistics': answer<typeof homeApi.getOrderLogisticsApi>(({ world, me }) => {
    const order = trade(world).orders.findLast(({ buyer, stage }) => buyer === me.user_code && stage === 'on its way')
    return order ? { is_new: !seen(world).has(order.id), logistics: { order_id: order.id } } : { is_new: false }
  }),
  'POST home/orderLogistics/read': answer<typeof homeApi.readOrderLogisticsApi>(({ world, data }) => {
    seen(world).add(Number(data.order_id))
  }),
})
