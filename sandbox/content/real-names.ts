// Who has proved their name with an identity card.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, refuse } from '../core/server'
import { slice } from '../core/world'
import { buyer, merchant } from '../world/people'

/** By `user_code`. */
export const realNames = slice(() => new Map([buyer, merchant].map(({ user_code, nickname }, at) => [
  user_code, { name: nickname, identity_card: `44030019900101000${at}` },
])))

export default operations({
  'GET user/isRealName': answer<typeof userCenterApi.isRealName>(({ world, me }) => ({ is_real: realNames(world).has(me.user_code) })),
  'POST user/realName': answer<typeof userCenterApi.realName>(({ world, me, data }) => {
    const name = String(data.name).trim()
    const identity_card = String(data.identity_card).trim().toUpperCase()
    if (realNames(world).has(me.user_code)) throw refuse(500, '已通过实名认证，无需重复提交')
    if (!/^\d{17}[\dX]$/.test(identity_card)) throw refuse(500, '姓名与身份证号码不一致')
    if ([...realNames(world).values()].some((known) => known.identity_card === identity_card)) throw refuse(500, '该身份证已认证其他账号')
    realNames(world).set(me.user_code, { name, identity_card })
    return null
  }),
})
