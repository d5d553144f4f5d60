// What the personal centre offers to somebody: what they run, and the services.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, refuse } from '../core/server'
import { readToken } from '../core/tokens'
import { mallUser } from '../mall/session'
import { trade } from '../trade/records'
import { picture } from '../world/pictures'

const services: [name: string, thing: string, url: string][] = [
  ['我的钱包', 'purse', '/packages/mall/views/pages/supply/supply_chain/index'],
  ['优惠券', 'admission-tickets', '/packages/mall/views/pages/users/user_coupon/index'],
  ['收货地址', 'house', '/packages/mall/views/pages/users/user_address_list/index'],
  ['我的收藏', 'star', '/packages/pexi/views/pages/mine/user-page?user_follow=1'],
  ['购物车', 'shopping-cart', '/packages/mall/views/pages/order_addcart/order_addcart'],
  ['邀请好友', 'wrapped-gift', '/packages/pexi/views/pages/invite-friends/index'],
  ['消费记录', 'receipt', '/packages/pexi/views/pages/mine/consumption-record'],
  ['宣发素材', 'artist-palette', '/packages/pexi/views/pages/mine/material'],
  ['反馈建议', 'memo', '/packages/pexi/views/pages/mine/pages/feedback_and_uggestions'],
  ['商家入驻', 'handshake', '/packages/mall/views/pages/store/settled/index'],
]

export default operations({
  'GET my/merchant': answer<typeof userCenterApi.merchantFlagsApi>(({ world, me }) => {
    const { is_merchant, is_auth_view_incub_stats = 0, authentication_status } = mallUser(world, me)
    return {
      is_merchant: is_merchant ? 1 : 0,
      is_auth_view_incub_stats,
      authentication_status: Boolean(authentication_status),
      welfare_post: trade(world).stations.some(({ manager }) => manager === me.user_code),
    }
  }),
  'GET my/services': answer<typeof userCenterApi.myServicesApi>(({ world, me, data }) => {
    if (readToken(world, data.middle_token, 'middle')?.sub !== me.user_code) throw refuse(500, '登录信息已失效')
    return services.map(([name, thing, url]) => ({ name, pic: picture(`things/${thing}.svg`), url }))
  }),
})
