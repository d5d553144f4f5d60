// The mall's own session, made from the content server's hand-over token.
import { operations, refuse } from '../core/server'
import { createToken, readToken } from '../core/tokens'
import { accounts, type Person } from '../world/people'

export function mallUser(person: Person) {
  return {
    uid: person.mall_uid, user_code: person.user_code, nickname: person.nickname, avatar: person.avatar, phone: person.mobile,
  }
}

export default operations({
  'POST auth/middle/login': ({ world, data }) => {
    const middle = readToken(world, data.middle_token, 'middle')
    const person = middle && accounts(world).find(({ user_code }) => user_code === middle.sub)
    if (!person) throw refuse(400, '登录信息已失效')
    return { ...createToken(world, person.user_code, 'mall'), user: mallUser(person) }
  },
  'POST auth/middle/refresh': ({ world, data }) => ({ is_correct: readToken(world, data.middle_token, 'middle') !== undefined }),
  'GET user': ({ me }) => mallUser(me),
})
