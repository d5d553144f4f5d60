// Field work: people look for shops, photograph them and complete their data for a voucher.
import { SocialHttp } from '@/infrastructure/request/content'
import type { Degrees, Id, Named, PagedList, SizedPage } from '../shared'

const { get, post, delete: remove } = SocialHttp

/** "info" checks a lead, "mobile" adds phone numbers, "news" enters a new shop. */
export type ClapTaskType = 'info' | 'mobile' | 'news'

/** Best voucher in yuan for each kind of task. */
export interface AwardConfig {
  shoot_info: number
  shoot_mobile: number
  shoot_news: number
}

/** Distances are measured from the position given (GCJ-02). */
interface NearbyQuery extends SizedPage {
  u_long: Degrees
  u_lat: Degrees
}

export interface ClapTaskQuery extends NearbyQuery {
  city: string
  type: ClapTaskType | ''
  /** 0 overall, 1 by distance, 2 by amount. */
  order: 0 | 1 | 2
  /** 0 any, then up to 500 m, 1 km, 3 km and 5 km. */
  distance: 0 | 1 | 2 | 3 | 4
  manage_id: string
  keyword?: string
}

export interface UserTaskQuery extends NearbyQuery {
  task_type: ClapTaskType | ''
  /** 1 running, 2 completed, 3 ended: not the numbers of the tasks themselves. */
  status: '' | '1' | '2' | '3'
}

export interface ClapTask {
  id: number
  name: string
  address: string
  /** Degrees, GCJ-02. */
  lat?: Degrees
  long?: Degrees
  images: string[]
  money: number
  type: ClapTaskType
  /** 0 free, 1 taken by the viewer. */
  task_status: number
  /** Deadline of the viewer's claim. */
  task_finish_time?: string
  user_task_id?: number
  distance: string
}

export interface ShopRecord {
  /** Only of a shop that the platform knows. */
  id?: number
  name: string
  address: string
  lat: string
  long: string
  open_phone: string[]
  images: string[]
}

/** A task that the viewer has taken. */
export interface ClapUserTask {
  id: number
  name: string
  task_type: ClapTaskType
  /** 0 in progress, 1 submitted, 2 completed, 3 ended. */
  status: 0 | 1 | 2 | 3
  task_finish_time: string
  task_submit_time: string
  /** Why it was rejected. */
  feedback: string
  money: number
  distance?: string
  /** The shop as the platform knows it, and as the viewer found it. */
  added_data?: ShopRecord
  submit_data?: ShopRecord
}

export interface BusinessHoursItem {
  /** 1 Monday to 7 Sunday. */
  week: number[]
  /** 0 round the clock, 1 the periods of `time`. */
  type: 0 | 1
  /** Start and end as "HH:MM"; empty while not chosen. */
  time: ([start: string, end: string] | [])[]
}

/** A shop as the user enters it. */
export interface ShopEntryInfo {
  images: string[]
  name: string
  /** Degrees, GCJ-02. */
  long: Degrees
  lat: Degrees
  address: string
  province: string
  city: string
  area: string
  industry_id: number | ''
  industry_name: string
  manage_id: number | ''
  manage_name: string
  /** 1 open, 2 not yet, 3 closed for a while. */
  open_status: 1 | 2 | 3
  open_phone: string[]
  open_phone_image: string
  open_time: BusinessHoursItem[]
  open_time_image: string
}

type OfUserTask = { user_task_id: Id }
/** Status 1: the shop was found, and this is it. 2: there is none. */
type ShopSubmission = OfUserTask & ({ status: 2 } | (ShopEntryInfo & { status: 1 }))

export interface PhoneSubmission extends OfUserTask {
  open_phone: string[]
  /** Addresses joined by commas. */
  open_phone_image: string
  images: string[]
}

export const shootTaskApi = {
  // Tasks, and those that the viewer has taken
  getTaskListApi: get<PagedList<ClapTask>, ClapTaskQuery>('shoot/task/list'),
  applyTask: post<{ id: number; task_finish_time: string }, { task_id: number }>('shoot/task/applyTask'),
  /** Tasks that passed the review, vouchers gained. */
  getUserTaskStat: get<{ passNum: number; totalTicker: number }>('shoot/task/getUserTaskStat'),
  userTaskList: get<PagedList<ClapUserTask>, UserTaskQuery>('shoot/task/userTaskList'),
  getTaskDetails: get<ClapUserTask, OfUserTask>('shoot/task/getTaskDetails'),
  delUserTask: remove<null, OfUserTask>('shoot/task/delUserTask'),
  givUpUserTask: post<null, OfUserTask>('shoot/task/givUpUserTask'),

  // What was found
  taskSubmit: post<null, ShopSubmission>('shoot/task/submit'),
  taskSubmitMobile: post<null, PhoneSubmission>('shoot/task/submitMobile'),
  taskEnteringApi: post<null, ShopEntryInfo>('shoot/task/entering'),
  /** With `pid` 0 the industries, else the categories of one. */
  getIndustryListApi: get<Named[], { pid: number }>('shoot/task/getIndustryList'),
  getIndustryList: get<Named[], { pid: number }>('shoot/task/getIndustryList'),

  // Rewards and help
  getAwardBannerApi: get<{ str: string }, { task_id: number }>('shoot/task/getAwardBanner'),
  getAwardConfigApi: get<AwardConfig>('shoot/task/getAwardConfig'),
  getShootArticleCategory: get<{ name: string; article: { id: number; title: string }[] }[]>(
    'shoot/task/getShootArticleCategory',
  ),
  getShootArticle: get<{ content: string }, { article_id: number }>('shoot/task/getShootArticle'),
}
