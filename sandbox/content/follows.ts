// Who follows whom.
import type { homeApi } from '@/api/content/home'
import type { Follow } from '@/api/shared'
import { answer, operations, paged, personById, refuse, type Call } from '../core/server'
import { chance, slice } from '../core/world'
import { personBy, regulars, type Person } from '../world/people'
import { hasBlocked } from './blacklist'
import { mustBeOpen } from './privacy'

/** Both by `user_code`. */
interface Pair {
  follower: string
  followed: string
  /** Since when, in milliseconds. */
  at: number
  /** The post that brought them together. */
  post?: number
}

const day = 86_400_000

/** The newest first. */
export const follows = slice((world): Pair[] => {
  const people = regulars(world)
  return people.flatMap((follower) => people
    .filter((other) => other !== follower && chance(`${follower.user_code} follows ${other.user_code}`) < 0.4)
    .map((other) => ({
      follower: follower.user_code, followed: other.user_code, at: world.now() - chance(`${follower.user_code} since ${other.user_code}`) * 30 * day,
    }))).sort((one, other) => other.at - one.at)
})

export const isFollowing = ({ world, viewer }: Call, person: Person) =>
  follows(world).some(({ follower, followed }) => follower === viewer?.user_code && followed === person.user_code)

function listOf(call: Call, side: 'follower' | 'followed') {
  const { world, data } = call
  const subject = data.user_id ? personById(call, data.user_id) : call.me
  mustBeOpen(call, subject, side === 'follower' ? 'view_attention' : 'view_fans')
  const other = side === 'follower' ? 'followed' : 'follower'
  const people = follows(world).filter((pair) => pair[side] === subject.user_code)
    .flatMap((pair) => personBy(world, 'user_code', pair[other]) ?? [])
  return paged(people.map((person): Follow => ({
    user_id: person.id, nickname: person.nickname, avatar: person.avatar, signature: person.signature,
    is_attention: isFollowing(call, person) ? 1 : 0,
  })), data)
}

export default operations({
  'GET user/myAttention': answer<typeof homeApi.myAttentionAPi>((call) => listOf(call, 'follower')),
  'GET user/myFans': answer<typeof homeApi.myFansAPI>((call) => listOf(call, 'followed')),
  'GET user/attentionStatus': answer<typeof homeApi.attentionStatus>((call) => ({ status: isFollowing(call, personById(call, call.data.user_id)) ? 1 : 0 })),
  'POST user/attention': answer<typeof homeApi.attentionAPI>((call) => {
    const { world, me, data } = call
    const other = personById(call, data.focused_user_id)
    const followed = other.user_code
    if (other === me) throw refuse(500, '不能关注自己')
    if (data.type === 'focus' && hasBlocked(world, other, me)) throw refuse(500, '已被对方拉黑')
    const all = follows(world)
    const at = all.findIndex((pair) => pair.follower === me.user_code && pair.followed === followed)
    if (at >= 0) all.splice(at, 1)
    if (data.type === 'focus') all.unshift({ follower: me.user_code, followed, at: world.now(), post: Number(data.post_id) || undefined })
    return null
  }),
})
