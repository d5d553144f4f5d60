// Where posts are read: the feeds, single posts, people's own pages.
import type { homeApi } from '@/api/content/home'
import type { userCenterApi } from '@/api/content/user'
import type { WholePost } from '@/api/shared'
import { answer, askedPerson, none, operations, type Call } from '../../core/server'
import { slice } from '../../core/world'
import { areApart } from '../blacklist'
import { isOpen } from '../privacy'
import { card, page, whole } from './as-sent'
import { countOf, reactions } from './reactions'
import { canSee, feed, posts, statusOf, type StoredPost } from './record'

/** How far each reader has come in the feeds without pages, by "A10001 plaza". */
const places = slice(() => new Map<string, number>())

/** Another batch each time. After the last post the first comes again. */
function batch(call: Call, name: string, all: readonly StoredPost[]) {
  const size = Number(call.data.num ?? 10)
  const key = `${call.viewer?.user_code} ${name}`
  const from = (places(call.world).get(key) ?? 0) % (all.length || 1)
  places(call.world).set(key, from + size)
  return [...all.slice(from), ...all.slice(0, from)].slice(0, size).map((post) => card(call, post))
}

const inCity = (all: StoredPost[], city: unknown) => (city ? all.filter((post) => post.city === city) : all)
const videos = (call: Call) =>
  inCity(
    feed(call).filter(({ type }) => type === 3),
    call.data.pub_region,
  )

/** What most people like comes first. */
const byLikes = ({ world }: Call, all: StoredPost[]) =>
  all
    .map((post) => ({ post, likes: countOf(world, post, 'like') }))
    .sort((one, other) => other.likes - one.likes)
    .map(({ post }) => post)

/** The video that somebody has opened comes first. */
function withFirst(all: readonly StoredPost[], id: unknown) {
  const first = all.find((post) => String(post.id) === String(id))
  return first ? [first, ...all.filter((post) => post !== first)] : all
}

/** Videos to go on with. */
export const videoBatch = (call: Call, all: readonly StoredPost[]) =>
  call.data.post_id
    ? withFirst(all, call.data.post_id)
        .slice(0, Number(call.data.num ?? 10))
        .map((post) => card(call, post))
    : batch(call, 'more videos', all)

export function askedPost(call: Call, isLesson: boolean): WholePost {
  const { world, viewer, data } = call
  const post = posts(world).find(({ id, lesson }) => String(id) === String(data.id) && Boolean(lesson) === isLesson)
  if (!post || !canSee(world, viewer, post)) return none
  if (post.author !== viewer?.user_code) post.views += 1
  return whole(call, post)
}

const kinds: Record<string, (post: StoredPost) => boolean> = {
  news: ({ type }) => type === 2,
  video: ({ type }) => type === 3,
}

export default operations({
  'GET home/postList': answer<typeof homeApi.postList>((call) => {
    const { menu, pub_region } = call.data
    const all = inCity(feed(call), pub_region)
    return batch(call, menu, menu === 'recommend' ? byLikes(call, all) : all)
  }),
  'GET home/list': answer<typeof homeApi.homeList>((call) => {
    const { menu, pub_region } = call.data
    return page(call, inCity(feed(call), pub_region).filter(kinds[menu] ?? (() => true)))
  }),
  'GET home/video': answer<typeof homeApi.home_video>((call) => batch(call, 'video', videos(call))),
  'GET home/videoDetailRandom': answer<typeof homeApi.videoDetailRandomApi>((call) => videoBatch(call, videos(call))),
  'GET home/postDetail': answer<typeof homeApi.postDetail>((call) => askedPost(call, false)),

  'GET home/personalPageVideo': answer<typeof homeApi.personalPageVideoApi>((call) => {
    const { user_code } = askedPerson(call)
    const own = posts(call.world).filter((post) => post.type === 3 && !post.lesson && post.author === user_code)
    return page(
      call,
      withFirst(
        own.filter((post) => canSee(call.world, call.viewer, post)),
        call.data.post_id,
      ),
    )
  }),
  'GET home/homeUserPost': answer<typeof userCenterApi.homeUserPostApi>((call) => {
    const { world, viewer, data } = call
    const person = askedPerson(call)
    const { user_code } = person
    // Their likes are hidden as well.
    const visible =
      viewer && areApart(world, person, viewer)
        ? []
        : posts(world).filter((post) => !post.lesson && canSee(world, viewer, post))
    const own = visible.filter(({ author }) => author === user_code)
    const reacted = (kind: 'like' | 'favourite') =>
      reactions(world)
        .filter((one) => one.person === user_code && one.kind === kind)
        .flatMap(({ post }) => visible.find(({ id }) => id === post) ?? [])
    const lists = [
      () => own,
      () => own.filter(({ type }) => type === 3),
      () => (isOpen(call, person, 'view_collect') ? reacted('favourite') : []),
      () => reacted('like'),
    ]
    const asked = (lists[Number(data.type)] ?? lists[0]!)()
    const items = asked.filter((post) => !Number(data.status) || statusOf(world, post) === Number(data.status))
    const isOnTop = (post: StoredPost) => post.pinned && post.author === user_code
    const count = (status: number) => asked.filter((post) => statusOf(world, post) === status).length
    return {
      ...page(call, [...items.filter(isOnTop), ...items.filter((post) => !isOnTop(post))]),
      state_count: { all_nums: asked.length, pass_nums: count(2), audit_nums: count(1), not_pass_nums: count(3) },
    }
  }),
})
