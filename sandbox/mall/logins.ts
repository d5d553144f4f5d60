// The mall's own ways in: SMS code, password, WeChat and Apple. Its accounts are those of the content server.
import { randomUUID } from 'node:crypto'
import type {
  appAuthLoginApi,
  bindPhoneApi,
  checkCaptchaApi,
  existPhoneApi,
  getCaptchaApi,
  mallLoginApi,
  mallRegisterApi,
  mallSmsLoginApi,
  verifyUserCodeApi,
} from '@/api/mall/user'
import { drawPuzzle, judge } from '../content/captcha'
import { inviters } from '../world/inviters'
import { redeemCodes } from '../content/sms'
import { answer, operations, saying } from '../core/server'
import { slice, type World } from '../core/world'
import { deny } from '../trade/records'
import { buyer, personBy, register, type Person } from '../world/people'
import { spreads } from './config'
import { mallSession } from './session'

/** Whose a WeChat or Apple identity is, by `user_code`. What a browser plays is the buyer's. */
const identities = slice(
  () =>
    new Map([
      ['app_wechat played', buyer.user_code],
      ['apple played', buyer.user_code],
    ]),
)
/** Identities without an account, by the key that binds them. */
const pending = slice(() => new Map<string, string>())

/** Links name the inviter by the mall's id, people by their code. */
const inviterBy = (world: World, code: unknown) =>
  personBy(world, 'user_code', code) ?? personBy(world, 'mall_uid', code)

function join(world: World, phone: string, password: string, invitation: unknown) {
  const inviter = inviterBy(world, invitation)
  const person = register(world, phone, password)
  if (inviter) {
    inviters(world).set(person.user_code, inviter.user_code)
    spreads(world).set(person.user_code, inviter.mall_uid)
  }
  return person
}

function bind(world: World, key: string, { user_code }: Person) {
  const identity = pending(world).get(key)
  if (identity) identities(world).set(identity, user_code)
  pending(world).delete(key)
}

function newSession(world: World, person: Person) {
  const session = mallSession(world, person)
  return { ...session, user: { ...session.user, isNew: true } }
}

export default operations({
  'GET ajcaptcha': answer<typeof getCaptchaApi>(async ({ world, data }) => ({
    wordList: [],
    ...(await drawPuzzle(world, data.captchaType)),
  })),
  'POST ajcheck': answer<typeof checkCaptchaApi>(({ world, data }) => {
    if (!judge(world, data)) throw deny('验证失败')
  }),
  'POST auth/existphone': answer<typeof existPhoneApi>(({ world, data }) => {
    if (personBy(world, 'mobile', data.phone)) throw deny('手机号码已存在')
  }),
  'POST auth/user_code_verify': answer<typeof verifyUserCodeApi>(({ world, data }) => ({
    is_exist: inviterBy(world, data.user_code) !== undefined,
  })),
  'POST auth/mall_sms_login': answer<typeof mallSmsLoginApi>(({ world, data }) => {
    redeemCodes(world, { mobile: data.phone, event: 'mall', code: data.sms_code })
    const person = personBy(world, 'mobile', data.phone)
    return person ? mallSession(world, person) : newSession(world, join(world, data.phone, '', data.user_code))
  }),
  'POST auth/login': answer<typeof mallLoginApi>(({ world, data }) => {
    const person = personBy(world, 'mobile', data.account) ?? personBy(world, 'user_code', data.account)
    if (!person?.password || person.password !== data.password) throw deny('账号或密码错误')
    bind(world, data.auth_token, person)
    return mallSession(world, person)
  }),
  'POST auth/register': answer<typeof mallRegisterApi>(({ world, data }) => {
    if (personBy(world, 'mobile', data.phone)) throw deny('手机号码已存在')
    if (String(data.pwd ?? '').length < 6) throw deny('密码长度需要六位以上')
    redeemCodes(world, { mobile: data.phone, event: 'mall', code: data.sms_code })
    const person = join(world, data.phone, data.pwd, data.spread)
    bind(world, data.auth_token, person)
    return newSession(world, person)
  }),
  'POST auth': answer<typeof appAuthLoginApi>(({ world, data }) => {
    const { type, auth } = data.auth
    const id = type === 'apple' ? auth.openId : auth.openid
    if (!id) throw deny('授权失败')
    const identity = `${type} ${id}`
    const person = personBy(world, 'user_code', identities(world).get(identity))
    if (person) return { status: 200, result: mallSession(world, person) }
    const key = randomUUID()
    pending(world).set(key, identity)
    return { status: 201, result: { key } }
  }),
  'POST user/binding': answer<typeof bindPhoneApi>(({ world, me, data }) => {
    const { phone, step } = data
    const owner = personBy(world, 'mobile', phone)
    // Whoever has the phone may take the number over, once they have confirmed it.
    if (owner && owner !== me && !step) return { is_bind: true }
    redeemCodes(world, { mobile: phone, event: 'mobile', code: data.captcha ?? data.sms_code })
    if (owner && owner !== me) owner.mobile = ''
    me.mobile = phone
    return saying('绑定成功', {})
  }),
})
