// The groups that somebody is in, and the way into them and out.
import type { groupChatApi } from '@/api/content/group-chat'
import { answer, operations, paged, refuse } from '../../core/server'
import { timeText } from '../../core/world'
import { note, quit, talkOf, unreadOf } from './group-messages'
import { notify } from './news'
import { admit, groupBy, groups, memberOf, nextId, ownGroup, refuseBanned } from './groups'

export default operations({
  'GET v1/group/list': answer<typeof groupChatApi.myGroupListApi>(({ world, me, data }) => {
    const mine = groups(world)
      .flatMap((group) => {
        const member = memberOf(group, me)
        // A group in which nothing was said gets time 0 and sinks to the end of its part. Pinned
        // groups (is_top 1) come before the rest (2), and within each part the latest talk comes
        // first.
        return member ? [{ group, member, last: talkOf(world, group).messages.at(-1)?.at ?? 0 }] : []
      })
      .sort((one, other) => one.member.is_top - other.member.is_top || other.last - one.last)
    return paged(mine, data, ({ group, member: { group_remark, is_silent }, last }) => ({
      group_id: group.id,
      name: group.name,
      group_remark,
      avatar: group.avatar,
      num: group.members.length,
      max_num: group.max_num,
      intro: group.intro,
      is_password: group.is_private === 1 ? 1 : 0,
      is_silent,
      unread_message_num: unreadOf(world, group, me),
      last_read_at: timeText(last),
    }))
  }),
  'POST v1/group/exitChat': answer<typeof groupChatApi.deleteAndExitGroupApi>((call) => {
    const { group, member } = ownGroup(call)
    quit(call.world, group, member)
  }),
  'DELETE v1/group/delMyGroup': answer<typeof groupChatApi.deleteAndExitGroupMultipleApi>((call) => {
    // All ids are looked up before the first group is left, so an unknown one refuses the request
    // while nothing has changed yet.
    const chosen = [call.data.group_ids].flat().map((id) => groupBy(call.world, 'id', id))
    for (const group of chosen) {
      const member = memberOf(group, call.me)
      // Groups the caller isn't in are passed over, whereas exitChat refuses in that case.
      if (member) quit(call.world, group, member)
    }
  }),

  'POST v1/apply/joinGroup': answer<typeof groupChatApi.JoinApplyApi>(
    ({ world, me, data: { group_id, password, remark } }) => {
      const group = groupBy(world, 'id', group_id)
      if (memberOf(group, me)) return { status: 1 }
      // Checked before the password and the audit, so that a banned person can't even leave an
      // application.
      refuseBanned(world, group, me)
      if (group.is_private === 1 && password !== group.password) throw refuse(500, '群密码错误')
      if (group.auth_join_audit === 2) {
        // This refuses when the group is full, so the note about the newcomer has to come after
        // it.
        admit(world, group, me)
        note(world, group, me.user_code, `${me.nickname}加入了群聊`)
        return { status: 1 }
      }
      if (!remark) throw refuse(500, '请输入申请备注')
      // Who asks again has one application, the latest.
      group.applications = group.applications.filter(
        ({ user_code, status }) => user_code !== me.user_code || status !== 0,
      )
      // Put in front, because applications are kept newest first. Answered ones stay; only a
      // waiting one was replaced.
      group.applications.unshift({ apply_id: nextId(world), user_code: me.user_code, remark, status: 0 })
      for (const { user_code, role } of group.members)
        if (role > 1)
          notify(
            world,
            user_code,
            '新的加群申请',
            `“${me.nickname}”想加入“${group.name}”，请在“群管理—加群申请”里处理。`,
          )
      // 0 means that the application waits, 1 above that the caller is in the group.
      return { status: 0 }
    },
  ),
})
