// Grades that buyers rise to by what they do in the mall.
import type { getBrokerageNoticeApi, getMemberInfoApi, MemberGrade } from '@/api/mall/balance'
import { answer, operations } from '../../core/server'
import { slice, type World } from '../../core/world'
import { deny, reachedAt, trade } from '../../trade/records'
import { entriesOf } from '../../trade/wallets'
import { picture } from '../../world/pictures'
import { goodsPosts, statusOf } from '../community/posts'

const config = {
  member_sign_num: 2,
  member_pay_num: 20,
  member_reply_num: 10,
  member_share_num: 30,
  member_community_num: 5,
}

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

const interests = [
  ['专属优惠券', '每月一张', 'admission-tickets', 1],
  ['生日礼', '当月双倍积分', 'birthday-cake', 1],
  ['优先发货', '下单先出库', 'package', 2],
  ['专属客服', '不用排队', 'headphone', 3],
  ['新品试用', '每季一次', 'wrapped-gift', 3],
  ['年度礼盒', '冬天寄到家', 'gem-stone', 4],
] as const

/** Growth by sign-ins, by finished purchases, by reviews and by posts about goods, since a moment. */
function growth(world: World, person: string, since = 0) {
  const orders = trade(world).orders.filter(({ buyer, buys_for }) => buyer === person && !buys_for)
  const finished = orders.filter((order) => (reachedAt(order, 'finished') ?? 0) > since)
  const reviewed = finished.flatMap(({ lines }) => lines).filter((line) => line.reviewed)
  const posted = goodsPosts(world).filter(
    (post) => post.author === person && post.created > since && statusOf(world, post) === 1,
  )
  const signedIn = entriesOf(world, person, 'points').filter(
    ({ cause, at }) => cause.startsWith('sign-in ') && at > since,
  )
  return (
    signedIn.length * config.member_sign_num +
    finished.length * config.member_pay_num +
    reviewed.length * config.member_reply_num +
    posted.length * config.member_community_num
  )
}

const levelOf = (world: World, person: string) =>
  grades.findLastIndex(({ brokerage_rule: { value } }) => growth(world, person) >= value)
export const gradeOf = (world: World, person: string) => grades[levelOf(world, person)]!

/** The grade that each person knows of. */
const told = slice(() => new Map<string, number>())

export default operations({
  'GET user/member/info': answer<typeof getMemberInfoApi>(({ world, me }) => {
    const level = levelOf(world, me.user_code)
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
    const before = told(world).get(me.user_code) ?? level
    told(world).set(me.user_code, level)
    if (level <= before) throw deny('暂无升级')
    return { level: grades[level]! }
  }),
})
