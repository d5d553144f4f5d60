// Group chats: who belongs to them, their rules, and who would like to join.
import type { Group as GroupRecord, GroupBaseInfo, GroupManage, GroupRole } from '@/api/content/group-chat'
import type { Switch } from '@/api/shared'
import { operations, refuse } from '../core/server'
import { slice, type World } from '../core/world'
import { idOf, personBy, type Person } from '../world/people'
import { picture } from '../world/pictures'
import { groupTalks } from '../world/texts'

export interface Member {
  user_code: string
  role: GroupRole
  /** What the member goes by in the group, and calls the group. Empty until they choose it. */
  group_nickname: string
  group_remark: string
  is_silent: Switch
  is_top: Switch
}

export interface Application {
  apply_id: number
  user_code: string
  remark: string
  /** 0 waits for an answer, 1 admitted, 2 refused. */
  status: 0 | 1 | 2
}

type Rules = Pick<GroupManage, 'auth_at_all' | 'auth_invite_user' | 'auth_join_audit' | 'is_private' | 'password'>

export interface Group extends Pick<GroupRecord, 'name' | 'avatar' | 'bg_img' | 'notice' | 'intro' | 'labels' | 'share_code'>, Rules {
  id: number
  max_num: number
  /** In the order in which they came. */
  members: Member[]
  /** The newest first. */
  applications: Application[]
}

/**
 * In these switches 1 is on and 2 is off: joinGroup lets people in at once when auth_join_audit is
 * 2, and asks for the password only when is_private is 1.
 */
const open: Rules = { auth_at_all: 2, auth_invite_user: 2, auth_join_audit: 2, is_private: 2, password: '' }
const audited: Rules = { ...open, auth_join_audit: 1 }
const talk = (name: string) => {
  // The name must match an entry of groupTalks exactly. Otherwise the destructuring throws while
  // the module loads, because founded is built then.
  const { members, notice } = groupTalks.find((one) => one.name === name)!
  return { name, notice, people: members }
}

/** The first of the people founded the group, the second one helps. */
const founded: { name: string, notice: string, people: string[], sign: string, intro: string, labels: string[], rules: Rules }[] = [
  {
    name: '深圳周末骑行', notice: '周六早上七点，大梅沙集合。头盔必须戴。', sign: 'bicycle', intro: '慢骑，看海，吃早餐。新手跟在中间。', labels: ['骑行', '周末'],
    people: ['骑行老梁', '小鹿', '海蛎子', '李响', '程屿', '石头'], rules: open,
  },
  { ...talk('周末去爬山吧'), sign: 'mountain', intro: '每周日出发，不赶路，新手友好。', labels: ['户外', '爬山'], rules: audited },
  { ...talk('福田觅食小分队'), sign: 'steaming-bowl', intro: '只推荐自己吃过三次以上的店。', labels: ['美食'], rules: open },
  { ...talk('景田驿站取件群'), sign: 'package', intro: '到件通知、代收和临时存放。', labels: ['邻里'], rules: { ...audited, auth_at_all: 1 } },
  { ...talk('睡前读二十页'), sign: 'books', intro: '每晚十点，各读各的。', labels: ['读书'], rules: open },
  {
    name: '城中村摄影散步', notice: '拍人之前先打招呼。', sign: 'camera', intro: '每月走一个村，手机也可以。', labels: ['摄影', '城市'],
    people: ['程屿', '阿青', '顾北', '江晚', '小舒'], rules: audited,
  },
  {
    name: '梧桐山木工房', notice: '离开前请扫地、断电。', sign: 'carpentry-saw', intro: '会员工位预约。密码在工房门上。', labels: ['手作'],
    people: ['阿森', '吴工', '老周皮具'], rules: { ...open, is_private: 1, password: '246810' },
  },
]

/**
 * Role 1 is a plain member; the founder gets 3 and the helper 2. Both switches start at 2, which
 * is off.
 */
const joining = ({ user_code }: Person, role: GroupRole = 1): Member =>
  ({ user_code, role, group_nickname: '', group_remark: '', is_silent: 2, is_top: 2 })

/**
 * Id and share code follow from the position in founded: the first group gets id 1 and QG1001, the
 * third 3 and QG1003. A new group therefore belongs at the end, or the ones behind it change both.
 * Every name in people must belong to a person of the world.
 */
export const groups = slice((world) => founded.map(({ people, sign, rules, ...texts }, index): Group => ({
  ...texts, ...rules, id: index + 1, max_num: 200, share_code: `QG${1001 + index}`, applications: [],
  avatar: picture(`signs/${sign}.svg?w=240`), bg_img: '',
  members: people.map((name, at) => joining(personBy(world, 'id', idOf(name))!, at === 0 ? 3 : at === 1 ? 2 : 1)),
})))

/**
 * Both sides are compared as text, so an id of 3 is found by 3 and by '3'. It throws instead of
 * returning undefined, so callers can use the result unchecked.
 */
export function groupBy(world: World, key: 'id' | 'share_code', value: unknown) {
  const group = groups(world).find((one) => String(one[key]) === String(value))
  if (!group) throw refuse(500, '群聊不存在或已解散')
  return group
}

/**
 * Without a person the code compared is undefined, which no member has, so a viewer who isn't
 * known counts as no member.
 */
export const memberOf = (group: Group, person: Person | undefined) => group.members.find(({ user_code }) => user_code === person?.user_code)

export function admit(group: Group, person: Person) {
  // This comes before the check for room, so a member who joins a full group again isn't refused
  // and isn't listed twice.
  if (memberOf(group, person)) return
  if (group.members.length >= group.max_num) throw refuse(500, '群成员已满')
  group.members.push(joining(person))
}

/** The group as somebody sees it who may want to join. */
export function baseInfo(group: Group, viewer: Person | undefined): GroupBaseInfo {
  const { id, name, avatar, intro, labels, max_num, is_private, auth_join_audit, members, applications } = group
  // Only an application that still waits counts. After a refusal join_status is 0 again, and for a
  // member it is 1 whatever the applications say.
  const applied = applications.some(({ user_code, status }) => user_code === viewer?.user_code && status === 0)
  return {
    group_id: id, name, avatar, intro, labels, num: members.length, max_num, is_private, auth_join_audit,
    join_status: memberOf(group, viewer) ? 1 : applied ? 2 : 0,
  }
}

/**
 * The id given last. It is raised before use, so the first application gets 1.
 */
const lastApplication = slice(() => ({ id: 0 }))

/** What members set for themselves, and what is the group's. */
const membersOwn = new Set(['group_nickname', 'group_remark', 'is_silent', 'is_top'])
/**
 * A name in neither set changes nothing when role 2 or 3 sends it, but for role 1 it is refused
 * like a setting of the group.
 */
const groupsOwn = new Set(['name', 'notice', 'intro', 'avatar', 'bg_img', 'category_id', 'labels', 'is_private', 'password'])

export default operations({
  'GET v1/group/baseInfo': ({ world, me, data }) => baseInfo(groupBy(world, 'share_code', data.share_code), me),
  'POST v1/group/edit': ({ world, me, data: { group_id, ...changes } }) => {
    const group = groupBy(world, 'id', group_id)
    const member = memberOf(group, me)
    if (!member) throw refuse(500, '你不是该群成员')
    for (const [name, value] of Object.entries(changes)) {
      if (membersOwn.has(name)) Object.assign(member, { [name]: value })
      else if (member.role === 1) throw refuse(500, '只有群主和管理员可以修改')
      else if (groupsOwn.has(name)) Object.assign(group, { [name]: value })
    }
  },
  'POST v1/apply/joinGroup': ({ world, me, data: { group_id, password, remark } }) => {
    const group = groupBy(world, 'id', group_id)
    // The password comes before the audit, so a group that is private and audited asks for both.
    if (group.is_private === 1 && password !== group.password) throw refuse(500, '群密码错误')
    if (group.auth_join_audit === 2) {
      admit(group, me)
      return { status: 1 }
    }
    // Only audited groups need a remark; the others have returned by now.
    if (!remark) throw refuse(500, '请输入申请备注')
    // Who asks again has one application, the latest.
    group.applications = group.applications.filter(({ user_code, status }) => user_code !== me.user_code || status !== 0)
    // The assignment yields the raised number, so counter and application agree. Adding at the
    // front keeps the newest first.
    group.applications.unshift({ apply_id: lastApplication(world).id += 1, user_code: me.user_code, remark, status: 0 })
    return { status: 0 }
  },
})
