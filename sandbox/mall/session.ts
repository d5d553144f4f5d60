// The mall's own session, made from the content server's hand-over token, and what the mall knows of its user.
import type { MallUserInfo } from '@/api/mall/shared'
import type { autoLoginApi, getMallUserApi, getUserProfileApi, middleLoginApi } from '@/api/mall/user'
import { hasSignedIn } from '../content/earning/sign-in'
import { realNames } from '../content/real-names'
import { amountOf, sum, yuan } from '../core/amounts'
import { answer, operations } from '../core/server'
import { createToken, readToken } from '../core/tokens'
import type { World } from '../core/world'
import { isMember, isUsable } from '../trade/coupons'
import { favourites, visits } from '../trade/favourites'
import { boughtBy, deny, trade, type Money } from '../trade/records'
import { serves } from '../trade/rights'
import { sedimentSums } from '../trade/sediments'
import { balanceOf, entriesOf } from '../trade/wallets'
import { inviters } from '../world/inviters'
import { merchant, operator, personBy, type Person } from '../world/people'
import { allowanceOf } from '../trade/withdrawals'
import { isAllied } from './account/alliances'
import { contributionOf } from './account/contribution'
import { gradeOf } from './account/grades'
import { spreads } from './config'
import { hasPayPassword } from './pay-passwords'
import { unreadBy } from './service/talks'

/**
 * Works out what the mall tells of a person, afresh from the trade records on every call, and
 * hands it out with a token at login. A login reads the content server's 'middle' token, finds the
 * person by its `sub`, and ends in `mallSession`, which makes a 'mall' token and adds the record
 * from `mallUser`. The two user requests build on the same record, and the profile adds its own
 * sums to it. Nothing worked out here is kept, so a change to the ledger or the coupons shows with
 * the next request.
 */
export function mallUser(world: World, person: Person): MallUserInfo {
  const { user_code } = person
  // Undefined until a proof exists, which then gives an empty name and number and an
  // `authentication_status` of 0.
  const proof = realNames(world).get(user_code)
  const { stores, ledger, coupons } = trade(world)
  const has = (money: Money) => balanceOf(world, user_code, money)
  // Both yuan totals below come from these entries, told apart by title and sign, so a renamed
  // ledger title would silently drop out of its total.
  const moved = ledger.filter(({ account, money }) => account === user_code && money === 'yuan')
  const isSvip = isMember(world, user_code)
  // Counts the member discount only for the part of a line that is still `open`: a discount of 6
  // on 3 pieces with 2 of them open adds 4. The shares aren't rounded here, only summed and then
  // formatted.
  const saved = boughtBy(world, [user_code]).flatMap(({ lines }) =>
    lines.map(({ off, open, number }) => (off.member * open) / number),
  )
  // `total_consume` takes every negative entry together with the refunds and turns the sign round,
  // so -100 and a refund of 30 come to 70. The contribution is spread last, so a field of the same
  // name there would win over one above it.
  return {
    uid: person.mall_uid,
    user_code,
    nickname: person.nickname,
    avatar: person.avatar,
    phone: person.mobile,
    real_name: proof?.name ?? '',
    authentication_status: proof ? 1 : 0,
    auth_id_number: proof?.identity_card ?? '',
    is_merchant: stores.some(({ owner }) => owner === user_code),
    service: stores.some((store) => serves(store, user_code)),
    topService: user_code === operator.user_code,
    is_promoter: 1,
    extension_status: 1,
    is_union: isAllied(world, user_code),
    is_svip: isSvip ? 1 : 0,
    svip_save_money: yuan(sum(saved)),
    member_icon: gradeOf(world, user_code).brokerage_icon,
    sign_status: hasSignedIn(world, person),
    is_allow_exchange: 1,
    is_lp_user: user_code === merchant.user_code,
    is_auth_view_incub_stats: user_code === operator.user_code ? 1 : 0,
    now_money: yuan(has('yuan')),
    total_recharge: yuan(amountOf(moved.filter(({ title }) => title === '余额充值'))),
    total_consume: yuan(-amountOf(moved.filter(({ amount, title }) => amount < 0 || title === '商品退款'))),
    integral: has('points'),
    super_integral: has('exchange points'),
    boss_price: yuan(has('rice grains')),
    green_integral: 0,
    discount_amount: yuan(allowanceOf(world, user_code)),
    total_coupon: coupons.filter((coupon) => coupon.holder === user_code && isUsable(world, coupon)).length,
    total_collect_store: favourites(world).filter((one) => one.person === user_code && one.kind === 'store').length,
    total_visit_product: visits(world).filter((one) => one.person === user_code).length,
    total_unread: unreadBy(world, person),
    ...contributionOf(world, user_code),
  }
}

/** By the mall's number: who has brought them to the mall, or else to the app. */
const inviterOf = (world: World, { user_code }: Person) =>
  spreads(world).get(user_code) ?? personBy(world, 'user_code', inviters(world).get(user_code))?.mall_uid ?? 0

/** What every login ends with. */
export const mallSession = (world: World, person: Person) => ({
  ...createToken(world, person.user_code, 'mall'),
  user: mallUser(world, person),
})

export default operations({
  'POST auth/middle/login': answer<typeof middleLoginApi>(({ world, data }) => {
    // `readToken` gives undefined for a token it doesn't accept. The `&&` below then skips the
    // search, so a bad token and an unknown person end in the same denial.
    const middle = readToken(world, data.middle_token, 'middle')
    const person = middle && personBy(world, 'user_code', middle.sub)
    if (!person) throw deny('登录信息已失效')
    return mallSession(world, person)
  }),
  /** Without a token nothing is wrong: a guest asks. */
  'POST auth/middle/refresh': ({ world, data }) => ({
    is_correct: !data.middle_token || readToken(world, data.middle_token, 'middle') !== undefined,
  }),
  'POST auth/auto_login': answer<typeof autoLoginApi>(({ world, data }) => {
    // This only checks the token, which arrives as `auth_token` here, and sends nothing back; no
    // session is made.
    if (!readToken(world, data.auth_token, 'middle')) throw deny('登录信息已失效')
  }),
  'GET user': answer<typeof getMallUserApi>(({ world, me }) => mallUser(world, me)),
  'GET user/profile': answer<typeof getUserProfileApi>(({ world, me }) => {
    // One answer serves both password fields of the profile.
    const has = hasPayPassword(world, me)
    const sediment = sedimentSums(world, me.user_code)
    // Credit entries carry a sign: gains are positive and spending is negative. Entries of 50, -20
    // and 30 give a `total_expend_limit` of 80 and an `expend_limit` of 20.
    const credit = entriesOf(world, me.user_code, 'credit').map(({ amount }) => amount)
    // The common record is spread first, so the profile's own fields would win if a name came up
    // twice.
    return {
      ...mallUser(world, me),
      spread_uid: inviterOf(world, me),
      v_level: me.member_level,
      is_pwd: has,
      is_pay_pwd: has,
      sediment_price: yuan(sediment.price),
      sediment_expend_limit: yuan(sediment.credit),
      total_expend_limit: yuan(sum(credit.filter((amount) => amount > 0))),
      expend_limit: yuan(-sum(credit.filter((amount) => amount < 0))),
    }
  }),
})
