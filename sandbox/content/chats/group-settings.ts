// What a group is and how it wants to be: name, notice, rules. And the way into it.
import type { Group as GroupRecord, groupChatApi } from '@/api/content/group-chat'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { timeText } from '../../core/world'
import { note, quit, talkOf, tell, unreadOf } from './group-messages'
import {
  admit,
  baseInfo,
  categories,
  found,
  groupBy,
  groups,
  memberOf,
  memberRecord,
  nextId,
  ownGroup,
  refuseBanned,
  type Group,
  type Member,
} from './groups'

/** What members set for themselves, and what is the group's. */
const membersOwn = ['group_nickname', 'group_remark', 'is_silent', 'is_top'] as const
const groupsOwn = ['name', 'notice', 'intro', 'avatar', 'bg_img', 'category_id', 'labels'] as const
const rules = ['auth_at_all', 'auth_invite_user', 'auth_join_audit'] as const

const pick = <Source extends object>(source: Source, names: readonly (keyof Source & string)[]) =>
  Object.fromEntries(names.filter((name) => source[name] !== undefined).map((name) => [name, source[name]]))

function groupRecord(
  { http, world }: Call,
  group: Group,
  { role, group_nickname, group_remark, is_silent, is_top }: Member,
): GroupRecord {
  const { name, avatar, bg_img, notice, intro, labels, category_id, share_code, members, muted, banned } = group
  const still = ({ until }: { until: number }) => until > world.now()
  return {
    name,
    avatar,
    bg_img,
    notice,
    intro,
    labels,
    category_id,
    category_name: categories.find(({ id }) => id === category_id)?.name ?? '',
    group_remark,
    group_nickname,
    is_silent,
    is_top,
    num: members.length,
    share_code,
    share_join_qrcode: `${new URL(http.req.url).origin}/sandbox/qr?text=${share_code}`,
    manage: {
      auth_at_all: group.auth_at_all,
      auth_invite_user: group.auth_invite_user,
      auth_join_audit: group.auth_join_audit,
      is_private: group.is_private,
      // Nobody else has to know it.
      password: role > 1 ? group.password : '',
      auth_mute_num: muted.filter(still).length,
      auth_ban_num: banned.filter(still).length,
    },
  }
}

function rename(group: Group, { name, password, is_private }: Partial<Group>) {
  if (name !== undefined && (name.trim().length < 2 || name.length > 10))
    throw refuse(500, '群聊名称必须在2-10个字之间')
  const locked = Number(is_private ?? group.is_private) === 1
  if (locked && !/^[a-z\d]{6}$/i.test(password ?? group.password)) throw refuse(500, '请设置6位数密码')
}

export default operations({
  'GET v1/category/list': answer<typeof groupChatApi.getGroupCategoryListApi>(() => categories),
  'POST v1/group/create': answer<typeof groupChatApi.createGroupApi>(({ world, me, data }) => {
    const is_private = Number(data.is_private) === 1 ? 1 : 2
    const own = {
      name: String(data.name ?? ''),
      intro: String(data.intro ?? ''),
      avatar: String(data.avatar ?? ''),
      category_id: Number(data.category_id),
      labels: (data.labels ?? []) as string[],
      is_private,
      password: is_private === 1 ? String(data.password ?? '') : '',
    } as const
    rename(own as unknown as Group, own)
    if (!own.avatar) throw refuse(500, '请上传群头像')
    return { group_id: found(world, me, own).id }
  }),
  'GET v1/group/detail': answer<typeof groupChatApi.getGroupDetailApi>((call) => {
    const { group, member } = ownGroup(call)
    return {
      group: groupRecord(call, group, member),
      user: { role: member.role },
      group_member: group.members.map((one) => memberRecord(call.world, group, one)),
    }
  }),
  'GET v1/group/memberSetting': answer<typeof groupChatApi.memberSettingApi>((call) => {
    const {
      group: { auth_at_all, name },
      member: { role, group_remark, is_silent },
    } = ownGroup(call)
    return { role, auth_at_all, name, group_remark, is_silent }
  }),
  'GET v1/group/baseInfo': answer<typeof groupChatApi.baseInfoApi>(({ world, viewer, data }) =>
    baseInfo(world, groupBy(world, 'share_code', data.share_code), viewer),
  ),
  'POST v1/group/edit': answer<typeof groupChatApi.editGroupInfoApi>((call) => {
    const { world, data } = call
    const { group, member } = ownGroup(call)
    Object.assign(member, pick(data as Member, membersOwn))
    const changes = pick(data as Group, groupsOwn)
    const isPrivate = data.is_private !== undefined
    if (!Object.keys(changes).length && !isPrivate) return null
    if (member.role < (isPrivate ? 3 : 2))
      throw refuse(500, isPrivate ? '只有群主可以修改' : '只有群主和管理员可以修改')
    rename(group, data)
    Object.assign(
      group,
      changes,
      isPrivate && { is_private: Number(data.is_private), password: String(data.password ?? group.password) },
    )
    if (data.notice !== undefined) {
      for (const one of group.members) one.knows_notice = one === member
      tell(
        world,
        group,
        group.members.filter((one) => one !== member).map(({ user_code }) => user_code),
        'notice',
        group.notice,
      )
    }
    return null
  }),
  'POST v1/group/settingAuth': answer<typeof groupChatApi.setGroupSettingApi>((call) => {
    const { group } = ownGroup(call, 3)
    for (const name of rules) if (call.data[name] !== undefined) group[name] = Number(call.data[name]) === 1 ? 1 : 2
    return null
  }),
  'GET v1/group/confirmNoticeStatus': answer<typeof groupChatApi.getConfirmNoticeStatusApi>((call) => {
    const {
      group: { notice },
      member,
    } = ownGroup(call)
    return { confirm_notice: member.knows_notice || !notice ? 1 : 2, notice }
  }),
  'POST v1/group/confirmNotice': answer<typeof groupChatApi.confirmNoticeApi>((call) => {
    ownGroup(call).member.knows_notice = true
    return null
  }),

  'GET v1/group/list': answer<typeof groupChatApi.myGroupListApi>(({ world, me, data }) => {
    const mine = groups(world)
      .flatMap((group) => {
        const member = memberOf(group, me)
        return member ? [{ group, member, last: talkOf(world, group).messages.at(-1)?.at ?? 0 }] : []
      })
      .sort((one, other) => one.member.is_top - other.member.is_top || other.last - one.last)
    return paged(
      mine.map(({ group, member: { group_remark, is_silent }, last }) => ({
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
      })),
      data,
    )
  }),
  'POST v1/group/exitChat': answer<typeof groupChatApi.deleteAndExitGroupApi>((call) => {
    const { group, member } = ownGroup(call)
    quit(call.world, group, member)
    return null
  }),
  'DELETE v1/group/delMyGroup': answer<typeof groupChatApi.deleteAndExitGroupMultipleApi>((call) => {
    const chosen = [call.data.group_ids].flat().map((id) => groupBy(call.world, 'id', id))
    for (const group of chosen) {
      const member = memberOf(group, call.me)
      if (member) quit(call.world, group, member)
    }
    return null
  }),

  'POST v1/apply/joinGroup': answer<typeof groupChatApi.JoinApplyApi>(
    ({ world, me, data: { group_id, password, remark } }) => {
      const group = groupBy(world, 'id', group_id)
      if (memberOf(group, me)) return { status: 1 }
      refuseBanned(world, group, me)
      if (group.is_private === 1 && password !== group.password) throw refuse(500, '群密码错误')
      if (group.auth_join_audit === 2) {
        admit(world, group, me)
        note(world, group, me.user_code, `${me.nickname}加入了群聊`)
        return { status: 1 }
      }
      if (!remark) throw refuse(500, '请输入申请备注')
      // Who asks again has one application, the latest.
      group.applications = group.applications.filter(
        ({ user_code, status }) => user_code !== me.user_code || status !== 0,
      )
      group.applications.unshift({ apply_id: nextId(world), user_code: me.user_code, remark, status: 0 })
      return { status: 0 }
    },
  ),
})
