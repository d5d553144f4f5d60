// Operators change balances and take back proofs of names.
import type { adjustBalanceApi, cancelRealNameApi, findUsersApi } from '@/api/mall/operating'
import { realNames } from '../../content/real-names'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { deny, newId } from '../../trade/records'
import { operate } from '../../trade/rights'
import { balanceOf, pay } from '../../trade/wallets'
import { accounts, personBy } from '../../world/people'
import { forgetName } from '../name-proofs'

/**
 * Throws for an unknown uid, so callers can use the person without a check of their own.
 */
function named({ world, data }: Call) {
  const person = personBy(world, 'mall_uid', data.uid)
  if (!person) throw deny('用户不存在')
  return person
}

export default operations({
  'GET user/operation/ulist': answer<typeof findUsersApi>((call) => {
    // Stands before the request is read, so that if it throws, nothing has been looked up. The
    // other two operations begin the same way.
    operate(call)
    const { world, data } = call
    // An empty word is part of every nickname, so a search without a keyword lists all accounts.
    // Nickname and mobile match in part, the uid in full: 12 finds uid 12, not 120.
    const word = String(data.keyword ?? '').trim()
    return mallPaged(
      accounts(world).filter(
        ({ nickname, mall_uid, mobile }) =>
          nickname.includes(word) || String(mall_uid) === word || mobile.includes(word),
      ),
      data,
      ({ user_code, mall_uid: uid, avatar, nickname, mobile: account }) => ({
        uid,
        avatar,
        nickname,
        account,
        mobile: account,
        now_money: yuan(balanceOf(world, user_code, 'yuan')),
        authentication_status: realNames(world).has(user_code) ? 1 : 0,
        real_name: realNames(world).get(user_code)?.name ?? '',
      }),
    )
  }),
  'POST user/operation/now_money_adjust': answer<typeof adjustBalanceApi>((call) => {
    operate(call)
    const { world, data, me } = call
    const amount = Number(data.amount)
    // The pattern is tested on the sent text, because Number() would also take '1e3' or '-5'. It
    // allows two decimals at most: '0.05' passes, '12.345' doesn't. Zero fits the pattern and is
    // refused by the second test; 20,000 itself is still allowed.
    if (!/^\d+(\.\d{0,2})?$/.test(data.amount) || !(amount > 0) || amount > 20_000) throw deny('金额不正确')
    // A type other than 1 takes money away.
    const gives = Number(data.type) === 1
    // The fresh id gives each adjustment a cause of its own, even when the same amount is given
    // twice.
    pay(world, named(call).user_code, 'yuan', gives ? amount : -amount, {
      cause: `adjustment ${newId(world)}`,
      title: gives ? '平台增加余额' : '平台扣减余额',
      note: `运营人员 ${me.mall_uid}`,
    })
  }),
  'POST user/operation/cancel_real_name': answer<typeof cancelRealNameApi>((call) => {
    operate(call)
    const { user_code } = named(call)
    // Without a proof there is nothing to take back, and the operator is told so before
    // forgetName() runs.
    if (!realNames(call.world).has(user_code)) throw deny('该用户未实名')
    forgetName(call.world, user_code)
  }),
})
