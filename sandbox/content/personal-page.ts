// What stands at the top of people's own pages.
import type { userCenterApi } from '@/api/content/user'
import { answer, askedPerson, operations } from '../core/server'
import type { World } from '../core/world'
import type { Person } from '../world/people'
import { hasBlocked } from './blacklist'
import { soldTo } from './earning-orders'
import { signsInOften } from './earning/sign-in'
import { followCounts } from './follows'
import { countOf } from './posts/reactions'
import { canSee, posts } from './posts/record'
import { isOpen } from './privacy'

/** The counters below somebody's name. */
export function countersOf(world: World, person: Person) {
  const { following, followers } = followCounts(world, person)
  const own = posts(world).filter(
    (post) => post.author === person.user_code && !post.lesson && canSee(world, undefined, post),
  )
  return {
    dynamic_num: own.length,
    like_num: own.reduce((sum, post) => sum + countOf(world, post, 'like'), 0),
    favorite_num: own.reduce((sum, post) => sum + countOf(world, post, 'favourite'), 0),
    fans_num: followers,
    attention_num: following,
  }
}

export default operations({
  /** The viewer's own without `user_id`. */
  'GET my/personal': answer<typeof userCenterApi.personalApi>((call) => {
    const { world, viewer } = call
    const person = askedPerson(call)
    const { id, avatar, nickname, bg_img, signature, gender, member_level } = person
    // Wherever they come from, the sample world lives in one city.
    const [ip_region, ip_city] = isOpen(call, person, 'view_ip_position') ? ['广东省', '深圳市'] : ['', '']
    return {
      id,
      avatar,
      nickname,
      user_name: nickname,
      bg_img,
      signature,
      gender,
      ip_region,
      ip_city,
      is_login_user: person === viewer,
      medals: [
        ...(member_level >= 3 ? ['colonel' as const] : []),
        ...(member_level >= 1 ? ['assistant_colonel' as const] : []),
        ...(signsInOften(world, person) ? ['sign_in' as const] : []),
      ],
      is_blacklist: viewer && hasBlocked(world, viewer, person) ? 1 : 0,
      ...countersOf(world, person),
      paid_chat_reply_num: soldTo(world, `paid_chat_reply ${id}`),
    }
  }),
})
