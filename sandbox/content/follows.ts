// Who follows whom.
import type { homeApi } from '@/api/content/home'
import type { Follow } from '@/api/shared'
import { answer, askedPerson, operations, paged, personById, refuse, type Call } from '../core/server'
import { chance, day, slice, type World } from '../core/world'
import { personBy, regulars, type Person } from '../world/people'
import { hasBlocked } from './blacklist'
import { mustBeOpen } from './privacy'

/** Both by `user_code`. */
interface Pair {
  /**
   * The pair goes one way. If two people follow each other, there are two pairs.
   */
  follower: string
  followed: string
  /** Since when, in milliseconds. */
  at: number
  /** The post that brought them together. */
  post?: number
}

/** The newest first. */
export const follows = slice((world): Pair[] => {
  // Each regular is tried against each other one, and each direction is drawn by itself because
  // the key names both in order. Roughly two in five pairs come about, dated within the last 30
  // days, and the sort then brings the newest to the front.
  const people = regulars(world)
  return people
    .flatMap((follower) =>
      people
        .filter((other) => other !== follower && chance(`${follower.user_code} follows ${other.user_code}`) < 0.4)
        .map((other) => ({
          follower: follower.user_code,
          followed: other.user_code,
          at: world.now() - chance(`${follower.user_code} since ${other.user_code}`) * 30 * day,
        })),
    )
    .sort((one, other) => other.at - one.at)
})

/**
 * A guest has no code, which equals no follower, so the answer is false.
 */
export const isFollowing = (world: World, follower: Person | undefined, followed: Pick<Person, 'user_code'>) =>
  follows(world).some((pair) => pair.follower === follower?.user_code && pair.followed === followed.user_code)

/** Whom somebody follows. */
export const followedBy = (world: World, { user_code }: Person) =>
  follows(world)
    .filter(({ follower }) => follower === user_code)
    .flatMap(({ followed }) => personBy(world, 'user_code', followed) ?? [])

/** Followers without an account count too. */
export const followCounts = (world: World, { user_code }: Person) => ({
  following: follows(world).filter(({ follower }) => follower === user_code).length,
  followers: follows(world).filter(({ followed }) => followed === user_code).length,
})

/**
 * Does nothing if there is no such pair. Removing the first match is enough, since `follow` never
 * leaves two pairs for the same two people.
 */
export function unfollow(world: World, follower: Person, followed: Person) {
  const all = follows(world)
  const at = all.findIndex((pair) => pair.follower === follower.user_code && pair.followed === followed.user_code)
  // Without this test, a position of -1 would make the splice remove the last pair of the list,
  // which belongs to others.
  if (at >= 0) all.splice(at, 1)
}

export function follow(world: World, follower: Person, followed: Person, post?: number) {
  // Compares the objects, so both must come from the same world.
  if (follower === followed) throw refuse(500, '不能关注自己')
  // The person to be followed comes first: what counts is whether they have blocked the follower,
  // not the other way round.
  if (hasBlocked(world, followed, follower)) throw refuse(500, '已被对方拉黑')
  // Following again replaces the old pair, which moves it to the front with a new date and post.
  // It also keeps the follower counts right, as they count pairs.
  unfollow(world, follower, followed)
  follows(world).unshift({ follower: follower.user_code, followed: followed.user_code, at: world.now(), post })
}

/** Somebody in a list of people, as the viewer sees them. */
export const personRow = ({ world, viewer }: Call, person: Person): Follow => ({
  user_id: person.id,
  nickname: person.nickname,
  avatar: person.avatar,
  signature: person.signature,
  is_attention: isFollowing(world, viewer, person) ? 1 : 0,
})

/**
 * One function for both lists. The side says which end of a pair the asked person is on, and the
 * people at the other end are listed: with 'follower' these are the ones they follow.
 */
function listOf(call: Call, side: 'follower' | 'followed') {
  const { world, data } = call
  const subject = askedPerson(call)
  // Each list has its own privacy setting, and it is consulted before any pair is read.
  mustBeOpen(call, subject, side === 'follower' ? 'view_attention' : 'view_fans')
  const other = side === 'follower' ? 'followed' : 'follower'
  // Keeps the order of the pairs, so the newest comes first. People without an account are
  // skipped, so the list can be shorter than the number from `followCounts`.
  const people = follows(world)
    .filter((pair) => pair[side] === subject.user_code)
    .flatMap((pair) => personBy(world, 'user_code', pair[other]) ?? [])
  // The rows are made for the viewer, so the mark on each shows whether the viewer follows that
  // person, not whether the asked person does.
  return paged(people, data, (person) => personRow(call, person))
}

export default operations({
  'GET user/myAttention': answer<typeof homeApi.myAttentionAPi>((call) => listOf(call, 'follower')),
  'GET user/myFans': answer<typeof homeApi.myFansAPI>((call) => listOf(call, 'followed')),
  'GET user/attentionStatus': answer<typeof homeApi.attentionStatus>((call) => ({
    status: isFollowing(call.world, call.viewer, personById(call, call.data.user_id)) ? 1 : 0,
  })),
  'POST user/attention': answer<typeof homeApi.attentionAPI>((call) => {
    const { world, me, data } = call
    const other = personById(call, data.focused_user_id)
    // Any type other than 'focus' unfollows. A missing post id turns into NaN and then undefined,
    // so the pair is stored without a post.
    if (data.type === 'focus') follow(world, me, other, Number(data.post_id) || undefined)
    else unfollow(world, me, other)
  }),
})
