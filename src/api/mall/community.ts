// What buyers post about goods: pictures or a video with a few words, and what others say to it.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging, ProductKind } from './shared'
import type { Amount, Flag, Id } from '../shared'

const { get, post } = MallHttp
const open = { noAuth: true }

/** Goods as editors choose them. */
export interface PickerGoods {
  spu_id: number
  image: string
  store_name: string
  price: Amount
}

/** Goods on a post know their page. */
export interface LinkedGoods extends PickerGoods {
  product_id: number
  product_type: ProductKind
  activity_id?: number
  stop_time?: number
}
/** Goods as they stand on a post, or as they were chosen for it. Neither once they are gone. */
export interface PostLinkedGoods extends Partial<PickerGoods> {
  spu?: LinkedGoods
}

export interface PostTopic {
  /** Empty for none. */
  topic_id: number | ''
  topic_name: string
  pic: string
  category_id: number
  count_use: number
  count_view: number
}

export interface TopicCategory {
  category_id: number
  cate_name: string
  children: PostTopic[]
}

interface Author {
  nickname: string
  /** May be empty. */
  avatar: string
}

export interface CommunityPost {
  community_id: number
  /** Of the author, on the mall. */
  uid: number
  /** Made by the server. */
  title: string
  content: string
  /** The first one is the cover. Videos have no other. */
  image: string[]
  video_link: string
  /** 1 pictures, 2 a video. */
  is_type: 1 | 2
  /** 1 shown, 0 under review, -1 refused, -2 taken down. */
  status: 1 | 0 | -1 | -2
  /** Why it isn't shown. */
  refusal: string
  topic?: Pick<PostTopic, 'topic_id' | 'topic_name'>
  relevance: PostLinkedGoods[]
  author?: Author & { member?: { brokerage_icon: string } }
  /** The viewer's own. */
  is_author: boolean
  /** The viewer follows the author. */
  is_fans: Flag
  /** Set when the viewer likes it. */
  relevance_id?: number
  count_start?: number
  create_time: string
  /** The same for cards. */
  time: string
}

export interface CommunityReply {
  reply_id: number
  content: string
  create_time: string
  author?: Author
  count_start: number
  /** Set when the viewer likes it. */
  relevance_id?: number
  children: CommunityReply[]
  /** Whom an answer is for. */
  reply?: { nickname: string }
  /** 1: everybody sees it. */
  status?: number
}

export interface PostAuthorInfo extends Author {
  uid: number
  member_icon: string
  /** How many people they follow, how many follow them, and likes for all their posts. */
  focus: number
  fans: number
  start: number
  is_self: boolean
  /** The viewer follows them. */
  is_start: boolean
}

export interface CommunityPostDraft {
  image: string[]
  content: string
  topic_id: number | ''
  spu_id: number[]
  video_link: string
  /** The order that it is about. */
  order_id?: Id
  is_type: 1 | 2
}

type Mark = { status: 0 | 1 }
type Search = Paging & { keyword: string }

export const getCommunityPostApi = get<CommunityPost, Id>((id) => at`community/show/${id}`, open)
export const likePostApi = (id: number, status: 0 | 1) => post<null, Mark>(at`community/start/${id}`)({ status })
export const followPostAuthorApi = (uid: number, status: 0 | 1) =>
  post<null, Mark>(at`community/fans/${uid}`)({ status })
export const deletePostApi = post<null, Id>((id) => at`community/delete/${id}`)
export const createPostApi = post<{ community_id: number }, CommunityPostDraft>('community/create')
/** The whole post as it was loaded, with what has changed. */
export const updatePostApi = (id: Id, changed: Omit<CommunityPost, keyof CommunityPostDraft> & CommunityPostDraft) =>
  post<{ community_id: number }, typeof changed>(at`community/update/${id}`)(changed)

export const getPostRepliesApi = (id: Id, paging: Paging) =>
  get<{ list: CommunityReply[]; all: number }, Paging>(at`community/${id}/reply`, open)(paging)
export const createPostReplyApi = (id: Id, reply: { content: string; reply_id: number }) =>
  post<CommunityReply, typeof reply>(at`community/reply/create/${id}`)(reply)
export const likePostReplyApi = (id: number, status: 0 | 1) =>
  post<null, Mark>(at`community/reply/start/${id}`)({ status })

export const getPostAuthorInfoApi = get<PostAuthorInfo, Id>((uid) => at`community/user/info/${uid}`)
export const getAuthorPostsApi = (uid: Id, paging: Paging) =>
  get<MallList<CommunityPost>, Paging & { is_type: '' }>(at`community/user/community/${uid}`)({
    ...paging,
    is_type: '',
  })
/** What the user likes. */
export const getLikedPostsApi = get<MallList<CommunityPost>, Paging>('community/start/lst', { fixed: { is_type: 1 } })

// Goods to choose from: of one order, bought, liked, looked at
export const getOrderGoodsForPostApi = get<PostLinkedGoods[], Id>((order) => at`community/order/${order}`)
export const getPurchasedGoodsApi = get<MallList<PickerGoods>, Search>('community/pay_product/lst')
export const getCollectedGoodsApi = get<MallList<PickerGoods>, Search>('community/rela_product/lst')
export const getBrowsedGoodsApi = get<MallList<PickerGoods>, Search>('community/hist_product/lst')
export const getTopicCategoriesApi = get<TopicCategory[]>('community/category/lst', open)
