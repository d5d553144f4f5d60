// What the start page announces: a parcel on its way.
import type { homeApi } from '@/api/content/home'
import { answer, operations } from '../core/server'
import { slice } from '../core/world'
import { buyer } from '../world/people'

/** The newest parcel of each person, by `user_code`. */
export const parcelNews = slice(() => new Map([[buyer.user_code, { order_id: 1, is_new: true }]]))

export default operations({
  'GET home/orderLogistics': answer<typeof homeApi.getOrderLogisticsApi>(({ world, me }) => {
    const news = parcelNews(world).get(me.user_code)
    return news ? { is_new: news.is_new, logistics: { order_id: news.order_id } } : { is_new: false }
  }),
  'POST home/orderLogistics/read': answer<typeof homeApi.readOrderLogisticsApi>(({ world, me, data }) => {
    const news = parcelNews(world).get(me.user_code)
    if (news && String(news.order_id) === String(data.order_id)) news.is_new = false
    return null
  }),
})
