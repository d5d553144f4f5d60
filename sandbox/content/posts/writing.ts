// What authors do with their posts.
import type { homeApi } from '@/api/content/home'
import type { publishApi } from '@/api/content/publish'
import { answer, operations, refuse, type Call, type Fields } from '../../core/server'
import { drop } from '../../core/world'
import { coverOf } from '../../sites/uploads'
import { whole } from './as-sent'
import { ownPost, posts, write, type Draft, type StoredPost } from './record'
import { earn } from './rewards'

/** Lists travel as lists, or as texts with commas. */
const listOf = (value: unknown) =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).filter(Boolean).map(String)

const draftOf = (
  type: StoredPost['type'],
  { title = '', content = '', attachments, cover_image, video_url, pub_region, product_ids }: Fields,
): Draft => {
  const pictures = listOf(attachments)
  const video = String(video_url ?? '')
  // A note shows its first picture, a video without a cover how it begins.
  const cover = type === 1 ? pictures[0] : cover_image || (video && coverOf(video))
  return {
    type,
    title: String(title),
    content: String(content),
    pictures,
    cover: String(cover ?? ''),
    video,
    city: String(pub_region ?? '').replace(/市$/, ''),
    goods: listOf(product_ids).map(Number),
  }
}

const submit = (type: StoredPost['type']) => (call: Call) => {
  write(call, draftOf(type, call.data))
  return earn(call, 'publish')
}

function changeable(call: Call) {
  const post = ownPost(call)
  if (call.world.now() < post.reviewed) throw refuse(201001, '稿件审核中，无法修改')
  return post
}

export default operations({
  'POST post/submitNews': answer<typeof publishApi.sendNotes>(submit(1)),
  'POST post/submitArticle': answer<typeof publishApi.sendArticle>(submit(2)),
  'POST post/submitVideo': answer<typeof publishApi.sendVideo>(submit(3)),
  'GET post/detail': answer<typeof publishApi.getPubInfo>((call) => whole(call, ownPost(call))),
  'POST post/edit': answer<typeof publishApi.updatePubInfo>((call) => {
    const post = changeable(call)
    if (post.type === 1 && whole(call, post).more_than_3_days) throw refuse(500, '发布超过3天无法修改')
    write(call, draftOf(post.type, call.data), post)
    return earn(call, 'publish', false)
  }),
  'DELETE post/delete': answer<typeof homeApi.deleteAPi>((call) => {
    drop(posts(call.world), changeable(call))
  }),
  /** One post stands on top of its author's page. */
  'POST post/top': answer<typeof homeApi.topAPi>((call) => {
    const post = ownPost(call)
    for (const one of posts(call.world)) if (one.author === post.author) one.pinned = one === post
  }),
})
