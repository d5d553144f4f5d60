// People as the mall's lists show them, also once their account is gone.
import type { World } from '../core/world'
import { personOrGone } from '../world/people'

export function userOf(world: World, user_code: string | undefined) {
  const { mall_uid: uid, nickname, avatar } = personOrGone(world, user_code)
  return { uid, nickname, avatar }
}
