// Whom people have blocked.
import type { messageApi } from '@/api/content/message'
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, paged, personById, refuse, type Call } from '../core/server'
import { slice, type World } from '../core/world'
import { buyer, codeOf, personBy, type Person } from '../world/people'

/** Pairs of `user_code`, the newest first. */
const blocks = slice(() =>
  ['七分甜', '可可'].map((nickname) => ({ owner: buyer.user_code, blocked: codeOf(nickname) })),
)

type Coded = Pick<Person, 'user_code'>

export const hasBlocked = (world: World, owner: Coded, other: Coded) =>
  blocks(world).some((pair) => pair.owner === owner.user_code && pair.blocked === other.user_code)

/** Where one has blocked the other, neither sees anything of the other. */
export const areApart = (world: World, one: Coded, other: Coded) =>
  hasBlocked(world, one, other) || hasBlocked(world, other, one)

/** What is said below a post, without the words of whoever is apart from the viewer and the answers to them. `user_code`s name people. */
export function heardBy<Said extends { id: number; author: string }>(
  world: World,
  viewer: string | undefined,
  all: readonly Said[],
  answers: (said: Said) => readonly (number | undefined)[],
) {
  if (!viewer) return [...all]
  const isHidden = ({ author }: Said) => areApart(world, { user_code: viewer }, { user_code: author })
  const hidden = new Set<number | undefined>(all.filter(isHidden).map(({ id }) => id))
  return all.filter((said) => ![said.id, ...answers(said)].some((id) => hidden.has(id)))
}

export function setBlocked(world: World, owner: Person, other: Person, blocked: boolean) {
  if (owner.user_code === other.user_code) throw refuse(500, '不能拉黑自己')
  const all = blocks(world)
  const at = all.findIndex((pair) => pair.owner === owner.user_code && pair.blocked === other.user_code)
  if (blocked && at < 0) all.unshift({ owner: owner.user_code, blocked: other.user_code })
  if (!blocked && at >= 0) all.splice(at, 1)
}

const setting = (field: string, blocked: boolean) => (call: Call) =>
  setBlocked(call.world, call.me, personById(call, call.data[field]), blocked)

export default operations({
  'GET user/blacklist': answer<typeof userCenterApi.blacklist>(({ world, me, data }) =>
    paged(
      blocks(world)
        .filter(({ owner }) => owner === me.user_code)
        .flatMap(({ blocked }) => personBy(world, 'user_code', blocked) ?? [])
        .map(({ id, avatar, nickname, signature }) => ({ user_id: id, avatar, nickname, signature })),
      data,
    ),
  ),
  'POST user/addBlacklist': answer<typeof userCenterApi.addBlacklistApi>(setting('black_user_id', true)),
  'POST user/removeBlacklist': answer<typeof userCenterApi.removeBlacklistApi>(setting('black_user_id', false)),
  /** Whether the other one has blocked the caller. */
  'GET user/is_blacklist': answer<typeof userCenterApi.is_blacklistApi>((call) => ({
    is_user_black: hasBlocked(call.world, personById(call, call.data.black_user_id), call.me),
  })),

  // The same list, as the settings of a private chat know it
  'GET chat/blacklist/is_blocked': answer<typeof messageApi.bisBlockedlacklist>((call) => ({
    is_blocked: hasBlocked(call.world, call.me, personById(call, call.data.block_user_id)),
  })),
  'POST chat/blacklist/add': answer<typeof messageApi.blacklistAdd>(setting('block_user_id', true)),
  'POST chat/blacklist/remove': answer<typeof messageApi.blacklistREmove>(setting('block_user_id', false)),
})
