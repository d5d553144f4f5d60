// Group chats: who belongs to them, in which role, and who must keep silent or stay away.
import type { Group as GroupRecord, GroupBaseInfo, GroupManage, GroupMember, GroupRole } from '@/api/content/group-chat'
import type { Named, Switch } from '@/api/shared'
import { refuse, type Call } from '../../core/server'
import { counter, day, slice, timeText, type World } from '../../core/world'
import { codeOf, personOrGone, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { groupTalks } from '../../world/texts'

export interface Member {
  user_code: string
  role: GroupRole
  /** What the member goes by in the group, and calls the group. Empty until they choose it. */
  group_nickname: string
  group_remark: string
  is_silent: Switch
  is_top: Switch
  /** Has read the notice as it is now. */
  knows_notice: boolean
}

export interface Application {
  apply_id: number
  user_code: string
  remark: string
  /** 0 waits for an answer, 1 admitted, 2 refused. */
  status: 0 | 1 | 2
}

/** Somebody who must keep silent, or may not come back, until a time in milliseconds. */
export interface Restriction {
  id: number
  user_code: string
  until: number
}
export const forever = 3650 * day
/** When it ends, as everybody reads it. What lasts forever has no end. */
export const endOf = (world: World, { until }: Restriction) =>
  until - world.now() > forever / 2 ? '' : timeText(until)

type Rules = Pick<GroupManage, 'auth_at_all' | 'auth_invite_user' | 'auth_join_audit' | 'is_private' | 'password'>

export interface Group
  extends Pick<GroupRecord, 'name' | 'avatar' | 'bg_img' | 'notice' | 'intro' | 'labels' | 'share_code'>, Rules {
  id: number
  category_id: number
  max_num: number
  /** In the order in which they came. */
  members: Member[]
  /** The newest first, all three. */
  applications: Application[]
  muted: Restriction[]
  banned: Restriction[]
}

export const categories: Named[] = [
  '运动户外',
  '美食探店',
  '邻里互助',
  '读书学习',
  '手作摄影',
  '同城交友',
  '宠物',
  '其他',
].map((name, at) => ({ id: at + 1, name }))

const open: Rules = { auth_at_all: 2, auth_invite_user: 2, auth_join_audit: 2, is_private: 2, password: '' }
const audited: Rules = { ...open, auth_join_audit: 1 }

/** Who would like to join, and what they say; who must keep silent for three days, and who was sent away. */
interface Affairs {
  asks?: [nickname: string, remark: string][]
  silent?: string
  away?: string
}

type Row = [name: string, sign: string, intro: string, labels: string[], category: number, rules: Rules, more?: Affairs]
const rows: Row[] = [
  ['深圳周末骑行', 'bicycle', '慢骑，看海，吃早餐。新手跟在中间。', ['骑行', '周末'], 1, open],
  ['周末去爬山吧', 'mountain', '每周日出发，不赶路，新手友好。', ['户外', '爬山'], 1, audited],
  ['福田觅食小分队', 'steaming-bowl', '只推荐自己吃过三次以上的店。', ['美食'], 2, open],
  [
    '景田驿站取件群',
    'package',
    '到件通知、代收和临时存放。',
    ['邻里'],
    3,
    { ...audited, auth_at_all: 1 },
    { asks: [['小鹿', '刚搬到景田']] },
  ],
  ['睡前读二十页', 'books', '每晚十点，各读各的。', ['读书'], 4, open],
  ['城中村摄影散步', 'camera', '每月走一个村，手机也可以。', ['摄影', '城市'], 5, audited],
  [
    '梧桐山木工房',
    'carpentry-saw',
    '会员工位预约。密码在工房门上。',
    ['手作'],
    5,
    { ...open, is_private: 1, password: '246810' },
  ],
  [
    '楼顶晒太阳小组',
    'sun',
    '晴天的下午，在楼顶待一会儿。',
    ['邻里', '咖啡', '晒太阳'],
    3,
    audited,
    {
      asks: [
        ['江晚', '想来晒晒书'],
        ['阿青', '住在五楼，会煮咖啡'],
      ],
      silent: '小舒',
      away: '吴工',
    },
  ],
]

const joining = (user_code: string, role: GroupRole = 1): Member => ({
  user_code,
  role,
  group_nickname: '',
  group_remark: '',
  is_silent: 2,
  is_top: 2,
  knows_notice: false,
})

export const groups = slice((world) =>
  rows.map(([name, sign, intro, labels, category_id, rules, { asks = [], silent, away } = {}], index): Group => {
    const { members, notice } = groupTalks.find((talk) => talk.name === name)!
    return {
      name,
      intro,
      labels,
      category_id,
      ...rules,
      notice,
      id: index + 1,
      max_num: 200,
      share_code: `QG${1001 + index}`,
      muted: silent ? [{ id: index * 100 + 1, user_code: codeOf(silent), until: world.now() + 3 * day }] : [],
      banned: away ? [{ id: index * 100 + 2, user_code: codeOf(away), until: world.now() + forever }] : [],
      avatar: picture(`signs/${sign}.svg?w=240`),
      bg_img: '',
      // The first of them founded the group, the second one helps.
      members: members.map((member, at) => joining(codeOf(member), ([3, 2] as const)[at])),
      applications: asks.map(([nickname, remark], at) => ({
        apply_id: index * 100 + at + 1,
        user_code: codeOf(nickname),
        remark,
        status: 0,
      })),
    }
  }),
)

export function groupBy(world: World, key: 'id' | 'share_code', value: unknown) {
  const group = groups(world).find((one) => String(one[key]) === String(value))
  if (!group) throw refuse(500, '群聊不存在或已解散')
  return group
}

export const memberOf = (group: Group, person: Person | undefined) =>
  group.members.find(({ user_code }) => user_code === person?.user_code)

/** The group that a request names, for those who belong to it, and with `least` only for those of a role. */
export function ownGroup({ world, me, data }: Call, least: GroupRole = 1) {
  const group = groupBy(world, 'id', data.group_id)
  const member = memberOf(group, me)
  if (!member) throw refuse(500, '你已被移除该群聊')
  if (member.role < least) throw refuse(500, least === 3 ? '只有群主可以操作' : '只有群主和管理员可以操作')
  return { group, member }
}

/** Those members among some people whom this one stands above. */
export function belowOf(group: Group, member: Member, codes: unknown) {
  const wanted = new Set([codes].flat().map(String))
  const found = group.members.filter(({ user_code }) => wanted.has(user_code))
  if (!found.length) throw refuse(500, '该用户不是群成员')
  if (found.some(({ role }) => role >= member.role)) throw refuse(500, '没有权限操作该成员')
  return found
}

const running = (world: World, all: readonly Restriction[], person: Pick<Person, 'user_code'> | undefined) =>
  all.find(({ user_code, until }) => user_code === person?.user_code && until > world.now())

export const muteOf = (world: World, group: Group, person: Pick<Person, 'user_code'>) =>
  running(world, group.muted, person)

export const nextId = counter(() => 10_000)

/** One restriction a person: a new one takes the place of the one before. */
export function restrict(
  world: World,
  group: Group,
  kind: 'muted' | 'banned',
  members: readonly Member[],
  until: number,
) {
  const others = group[kind].filter((one) => !members.some(({ user_code }) => user_code === one.user_code))
  group[kind] = [...members.map(({ user_code }) => ({ id: nextId(world), user_code, until })), ...others]
}

export function refuseBanned(world: World, group: Group, person: Person) {
  if (running(world, group.banned, person)) throw refuse(500, '你已被禁止加入该群聊')
}

export function admit(world: World, group: Group, person: Person) {
  if (memberOf(group, person)) return
  refuseBanned(world, group, person)
  if (group.members.length >= group.max_num) throw refuse(500, '群成员已满')
  group.members.push(joining(person.user_code))
  group.applications = group.applications.filter(({ user_code }) => user_code !== person.user_code)
}

export function leave(group: Group, gone: readonly Member[]) {
  group.members = group.members.filter((member) => !gone.includes(member))
  // A group is never without an owner as long as somebody is in it.
  const heir = [...group.members].sort((one, other) => other.role - one.role)[0]
  if (heir) heir.role = group.members.some(({ role }) => role === 3) ? heir.role : 3
}

const nextGroup = counter((world) => groups(world).length)

export function createGroup(
  world: World,
  founder: Person,
  own: Pick<Group, 'name' | 'intro' | 'avatar' | 'category_id' | 'labels' | 'is_private' | 'password'>,
) {
  const id = nextGroup(world)
  const group: Group = {
    ...open,
    ...own,
    id,
    notice: '',
    bg_img: '',
    max_num: 200,
    share_code: `QG${1000 + id}`,
    applications: [],
    muted: [],
    banned: [],
    members: [joining(founder.user_code, 3)],
  }
  groups(world).push(group)
  return group
}

/** What a member goes by in a group. */
export const nameIn = (world: World, { user_code, group_nickname }: Pick<Member, 'user_code' | 'group_nickname'>) =>
  group_nickname || personOrGone(world, user_code).nickname

export function memberRecord(world: World, group: Group, member: Member): GroupMember & { id: number } {
  const { id, avatar } = personOrGone(world, member.user_code)
  return {
    id,
    user_id: id,
    user_code: member.user_code,
    nickname: nameIn(world, member),
    avatar,
    role: member.role,
    is_mute: muteOf(world, group, member) ? 1 : 0,
  }
}

/** The group as somebody sees it who may want to join. */
export function baseInfo(world: World, group: Group, viewer: Person | undefined): GroupBaseInfo {
  const { id, name, avatar, intro, labels, max_num, is_private, auth_join_audit, members, applications } = group
  const applied = applications.some(({ user_code, status }) => user_code === viewer?.user_code && status === 0)
  return {
    group_id: id,
    name,
    avatar,
    intro,
    labels,
    num: members.length,
    max_num,
    is_private,
    auth_join_audit,
    join_status: memberOf(group, viewer) ? 1 : applied ? 2 : 0,
    members: members.slice(0, 5).map(({ user_code }) => ({ avatar: personOrGone(world, user_code).avatar })),
  }
}
