// Registering, logging in and out of the content server, and the tokens that it hands out.
import { createDecipheriv } from 'node:crypto'
import type { homeApi } from '@/api/content/home'
import type { userCenterApi } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { answer, operations, refuse, type Call } from '../core/server'
import { createToken, endToken, readToken } from '../core/tokens'
import { seconds, type World } from '../core/world'
import { personBy, register, type Person } from '../world/people'
import { closeAccount, saveAccount, savedAccounts } from '../world/phones'
import { inviters } from '../world/inviters'
import { checkPassword } from './account-security'
import { redeemCodes } from './sms'

/**
 * Two tokens for the same person, each made for its own use. readToken is later asked for the
 * matching use, 'content' or 'middle', so the two must not be swapped.
 */
export function session(world: World, { user_code }: Person) {
  return {
    token: createToken(world, user_code, 'content').token,
    middle_token: createToken(world, user_code, 'middle').token,
  }
}

/**
 * Without the header this is undefined, which goes on to readToken as it is.
 */
const bearer = ({ http }: Call) => http.req.header('Authorization')?.replace('Bearer ', '')

/**
 * In seconds, like a token's exp: 2,592,000.
 */
const month = 30 * 86_400

/** A new token for an old one, which may have run out within the last month. */
function renewed(call: Call) {
  const token = readToken(call.world, bearer(call), 'content')
  // A token that ran out 29 days ago still brings a new one, while one that ran out 31 days ago
  // does not. The chain stops at the first thing lacking, so a token whose person cannot be found
  // ends in the same refusal.
  const person = token && token.exp + month > seconds(call.world) && personBy(call.world, 'user_code', token.sub)
  if (!person) throw refuse(406, '用户异常或未登录，请重新登录')
  return { token: session(call.world, person).token }
}

/** The app encrypts the number that the carrier has confirmed. */
function confirmedNumber(login_token: string) {
  try {
    const key = Buffer.from(appConfig.loginCipherKey)
    // The key's length in bytes picks the cipher: 16 bytes give aes-128-cbc, 32 give aes-256-cbc.
    const cipher = createDecipheriv(`aes-${key.length * 8}-cbc`, key, appConfig.loginCipherIv)
    return cipher.update(login_token, 'base64', 'utf8') + cipher.final('utf8')
  } catch {
    // A text that cannot be decrypted counts as no number at all, so the caller has a single
    // comparison to make.
    return undefined
  }
}

/** Whoever proves to be the owner of a number: by password, by SMS code or through the carrier. */
export function authenticate({ world, data }: Call) {
  const { mobile, type } = data
  const person = personBy(world, 'mobile', mobile)
  if (type === 'one-key') {
    // The check for an empty mobile matters: a failed decryption gives undefined, which would
    // equal a mobile that was not sent.
    if (!mobile || confirmedNumber(data.login_token) !== mobile) throw refuse(500, '本机号码验证失败，请换一种方式登录')
    // Somebody new is registered on the way and has no password yet.
    return person ?? register(world, mobile, '')
  }
  if (!person) throw refuse(500, '账号不存在，请先注册')
  // What redeemCodes returns is not looked at, so a wrong code can stop the login only by an
  // exception. In the password branch, an account registered through the carrier has an empty
  // password and is refused whatever is typed.
  if (type === 'code') redeemCodes(world, { mobile, event: 'login', code: data.code })
  else if (!person.password || person.password !== data.password) throw refuse(500, '账号或密码错误')
  return person
}

export default operations({
  'POST login/login': answer<typeof userCenterApi.loginApi>((call) => {
    const person = authenticate(call)
    // Both the saved entry's id and its person must fit, so an entry of another account is left
    // alone. A missing u_account_id becomes NaN, which equals no id.
    const saved = savedAccounts(call.world).find(
      ({ id, user_code }) => id === Number(call.data.u_account_id) && user_code === person.user_code,
    )
    if (saved) saveAccount(call.world, saved.phone, person)
    return session(call.world, person)
  }),
  'POST login/logout': answer<typeof userCenterApi.logoutApi>((call) => {
    // Both tokens are read first and ended independently, so one that is missing or unreadable
    // does not keep the other alive. Logging out with neither still succeeds.
    const token = readToken(call.world, bearer(call), 'content')
    const middle = readToken(call.world, call.data.middle_token, 'middle')
    if (middle) endToken(call.world, middle)
    if (token) {
      endToken(call.world, token)
      closeAccount(call.world, token.sub)
    }
  }),
  'POST login/checkToken': answer<typeof userCenterApi.checkToken>(({ viewer }) => ({ valid: viewer !== undefined })),
  'POST login/refreshToken': answer<typeof userCenterApi.refreshTokenApi>(renewed),
  'POST login/forceRefreshToken': answer<typeof userCenterApi.forceRefreshTokenApi>(renewed),
  'POST middle/check_middle_token': answer<typeof homeApi.checkMiddleToken>(({ world, data }) => {
    const token = readToken(world, data.middle_token, 'middle')
    if (!token) throw refuse(500, '登录信息已失效')
    return { middle_token: createToken(world, token.sub, 'middle').token }
  }),

  'POST login/is_new_mobile': answer<typeof userCenterApi.is_new_mobileApi>(({ world, data }) => {
    // A 1 and ten more digits, eleven in all, with nothing around them.
    if (!/^1\d{10}$/.test(data.mobile)) throw refuse(500, '请输入正确的手机号')
    return { is_new: !personBy(world, 'mobile', data.mobile) }
  }),
  'POST login/check_invite_code': answer<typeof userCenterApi.check_invite_codeApi>(({ world, data }) => ({
    valid: personBy(world, 'user_code', data.invite_code) !== undefined,
  })),
  'POST login/register': answer<typeof userCenterApi.registerApi>(({ world, data }) => {
    const { mobile, password, code, invite_code } = data
    if (personBy(world, 'mobile', mobile)) throw refuse(1000, '账号已注册，可直接登录')
    if (invite_code && !personBy(world, 'user_code', invite_code)) throw refuse(500, '邀请码不存在，请核对后再试')
    // The password is checked before the SMS code is redeemed, so a refused password does not get
    // as far as the code. The person is registered only after both.
    checkPassword(password)
    redeemCodes(world, { mobile, event: 'register', code })
    const person = register(world, mobile, password)
    // Somebody this new has invited nobody yet, so no circle of inviters can arise and the climb
    // made in settingInviteCode is not needed.
    if (invite_code) inviters(world).set(person.user_code, invite_code)
  }),
})
