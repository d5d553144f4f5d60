// The mall's own session, made from the content server's hand-over token.
import { realNames } from '../content/real-names'
import { operations, refuse } from '../core/server'
import { createToken, readToken } from '../core/tokens'
import type { World } from '../core/world'
import { personBy, type Person } from '../world/people'

export function mallUser(world: World, person: Person) {
  const proof = realNames(world).get(person.user_code)
  return {
    uid: person.mall_uid, user_code: person.user_code, nickname: person.nickname, avatar: person.avatar, phone: person.mobile,
    real_name: proof?.name ?? '', authentication_status: proof ? 1 : 0,
  }
}

export default operations({
  'POST auth/middle/login': ({ world, data }) => {
    const middle = readToken(world, data.middle_token, 'middle')
    const person = middle && personBy(world, 'user_code', middle.sub)
    if (!person) throw refuse(400, '登录信息已失效')
    return { ...createToken(world, person.user_code, 'mall'), user: mallUser(world, person) }
  },
  /** Guests have lost nothing. */
  'POST auth/middle/refresh': ({ world, data }) =>
    ({ is_correct: !data.middle_token || readToken(world, data.middle_token, 'middle') !== undefined }),
  'GET user': ({ world, me }) => mallUser(world, me),
})
