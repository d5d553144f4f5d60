// What buyers tell the mall, and what it answers.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Id } from '../shared'

const { get, post } = MallHttp

export interface FeedbackCategory {
  feedback_category_id: number
  cate_name: string
  children: FeedbackCategory[]
}

interface Feedback {
  content: string
  images: string[]
  realname: string
  /** Phone number or e-mail address. */
  contact: string
}

export interface FeedbackRecord extends Feedback {
  feedback_id: number
  type?: { cate_name: string }
  /** Empty until somebody has answered, which was at `update_time`. */
  reply: string
  create_time: string
  update_time: string
}

export const getFeedbackTypesApi = get<FeedbackCategory[]>('common/feedback_type')
/** `type` is a category below the top, 0 for none. */
export const sendFeedbackApi = post<null, Feedback & { type: number }>('user/feedback')
export const getFeedbackListApi = get<MallList<FeedbackRecord>, Paging>('user/feedback/list')
export const getFeedbackApi = get<FeedbackRecord, Id>((id) => at`user/feedback/detail/${id}`)
