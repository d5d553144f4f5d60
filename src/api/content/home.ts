// Feeds, posts, comments and follows, and what the start page asks for.
import { SocialHttp } from '@/infrastructure/request/content'
import type { ContentEnvelope } from '@/infrastructure/request/envelope'
import type {
  ByLetter,
  Follow,
  Id,
  Named,
  PagedList,
  PageQuery,
  Post,
  TaskReward,
  VideoBatchQuery,
  WholePost,
} from '../shared'

const { get, ask, post, delete: remove } = SocialHttp

/** A published app package. */
export interface UpgradeRecord {
  /** 1 iOS, 2 Android. */
  platform: 1 | 2
  /** 1: released. */
  online_issue: number
  /** 1 full package, 2 resource package. */
  type: 1 | 2
  version: string
  /** 1: the update is mandatory. */
  forced_update: number
  title: string
  content: string
  package_url: string
  /** SHA-256 of the package, in hexadecimal digits. */
  digest?: string
  /** Of a resource package, in base64: RSA with SHA-256. Without one it isn't installed. */
  signature?: string
}

/** What opens a page, a web page or a mini program; `url` means something else for each `target`. */
export interface LinkTarget {
  target: 'internal' | 'browser' | 'webview' | 'webview-head' | 'miniprogram' | 'keyword'
  url: string
  title?: string
}

/** A shortcut on the start page. */
export interface UserEntry extends LinkTarget {
  id: number
  title: string
  desc: string
  image: string
  /** 1: can't be removed. */
  is_default: number
  /** 1: among the user's own already. */
  is_selected: number
}

export interface SystemNotice {
  title: string
  /** HTML. */
  content: string
  attachment_url: string
  attachment_type: 'image' | 'video'
  video_cover_url: string
  mip_link_title: string
  /** Route of a page. */
  mip_link_url: string
}

export interface NoticePrompt {
  is_popup: boolean
  notice?: SystemNotice
}

export interface ActivityPrompt {
  is_popup: boolean
  activity?: { group_chat: { id: number; name: string; avatar: string } }
}

export interface PostComment {
  id: number
  user_id: number
  nickname: string
  avatar: string
  content: string
  image: string
  created_at: string
  is_like: boolean
  like_nums: number
  is_tread: boolean
  /** Number of replies, of a comment on the post itself. */
  count_level?: number
  /** The replies that come with it. */
  level_comment?: PostComment[]
  /** The comment that this reply stands under. */
  comment_pid?: number
  /** Whom this reply answers. */
  reply_user?: { nickname: string }
}

export interface PostCommentSend {
  post_id: Id
  content: string
  image: string
  /** The comment that a reply goes under; empty for a new comment. */
  comment_pid: number | ''
  /** The comment or reply that is answered. */
  comment_rid?: number
}

/** Like and tread exclude each other, so both operations answer both. */
export interface CommentMarks {
  like_status: number
  like_nums: number
  tread_status: number
}

export interface PostInteraction extends Follow {
  ago_days: number
  /** 1 liked, 2 added to the favourites. */
  type: 1 | 2
}

export interface PostStatistics {
  page_view_nums: number
  like_nums: number
  comment_nums: number
  favorite_nums: number
  share_nums: number
  fans_nums: number
}

/** An entry of a dictionary that operators keep, such as a link to a store outside. */
export interface DictEntry {
  id: number
  title: string
  content: string
  /** 1: the user has accepted the risk notice for it. */
  status: number
}

/** What an upload to the object storage must carry. */
export interface UploadPolicy {
  dir: string
  host: string
  policy: string
  ossAccessKeyId: string
  signature: string
  /** Public address of what is stored. */
  cdn_host: string
}

export interface GeocodedAddress {
  formatted_address: string
  /** `city` is empty for a municipality. */
  addressComponent: { province: string; city: string; district: string }
}

type PeopleQuery = PageQuery & { user_id?: Id }
type ActivityTag = { activity_tag: 'invite_join_group_chat' }

/** The tab decides what is found. */
interface Found {
  post: Post
  user: Follow
}
type Search = <Tab extends keyof Found>(
  query: PageQuery & { keyword: string; tab: Tab },
) => Promise<ContentEnvelope<PagedList<Found[Tab]>>>

export const homeApi = {
  // App packages
  upgrade_lastInfo: get<UpgradeRecord>('upgrade/lastInfo'),
  upgrade_list: get<{ items: UpgradeRecord[] }>('upgrade/list'),

  // Feeds. Those without pages bring another batch each time.
  home_video: get<Post[], number>('home/video', { wrap: 'num' }),
  postList: get<Post[], { menu: 'plaza' | 'city' | 'recommend'; num: number; pub_region: string }>('home/postList'),
  homeList: get<
    PagedList<Post>,
    PageQuery & { menu: 'plaza' | 'news' | 'video'; order: 'time_desc'; pub_region?: string }
  >('home/list'),
  /** Without an id when the post was deleted. */
  postDetail: get<WholePost, { id: Id }>('home/postDetail'),
  videoDetailRandomApi: get<Post[], VideoBatchQuery>('home/videoDetailRandom'),
  /** The viewer's own videos without `user_id`. */
  personalPageVideoApi: get<PagedList<Post>, PeopleQuery & { post_id: Id }>('home/personalPageVideo'),
  totalPostNums: get<unknown>('home/totalPostNums'),
  area_listApi: get<ByLetter<Named>, { name: string }>('area/list'),

  // Posts
  likeApi: post<TaskReward, { id: Id }>('post/like', { repeats: true }),
  /** Status 1: now among the favourites. */
  favoriteApi: post<{ status: number }, { id: Id }>('post/favorite', { repeats: true }),
  shareVideoApi: post<{ share_nums: number }, { id: Id }>('post/share'),
  shareTeachVideoApi: post<{ share_nums: number }, { id: Id }>('teach/post/share'),
  shareApi: get<unknown, { id: Id }>('post/share'),
  /** Resolves with 201001 while the post is under review. */
  deleteAPi: remove<null, { id: Id }>('post/delete', { judges: [201001] }),
  topAPi: post<null, { id: Id }>('post/top'),
  likeFavoriteListApi: get<PagedList<PostInteraction>, PageQuery & { post_id: Id }>('post/likeFavoriteList'),
  statisticsDataAPi: get<PostStatistics, PageQuery & { post_id: Id }>('post/statisticsData'),

  // Comments
  commentListApi: get<PagedList<PostComment>, PageQuery & { post_id: Id }>('home/commentList'),
  commentApi: post<TaskReward, PostCommentSend>('post/comment'),
  levelCommentApi: get<PagedList<PostComment>, PageQuery & { comment_pid: number }>('post/levelComment'),
  likeCommentApi: post<CommentMarks, { id: number }>('post/likeComment', { repeats: true }),
  treadCommentApi: post<CommentMarks, { id: number }>('post/treadComment', { repeats: true }),

  // Follows, of the viewer or of another user
  myAttentionAPi: get<PagedList<Follow>, PeopleQuery>('user/myAttention'),
  myFansAPI: get<PagedList<Follow>, PeopleQuery>('user/myFans'),
  attentionAPI: post<null, { type: 'focus' | 'cancel'; focused_user_id: Id; post_id?: Id }>('user/attention'),
  /** Status 1: the viewer follows that user. */
  attentionStatus: get<{ status: number }, { user_id: Id }>('user/attentionStatus'),

  // Search and dictionaries
  searchApi: get<PagedList<Post & Follow>, PageQuery & { keyword: string; tab: keyof Found }>('home/search') as Search,
  searchRecordApi: get<PagedList<string>, PageQuery>('home/searchRecord'),
  clearSearchRecordApi: remove<null>('home/clearSearchRecord'),
  dictDataApi: get<PagedList<DictEntry>, PageQuery & { code: 'homepage_tab' | 'moskary_store'; title?: string }>(
    'home/dictData',
  ),
  /** Ready-made texts for reviewing a product. */
  dictRandomListApi: get<{ content: string }[]>('home/dictRandomList?code=product_general_reply&limit=10'),

  // Pop-ups and notices
  checkIsSignInPopupApi: ask<{ is_popup: boolean }>('task/center/shouldShowPopup'),
  cancelSignInPopupApi: post<null, { is_close: 1 }>('task/center/isClosePopup'),
  getSystemNoticeApi: get<NoticePrompt, 'app_index' | 'reward_index'>('notification/prompt', { wrap: 'page_tag' }),
  getActivityPrompt: get<ActivityPrompt, ActivityTag>('activity/prompt'),
  activityClosePrompt: post<null, ActivityTag>('activity/closePrompt'),
  activityJoinGroupChat: post<TaskReward, ActivityTag>('activity/joinGroupChat'),

  // Shortcuts and parcel news of the start page
  userEntriesListApi: get<{ is_login: boolean; list: UserEntry[] }>('user/entries/list'),
  userEntriesAddApi: post<null, { id: number }>('user/entries/add'),
  userEntriesSortApi: post<null, { ids: number[] }>('user/entries/sort'),
  userEntriesDeleteApi: post<null, { id: number }>('user/entries/delete'),
  userEntriesAllApi: get<unknown>('user/entries/all'),
  getEntriesLinksApi: get<PagedList<UserEntry>, PageQuery & { type: 'platform_function' | 'merchant'; name: string }>(
    'user/entries/links',
  ),
  getOrderLogisticsApi: get<{ is_new: boolean; logistics?: { order_id: number } }>('home/orderLogistics'),
  readOrderLogisticsApi: post<null, { order_id: string }>('home/orderLogistics/read'),

  // Hand-over to other services
  checkMiddleToken: ask<{ middle_token: string }, { middle_token: string }>('middle/check_middle_token', {
    inPassing: true,
  }),
  getCredentialsApi: get<UploadPolicy>('post/getCredentials'),
  /** `location` is longitude and latitude (GCJ-02), joined by a comma. Some places have no address. */
  getlbsGeocoder: get<GeocodedAddress | undefined, { location: string }>('common/gd/lbsGeocoder'),
  encryptionApi: ask<{ url: string }, { domain_url: string; encryption: Record<string, string> }>(
    'common/thirdApp/encryption',
  ),
}
