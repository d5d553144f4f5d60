// What people let others see of them.
import type { PrivacySwitches, userCenterApi } from '@/api/content/user'
import { answer, operations, personById } from '../core/server'
import { slice } from '../core/world'

const open: PrivacySwitches = { view_attention: 1, view_fans: 1, view_collect: 1, chat_me: 1, view_ip_position: 1 }

/** By `user_code`, as far as somebody has changed anything. */
const chosen = slice(() => new Map<string, PrivacySwitches>())

export const privacyOf = (world: Parameters<typeof chosen>[0], user_code: string) => chosen(world).get(user_code) ?? open

export default operations({
  'GET user/privacySet': answer<typeof userCenterApi.getPrivacySet>((call) => privacyOf(call.world, (call.data.user_id ? personById(call, call.data.user_id) : call.me).user_code)),
  'POST user/privacySet': answer<typeof userCenterApi.privacySet>(({ world, me, data }) => {
    const known = Object.entries(data).filter(([name]) => name in open).map(([name, value]) => [name, Number(value) === 2 ? 2 : 1])
    const next: PrivacySwitches = { ...privacyOf(world, me.user_code), ...Object.fromEntries(known) }
    chosen(world).set(me.user_code, next)
    return next
  }),
})
