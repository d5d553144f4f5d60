// All posts, and the rules that everybody who reads or writes them keeps to. What others need of posts stands here.
import { refuse, type Call } from '../../core/server'
import { counter, day, minute, slice, type World } from '../../core/world'
import { trade, type Product } from '../../trade/records'
import { accounts, codeOf, personBy, type Person } from '../../world/people'
import { lessons, posts as samples, type SamplePost } from '../../world/texts'
import { areApart } from '../blacklist'

export interface StoredPost {
  id: number
  /** 1 note, 2 article, 3 video. */
  type: 1 | 2 | 3
  /** Lessons for beginners live apart from the feeds, in categories of their own. */
  lesson?: number
  /** `user_code`, as for all people here. */
  author: string
  title: string
  content: string
  pictures: string[]
  cover: string
  video: string
  width: number
  height: number
  city: string
  /** `product_id`s. */
  goods: number[]
  /** Milliseconds. */
  created: number
  /** When the reviewers are through with it, and what they found. */
  reviewed: number
  fault: string
  pinned: boolean
  views: number
  /** Reactions of people from outside the sample world. */
  crowd: { like: number; favourite: number; share: number }
}

const firstLesson = 9001
const types = { note: 1, article: 2, video: 3 } as const

/** Posts of the ready accounts that the reviewers have not passed, so that nobody else knows them. */
const unknown = { views: 0, crowd: { like: 0, favourite: 0, share: 0 } }
const reviews: Record<string, Partial<StoredPost>> = {
  莲花山顶的风有点大: { reviewed: Infinity, ...unknown },
  转让一辆骑了两年的车: { fault: '内容含有联系方式，请删除后重新提交', ...unknown },
}

function stored(
  world: World,
  { type, author, minutes_ago, likes, favourites, shares, topic: _, place: __, ...post }: SamplePost,
): StoredPost {
  return {
    ...post,
    type: types[type],
    author: accounts(world).find(({ id }) => id === author)!.user_code,
    city: '深圳',
    created: world.now() - minutes_ago * minute,
    reviewed: 0,
    fault: '',
    pinned: false,
    crowd: { like: likes, favourite: favourites, share: shares },
    ...reviews[post.title],
  }
}

/** The newest first. */
export const posts = slice((world): StoredPost[] => [
  ...samples.map((post) => stored(world, post)),
  ...lessons.map(({ category, type, ...lesson }, at): StoredPost => ({
    ...lesson,
    id: firstLesson + at,
    type: types[type],
    lesson: category,
    author: codeOf('梁老师'),
    city: '',
    goods: [],
    created: world.now() - (at * 1.07 + 3.1) * day,
    reviewed: 0,
    fault: '',
    pinned: at === 0,
    views: 9000 - at * 500,
    crowd: { like: 860 - at * 37, favourite: 0, share: 96 - at * 5 },
  })),
])

export const authorOf = (world: World, post: StoredPost) => personBy(world, 'user_code', post.author)

/** 1 under review, 2 published, 3 rejected. */
export const statusOf = (world: World, post: StoredPost) => (world.now() < post.reviewed ? 1 : post.fault ? 3 : 2)

/** What somebody gets to see: everything published, but for a block between them and its author, and all of their own. */
export function canSee(world: World, viewer: Person | undefined, post: StoredPost) {
  const author = authorOf(world, post)
  if (!author || author === viewer) return author !== undefined
  return statusOf(world, post) === 2 && !(viewer && areApart(world, viewer, author))
}

/** The feeds hold no lessons, and nothing that is still under review, the viewer's own included. */
export const feed = ({ world, viewer }: Pick<Call, 'world' | 'viewer'>) =>
  posts(world).filter((post) => !post.lesson && statusOf(world, post) === 2 && canSee(world, viewer, post))

/** The post that a request names by `id` or `post_id`. */
export function postOf({ world, viewer, data }: Call) {
  const id = String(data.post_id ?? data.id)
  const post = posts(world).find((one) => String(one.id) === id)
  if (!post || !canSee(world, viewer, post)) throw refuse(500, '作品不存在或已被删除')
  return post
}

export function ownPost(call: Call) {
  const post = postOf(call)
  if (post.author !== call.me.user_code) throw refuse(500, '只能操作自己的作品')
  return post
}

export type Draft = Pick<StoredPost, 'type' | 'title'> &
  Partial<Pick<StoredPost, 'content' | 'pictures' | 'cover' | 'video' | 'city' | 'goods'>>

/** How long the reviewers take. */
export const reviewTime = 10_000
export const contact = /微信号?[:：\s]*[a-z][-\w]{5,}|1[3-9]\d{9}/i

function check(
  { world, me }: Call,
  { type, title, content = '', pictures = [], cover, video, goods: mounted = [] }: Draft,
) {
  if (!title.trim()) throw refuse(500, '请输入标题')
  if (type === 1 && !content.trim() && !pictures.length) throw refuse(500, '请输入内容')
  if (type === 2 && !content.trim()) throw refuse(500, '请输入正文')
  if (pictures.length > 9) throw refuse(500, '最多上传9张图片')
  if (type !== 1 && !cover) throw refuse(500, '请上传封面')
  if (type === 3 && !video) throw refuse(500, '请上传视频')
  if (mounted.length > 5) throw refuse(500, '最多可挂载5个商品！')
  const { stores, products } = trade(world)
  const isOwn = ({ store }: Product) => stores.some(({ id, owner }) => id === store && owner === me.user_code)
  if (!mounted.every((id) => products.some((product) => product.id === id && isOwn(product))))
    throw refuse(500, '只能挂载自己店铺的商品')
}

const nextId = counter((world) => Math.max(...posts(world).map(({ id }) => id)))

/** A new post, or another text for one of the author's own. The reviewers look at it either way. */
export function write(call: Call, draft: Draft, before?: StoredPost) {
  const { world, me } = call
  check(call, draft)
  const fault = contact.test(`${draft.title} ${draft.content ?? ''}`) ? '内容含有联系方式，请删除后重新提交' : ''
  const review = { reviewed: world.now() + reviewTime, fault }
  if (before) return Object.assign(before, draft, review)
  const post: StoredPost = {
    id: nextId(world),
    author: me.user_code,
    content: '',
    pictures: [],
    video: '',
    width: 0,
    height: 0,
    city: '',
    goods: [],
    created: world.now(),
    pinned: false,
    views: 0,
    crowd: { like: 0, favourite: 0, share: 0 },
    cover: draft.pictures?.[0] ?? '',
    ...draft,
    ...review,
  }
  posts(world).unshift(post)
  return post
}
