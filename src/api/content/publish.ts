// Writing and changing posts, and what can be put on them.
import { SocialHttp } from '@/infrastructure/request/content'
import type { Id, MountedGoods, PagedList, PageQuery, TaskReward, WholePost } from '../shared'

const { get, post } = SocialHttp

export interface NewPost {
  title: string
  /** City. */
  pub_region: string
  /** Only with goods on the post. */
  product_ids?: number[]
}

export interface NewNote extends NewPost {
  content: string
  /** Addresses of the pictures, joined by commas. */
  attachments: string
}

export interface NewArticle extends NewPost {
  /** HTML. */
  content: string
  cover_image: string
}

export interface NewVideo extends NewPost {
  video_url: string
  cover_image: string
}

export type MaterialType = 'image' | 'video'

export interface Material {
  url: string
  type: MaterialType
  /** Of pictures. */
  thumb_url?: string
  /** Seconds, of videos. */
  video_duration?: number
}

export const publishApi = {
  sendNotes: post<TaskReward, NewNote>('post/submitNews'),
  sendArticle: post<TaskReward, NewArticle>('post/submitArticle'),
  sendVideo: post<TaskReward, NewVideo>('post/submitVideo'),
  updatePubInfo: post<TaskReward, (NewNote | NewArticle | NewVideo) & { id: Id }>('post/edit'),
  getPubInfo: get<WholePost, Id>('post/detail', { wrap: 'id' }),

  userIsMerchantApi: get<{ is_mer: boolean }>('mall/merchant/info'),
  getMerHasMountGoodListApi: get<{ list: MountedGoods[]; count: number }, PageQuery>('mall/merchant/products'),

  getMaterialtCategoryApi: get<{ items: { cate_id: number; name: string }[] }, { type: MaterialType }>(
    'material/category',
  ),
  getMaterialListApi: get<PagedList<Material>, PageQuery & { cate_id: number; type: MaterialType }>('material/list'),
  getMaterialtRandomListApi: get<Material[], { type: MaterialType }>('material/randomList'),
}
