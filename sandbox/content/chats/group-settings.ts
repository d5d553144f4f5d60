// What a group is and how it wants to be: name, notice, rules.
import type { Group as GroupRecord, groupChatApi } from '@/api/content/group-chat'
import { answer, operations, refuse, type Call } from '../../core/server'
import { codePicture } from '../../world/pictures'
import { tell } from './group-messages'
import { baseInfo, categories, createGroup, groupBy, memberRecord, ownGroup, type Group, type Member } from './groups'

/** What members set for themselves, and what is the group's. */
const membersOwn = ['group_nickname', 'group_remark', 'is_silent', 'is_top'] as const
/**
 * Changing any of these takes role 2 or higher, whereas each member may change `membersOwn` for
 * themselves.
 */
const groupsOwn = ['name', 'notice', 'intro', 'avatar', 'bg_img', 'category_id', 'labels'] as const
const rules = ['auth_at_all', 'auth_invite_user', 'auth_join_audit'] as const

/**
 * Lets through only the named fields, and of these only the ones that were sent, so that a later
 * `Object.assign` neither overwrites with undefined nor takes in anything else. From { intro: '猫',
 * role: 3 } and `groupsOwn` comes { intro: '猫' }.
 */
const pick = <Source extends object>(source: Source, names: readonly (keyof Source & string)[]) =>
  Object.fromEntries(names.filter((name) => source[name] !== undefined).map((name) => [name, source[name]]))

/**
 * Joins what is the group's with what is the caller's own, so two members get different records of
 * the same group.
 */
function groupRecord(
  { http, world }: Call,
  group: Group,
  { role, group_nickname, group_remark, is_silent, is_top }: Member,
): GroupRecord {
  const { name, avatar, bg_img, notice, intro, labels, category_id, share_code, members, muted, banned } = group
  // Lists may still hold restrictions that are over, so their length alone would count too many.
  // The limit is the same as in the lists of the muted and banned.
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
    share_join_qrcode: new URL(codePicture(share_code), http.req.url).href,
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

function checkNameAndPassword(
  group: Pick<Group, 'is_private' | 'password'>,
  { name, password, is_private }: Partial<Group>,
) {
  // The lower limit counts without outer spaces, the upper one with them: one character between
  // two spaces is refused as too short, ten characters and a space as too long. An undefined name
  // means that it stays as it is.
  if (name !== undefined && (name.trim().length < 2 || name.length > 10))
    throw refuse(500, '群聊名称必须在2-10个字之间')
  const locked = Number(is_private ?? group.is_private) === 1
  // What the request leaves out is taken from the group. Renaming a private group thus checks its
  // stored password, and making a group private needs a password from one of the two.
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
    // A new group has no earlier state, so the draft stands for both the group and the change.
    checkNameAndPassword(own, own)
    if (!own.avatar) throw refuse(500, '请上传群头像')
    return { group_id: createGroup(world, me, own).id }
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
    // Comes before the role check, because any member may change these. They stay saved even if
    // the rest of the same request is refused.
    Object.assign(member, pick(data as Member, membersOwn))
    const changes = pick(data as Group, groupsOwn)
    const setsPrivacy = data.is_private !== undefined
    if (!Object.keys(changes).length && !setsPrivacy) return
    if (member.role < (setsPrivacy ? 3 : 2))
      throw refuse(500, setsPrivacy ? '只有群主可以修改' : '只有群主和管理员可以修改')
    // Has to come before the assignment, so that a refused name or password leaves the group
    // unchanged.
    checkNameAndPassword(group, data)
    // Without a change of privacy the last argument is false, which `Object.assign` ignores.
    Object.assign(
      group,
      changes,
      setsPrivacy && { is_private: Number(data.is_private), password: String(data.password ?? group.password) },
    )
    if (data.notice !== undefined) {
      // Any notice in the request, even the same one again, has to be confirmed anew by everybody
      // but its writer. The new text is already in the group here, so `tell` sends that one.
      for (const one of group.members) one.knows_notice = one === member
      const others = group.members.filter((one) => one !== member)
      tell(world, group, others, 'notice', group.notice)
    }
  }),
  'POST v1/group/settingAuth': answer<typeof groupChatApi.setGroupSettingApi>((call) => {
    const { group } = ownGroup(call, 3)
    // Rules that were not sent stay as they are. Any value other than 1 is stored as 2.
    for (const name of rules) if (call.data[name] !== undefined) group[name] = Number(call.data[name]) === 1 ? 1 : 2
  }),
  'GET v1/group/confirmNoticeStatus': answer<typeof groupChatApi.getConfirmNoticeStatusApi>((call) => {
    const {
      group: { notice },
      member,
    } = ownGroup(call)
    // Without a notice there is nothing to confirm, so the answer is 1 as if it had been read.
    return { confirm_notice: member.knows_notice || !notice ? 1 : 2, notice }
  }),
  'POST v1/group/confirmNotice': answer<typeof groupChatApi.confirmNoticeApi>((call) => {
    ownGroup(call).member.knows_notice = true
  }),
})
