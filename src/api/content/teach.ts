// The lessons for beginners: posts that live apart from the feeds.
import { SocialHttp } from '@/infrastructure/request/content'
import type { Id, Named, PagedList, PageQuery, Post, TaskReward, VideoBatchQuery, WholePost } from '../shared'

const { get, post } = SocialHttp

export const teachApi = {
  postCategoryApi: get<Named[]>('teach/post/category'),
  postlistApi: get<PagedList<Post>, PageQuery & { category_id: number }>('teach/post/list'),
  postlikeApi: post<TaskReward, { id: Id }>('teach/post/like', { repeats: true }),
  /** Without an id when the post was deleted. */
  postDetailApi: get<WholePost, { id: Id }>('teach/post/detail'),
  videoDetailRandomApi: get<Post[], VideoBatchQuery>('teach/post/videoDetailRandom'),
}
