// The programme for experts of video accounts: buying in other people's shop windows, medals, mentors and what they earn.
import type { expertApi } from '@/api/earning/expert'
import type { MedalKey } from '@/api/content/user'
import { cents, yuan } from '../../core/amounts'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { between, day, slice, timeText, type World } from '../../core/world'
import { when } from '../../trade/hooks'
import { entriesOf, pay } from '../../trade/wallets'
import {
  accounts,
  buyer,
  codeOf,
  merchant,
  personBy,
  personOrGone,
  secondMerchant,
  type Person,
} from '../../world/people'
import { codePicture } from '../../world/pictures'
import { sampleShops } from '../../world/shops'
import { turnOf, turns } from './wheel'

/**
 * Limits the programme to the first 20 sample shops.
 */
const total = 20
/** Tasks that an expert has done. */
const needed = 5
/**
 * `num` is the count of submitted orders that each medal wants. Claiming uses none of them up, so
 * 8 orders are enough for the first three medals.
 */
const medals: { classify: MedalKey; num: number }[] = [
  { classify: 'sign_in', num: 2 },
  { classify: 'expert_teacher', num: 5 },
  { classify: 'assistant_colonel', num: 8 },
  { classify: 'colonel', num: 12 },
  { classify: 'big_colonel', num: 16 },
]

interface Expert {
  /** Order numbers by shop. Nobody can use one twice. */
  orders: Map<number, string>
  /**
   * Having enough orders doesn't set it; `expert/becomeExpert` has to be called. Teams, rankings
   * and dividends go by this flag, not by the count.
   */
  isExpert: boolean
  claimed: Set<MedalKey>
  window: { video_id: string; showcase_url: string }
}

/**
 * Counts the first `done` sample shops as visited, so these drop out of the tasks.
 */
const begin = (done = 0, isExpert = false): Expert => ({
  orders: new Map(sampleShops.slice(0, done).map(({ mer_id }) => [mer_id, ''])),
  isExpert,
  claimed: new Set(),
  window: { video_id: '', showcase_url: '' },
})
/**
 * Later entries replace earlier ones with the same key, so the three named people go last. An
 * account at `member_level` 2 starts with up to 6 shops done and as an expert, one at level 1 with
 * up to 3 and not as one.
 */
const experts = slice(
  (world) =>
    new Map<string, Expert>([
      ...accounts(world).map(
        ({ user_code, member_level }) => [user_code, begin(member_level * 3, member_level > 1)] as const,
      ),
      [buyer.user_code, begin(4)],
      [merchant.user_code, begin(9, true)],
      [secondMerchant.user_code, begin(total, true)],
    ]),
)

/**
 * Whoever is asked for the first time gets an empty record that is kept. The record is the stored
 * object itself, so changes that the operations make to it last.
 */
function expertOf(world: World, user_code: string) {
  const all = experts(world)
  if (!all.has(user_code)) all.set(user_code, begin())
  return all.get(user_code)!
}
export const isExpert = (world: World, user_code: string) => expertOf(world, user_code).isExpert

/**
 * Written with names for reading; `mentors` turns them into codes and around, from member to
 * mentor. Each person can thus have one mentor only.
 */
const teams: Record<string, string[]> = {
  许嘉禾: ['苏小满', '程屿'],
  阿南: ['半糖小姐', '沈知夏', '豆豆妈'],
  苏小满: ['李响'],
}
/** Who has brought each expert to the programme, both by `user_code`. */
const mentors = slice(
  () => new Map(Object.entries(teams).flatMap(([mentor, team]) => team.map((one) => [codeOf(one), codeOf(mentor)]))),
)

const userOf = ({ id, avatar, nickname }: Pick<Person, 'id' | 'avatar' | 'nickname'>) => ({ id, avatar, nickname })
/**
 * People who are bound to a mentor but aren't experts yet don't count. This bears on the level
 * too: 9 orders and a team of 2 make 9 + 10 * 2 = 29.
 */
const teamOf = (world: World, { user_code }: Person) =>
  accounts(world).filter(
    (person) => mentors(world).get(person.user_code) === user_code && isExpert(world, person.user_code),
  )
/** Grows with the tasks done and with every expert of the team. */
const levelOf = (world: World, person: Person) =>
  expertOf(world, person.user_code).orders.size + 10 * teamOf(world, person).length

/** The windows that are still to be visited; each wants one purchase. */
function tasksOf({ world, me, http }: Call) {
  const { orders } = expertOf(world, me.user_code)
  // Cut to `total` before the finished ones are taken out; the other way round, a further shop
  // would move up for each one finished.
  return sampleShops
    .slice(0, total)
    .filter(({ mer_id }) => !orders.has(mer_id))
    .map(({ mer_id, name }) => ({
      id: mer_id,
      name,
      image: new URL(codePicture(`weixin://shop/${mer_id}`), http.req.url).href,
    }))
}

/** What mentors get by each expert of their team, and as its leaders. */
const dividends = {
  1: { money: 'rice grains', title: '达人导师分红' },
  2: { money: 'exchange coupons', title: '达人团长分红' },
} as const

/** On the first of every month. */
function payDividends(world: World) {
  const month = timeText(world.now()).slice(0, 7)
  for (const mentor of accounts(world).filter(({ user_code }) => isExpert(world, user_code))) {
    const team = teamOf(world, mentor)
    // `dividendsOf` finds these entries by the word "dividend" and reads the person from the
    // second word of the cause, so the order of its parts must stay.
    const give = (kind: keyof typeof dividends, { user_code }: Person) => {
      const { money, title } = dividends[kind]
      const cause = `dividend ${user_code} ${month}`
      pay(world, mentor.user_code, money, cents(between(5, 60, `${mentor.user_code} ${kind} ${cause}`)), {
        cause,
        title,
      })
    }
    // One payment in rice grains for each expert of the team, then a single one in exchange
    // coupons for leading it. A team of 2 brings three entries, an empty one none.
    for (const expert of team) give(1, expert)
    if (team.length) give(2, mentor)
  }
  const today = new Date(world.now())
  // Nine in the morning, local time, on the first of the next month. In December the month becomes
  // 12, which `Date` turns into January of the following year.
  const next = new Date(today.getFullYear(), today.getMonth() + 1, 1, 9)
  world.plan(next.getTime(), () => payDividends(world))
}

// Only the first run is planned here, 240 days back; after that every run plans the next.
when('opened', (world) => world.plan(world.now() - 240 * day, () => payDividends(world)))

/**
 * Any `type` other than 2 shows the dividends by expert. The two kinds are told apart by the money
 * they are paid in.
 */
const dividendsOf = ({ world, me, data }: Call) =>
  entriesOf(world, me.user_code, dividends[Number(data.type) === 2 ? 2 : 1].money)
    .filter(({ cause }) => cause.startsWith('dividend '))
    .toReversed()
    .map(({ cause, amount, at }) => ({
      user: userOf(personOrGone(world, cause.split(' ')[1])),
      num: yuan(amount),
      created_at: timeText(at),
    }))

export default operations({
  'GET expert/task': answer<typeof expertApi.expertTaskListApi>(tasksOf),
  'GET expert/new_task': answer<typeof expertApi.expertTaskList2Api>((call) => {
    // The first open task stands alone and at most two more follow, so no more than three are
    // offered at a time. With nothing left, both lists are empty.
    const [latest, ...others] = tasksOf(call)
    return {
      latest_list: latest ? [latest] : [],
      list: paged(others.slice(0, 2), call.data),
      finish_num: expertOf(call.world, call.me.user_code).orders.size,
      total_num: total,
      expert_num: needed,
      year_day: 365,
    }
  }),
  'POST expert/SubmitOrder': answer<typeof expertApi.expertSubmitOrderApi>((call) => {
    const { world, me, data } = call
    const order = String(data.order_id).trim()
    // Checked against the open tasks, which also refuses a second order for a shop that is already
    // done.
    if (!tasksOf(call).some(({ id }) => String(id) === String(data.id))) throw refuse(500, '任务不存在或已完成')
    if (!/^[a-z\d]{10,32}$/i.test(order)) throw refuse(500, '订单编号不正确，请核对后重新提交')
    // Looks through the orders of all experts, so a number that somebody else has submitted is
    // refused as well.
    if ([...experts(world).values()].some(({ orders }) => [...orders.values()].includes(order)))
      throw refuse(500, '该订单编号已提交过')
    // The key must be a number like `mer_id`: a `Map` tells 12 from "12", and with text the task
    // would stay open.
    expertOf(world, me.user_code).orders.set(Number(data.id), order)
  }),
  'POST expert/becomeExpert': answer<typeof expertApi.expertBecomeExpertApi>(({ world, me }) => {
    const expert = expertOf(world, me.user_code)
    // The buyer starts with 4 shops done, so one more order brings them to the 5 that are needed.
    if (expert.orders.size < needed) throw refuse(500, '请先完成达人任务')
    expert.isExpert = true
  }),

  'GET expert/medalList': answer<typeof expertApi.getMedalListApi>(({ world, me }) => {
    // `status` is 1 once claimed, 0 when it can be claimed and -1 with too few orders. With 6
    // orders, medals that want 2 and 5 show 0 and the rest -1. `is_lucky_draw` turns 1 when a
    // claimed medal's turn is no longer among `turns`.
    const { orders, claimed } = expertOf(world, me.user_code)
    return {
      list: medals.map(({ classify, num }) => ({
        classify,
        num,
        status: claimed.has(classify) ? 1 : orders.size < num ? -1 : 0,
        is_lucky_draw: claimed.has(classify) && !turns(world).has(turnOf(me.user_code, classify)) ? 1 : 0,
      })),
    }
  }),
  'POST expert/grantMedal': answer<typeof expertApi.grantMedalApi>(({ world, me, data }) => {
    const { orders, claimed } = expertOf(world, me.user_code)
    const medal = medals.find(({ classify }) => classify === data.classify)
    if (!medal || orders.size < medal.num) throw refuse(500, '请先完成任务')
    // Keeps a medal from being granted twice, and with it the turn at the wheel that is added
    // below.
    if (claimed.has(medal.classify)) throw refuse(500, '该勋章已领取')
    claimed.add(medal.classify)
    turns(world).add(turnOf(me.user_code, medal.classify))
  }),

  'GET wechat/shop/detail': answer<typeof expertApi.getUserWechatShopApi>(
    ({ world, me }) => expertOf(world, me.user_code).window,
  ),
  'POST wechat/shop/add': answer<typeof expertApi.wechatShopAddApi>(({ world, me, data }) => {
    const { video_id, showcase_url } = data
    if (!video_id || !showcase_url) throw refuse(500, '请填写完整的橱窗信息')
    // The window is replaced as a whole, which is why both parts are required.
    expertOf(world, me.user_code).window = { video_id, showcase_url }
    return { is_success: true }
  }),

  'GET expert/expert_info': answer<typeof expertApi.getUserExpertMentorInfoApi>(({ world, me }) => ({
    avatar: me.avatar,
    nickname: me.nickname,
    expert_level: levelOf(world, me),
    expert_identity: teamOf(world, me).length >= 3 ? '达人导师' : isExpert(world, me.user_code) ? '达人' : '',
  })),
  'GET expert/team': answer<typeof expertApi.getMyExpertTeamListApi>(({ world, me, data }) =>
    paged(teamOf(world, me), { ...data, pageSize: 9999 }, (person) => ({
      sub_user: userOf(person),
      created_at: timeText(person.registered_at + 20 * day),
    })),
  ),
  'POST user/bindExpertUserCode': answer<typeof expertApi.bindExpertUserCodeApi>(({ world, me, data }) => {
    // Unknown codes and one's own are refused. The mentor needn't be an expert.
    const mentor = personBy(world, 'user_code', data.parent_expert_user_code)
    if (!mentor || mentor === me) throw refuse(500, '分销码不正确')
    // The first mentor stays: a later code is accepted without an error but changes nothing.
    if (!mentors(world).has(me.user_code)) mentors(world).set(me.user_code, mentor.user_code)
  }),
  'GET expert/ranking': answer<typeof expertApi.getMyExpertMentorRankingListApi>(({ world, data }) =>
    paged(
      accounts(world)
        .filter(({ user_code }) => isExpert(world, user_code))
        .map((person) => ({
          user: userOf(person),
          level: levelOf(world, person),
          sub_count: teamOf(world, person).length,
        }))
        .sort((one, other) => other.level - one.level),
      data,
    ),
  ),
  'GET expert/getExpertShareProfitList': answer<typeof expertApi.getExpertShareProfitListApi>((call) =>
    paged(dividendsOf(call), call.data),
  ),
})
