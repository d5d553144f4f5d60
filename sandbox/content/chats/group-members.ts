// Who is in a group, and what owner and administrators do about them.
import type { GroupMember, groupChatApi } from '@/api/content/group-chat'
import { byLetter } from '../../core/letters'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { day, type World } from '../../core/world'
import { personBy, type Person } from '../../world/people'
import { followedBy } from '../follows'
import { conversationWith, say as sayPrivately } from './conversations'
import { note, say, tell } from './group-messages'
import {
  admit,
  belowOf,
  endOf,
  forever,
  groupBy,
  groups,
  leave,
  memberOf,
  memberRecord,
  muteOf,
  nameIn,
  ownGroup,
  restrict,
  type Group,
  type Member,
  type Restriction,
} from './groups'

/**
 * Label and length in days of each mute that can be chosen. `v1/mute/add` reads `day` in the same
 * unit, so 1 / 24 makes one hour. Even the last choice is a number of days, 3650, and therefore
 * has an end like the others.
 */
const muteDays = [
  ['1小时', 1 / 24],
  ['12小时', 0.5],
  ['1天', 1],
  ['3天', 3],
  ['7天', 7],
  ['30天', 30],
  ['永久', 3650],
] as const

/**
 * Only the search term is trimmed, not the name, and upper and lower case count as different. A
 * term of nothing but spaces trims to nothing and so matches each name.
 */
const called = (nickname: unknown) => (name: string) => name.includes(String(nickname ?? '').trim())

function candidates(call: Call) {
  const { world, me, data } = call
  const { group } = ownGroup(call)
  // `role` is a comma-separated list: "1,2" becomes ['1', '2'], which is why the numeric role is
  // turned into a string before it is compared. Without `role`, members of each role stay in.
  const roles = data.role ? String(data.role).split(',') : undefined
  const leftOut = (one: Member) =>
    (data.not_self && one.user_code === me.user_code) || (data.not_mute && muteOf(world, group, one))
  // The search comes after `memberRecord`, so it looks at the nickname that the app gets, not at
  // the raw member. The result is a new array, which `moreMember` can sort without disturbing the
  // order of `group.members`.
  return group.members
    .filter((one) => (!roles || roles.includes(String(one.role))) && !leftOut(one))
    .map((one): GroupMember => memberRecord(world, group, one))
    .filter(({ nickname }) => called(data.nickname)(nickname))
}

const names = (world: World, members: readonly Member[]) => members.map((one) => nameIn(world, one)).join('、')

/** Puts members out. They read it at once, whoever has the chat open. */
function expel({ world, me }: Call, group: Group, gone: readonly Member[], what: string) {
  // `tell` sends to the people it is handed, while `note` goes through `group.members`. With
  // `leave` between the two, those who go read only their own message, and those who stay read
  // only the note.
  tell(world, group, gone, 'quit_group', `你已被${what}`)
  leave(group, gone)
  note(world, group, me.user_code, `${names(world, gone)}已被${what}`, { msg_type: 'keep_out' })
}

const setRole = (role: 1 | 2) => (call: Call) => {
  const { group, member } = ownGroup(call, 3)
  // `belowOf` runs once, before the loop begins. If it refuses one of the chosen members, no role
  // has changed yet.
  for (const one of belowOf(group, member, call.data.user_code)) one.role = role
}

const restrictions = (call: Call, kind: 'muted' | 'banned') => {
  const { world, data } = call
  const { group } = ownGroup(call, 2)
  return paged(
    group[kind].flatMap((restriction) => {
      const { id, user_code, until } = restriction
      const person = personBy(world, 'user_code', user_code)
      // A restriction whose time is over may still be in the list, so it is skipped here; `until`
      // equal to now already counts as over. This happens before `paged`, so that the pages hold
      // only entries that are shown.
      if (until <= world.now() || !person || !called(data.keyword)(person.nickname)) return []
      const { avatar, nickname } = person
      return { id, avatar, nickname, auto_lift_time: endOf(world, restriction) }
    }),
    data,
  )
}

/**
 * Names only those who are still members, and writes nothing if none of them is. `what` goes into
 * the middle of the sentence: with '解除' it reads 向阳已解除禁言.
 */
function tellMuted(world: World, group: Group, from: Member, all: readonly Restriction[], what: string) {
  const members = group.members.filter(({ user_code }) => all.some((one) => one.user_code === user_code))
  if (members.length)
    note(world, group, from.user_code, `${names(world, members)}已${what}禁言`, { msg_type: 'mute_member' })
}

/** Only what was chosen is lifted, also when the app says "all": it knows no more than it has loaded. */
const lift = (kind: 'muted' | 'banned') => (call: Call) => {
  const { group, member } = ownGroup(call, 2)
  // `ids` may be a single id or a list, and `flat` makes a list of both. The ids are compared as
  // numbers, hence the conversion.
  const ids = [call.data.ids].flat().map(Number)
  // Picked out before the list is replaced, because the note about the unmuted still needs them.
  // Lifting a ban writes no note and brings nobody back: they have to join again.
  const lifted = group[kind].filter(({ id }) => ids.includes(id))
  group[kind] = group[kind].filter((one) => !lifted.includes(one))
  if (kind === 'muted') tellMuted(call.world, group, member, lifted, '解除')
}

/** Groups and people whom somebody can send a card to. Groups have the type 2 here. */
const targetsOf = (world: World, me: Person) => [
  ...groups(world)
    .filter((group) => memberOf(group, me))
    .map(({ id, name, avatar }) => ({ id, type: 2, name, avatar })),
  ...followedBy(world, me).map(({ id, nickname, avatar }) => ({ id, type: 1, name: nickname, avatar })),
]

/**
 * The second argument of `ownGroup` is the lowest role that may go on: 2 for administrators, 3 for
 * the owner, and none where being a member is enough. It comes before any change, so a refusal
 * leaves the group as it was.
 */
export default operations({
  'GET v1/group/memberList': answer<typeof groupChatApi.getGroupMemberListApi>((call) => ({
    list: byLetter(candidates(call)),
  })),
  'GET v1/group/moreMember': answer<typeof groupChatApi.getGroupAllMemberListApi>((call) => ({
    list: candidates(call).sort((one, other) => other.role - one.role),
    count: ownGroup(call).group.members.length,
  })),
  'GET v1/group/attentionList': answer<typeof groupChatApi.getLikeListApi>((call) => {
    const { world, me, data } = call
    const { group } = ownGroup(call)
    const free = followedBy(world, me).filter(
      (person) => !memberOf(group, person) && called(data.nickname)(person.nickname),
    )
    // These people are not in the group yet and have no role there. They get 1, that of a plain
    // member, so that they have the shape of the other member lists.
    return {
      list: byLetter(
        free.map(({ id, user_code, nickname, avatar }) => ({
          user_id: id,
          user_code,
          nickname,
          avatar,
          role: 1 as const,
        })),
      ),
    }
  }),
  'POST v1/group/addMember': answer<typeof groupChatApi.addGroupMemberApi>((call) => {
    const { world, data } = call
    const { group, member } = ownGroup(call)
    if (group.auth_invite_user === 1 && member.role === 1) throw refuse(500, '仅群主和管理员可邀请加群')
    // Takes one code or several. Unknown codes and people who are already members drop out
    // silently, and only when nobody is left is the call refused: of three codes with one member
    // among them, two are admitted.
    const invited = [data.user_code]
      .flat()
      .flatMap((code) => personBy(world, 'user_code', code) ?? [])
      .filter((person) => !memberOf(group, person))
    if (!invited.length) throw refuse(500, '请选择添加成员')
    // Everybody is admitted before the note is written, so the newcomers hear it too.
    for (const person of invited) admit(world, group, person)
    note(
      world,
      group,
      member.user_code,
      `${nameIn(world, member)} 邀请 ${invited.map(({ nickname }) => nickname).join('、')} 加入了群聊`,
    )
  }),
  'POST v1/group/removeMember': answer<typeof groupChatApi.removeGroupMemberApi>((call) => {
    const { group, member } = ownGroup(call, 2)
    expel(call, group, belowOf(group, member, call.data.user_code), '移出群聊')
  }),
  'POST v1/group/addAdmin': answer<typeof groupChatApi.addGroupAdminApi>(setRole(2)),
  'POST v1/group/removeAdmin': answer<typeof groupChatApi.removeGroupAdminApi>(setRole(1)),
  'POST v1/group/roleTransfer': answer<typeof groupChatApi.transferGroupOwnerApi>((call) => {
    const { group, member } = ownGroup(call, 3)
    // Only the first of the chosen members counts. The check has to come while the caller still
    // has role 3, thus before the roles change.
    const [heir] = belowOf(group, member, call.data.user_code)
    // The heir is promoted before the owner steps down: `Object.assign` throws on undefined, so
    // without an heir the group keeps its owner. The former owner becomes a plain member, not an
    // administrator.
    Object.assign(heir!, { role: 3 })
    member.role = 1
    note(call.world, group, member.user_code, `${nameIn(call.world, heir!)}成为了新群主`)
  }),

  'GET v1/apply/joinList': answer<typeof groupChatApi.getJoinApplyListApi>((call) => {
    const { world, data } = call
    const { group } = ownGroup(call, 2)
    return paged(
      group.applications
        .filter(({ status }) => status === 0)
        .flatMap(({ apply_id, user_code, remark }) => {
          const person = personBy(world, 'user_code', user_code)
          return person ? [{ apply_id, remark, avatar: person.avatar, nickname: person.nickname }] : []
        }),
      data,
    )
  }),
  'POST v1/apply/auditJoin': answer<typeof groupChatApi.auditJoinApplyApi>((call) => {
    const { world, data } = call
    const { group } = ownGroup(call, 2)
    // Only an application with status 0 is waiting. One that was turned down has status 2, is no
    // longer found here and cannot be decided again.
    const application = group.applications.find(
      ({ apply_id, status }) => apply_id === Number(data.apply_id) && status === 0,
    )
    const person = application && personBy(world, 'user_code', application.user_code)
    if (!person) throw refuse(500, '申请不存在或已处理')
    if (Number(data.status) === 1) {
      admit(world, group, person)
      note(world, group, person.user_code, `${person.nickname}加入了群聊`)
    } else application.status = 2
  }),

  'GET home/dictCodeList': answer<typeof groupChatApi.dictCodeListApi>(({ data }) =>
    data.code === 'group_chat_mute_days' ? muteDays.map(([label, value]) => ({ label, value })) : [],
  ),
  'GET v1/mute/list': answer<typeof groupChatApi.muteListApi>((call) => restrictions(call, 'muted')),
  'POST v1/mute/add': answer<typeof groupChatApi.addMuteApi>((call) => {
    const { world, data } = call
    const { group, member } = ownGroup(call, 2)
    const days = Number(data.day)
    // Written as a negation to catch NaN as well: a missing `day` becomes NaN, for which `days <=
    // 0` would be false.
    if (!(days > 0)) throw refuse(500, '请选择禁言时长')
    const until = world.now() + days * day
    restrict(world, group, 'muted', belowOf(group, member, data.user_code), until)
    // The common end marks those who were muted together. The list is read anew at each call, so
    // when the planned note is due, whoever was let off earlier is not named a second time.
    const muted = () => group.muted.filter((one) => one.until === until)
    tellMuted(world, group, member, muted(), '被')
    world.plan(until, () => tellMuted(world, group, member, muted(), '解除'))
  }),
  'DELETE v1/mute/remove': answer<typeof groupChatApi.removeMuteApi>(lift('muted')),
  'GET v1/ban/list': answer<typeof groupChatApi.banListApi>((call) => restrictions(call, 'banned')),
  'POST v1/ban/add': answer<typeof groupChatApi.addBanApi>((call) => {
    const { group, member } = ownGroup(call, 2)
    // Looked up once, while they are still members, and used for both steps. The ban is kept apart
    // from the members, so it outlasts `expel`.
    const gone = belowOf(group, member, call.data.user_code)
    restrict(call.world, group, 'banned', gone, call.world.now() + forever)
    expel(call, group, gone, '移出群聊并禁止加入')
  }),
  'DELETE v1/ban/remove': answer<typeof groupChatApi.removeBanApi>(lift('banned')),

  'GET v1/user/followJoinList': answer<typeof groupChatApi.getFollowJoinListApi>(({ world, me, data }) =>
    paged(
      targetsOf(world, me).filter(({ name }) => called(data.keyword)(name)),
      data,
    ),
  ),
  'POST v1/user/pushShareGroup': answer<typeof groupChatApi.pushShareGroupApi>(({ world, me, data }) => {
    const group = groupBy(world, 'share_code', data.push_share_code)
    const member = memberOf(group, me)
    // The group is found by its share code and not through `ownGroup`, so membership is checked
    // here, together with the same invitation rule as in `addMember`.
    if (!member || (group.auth_invite_user === 1 && member.role === 1)) throw refuse(500, '仅群主和管理员可邀请加群')
    for (const { type, id } of data.receiver as { type: number; id: number }[]) {
      // `say` refuses if the sender is muted in the receiving group or not a member of it. That
      // ends the loop, and receivers earlier in the list have their card by then.
      if (Number(type) === 2)
        say(world, groupBy(world, 'id', id), me, { msg_type: 'share_join_qrcode', content: group.share_code })
      else
        sayPrivately(world, conversationWith(world, me, personBy(world, 'id', id)!), me, {
          kind: 'card',
          content: group.share_code,
        })
    }
  }),
})
