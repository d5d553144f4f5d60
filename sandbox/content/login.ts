// Logging in and out of the content server, and the tokens that it hands out.
import { operations, refuse, type Call } from '../core/server'
import { createToken, endToken, readToken } from '../core/tokens'
import type { World } from '../core/world'
import { accounts, type Person } from '../world/people'

export function session(world: World, { user_code }: Person) {
  return { token: createToken(world, user_code, 'content').token, middle_token: createToken(world, user_code, 'middle').token }
}

const bearer = ({ http }: Call) => http.req.header('Authorization')?.replace('Bearer ', '')

/** Who may still have a new token: one that ran out within the last month counts. */
function renewing(call: Call) {
  const token = readToken(call.world, bearer(call), 'content')
  const person = token && accounts(call.world).find(({ user_code }) => user_code === token.sub)
  if (!person) throw refuse(406, '用户异常或未登录，请重新登录')
  return person
}

export default operations({
  'POST login/login': ({ world, data }) => {
    const person = accounts(world).find(({ mobile }) => mobile === data.mobile)
    if (!person) throw refuse(500, '账号不存在，请先注册')
    if (data.type !== 'pwd' || person.password !== data.password) throw refuse(500, '账号或密码错误')
    return session(world, person)
  },
  'POST login/logout': (call) => {
    const token = readToken(call.world, bearer(call), 'content')
    if (token) endToken(call.world, token)
    return null
  },
  'POST login/checkToken': ({ viewer }) => ({ valid: viewer !== undefined }),
  'POST login/refreshToken': (call) => ({ token: session(call.world, renewing(call)).token }),
  'POST login/forceRefreshToken': (call) => ({ token: session(call.world, renewing(call)).token }),
  'POST middle/check_middle_token': ({ world, data }) => {
    const token = readToken(world, data.middle_token, 'middle')
    if (!token) throw refuse(500, '登录信息已失效')
    return { middle_token: createToken(world, token.sub, 'middle').token }
  },
})
