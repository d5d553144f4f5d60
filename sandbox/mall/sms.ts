// The codes that the mall sends by SMS.
import type { sendLoginSmsApi, sendPayPasswordSmsApi } from '@/api/mall/user'
import { sendCode } from '../content/sms'
import { answer, operations, saying } from '../core/server'
import { deny } from '../trade/records'

const purposes: Record<string, ['autonym' | 'mobile' | 'mall', string]> = {
  autonym: ['autonym', '实名认证'],
  binding: ['mobile', '绑定手机号'],
}

export default operations({
  'POST auth/send_login_sms': answer<typeof sendLoginSmsApi>((call) => {
    const { phone, type } = call.data
    if (!/^1[3-9]\d{9}$/.test(phone)) throw deny('请输入正确的手机号码')
    sendCode(call, phone, ...(purposes[type] ?? ['mall', '登录商城']))
    return saying('验证码发送成功')
  }),
  /** To set a pay password, or to apply for a store. */
  'POST auth/verify': answer<typeof sendPayPasswordSmsApi>((call) => {
    if (!/^1\d{10}$/.test(call.data.phone)) throw deny('请输入正确的手机号')
    if (call.data.type === 'intention') sendCode(call, call.data.phone, 'intention', '申请入驻')
    else sendCode(call, call.data.phone, 'pay_pwd', '设置支付密码')
    return saying('验证码已发送')
  }),
})
