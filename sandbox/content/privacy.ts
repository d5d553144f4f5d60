// What people let others see of them.
import type { PrivacySwitches, userCenterApi } from '@/api/content/user'
import { answer, askedPerson, operations, refuse, type Call } from '../core/server'
import { slice, type World } from '../core/world'
import { codeOf, type Person } from '../world/people'

const open: PrivacySwitches = { view_attention: 1, view_fans: 1, view_collect: 1, chat_me: 1, view_ip_position: 1 }

/** By `user_code`, as far as somebody has changed anything. */
const chosen = slice(
  () =>
    new Map<string, PrivacySwitches>([
      [codeOf('梁老师'), { ...open, view_attention: 2, view_fans: 2, view_collect: 2 }],
      [codeOf('江晚'), { ...open, chat_me: 2, view_ip_position: 2 }],
    ]),
)

export const privacyOf = (world: World, user_code: string) => chosen(world).get(user_code) ?? open

/** Whether the caller may see something of a person; one's own always. */
export const isOpen = (
  { world, viewer }: Pick<Call, 'world' | 'viewer'>,
  { user_code }: Person,
  what: keyof PrivacySwitches,
) => viewer?.user_code === user_code || privacyOf(world, user_code)[what] === 1

const lists = { view_attention: '关注列表', view_fans: '粉丝列表' }
export function mustBeOpen(call: Call, person: Person, list: keyof typeof lists) {
  if (!isOpen(call, person, list)) throw refuse(500, `该用户已设置${lists[list]}不可见`)
}

export default operations({
  'GET user/privacySet': answer<typeof userCenterApi.getPrivacySet>((call) =>
    privacyOf(call.world, askedPerson(call).user_code),
  ),
  'POST user/privacySet': answer<typeof userCenterApi.privacySet>(({ world, me, data }) => {
    const known = Object.entries(data)
      .filter(([name]) => name in open)
      .map(([name, value]) => [name, Number(value) === 2 ? 2 : 1])
    const next: PrivacySwitches = { ...privacyOf(world, me.user_code), ...Object.fromEntries(known) }
    chosen(world).set(me.user_code, next)
    return next
  }),
})
