// What the start page announces: a parcel on its way, and messages that wait.
import { operations } from '../core/server'
import { slice } from '../core/world'
import { buyer } from '../world/people'

/** The newest parcel of each person, by `user_code`. */
export const parcelNews = slice(() => new Map([[buyer.user_code, { order_id: 1, is_new: true }]]))

/** How many messages somebody has not read, by `user_code`. */
export const unread = slice(() => new Map([[buyer.user_code, { message: 3, groups: 0 }]]))

export default operations({
  'GET home/orderLogistics': ({ world, me }) => {
    const news = parcelNews(world).get(me.user_code)
    return news ? { is_new: news.is_new, logistics: { order_id: news.order_id } } : { is_new: false }
  },
  'POST home/orderLogistics/read': ({ world, me, data }) => {
    const news = parcelNews(world).get(me.user_code)
    if (news && String(news.order_id) === String(data.order_id)) news.is_new = false
    return null
  },
  'GET message/unread_num': ({ world, me }) => ({ unread_num: unread(world).get(me.user_code)?.message ?? 0 }),
  'GET v1/message/totalUnreadNums': ({ world, me }) => ({ total_unread: unread(world).get(me.user_code)?.groups ?? 0 }),
})
