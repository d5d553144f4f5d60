// Users who have joined hands: how an alliance comes about, and who belongs to it.
import type {
  applyForUnionApi,
  getMyUnionApi,
  getUnionAppliesApi,
  getUnionMembersApi,
  getUnionsApi,
  joinUnionApi,
  UnionApplyRecord,
} from '@/api/mall/alliances'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { chance, day, slice, timeText, type World } from '../../core/world'
import { betweenSeconds } from '../../trade/periods'
import { byId, deny, newId } from '../../trade/records'
import { buyer, codeOf, passersBy } from '../../world/people'
import { userOf } from '../users'

interface Alliance {
  id: number
  name: string
  founder: string
  at: number
  members: { person: string; at: number }[]
}
interface Application {
  id: number
  name: string
  applicant: string
  at: number
  status: UnionApplyRecord['status']
  fail_msg: string
}

const founded: [name: string, founder: string, daysAgo: number][] = [
  ['景田街坊', '许嘉禾', 120],
  ['梧桐山脚小店', '阿森', 96],
  ['八卦岭夜宵', '阿强', 88],
  ['深圳手艺人', '老周皮具', 75],
  ['华强北修理工', '吴工', 61],
  ['早餐五点', '半糖小姐', 52],
  ['海上世界生活家', '沈知夏', 40],
  ['福田书友', '阿青', 33],
  ['香蜜湖花草', '朵朵', 21],
  ['深圳湾骑行', '骑行老梁', 12],
]

const alliances = slice((world): Alliance[] => {
  const founders = founded.map(([, name]) => codeOf(name))
  const free = passersBy(world).filter(({ user_code }) => !founders.includes(user_code))
  return founded.map(([name, founder, daysAgo], at) => {
    const joined = free
      .filter(({ user_code }) => Math.floor(chance(`${user_code} joins`) ** 3 * founded.length) === at)
      .map(({ user_code }) => user_code)
    const start = world.now() - daysAgo * day
    const members = [...(at ? [] : [buyer.user_code]), ...joined]
    return {
      id: at + 1,
      name,
      founder: codeOf(founder),
      at: start,
      members: members
        .map((person, n) => ({
          person,
          at: world.now() - daysAgo * day * (1 - (n + chance(`${person} joined`)) / members.length),
        }))
        .reverse(),
    }
  })
})

/** The newest first. */
const applications = slice((world): Application[] => [
  {
    id: 90,
    name: '梧桐山徒步',
    applicant: codeOf('阿南'),
    at: world.now() - 9 * day,
    status: 2,
    fail_msg: '请补充说明申请理由',
  },
  ...alliances(world)
    .map(({ id, name, founder, at }): Application => ({
      id: id + 50,
      name,
      applicant: founder,
      at: at - day,
      status: 1,
      fail_msg: '',
    }))
    .reverse(),
])

const joinedBy = (world: World, person: string) =>
  alliances(world).find(({ members }) => members.some((member) => member.person === person))
const foundedBy = (world: World, person: string) => alliances(world).find(({ founder }) => founder === person)
export const isAllied = (world: World, person: string) => Boolean(foundedBy(world, person) ?? joinedBy(world, person))

const toAlliance = (world: World, { id, name, founder, at, members }: Alliance) => ({
  union_id: id,
  union_name: name,
  user: userOf(world, founder),
  create_time: timeText(at),
  member_num: members.length,
})

/** Reviewers are quick here. "Other" reasons have to be told. */
const reviewTime = 20_000

function apply({ world, me, data }: Call) {
  const { union_name = '', name, phone, apply_reason_info = '', apply_reason_other = '' } = data
  const wanted = String(union_name).trim()
  if (!wanted || !name || !/^1[3-9]\d{9}$/.test(phone)) throw deny('请填写完整的申请资料')
  if (foundedBy(world, me.user_code)) throw deny('您已有自己的联盟')
  const all = applications(world)
  if (alliances(world).some((one) => one.name === wanted)) throw deny('联盟名称已被使用')

  const isReasoned =
    apply_reason_other.trim() || apply_reason_info.split(',').some((reason: string) => reason && reason !== '其他')
  // Until the reviewers have looked at it, an application can be written anew.
  const pending = all.findIndex(({ applicant, status }) => applicant === me.user_code && status === 0)
  if (pending >= 0) all.splice(pending, 1)
  const application: Application = {
    id: newId(world),
    name: wanted,
    applicant: me.user_code,
    at: world.now(),
    status: 0,
    fail_msg: '',
  }
  all.unshift(application)
  world.plan(world.now() + reviewTime, () => {
    if (!all.includes(application)) return
    Object.assign(application, isReasoned ? { status: 1 } : { status: 2, fail_msg: '请补充说明申请理由' })
    if (isReasoned)
      alliances(world).unshift({ id: newId(world), name: wanted, founder: me.user_code, at: world.now(), members: [] })
  })
}

function join({ world, me, params }: Call) {
  const alliance = byId(alliances(world), params.id, '联盟不存在')
  if (alliance.founder === me.user_code) throw deny('这是您自己的联盟')
  const joined = joinedBy(world, me.user_code)
  if (joined) throw deny(`您已加入“${joined.name}”联盟`)
  alliance.members.unshift({ person: me.user_code, at: world.now() })
  return alliance
}

/** For those who belong to it. */
function membersOf({ world, me, params }: Call) {
  const alliance = alliances(world).find(({ id }) => id === Number(params.id))
  if (!alliance || ![foundedBy(world, me.user_code), joinedBy(world, me.user_code)].includes(alliance))
    throw deny('您不是该联盟的成员')
  return alliance.members
}

export default operations({
  'GET union/my_union': answer<typeof getMyUnionApi>(({ world, me }) => {
    const own = foundedBy(world, me.user_code)
    const joined = joinedBy(world, me.user_code)
    return {
      union: own && toAlliance(world, own),
      join_union: joined && { userUnion: toAlliance(world, joined), create_time: timeText(joined.at) },
    }
  }),
  'GET union/list': answer<typeof getUnionsApi>(({ world, data }) =>
    mallPaged(
      alliances(world).filter(({ name }) => name.includes(data.keyword ?? '')),
      data,
      (one) => toAlliance(world, one),
    ),
  ),
  'POST union/join/:id': answer<typeof joinUnionApi>((call) => saying(`已加入“${join(call).name}”联盟`)),
  'GET union/user_list/:id': answer<typeof getUnionMembersApi>((call) => {
    const { world, data } = call
    const rows = membersOf(call)
      .filter(betweenSeconds(data))
      .map(({ person, at }) => ({ create_time: timeText(at), user: userOf(world, person) }))
    return mallPaged(
      rows.filter(({ user }) => user.nickname.includes(data.keyword ?? '')),
      data,
    )
  }),
  'POST union/apply': answer<typeof applyForUnionApi>((call) => {
    apply(call)
    return saying('提交成功，请等待审核')
  }),
  'GET union/apply/list': answer<typeof getUnionAppliesApi>(({ world, me, data }) =>
    mallPaged(
      applications(world).filter(({ applicant }) => applicant === me.user_code),
      data,
      ({ id, name, at, status, fail_msg }) => ({
        union_apply_id: id,
        union_name: name,
        create_time: timeText(at),
        status,
        fail_msg,
      }),
    ),
  ),
})
