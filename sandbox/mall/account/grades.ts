// Grades that buyers rise to by what they do in the mall.
import type { getBrokerageNoticeApi, getMemberInfoApi, MemberGrade } from '@/api/mall/balance'
import { answer, operations } from '../../core/server'
import { slice, type World } from '../../core/world'
import { isMember } from '../../trade/coupons'
import { deny, reachedAt, trade } from '../../trade/records'
import { entriesOf } from '../../trade/wallets'
import { invitedBy } from '../../world/inviters'
import { picture } from '../../world/pictures'
import { goodsPosts, statusOf } from '../community/posts'

/**
 * Worth of one deed of each kind, in growth. The info answer sends this same object, so the
 * numbers a buyer reads are the ones growth() counts with.
 */
const config = {
  member_sign_num: 2,
  member_pay_num: 20,
  member_reply_num: 10,
  member_share_num: 30,
  member_community_num: 5,
}

/**
 * Thresholds must rise from entry to entry and start at 0: levelOf() takes the last one reached,
 * and a growth of 0 still has to find a grade. The index is the level, which interests and told
 * refer to, so a grade put in between shifts both.
 */
const grades = (
  [
    ['普通会员', 0, 'seedling'],
    ['铜牌会员', 40, '3rd-place-medal'],
    ['银牌会员', 120, '2nd-place-medal'],
    ['金牌会员', 300, '1st-place-medal'],
    ['钻石会员', 800, 'gem-stone'],
  ] as const
).map(([brokerage_name, value, sign]): MemberGrade & { brokerage_rule: { value: number } } => ({
  brokerage_name,
  brokerage_icon: picture(`things/${sign}.svg`),
  brokerage_rule: { image: '', value },
}))

/**
 * The last value is the lowest index in grades that has the privilege: 2 opens it from 银牌会员
 * upwards.
 */
const interests = [
  ['专属徽章', '亮在昵称旁', 'sports-medal', 1],
  ['永不降级', '特权一直有效', 'shield', 1],
  ['优先发货', '下单先出库', 'package', 2],
  ['专属客服', '不用排队', 'headphone', 3],
  ['新品试用', '每季一次', 'wrapped-gift', 3],
  ['年度礼盒', '冬天寄到家', 'gem-stone', 4],
] as const

/** What somebody has done since a moment. It counts double while they are a paying member. */
function growth(world: World, person: string, since = 0) {
  // Orders with buys_for set don't count, nor do those that never reached 'finished'.
  const finished = trade(world).orders.flatMap((order) => {
    const at = order.buyer === person && !order.buys_for ? reachedAt(order, 'finished') : undefined
    return at ? [{ at, reviews: order.lines.filter(({ reviewed }) => reviewed) }] : []
  })
  const signIns = entriesOf(world, person, 'points').filter(({ cause }) => cause.startsWith('sign-in '))
  const posted = goodsPosts(world).filter((post) => post.author === person && statusOf(world, post) === 1)
  // A review counts at the moment its order finished, not when it was written. An order with two
  // reviewed lines is worth 20 + 10 + 10 = 40, or 80 if the buyer was a member at that moment.
  const done: [worth: number, moments: number[]][] = [
    [config.member_sign_num, signIns.map(({ at }) => at)],
    [config.member_pay_num, finished.map(({ at }) => at)],
    [config.member_reply_num, finished.flatMap(({ at, reviews }) => reviews.map(() => at))],
    [config.member_share_num, invitedBy(world, person).map(({ registered_at }) => registered_at)],
    [config.member_community_num, posted.map(({ created }) => created)],
  ]
  // The bound is exclusive. Membership is asked for the moment of each deed, so joining later
  // doesn't double what came before.
  const times = (at: number) => (at <= since ? 0 : isMember(world, person, at) ? 2 : 1)
  return done.reduce((all, [worth, moments]) => all + moments.reduce((sum, at) => sum + worth * times(at), 0), 0)
}

function levelOf(world: World, person: string) {
  const reached = growth(world, person)
  // A growth of 130 passes 0, 40 and 120, which gives index 2.
  return grades.findLastIndex(({ brokerage_rule: { value } }) => reached >= value)
}
export const gradeOf = (world: World, person: string) => grades[levelOf(world, person)]!

/** The grade that each person knows of. */
const told = slice(() => new Map<string, number>())

export default operations({
  'GET user/member/info': answer<typeof getMemberInfoApi>(({ world, me }) => {
    const level = levelOf(world, me.user_code)
    // Midnight in the time zone of the running process; today's growth is counted from there.
    const midnight = new Date(world.now()).setHours(0, 0, 0, 0)
    return {
      member: grades[level]!,
      next_level: grades[level + 1],
      config,
      today: growth(world, me.user_code, midnight),
      member_value: growth(world, me.user_code),
      interests: interests.map(([name, info, art, from]) => ({
        name,
        info,
        pic: picture(`things/${art}.svg`),
        status: level >= from ? 1 : 0,
      })),
    }
  }),
  'GET user/brokerage/notice': answer<typeof getBrokerageNoticeApi>(({ world, me }) => {
    const level = levelOf(world, me.user_code)
    // Somebody who asks for the first time has no entry, so the present level becomes the baseline
    // and the answer is a refusal. Storing the level before the check is what sets that baseline,
    // and it also makes a rise show once: from 1 to 2 gives grades[2], the next request is refused
    // again.
    const before = told(world).get(me.user_code) ?? level
    told(world).set(me.user_code, level)
    if (level <= before) throw deny('暂无升级')
    return { level: grades[level]! }
  }),
})
