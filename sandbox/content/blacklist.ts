// Whom people have shut out.
import { operations, paged, personById, refuse } from '../core/server'
import { slice, type World } from '../core/world'
import { buyer, codeOf, personBy, type Person } from '../world/people'

/** Pairs of `user_code`, the newest first. */
const blocks = slice(() => ['七分甜', '可可'].map((nickname) => ({ owner: buyer.user_code, blocked: codeOf(nickname) })))

export const hasBlocked = (world: World, owner: Person, other: Person) =>
  blocks(world).some((pair) => pair.owner === owner.user_code && pair.blocked === other.user_code)

export default operations({
  'GET user/blacklist': ({ world, me, data }) => paged(blocks(world).filter(({ owner }) => owner === me.user_code)
    .flatMap(({ blocked }) => personBy(world, 'user_code', blocked) ?? [])
    .map(({ id, avatar, nickname, signature }) => ({ user_id: id, avatar, nickname, signature })), data),
  'POST user/addBlacklist': (call) => {
    const { world, me } = call
    const other = personById(call, call.data.black_user_id)
    if (other === me) throw refuse(500, '不能拉黑自己')
    if (!hasBlocked(world, me, other)) blocks(world).unshift({ owner: me.user_code, blocked: other.user_code })
    return null
  },
  'POST user/removeBlacklist': (call) => {
    const { world, me } = call
    const { user_code } = personById(call, call.data.black_user_id)
    const at = blocks(world).findIndex(({ owner, blocked }) => owner === me.user_code && blocked === user_code)
    if (at >= 0) blocks(world).splice(at, 1)
    return null
  },
  /** Whether the other one has shut the caller out. */
  'GET user/is_blacklist': (call) => ({ is_user_black: hasBlocked(call.world, personById(call, call.data.black_user_id), call.me) }),
})
