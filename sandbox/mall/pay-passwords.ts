// The six digits with which people confirm payments in the mall.
import { randomUUID } from 'node:crypto'
import type {
  changePayPasswordApi, checkOldPayPasswordApi, getUserProfileApi, sendPayPasswordSmsApi, setFirstPayPasswordApi, setPayPasswordBySmsApi,
} from '@/api/mall/user'
import { sendCode, redeemCodes } from '../content/sms'
import { sum, yuan } from '../core/amounts'
import { answer, operations, saying, type Call } from '../core/server'
import { slice, type World } from '../core/world'
import { deny } from '../trade/records'
import { sedimentSums } from '../trade/sediments'
import { entriesOf } from '../trade/wallets'
import type { Person } from '../world/people'
import { mallUser } from './session'
import { spreads } from './config'

/** By `user_code`. */
const passwords = slice(() => new Map<string, string>())
/** Given to those who have proved that they know the old one. */
const proofs = slice(() => new Map<string, string>())

const firstCode = '9307'

/** Refuses whoever confirms with anything but their own. */
export function checkPayPassword(world: World, { user_code }: Person, password: unknown) {
  const own = passwords(world).get(user_code)
  if (!own) throw deny('请先设置二级密码')
  if (own !== password) throw deny('二级密码错误')
}

function set({ world, me, data }: Call, done: string) {
  if (data.account !== me.mobile) throw deny('请使用当前账号绑定的手机号')
  if (!/^\d{6}$/.test(data.pwd)) throw deny('请输入六位数字的密码')
  if (data.pwd !== data.re_pwd) throw deny('两次输入的密码不一致！')
  passwords(world).set(me.user_code, data.pwd)
  return saying(done, null)
}

export default operations({
  'GET user/profile': answer<typeof getUserProfileApi>(({ world, me }) => {
    const has = passwords(world).has(me.user_code) ? 1 : 0
    const sediment = sedimentSums(world, me.user_code)
    const credit = entriesOf(world, me.user_code, 'credit').map(({ amount }) => amount)
    return {
      ...mallUser(world, me), spread_uid: spreads(world).get(me.user_code) ?? 0, v_level: me.member_level, is_pwd: has, is_pay_pwd: has,
      sediment_price: yuan(sediment.price), sediment_expend_limit: yuan(sediment.credit),
      total_expend_limit: yuan(sum(credit.filter((amount) => amount > 0))), expend_limit: yuan(-sum(credit.filter((amount) => amount < 0))),
    }
  }),
  'POST auth/verify': answer<typeof sendPayPasswordSmsApi>((call) => {
    if (!/^1\d{10}$/.test(call.data.phone)) throw deny('请输入正确的手机号')
    if (call.data.type === 'intention') sendCode(call, call.data.phone, 'intention', '申请入驻')
    else sendCode(call, call.data.phone, 'pay_pwd', '设置支付密码')
    return saying('验证码已发送', null)
  }),
  'POST user/pay_pwd_by_sms': answer<typeof setPayPasswordBySmsApi>((call) => {
    redeemCodes(call.world, { mobile: call.me.mobile, event: 'pay_pwd', code: call.data.sms_code })
    return set(call, '支付密码已设置')
  }),
  'POST user/edit_pay_pwd': answer<typeof setFirstPayPasswordApi>((call) => {
    if (passwords(call.world).has(call.me.user_code)) throw deny('已设置过支付密码')
    if (call.data.sms_code !== firstCode) throw deny('验证码错误')
    return set(call, '支付密码已设置')
  }),
  'POST user/pay_pwd_old_check': answer<typeof checkOldPayPasswordApi>(({ world, me, data }) => {
    if (passwords(world).get(me.user_code) !== data.old_pwd) throw deny('旧密码错误')
    const old_check_code = randomUUID()
    proofs(world).set(me.user_code, old_check_code)
    return { old_check_code }
  }),
  'POST user/pay_pwd_change_check': answer<typeof changePayPasswordApi>((call) => {
    const { world, me, data } = call
    if (!data.old_check_code || proofs(world).get(me.user_code) !== data.old_check_code) throw deny('请先验证旧密码')
    const reply = set(call, '支付密码已修改')
    proofs(world).delete(me.user_code)
    return reply
  }),
})
