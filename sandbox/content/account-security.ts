// Passwords, the bound mobile and deleting the account.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, refuse, type Call, type Fields } from '../core/server'
import { endToken, readToken } from '../core/tokens'
import { drop, type World } from '../core/world'
import { trade, type Stage } from '../trade/records'
import { balanceOf } from '../trade/wallets'
import { accounts, personBy, type Person } from '../world/people'
import { closeAccount, removeSaved } from '../world/phones'
import { quit } from './chats/group-messages'
import { groups, memberOf } from './chats/groups'
import { isOpen, tasks } from './earning/tasks/record'
import { territoriesOf } from './earning/territories'
import { follows } from './follows'
import { redeemCodes, redeemVerification } from './sms'

/**
 * Throws instead of returning a result. A missing password is read as empty text and fails on
 * length, and any white space fails too: "abc 1234" is refused although it has eight characters.
 */
export function checkPassword(password: unknown) {
  if (!/^\S{6,20}$/.test(String(password ?? ''))) throw refuse(500, '密码必须是6-20个字符')
}

function checkNew({ password, confirm_password }: Fields) {
  checkPassword(password)
  if (password !== confirm_password) throw refuse(500, '两次输入密码不一致')
}

/** Other phones have to log in with the new one. */
function setPassword(world: World, person: Person, password: string) {
  person.password = password
  closeAccount(world, person.user_code)
}

/** Orders whose goods are still to come, whether they are paid or not. */
const awaited: readonly Stage[] = ['unpaid', 'filling', 'balance due', 'to ship', 'on its way']

/** What would go with the account. */
function assets({ world, me: { user_code } }: Call) {
  // An order with `buys_for` set isn't counted. One order to ship and one received give an
  // `unfinished_order_num` of 1, as only the first is at an awaited stage.
  return {
    unfinished_order_num: trade(world).orders.filter(
      ({ buyer, buys_for, stage }) => buyer === user_code && !buys_for && awaited.includes(stage),
    ).length,
    reward_pending_num: tasks(world).filter((task) => task.publisher === user_code && isOpen(task)).length,
    landlord_num: territoriesOf(world, user_code).length,
    grain_amount: balanceOf(world, user_code, 'rice grains'),
    ticket: balanceOf(world, user_code, 'exchange coupons'),
  }
}

export default operations({
  'GET user/whetherSetPassword': answer<typeof userCenterApi.whetherSetPassword>(({ me }) => ({
    is_set_password: me.password !== '',
  })),
  'POST user/setPassword': answer<typeof userCenterApi.setPassword>(({ world, me, data }) => {
    // This route asks for neither the old password nor a code, so it must not replace a password
    // that exists.
    if (me.password) throw refuse(500, '已设置过登录密码')
    checkNew(data)
    setPassword(world, me, data.password)
  }),
  'POST user/editPassword': answer<typeof userCenterApi.editPassword>(({ world, me, data }) => {
    if (data.old_password !== me.password) throw refuse(500, '旧密码错误')
    checkNew(data)
    setPassword(world, me, data.password)
  }),
  'POST user/editPasswordToCode': answer<typeof userCenterApi.editPasswordToCode>(({ world, me, data }) => {
    // The new password is checked before the code is redeemed, so a typing mistake doesn't cost
    // the code.
    checkNew(data)
    redeemCodes(world, { mobile: me.mobile, event: 'password', code: data.code })
    setPassword(world, me, data.password)
  }),
  'POST login/retrievePassword': answer<typeof userCenterApi.retrievePasswordApi>(({ world, data }) => {
    // Whoever has forgotten the password is found by mobile; `me` plays no part here.
    const person = personBy(world, 'mobile', data.mobile)
    if (!person) throw refuse(500, '该手机号尚未注册')
    checkNew(data)
    // No code from the request is passed on, only the number and the event that it must have been
    // verified for.
    redeemVerification(world, person.mobile, 'retrieve')
    setPassword(world, person, data.password)
  }),

  'POST user/resetMobile': answer<typeof userCenterApi.replaceMobileApi>(({ world, me, data }) => {
    // This also refuses the caller's present number, since the search finds the caller too.
    if (personBy(world, 'mobile', data.mobile)) throw refuse(500, '该手机号已注册')
    // Takes one code for the old number and one for the new. The mobile changes only afterwards,
    // so a refusal here leaves the account as it was.
    redeemCodes(
      world,
      { mobile: me.mobile, event: 'old_mobile', code: data.old_code },
      { mobile: data.mobile, event: 'mobile', code: data.code },
    )
    me.mobile = data.mobile
    closeAccount(world, me.user_code)
  }),

  'GET user/userAssets': answer<typeof userCenterApi.getUserAssets>(assets),
  'POST user/destroyUser': answer<typeof userCenterApi.securityApi>(({ world, me, data }) => {
    // Comes before anything is removed, so that a wrong code leaves the account whole.
    redeemCodes(world, { mobile: me.mobile, event: 'destroy', code: data.code })
    const { user_code } = me
    const middle = readToken(world, data.middle_token, 'middle')
    if (middle) endToken(world, middle)
    // Groups are left through `quit` rather than by cutting the member out, because each group
    // must still have an owner afterwards.
    for (const group of groups(world)) {
      const member = memberOf(group, me)
      if (member) quit(world, group, member)
    }
    // Conversations stay stored: `conversationsOf` passes over those in which one of the two can
    // no longer be found.
    drop(accounts(world), me)
    removeSaved(world, (account) => account.user_code === user_code)
    const pairs = follows(world)
    // Pairs go in both directions, whom the person followed and who followed them. The filter
    // builds its own list first, so dropping from `pairs` doesn't disturb the search.
    drop(pairs, ...pairs.filter(({ follower, followed }) => [follower, followed].includes(user_code)))
  }),
})
