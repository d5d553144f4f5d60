// Changing between the accounts that have been used on a phone.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, paged, refuse, type Call } from '../core/server'
import { personBy } from '../world/people'
import { removeSaved, renamePhone, saveAccount, savedAccounts } from '../world/phones'
import { authenticate, session } from './login'

const phoneOf = ({ me, data }: Call) => String(data.pm_client_id || me.user_code)

/** One of the accounts on a phone of the caller. */
function chosen({ world, me, data }: Call) {
  const phones = savedAccounts(world)
    .filter(({ user_code }) => user_code === me.user_code)
    .map(({ phone }) => phone)
  const account = savedAccounts(world).find(({ id, phone }) => id === Number(data.id) && phones.includes(phone))
  if (!account) throw refuse(500, '该账号已不在列表中')
  return account
}

export default operations({
  'POST user/setPushClientId': answer<typeof userCenterApi.setPushClientIdApi>((call) => {
    renamePhone(call.world, call.me.user_code, phoneOf(call))
    saveAccount(call.world, phoneOf(call), call.me)
  }),
  'GET user/account/list': answer<typeof userCenterApi.accountListApi>((call) => {
    const { world, me, data } = call
    saveAccount(world, phoneOf(call), me)
    return paged(
      savedAccounts(world).filter(({ phone }) => phone === phoneOf(call)),
      data,
      ({ id, user_code }) => {
        const { avatar, mobile, mall_uid } = personBy(world, 'user_code', user_code)!
        return {
          id,
          avatar,
          mobile: mobile.replace(/(\d{3})\d{4}/, '$1****'),
          real_mobile: mobile,
          mall_uid,
          is_login_user: user_code === me.user_code,
        }
      },
    )
  }),
  'POST user/account/add': answer<typeof userCenterApi.accountAddApi>((call) => {
    saveAccount(call.world, phoneOf(call), authenticate(call))
  }),
  'POST user/account/switch': answer<typeof userCenterApi.accountSwitchApi>((call) => {
    const account = chosen(call)
    const person = personBy(call.world, 'user_code', account.user_code)
    if (!person || !account.open) throw refuse(407, '登录已过期，请重新登录')
    // A phone without a name of its own goes by its new user's from now on.
    if (account.phone === call.me.user_code) renamePhone(call.world, account.phone, person.user_code)
    return session(call.world, person)
  }),
  'DELETE user/account/delete': answer<typeof userCenterApi.accountDeleteApi>((call) => {
    const account = chosen(call)
    removeSaved(call.world, ({ id }) => id === account.id)
  }),
})
