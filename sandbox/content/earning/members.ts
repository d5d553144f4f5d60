// Membership and the role of experience officer: what they cost, who has them, and buying them.
import type { memberApi, MemberPackage } from '@/api/earning/member'
import { yuan } from '../../core/amounts'
import { answer, operations, paged, refuse } from '../../core/server'
import { chance, pick, shuffled, slice, timeText, type World } from '../../core/world'
import { pay } from '../../trade/wallets'
import { accounts } from '../../world/people'
import { createOrder } from '../earning-orders'
import { extendMembership, officers } from './roles'
import { areaName } from './territories'

/** A package's number is the grade that it brings. */
const packages = [
  { id: 1, title: '月度会员', day: 30, price: 25, cost_price: 30 },
  { id: 2, title: '季度会员', day: 90, price: 58, cost_price: 75 },
  { id: 3, title: '年度会员', day: 365, price: 198, cost_price: 300 },
] as const

/** Who has bought which lately, the newest first. */
const joined = slice((world) =>
  shuffled(
    accounts(world).filter(({ member_level }) => member_level > 0),
    ({ user_code }) => `${user_code} joins`,
  ).map(({ nickname }) => ({ nickname, member_title: pick(packages, `${nickname} membership`).title as string })),
)

/**
 * In yuan. The order charges it and a second payment for the same post gives it back, so both must
 * use this one figure.
 */
const officerPrice = 99
/**
 * For each district, shared between the crowd and the accounts that hold the post.
 */
const places = 30
/** Taken by people from outside the sample world. */
const crowd = (area: string) => Math.floor(chance(`officers of ${area}`) * 26)

/**
 * Refuses a code that has no area name, which is why the callers can use the name without a check
 * of their own. With a crowd of 20 and 3 holders, 7 of the 30 places are left.
 */
function postsIn(world: World, code: unknown) {
  const area = String(code)
  if (!areaName(area)) throw refuse(500, '该区域暂未开放')
  const held = officers(world).get(area) ?? new Set<string>()
  // Holders are added when an order is paid, not when it is made, so the sum may run past the
  // places. The floor keeps the stock from showing as negative.
  return { area, held, left: Math.max(0, places - crowd(area) - held.size) }
}

export default operations({
  'GET member/package': answer<typeof memberApi.memberPackageApi>(() =>
    packages.map((one): MemberPackage => ({ ...one, price: yuan(one.price), cost_price: yuan(one.cost_price) })),
  ),
  'GET member/paidOrderList': answer<typeof memberApi.memberListApi>(({ world, data }) => paged(joined(world), data)),
  'POST member/redPacketPool': answer<typeof memberApi.redEnvelopeRewardPoolApi>(() => ({ ticket: 12_860 })),
  'POST member/createOrder': answer<typeof memberApi.memberCreateOrderApi>((call) => {
    const { world, me, data } = call
    // The id may come as text or as a number. Anything else matches no package and is refused
    // below.
    const bought = packages.find(({ id }) => id === Number(data.id))
    if (!bought) throw refuse(500, '会员套餐不存在')
    const { id, title, day, price } = bought
    // The times stay empty until payment, because only then is it known when the new period
    // starts. They are filled into this same object.
    const receipt = { title, start_time: '', expire_time: '' }
    return createOrder(call, {
      title,
      amount: price,
      subject: `member ${id}`,
      receipt,
      onPaid() {
        // With 10 days still to run, the quarterly package starts 10 days from now and ends in
        // 100. Without a membership it starts at the moment of payment.
        const { start, end } = extendMembership(world, me, id, day)
        Object.assign(receipt, { start_time: timeText(start), expire_time: timeText(end) })
        // At the front, as the list is kept with the newest first.
        joined(world).unshift({ nickname: me.nickname, member_title: title })
      },
    })
  }),

  'GET experience/detail': answer<typeof memberApi.experienceDetailApi>(({ world, me, data }) => {
    const { area, held, left } = postsIn(world, data.area_code)
    const is_open = held.has(me.user_code)
    return {
      area_code: area,
      area_name: areaName(area)!,
      stock_num: left,
      price: yuan(officerPrice),
      cost_price: yuan(199),
      is_open,
    }
  }),
  'POST experience/createOrder': answer<typeof memberApi.experienceCreateOrderApi>((call) => {
    const { world, me, data } = call
    const { area, held, left } = postsIn(world, data.area_code)
    if (held.has(me.user_code)) throw refuse(500, '你已经是该区域的体验官')
    // Checked when the order is made. Payment doesn't look at the places again.
    if (!left) throw refuse(500, '该区域的体验官名额已满')
    return createOrder(call, {
      title: `${areaName(area)}体验官`,
      amount: officerPrice,
      subject: `experience ${area}`,
      onPaid(order) {
        // Read again instead of using held, which dates from the making of the order: the holders
        // may have changed before the payment.
        const now = officers(world).get(area) ?? new Set()
        // A new set, so that now still shows who held the post before this payment. Adding to the
        // old one would make the check below true for every buyer, and each would get the money
        // back.
        officers(world).set(area, new Set([...now, me.user_code]))
        // Paid for on two phones.
        if (now.has(me.user_code)) {
          // The whole price goes back. The order's number in the cause tells this entry from that
          // of another order.
          pay(world, me.user_code, 'yuan', officerPrice, {
            cause: `earning order ${order}`,
            title: '重复开通体验官退回',
          })
        }
      },
    })
  }),
})
