// Keys of the device's storage that nobody owns alone. The others are declared beside their code, see `platform/storage.ts`.
import type { GeocodedAddress, UserEntry } from '@/api/content/home'
import type { MallFooterConfig } from '@/api/mall/design'
import type { MerchantProduct } from '@/api/mall/merchant-goods'
import type { MallUserInfo } from '@/api/mall/shared'
import type { InvoiceTitle, MallGlobalConfig } from '@/api/mall/user'
import type { Id, Post } from '@/api/shared'
import type { DefaultConfig, PrivacySwitches, SocialUserInfo } from '@/api/content/user'

/** A picture or video as forms hold it and as their drafts are stored. */
export interface MediaTile {
  /** Tells tiles apart, whatever happens to their addresses. */
  id?: string
  /** Shown: the phone's own file until the server has it. */
  url: string
  /** Several pictures that are shown one below the other. */
  urls?: string[]
  /** For the server. */
  sendUrl?: string
  /** "uploading", or anything else once it is there. */
  status?: string
  message?: string
  /** Without one it is a video. */
  type?: 'image' | 'video'
  /** Stands for a video. */
  cover_img?: string
  /** Per cent. */
  progress?: string
  /** It goes on by itself once there is a network. */
  waits?: boolean
}

/** What the page for pictures and videos is to show, under a key that its query names. */
export interface MediaPreviewPayload {
  imgList: MediaTile[]
}

export interface StorageValues {
  // Content session
  token: string
  /** When the token expires, in Unix seconds. */
  token_time: number
  /** Hand-over token for the mall's login. */
  middle_token: string
  isLogin: boolean | ''
  userInfo: SocialUserInfo
  /** After a logout the older home page starts at its first tab again. */
  resetTabKey: boolean
  /** The user's own privacy settings. */
  _auth: PrivacySwitches

  /** Drafts and the like of users who are logged out, by `user_code` and key. See `utils/session.ts`. */
  left_behind: Record<string, Record<string, string>>

  /** Invoice titles chosen for the order that is being made, one a store. */
  invoice_Data: InvoiceTitle[]

  // What the content server said last
  defaultConfig: DefaultConfig
  /** The last position (GCJ-02) with its address. */
  user_location_info: GeocodedAddress & { longitude: number; latitude: number }
  /** City without its last character: "深圳". */
  cityName: string
  /** The push client id that the server knows. */
  push_clientid: string
  /** The start page as it was last seen. */
  user_entries: { is_login: boolean; list: UserEntry[] }
  /** Address of the AI assistant's picture. */
  ai_logo: string
  /** A notification was tapped: the start page loads its rows anew. */
  is_push_message: boolean

  // Mall session, written and read through `Cache`
  LOGIN_STATUS_TOKEN: string
  /** When it ends, in Unix seconds. 0 where nobody can tell. */
  mall_token_time: number
  mall_uid: number
  mall_user_code: string
  /** Set once a new account has logged in. */
  is_new_user: '1'
  VIEW_COLOR: string
  KEY_COLOR: string
  LOCAL_VIEW_COLOR: string
  LOCAL_KEY_COLOR: string

  // The user of the mall
  /** As it was loaded last, by `loadMallUser`. */
  mall_user_info: MallUserInfo
  /** The same, for the mall's own pages. */
  brelo_user_info: MallUserInfo
  USER_CODE: string
  /** WeChat or Apple identity that the next login or registration binds. */
  auth_token: string

  // The mall
  GLOBAL_DATA: MallGlobalConfig
  pageFoot: Partial<MallFooterConfig>
  /** The product being edited, as it was loaded. */
  editGoodsDetils: MerchantProduct

  /** The inviter, whom the mall is told with the next login. */
  spread: Id
  /** The merchant who has invited the user. */
  spread_mer_id: Id
  /** Where the mall's own login page leads to, with its query. */
  login_back_url: string

  // Handed from page to page
  product_detail_video: MediaPreviewPayload
  /** The link for the next web page inside the app. Written and taken by `utils/links.ts` only. */
  WebView_url: string
  /** The zone that the mall's tab is to open. */
  'mall-key': string

  /** What a browser that plays the phone is and has installed. */
  played_phone: { pushId?: string; app?: string; resources?: string }

  /** The video that a page shows in full. */
  current_video_info: Post

  /** Query text of the page opened last, without secrets. */
  current_page_query: string
}

type SharedValues = StorageValues
declare module '@/platform/storage' {
  interface StorageValues extends SharedValues {}
}
