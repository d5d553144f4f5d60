// The six digits with which people confirm payments in the mall.
import { randomUUID } from 'node:crypto'
import type {
  changePayPasswordApi,
  checkOldPayPasswordApi,
  setFirstPayPasswordApi,
  setPayPasswordBySmsApi,
} from '@/api/mall/user'
import { redeemCodes } from '../content/sms'
import { answer, operations, saying, type Call } from '../core/server'
import { slice, type World } from '../core/world'
import { deny } from '../trade/records'
import type { Person } from '../world/people'

/** By `user_code`. */
const passwords = slice(() => new Map<string, string>())
/** Given to those who have proved that they know the old one. */
const proofs = slice(() => new Map<string, string>())

const firstCode = '9307'

export const hasPayPassword = (world: World, { user_code }: Person) => passwords(world).has(user_code)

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
  return saying(done)
}

export default operations({
  'POST user/pay_pwd_by_sms': answer<typeof setPayPasswordBySmsApi>((call) => {
    redeemCodes(call.world, { mobile: call.me.mobile, event: 'pay_pwd', code: call.data.sms_code })
    return set(call, '支付密码已设置')
  }),
  'POST user/edit_pay_pwd': answer<typeof setFirstPayPasswordApi>((call) => {
    if (hasPayPassword(call.world, call.me)) throw deny('已设置过支付密码')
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
