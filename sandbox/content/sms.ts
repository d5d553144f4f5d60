// SMS codes. Each serves one purpose, once, within ten minutes. What would reach phones can be read at /sandbox/inbox.
import type { SmsEvent, userCenterApi } from '@/api/content/user'
import { answer, operations, refuse, type Call, type Fields } from '../core/server'
import { minute, slice, type World } from '../core/world'
import { personBy } from '../world/people'
import { redeemCaptcha } from './captcha'

/** The mall sends codes too. */
type Purpose = SmsEvent | 'pay_pwd' | 'autonym' | 'mall' | 'intention'

export interface Message {
  mobile: string
  event: Purpose
  code: string
  text: string
  /** Milliseconds. */
  sent_at: number
  used: boolean
  /** Asked about and found right: allows a step that carries no code itself. */
  verified: boolean
}

/** Every message sent, the newest first. */
export const smsInbox = slice((): Message[] => [])

const life = 10 * minute

const isKnown = ({ world, data }: Call) => personBy(world, 'mobile', data.mobile) !== undefined
const toUser = (call: Call) => {
  if (!isKnown(call)) throw refuse(500, '该手机号尚未注册')
}
const toOwnNumber = ({ me, data }: Call) => {
  if (me.mobile !== data.mobile) throw refuse(500, '请使用当前账号绑定的手机号')
}

/** What a code is for, and who may have one. */
const purposes: Record<SmsEvent, [name: string, check: (call: Call) => void]> = {
  login: ['登录', toUser],
  register: [
    '注册',
    (call) => {
      if (isKnown(call)) throw refuse(1000, '账号已注册，可直接登录')
    },
  ],
  retrieve: ['找回密码', toUser],
  password: ['修改密码', toOwnNumber],
  destroy: ['注销账号', toOwnNumber],
  old_mobile: ['验证旧手机号', toOwnNumber],
  mobile: [
    '绑定新手机号',
    (call) => {
      if (call.me && isKnown(call)) throw refuse(500, '该手机号已注册')
    },
  ],
}

function validCode(world: World, { mobile, event, code }: Fields) {
  const latest = smsInbox(world).find((message) => message.mobile === mobile && message.event === event)
  return latest && !latest.used && latest.code === String(code) && world.now() < latest.sent_at + life
    ? latest
    : undefined
}

/** Uses codes up: all of them, or none if one is wrong. */
export function redeemCodes(world: World, ...codes: { mobile: string; event: Purpose; code: string }[]) {
  const messages = codes.map((code) => validCode(world, code))
  if (!messages.every((message) => message !== undefined)) throw refuse(500, '验证码错误或已过期')
  for (const message of messages) message.used = true
}

/** For the step after a verification, which brings the number only. */
export function redeemVerification(world: World, mobile: string, event: SmsEvent) {
  const latest = smsInbox(world).find((message) => message.mobile === mobile && message.event === event)
  if (!latest?.verified) throw refuse(500, '请先验证手机号')
  redeemCodes(world, latest)
}

/** `purpose` as the message names it. */
export function sendCode({ world, data }: Call, mobile: string, event: Purpose, purpose: string) {
  if (!redeemCaptcha(world, data.captchaVerification)) throw refuse(500, '请先完成安全验证')
  const code = String(Math.floor(Math.random() * 1e6)).padStart(6, '0')
  smsInbox(world).unshift({
    mobile,
    event,
    code,
    sent_at: world.now(),
    used: false,
    verified: false,
    text: `【Quvaro】${code}，用于${purpose}，10分钟内有效。请不要告诉任何人。`,
  })
}

export default operations({
  'POST login/sendSms': answer<typeof userCenterApi.sendSmsApi>((call) => {
    const { data } = call
    const [purpose, check] = purposes[data.event as SmsEvent] ?? []
    if (!purpose || !check || !/^1\d{10}$/.test(data.mobile)) throw refuse(500, '请输入正确的手机号')
    check(call)
    sendCode(call, data.mobile, data.event, purpose)
  }),
  'POST login/verifySmsCode': answer<typeof userCenterApi.verifySmsCodeApi>(({ world, data }) => {
    const message = validCode(world, data)
    if (message) message.verified = true
    return { verify_status: message !== undefined }
  }),
})
