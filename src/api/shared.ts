// What several catalogues share. The mall's own records stand in mall/shared.ts.

/** Records hold ids as numbers, the queries of pages as texts; the server takes both. */
export type Id = number | string

/** Money, coins, points and the like, often as decimal text: shown as it comes, made a number before it is added up. */
export type Amount = number | string

/** Longitude or latitude. */
export type Degrees = number | string

export type Flag = 0 | 1

/** A setting that the user turns: 1 on, 2 off. */
export type Switch = 1 | 2

export interface PageQuery {
  page: number
  pageSize: number
}

/** The same for the operations that know the size by this name. */
export interface SizedPage {
  page: number
  page_size: number
}

export interface PagedList<Item> {
  items: Item[]
  /** Number of rows and of pages in all. */
  pageInfo: { total: number; totalPage: number }
}

/** Rows under the initial letter of their name; "#" holds the rest. */
export type ByLetter<Item> = Record<string, Item[]>

/** What is chosen by its name: cities, categories, industries. */
export interface Named {
  id: number
  name: string
}

/** What an action of the user has earned. */
export interface TaskReward {
  /** The action took effect. */
  status: boolean
  task_desc: string
  task_gold: number
  /** The action completed the task, so the reward is to be shown. */
  is_task_finish: boolean
}

/** The person whom a record belongs to. */
export interface User {
  id: number
  avatar: string
  nickname: string
}

/** A row in a list of people. */
export interface Person {
  user_id: number
  avatar: string
  nickname: string
  signature?: string
}

export interface Follow extends Person {
  /** The viewer follows this person. */
  is_attention: Flag
}

/** 1 note, 2 article, 3 video. */
export type PostType = 1 | 2 | 3

/** A post in a list, which may leave out what its cards don't show. */
export interface Post {
  id: number
  type: PostType
  title: string
  /** Plain text of a note, HTML of an article. */
  content?: string
  /** Pictures of a note. */
  attachments?: string[]
  cover_image: string
  video_url?: string
  /** Size of the video in pixels. */
  width?: number
  height?: number

  /** 1 under review, 2 published, 3 rejected, 0 nothing to show. */
  status?: 0 | 1 | 2 | 3
  /** Why the reviewers rejected it. */
  audit_result?: string
  /** 99: pinned to the author's page. */
  top_order?: number
  /** Views. */
  pv?: number
  is_like?: Flag
  /** Counts may come shortened, such as "1.2w" or "999+". */
  like_nums?: number | string
  is_favorite?: Flag
  favorite_nums?: number | string
  comment_nums?: number
  share_nums?: number

  user_id?: number
  avatar: string
  nickname: string
  /** The author again; for teaching posts the only place. */
  user?: User
  created_at: string
  /** City where it was published. */
  pub_region?: string
  mount_product?: MountedGoods[]
  /** 2: the video may not be downloaded. */
  is_down?: number
  more_than_3_days?: boolean
  /** 0: the viewer has not blocked the author. */
  is_blacklist?: number
}

/** A post by itself, with all of its texts. */
export type WholePost = Post &
  Required<Pick<Post, 'content' | 'attachments' | 'video_url' | 'audit_result' | 'pub_region' | 'mount_product'>>

/** A merchant's product on a post. */
export interface MountedGoods {
  product_id: number
  store_name: string
  image: string
  price: Amount
  /** Former price. */
  ot_price: Amount
  sales: number
  /** 0 normal, 1 seckill, 2 presell, 3 assist, 4 group buy, 10 normal with a welfare title, 40 a group being formed. */
  product_type: number
  activity_id?: number
  /** End of a seckill. */
  stop_time?: number | string
  welfareType?: { title: string }
}

/** For videos that come in batches, without pages. */
export interface VideoBatchQuery {
  num: number
  pub_region: string
  /** The video that the first batch begins with. */
  post_id?: Id
}
