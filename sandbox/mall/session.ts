// The mall's own session, made from the content server's hand-over token.
import type { MallUserInfo } from '@/api/mall/shared'
import type { getMallUserApi, middleLoginApi } from '@/api/mall/user'
import { realNames } from '../content/real-names'
import { answer, operations, refuse } from '../core/server'
import { createToken, readToken } from '../core/tokens'
import type { World } from '../core/world'
import { personBy, type Person } from '../world/people'
import { picture } from '../world/pictures'
import { shops } from '../world/shops'

export function mallUser(world: World, person: Person): MallUserInfo {
  const proof = realNames(world).get(person.user_code)
  const ownsShop = shops(world).some(({ owner }) => owner === person.id)
  return {
    uid: person.mall_uid, user_code: person.user_code, nickname: person.nickname, avatar: person.avatar, phone: person.mobile,
    real_name: proof?.name ?? '', authentication_status: proof ? 1 : 0, auth_id_number: proof?.identity_card ?? '',
    is_merchant: ownsShop ? 1 : 0, service: ownsShop, topService: false, is_promoter: 1, extension_status: 1, is_union: false,
    is_svip: 0, svip_save_money: '0.00', member_icon: picture('signs/glowing-star.svg'), sign_status: false,
    is_allow_exchange: 1, is_lp_user: false, is_auth_view_incub_stats: 0,
    now_money: '0.00', total_recharge: '0.00', total_consume: '0.00', integral: 0, super_integral: 0, boss_price: '0.00', green_integral: 0,
    discount_amount: '0.00', total_coupon: 0, total_collect_store: 0, total_visit_product: 0, total_unread: 0,
  }
}

export default operations({
  'POST auth/middle/login': answer<typeof middleLoginApi>(({ world, data }) => {
    const middle = readToken(world, data.middle_token, 'middle')
    const person = middle && personBy(world, 'user_code', middle.sub)
    if (!person) throw refuse(400, '登录信息已失效')
    return { ...createToken(world, person.user_code, 'mall'), user: mallUser(world, person) }
  }),
  /** Guests have lost nothing. */
  'POST auth/middle/refresh': ({ world, data }) =>
    ({ is_correct: !data.middle_token || readToken(world, data.middle_token, 'middle') !== undefined }),
  'GET user': answer<typeof getMallUserApi>(({ world, me }) => mallUser(world, me)),
})
