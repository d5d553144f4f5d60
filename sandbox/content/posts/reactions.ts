// Likes, favourites and shares: who gave them, and how many they are.
import type { homeApi } from '@/api/content/home'
import type { teachApi } from '@/api/content/teach'
import { answer, operations, paged, type Call } from '../../core/server'
import { chance, day, slice, type World } from '../../core/world'
import { personBy, regulars } from '../../world/people'
import { follows, isFollowing } from '../follows'
import { commentsOn } from '../comments'
import { ownPost, postOf, posts, type StoredPost } from './record'
import { earn } from './rewards'

export interface Reaction {
  post: number
  /** `user_code`. */
  person: string
  kind: 'like' | 'favourite'
  /** Milliseconds. */
  at: number
}

/** The newest first. */
export const reactions = slice((world) =>
  posts(world)
    .flatMap((post) =>
      regulars(world).flatMap(({ user_code }) =>
        (['like', 'favourite'] as const).flatMap((kind): Reaction[] => {
          const seed = `${user_code} ${kind} ${post.title}`
          const gives =
            user_code !== post.author && chance(seed) < Math.min(kind === 'like' ? 0.25 : 0.06, post.crowd[kind] / 50)
          return gives
            ? [
                {
                  post: post.id,
                  person: user_code,
                  kind,
                  at: world.now() - (world.now() - post.created) * chance(`${seed} when`),
                },
              ]
            : []
        }),
      ),
    )
    .sort((one, other) => other.at - one.at),
)

export const hasReacted = (world: World, person: string | undefined, post: StoredPost, kind: Reaction['kind']) =>
  reactions(world).some((one) => one.post === post.id && one.person === person && one.kind === kind)

export const countOf = (world: World, post: StoredPost, kind: Reaction['kind']) =>
  post.crowd[kind] + reactions(world).filter((one) => one.post === post.id && one.kind === kind).length

/** Gives a reaction or takes it back. */
function toggle(call: Call, kind: Reaction['kind']) {
  const { world, me } = call
  const post = postOf(call)
  const all = reactions(world)
  const at = all.findIndex((one) => one.post === post.id && one.person === me.user_code && one.kind === kind)
  if (at >= 0) all.splice(at, 1)
  else all.unshift({ post: post.id, person: me.user_code, kind, at: world.now() })
  return at < 0
}

const like = (call: Call) => earn(call, 'like', toggle(call, 'like'))

const share = (call: Call) => ({ share_nums: (postOf(call).crowd.share += 1) })

export default operations({
  'POST post/like': answer<typeof homeApi.likeApi>(like),
  'POST teach/post/like': answer<typeof teachApi.postlikeApi>(like),
  'POST post/favorite': answer<typeof homeApi.favoriteApi>((call) => ({ status: toggle(call, 'favourite') ? 1 : 2 })),
  'POST post/share': answer<typeof homeApi.shareVideoApi>(share),
  'POST teach/post/share': answer<typeof homeApi.shareTeachVideoApi>(share),

  'GET post/likeFavoriteList': answer<typeof homeApi.likeFavoriteListApi>((call) => {
    const { world, me, data } = call
    const post = ownPost(call)
    return paged(
      reactions(world)
        .filter((one) => one.post === post.id)
        .flatMap(({ person, kind, at }) => {
          const who = personBy(world, 'user_code', person)
          return who
            ? [
                {
                  user_id: who.id,
                  avatar: who.avatar,
                  nickname: who.nickname,
                  is_attention: isFollowing(world, me, who) ? 1 : 0,
                  ago_days: Math.floor((world.now() - at) / day),
                  type: kind === 'like' ? 1 : 2,
                },
              ]
            : []
        }),
      data,
    )
  }),
  'GET post/statisticsData': answer<typeof homeApi.statisticsDataAPi>((call) => {
    const { world } = call
    const post = ownPost(call)
    return {
      page_view_nums: post.views,
      like_nums: countOf(world, post, 'like'),
      comment_nums: commentsOn(call, { post: post.id }).length,
      favorite_nums: countOf(world, post, 'favourite'),
      share_nums: post.crowd.share,
      fans_nums: follows(world).filter((pair) => pair.post === post.id).length,
    }
  }),
})
